#pragma once

#include "scenes/common/dialog/Scene.h"

// The overlay "Title.Option": leads from the title to the transfer of accounts, to the reset of the account or the
// downloaded data, and to the graphics options.
namespace Ivra::Scenes::Title::Option {

using Common::Dialog::Argument;
using Common::Dialog::Model;

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickAccountTransfer, onClickAccountTransferIdView, onClickAccountReset, onClickDataReset,
        onClickCancel;

    static View* Create();

protected:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnAccountTransfer, btnAccountTransferIdView, btnAccountReset,
        btnDataReset, btnPerfomance, btnCancel;

public:
    DERIVED_RECORD(View, Common::Dialog::View, btnAccountTransfer, btnAccountTransferIdView, btnAccountReset,
                   btnDataReset, btnPerfomance, btnCancel)

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    STATES(State, None, Init, Wait, Term)

    void OnStart() override;
    void Setup() override;

protected:
    void OnCreate() override;

private:
    void OnClickDataReset();
    void AllDeleteAssetBundle();
    void Term_Init();
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::Title::Option
