#pragma once

#include <memory>

#include "engine/ui/InputField.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/startup/title/Connect.h"

namespace IVKT {
class AccountTransferUITwitter;
}

namespace Ivra::Util {
struct Identity;
}

// The overlay "Title.AccountTransfer.Execute": brings an account to this device, by its transfer id and password or by
// the Twitter or Apple account that it is bound to. The device's former account goes, and the game starts anew.
namespace Ivra::Scenes::Title::AccountTransfer::Execute {

using Common::Dialog::Argument;
using Common::Dialog::Model;

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickAccountTransfer, onClickAccountTransferTwitter, onClickAccountTransferAppleID;
    std::function<void(const std::string&)> onEndEdit;

    static View* Create();
    const std::string& getTransferId() const { return iFieldTransferId->GetText(); }
    const std::string& getPassword() const { return iFieldPass->GetText(); }
    void UpdateButtonActive(bool isEnabled) { btnCommonAccountTransfer->EnableButton(isEnabled); }

protected:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCommonAccountTransfer, btnCommonAccountTransferTwitter,
        btnCommonAccountTransferAppleID, btnCancel;
    Engine::Ref<Engine::InputField> iFieldTransferId, iFieldPass;
    Engine::Ref<Engine::SceneObject> others;  // leads to the accounts that may be bound to it

public:
    DERIVED_RECORD(View, Common::Dialog::View, btnCommonAccountTransfer, btnCommonAccountTransferTwitter,
                   btnCommonAccountTransferAppleID, btnCancel, iFieldTransferId, iFieldPass, others)

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    STATES(State, None, Init, Wait, Term)

    Control();
    ~Control() override;

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void Setup() override;

protected:
    void OnCreate() override;

private:
    void OnEndEdit(const std::string&);
    void OnClickAccountTransfer();
    void OnClickAccountTransferTwitter();
    void OnClickAccountTransferAppleID();
    // Takes the account over in place of the device's own.
    void AccountMigrate(const Util::Identity& identity);
    void OnMigrated();
    void Term_Init();

    std::unique_ptr<Connect> connect_;
    std::unique_ptr<IVKT::AccountTransferUITwitter> currentAccountTransfer_;
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::Title::AccountTransfer::Execute
