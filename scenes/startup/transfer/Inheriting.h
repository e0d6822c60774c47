#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/net/login/AccountTransferTwitter.h"
#include "scenes/common/connect/ConnectBase.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::AccountTransfer {
struct AccountTransferAppleIDRegisterResponse;
}

// The overlay "Setting.Inheriting": makes the account ready for another device, with a password or by binding it to the
// player's Twitter or Apple account.
namespace Ivra::Scenes::Setting::Inheriting {

struct Argument : Engine::Boxed {
    std::shared_ptr<IVKT::IAccountTransferUI> twitter;
    Common::Dialog::Closed closed;

    Argument(std::shared_ptr<IVKT::IAccountTransferUI> twitter, Common::Dialog::Closed closed)
        : twitter(std::move(twitter)), closed(std::move(closed)) {}
};

class Connect : public IVKT::Scene::ConnectBase {
public:
    using Callback =
        std::function<void(const std::shared_ptr<Http::AccountTransfer::AccountTransferAppleIDRegisterResponse>& answer,
                           int32_t code, const std::string& message)>;
    // `closed` runs when the player hasn't signed in and has read so.
    void RequestAccountTransferAppleIDRegister(const std::string& uuid, const std::string& account,
                                               const std::string& digestSalt, Callback callback,
                                               Common::Dialog::Closed closed);
};

class Model : public Common::Dialog::Model {
public:
    const IVKT::IAccountTransferUI& Twitter() const { return *_twitter; }
    void SetTwitter(std::shared_ptr<IVKT::IAccountTransferUI> twitter) { _twitter = std::move(twitter); }

    // What the player reads in the end.
    using ResultArgument = std::shared_ptr<Common::Dialog::Argument>;
    static ResultArgument CreateArgumentFinishedRegisterTwitter(bool isDone, Common::Dialog::Closed closed);
    static ResultArgument CreateArgumentFinishedUnregisterTwitter(bool isDone, Common::Dialog::Closed closed);
    static ResultArgument CreateArgumentFinishedRegisterAppleID(bool isDone, Common::Dialog::Closed closed);

private:
    std::shared_ptr<IVKT::IAccountTransferUI> _twitter = std::make_shared<IVKT::AccountTransferUITwitter>();
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickAppleRegister, onClickPasswordRegister, onClickTwitterRegister,
        onClickTwitterUnRegister;

    static View* Create();

protected:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnPassword, btnTwitter, btnApple;

public:
    DERIVED_RECORD(View, Common::Dialog::View, btnPassword, btnTwitter, btnApple)

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void Setup() override;

private:
    static void OnClickPasswordRegister() { ZLKIT::Scene::Manager::AddScene("Title.AccountTransfer.Setting"); }
    void OnClickTwitterRegister();
    void OnClickTwitterUnRegister();
    void OnClickAppleRegister();
    // At once, or as soon as it is on top again.
    void CloseScreen();

    std::unique_ptr<Connect> connect_;
    bool isOnTop_ = false, closesNext_ = false;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Setting::Inheriting
