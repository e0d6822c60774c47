#pragma once

#include "framework/net/login/AccountTransfer.h"
#include "framework/net/login/Calls.h"
#include "framework/net/login/Util.h"

namespace ZLKIT::Login {

// By a transfer id and a password that the player has set before. Of the password only the digest is kept. What the
// objects know belongs to all of them: screens make a new one to ask for the result.
class AbstractAccountTransferBasePassword : public virtual IAccountTransferBase {
public:
    AbstractAccountTransferBasePassword(const std::string& transferId, const std::string& password) {
        transferId_ = transferId;
        authString_ = Util::GetPasswordDigest(password);
    }
    std::string Type() const override { return "password"; }
    bool IsRequestReady() const override { return !transferId_.empty() && !authString_.empty(); }

protected:
    static inline std::string transferId_, authString_;
};

class AccountTransferExecPassword : public AbstractAccountTransferBasePassword, public IAccountTransferExec {
public:
    using AbstractAccountTransferBasePassword::AbstractAccountTransferBasePassword;

    std::string Account() const override { return account_; }
    std::string Uuid() const override { return uuid_; }
    std::string TransferId() const override { return transferId_; }

    RequestPtr CreateExecRequest(const std::string& secureId, int32_t platform) override {
        return HttpRequest::Login::AccountTransferRequest::Create(transferId_, authString_, secureId, platform);
    }
    void HandleExecResponse(const ResponsePtr& response, int32_t code, const std::string&) override {
        if (code != 0) return;
        const auto answer = std::static_pointer_cast<HttpRequest::Login::AccountTransferResponse>(response);
        account_ = answer->account_id;
        uuid_ = answer->uuid;
    }

private:
    static inline std::string account_, uuid_;
};

class AccountTransferRegistPassword : public AbstractAccountTransferBasePassword, public IAccountTransferRegist {
public:
    using AbstractAccountTransferBasePassword::AbstractAccountTransferBasePassword;

    RequestPtr CreateRegistRequest(const std::string&, const std::string& uuid, const std::string& secureId) override {
        return HttpRequest::Login::AccountTransferPasswordRegistRequest::Create(transferId_, authString_, uuid,
                                                                                secureId);
    }
};

}  // namespace ZLKIT::Login
