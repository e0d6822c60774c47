#pragma once

#include <functional>
#include <optional>
#include <utility>

#include "framework/net/login/AccountTransfer.h"
#include "framework/net/login/Calls.h"
#include "framework/net/login/Util.h"

namespace ZLKIT::Twitter {

// Signing in with Twitter. This device has no way to do it, so there is never a session; a version for phones fills in
// its own.
struct SignIn {
    std::function<void()> initialize = [] {};
    std::function<std::optional<int64_t>()> sessionUserId = [] { return std::optional<int64_t>(); };
    // A player who doesn't sign in gives no answer.
    std::function<void(std::function<void(int64_t userId)> completed)> logIn;
    std::function<void()> logOut = [] {};

    bool IsAvailable() const { return logIn != nullptr; }

    static inline SignIn& Current() {
        static SignIn current;
        return current;
    }
};

// By the Twitter user whom the player has bound to the account; the server knows a digest of the user's id. What the
// objects know belongs to all of them: screens make a new one to ask for the result.
class AbstractAccountTransferBaseTwitter : public virtual Login::IAccountTransferBase {
public:
    AbstractAccountTransferBaseTwitter() {
        TwitterInit();
        if (const auto user = SignIn::Current().sessionUserId()) {
            OnLoginComplete(*user);
        } else if (SignIn::Current().IsAvailable()) {
            SignIn::Current().logIn(&OnLoginComplete);
        }
    }
    // Once a run.
    static void TwitterInit() {
        if (!std::exchange(isInitialized_, true)) SignIn::Current().initialize();
    }

    std::string Type() const override { return "twitter"; }
    bool IsRequestReady() const override { return !authString_.empty(); }
    bool HasSession() const override { return SignIn::Current().sessionUserId().has_value(); }

protected:
    static void OnLoginComplete(int64_t userId) {
        authString_ = Login::Util::GetPasswordDigest(std::to_string(userId));
    }

    static inline bool isInitialized_ = false;
    static inline std::string authString_;
};

class AccountTransferExecTwitter : public AbstractAccountTransferBaseTwitter, public Login::IAccountTransferExec {
public:
    std::string Account() const override { return account_; }
    std::string Uuid() const override { return uuid_; }
    std::string TransferId() const override { return transferId_; }

    Login::RequestPtr CreateExecRequest(const std::string& secureId, int32_t platform) override {
        return HttpRequest::Twitter::AccountTransferTwitterRequest::Create(authString_, secureId, platform);
    }
    void HandleExecResponse(const Login::ResponsePtr& response, int32_t code, const std::string&) override {
        if (code != 0) return;
        const auto answer = std::static_pointer_cast<HttpRequest::Twitter::AccountTransferTwitterResponse>(response);
        account_ = answer->account_id;
        uuid_ = answer->uuid;
        transferId_ = answer->transfer_id;
    }

private:
    static inline std::string account_, uuid_, transferId_;
};

class AccountTransferRegistTwitter : public AbstractAccountTransferBaseTwitter, public Login::IAccountTransferRegist {
public:
    Login::RequestPtr CreateRegistRequest(const std::string&, const std::string& uuid,
                                          const std::string& secureId) override {
        return HttpRequest::Twitter::AccountTransferTwitterRegistRequest::Create(authString_, uuid, secureId);
    }
};

// The server removes a binding when it is asked for the same one again.
class AccountTransferUnregistTwitter : public AbstractAccountTransferBaseTwitter,
                                       public Login::IAccountTransferUnregist {
public:
    Login::RequestPtr CreateUnregistRequest(const std::string&, const std::string& uuid,
                                            const std::string& secureId) override {
        return HttpRequest::Twitter::AccountTransferTwitterRegistRequest::Create(authString_, uuid, secureId);
    }
};

}  // namespace ZLKIT::Twitter

namespace IVKT {

// One way to transfer accounts, as the screens offer it.
class IAccountTransferUI {
public:
    virtual ~IAccountTransferUI() = default;
    virtual bool IsAccountAuthReady() const = 0;
    virtual std::shared_ptr<ZLKIT::Login::IAccountTransferRegist> GetAccountTransferRegist() const = 0;
    virtual std::shared_ptr<ZLKIT::Login::IAccountTransferExec> GetAccountTransferExec() const = 0;
    virtual std::shared_ptr<ZLKIT::Login::IAccountTransferUnregist> GetAccountTransferUnregist() const = 0;
};

class AccountTransferUITwitter : public IAccountTransferUI {
public:
    bool IsAccountAuthReady() const override { return true; }
    std::shared_ptr<ZLKIT::Login::IAccountTransferRegist> GetAccountTransferRegist() const override {
        return std::make_shared<ZLKIT::Twitter::AccountTransferRegistTwitter>();
    }
    std::shared_ptr<ZLKIT::Login::IAccountTransferExec> GetAccountTransferExec() const override {
        return std::make_shared<ZLKIT::Twitter::AccountTransferExecTwitter>();
    }
    std::shared_ptr<ZLKIT::Login::IAccountTransferUnregist> GetAccountTransferUnregist() const override {
        return std::make_shared<ZLKIT::Twitter::AccountTransferUnregistTwitter>();
    }
};

}  // namespace IVKT
