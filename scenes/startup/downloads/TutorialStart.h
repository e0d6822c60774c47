#pragma once

#include "scenes/startup/downloads/TutorialPages.h"

// The scene "AssetBundle.TutorialStart": fetches what the tutorial needs, and lets a new player choose how the graphics
// options are found.
namespace Ivra::Scenes::AssetBundle::TutorialStart {

using Common::Dialog::Argument;
using Common::Dialog::Model;

class View : public PagesView {
public:
    static View* Create();
    DERIVED_RECORD(View, PagesView)
};

class Control : public PagesControl {
public:
    STATES(State, None, Init, Wait, Setting)

    void OnStart() override;
    void OnBack() override;

protected:
    void OnCreate() override;
    void OnClickNextScene() override;

private:
    void Init_Init();
    void Wait_Init() { StartPages(); }
    void Wait_Proc();
    void Wait_Term() { Pages().EnablePageButtons(true); }
    void Setting_Init();

    static void OnQualityAnswer(int32_t button);
    // What any device can do.
    static void StoreDefaultOptions();
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::AssetBundle::TutorialStart
