#pragma once

#include "scenes/startup/downloads/TutorialPages.h"

// The scene "AssetBundle.TutorialEnd": fetches the rest of the game after the tutorial's last conversation.
namespace Ivra::Scenes::AssetBundle::TutorialEnd {

using Common::Dialog::Argument;
using Common::Dialog::Model;

class View : public PagesView {
public:
    static View* Create();
    DERIVED_RECORD(View, PagesView)
};

class Control : public PagesControl {
public:
    STATES(State, None, AssetBundle, Wait)

    void OnStart() override;

protected:
    void OnCreate() override;
    void OnClickNextScene() override;

private:
    void AssetBundle_Init();
    void Wait_Init() { StartPages(); }
    void Wait_Proc();
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::AssetBundle::TutorialEnd
