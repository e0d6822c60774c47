#pragma once

#include "scenes/common/dialog/Scene.h"

// The overlay "Title.AccountTransfer.Attention": what to know before an account is brought to this device.
namespace Ivra::Scenes::Title::AccountTransfer::Attention {

using Common::Dialog::Argument;
using Common::Dialog::Model;

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickAccountTransfer;

    static View* Create();

protected:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnAccountTransfer, btnCancel;

public:
    DERIVED_RECORD(View, Common::Dialog::View, btnAccountTransfer, btnCancel)

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

private:
    static void OnClickAccountTransferNext() { ZLKIT::Scene::Manager::AddScene("Title.AccountTransfer.Execute"); }
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::Title::AccountTransfer::Attention
