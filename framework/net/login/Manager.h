#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Routine.h"
#include "framework/core/state/Mode.h"
#include "framework/core/state/Singleton.h"
#include "framework/net/login/AccountTransfer.h"

namespace ZLKIT::HttpRequest::Login {
struct BaseDataVersion;
}

namespace ZLKIT::Login {

// What the account manager needs of the libraries above it, which fill it in at start.
struct Services {
    std::function<void(const std::string& url, const std::string& version, int32_t language)> startAssetBundles =
        [](const auto&, const auto&, int32_t) {};
    std::function<std::string()> assetBundleVersion = [] { return std::string(); };
    // The account that the game plays with.
    std::function<std::string()> account = [] { return std::string(); };
    std::function<std::string()> uuid = [] { return std::string(); };

    static Services current;
};

// The framework's account service: registers, logs in, keeps the tables of the master data on the device, and takes
// accounts from one device to another. It sends nothing itself: its callers give it a function that does, so that their
// dialogs tell the player what goes wrong.
class Manager : public Common::Singleton<Manager> {
public:
    STATES(State, None, CheckAccount, RegistAccount, Login, GetBaseData)

    static constexpr int32_t kNotReady = -9999;  // the way to transfer an account has nothing to send

    struct BaseDataVersion {
        std::string type, version;
    };
    using Answered = std::function<void(const ResponsePtr& response, int32_t code, const std::string& message)>;
    // Sends the request and answers once; 0 is success. Connect::RequestAny does it, for one.
    using HttpRequestDelegate =
        std::function<void(const RequestPtr& request, Answered finished, bool isRetry, bool isLogDisabled)>;
    using Finished = std::function<void(int32_t code, const std::string& message)>;
    using LoggedIn = std::function<void(bool isNewUser, int32_t code, const std::string& message)>;
    using Delivered =
        std::function<void(const std::string& type, const std::string& json, int32_t code, const std::string& message)>;

    static const std::string& Uuid() { return uuid_; }
    static const std::string& Account() { return account_; }
    static const std::string& TransferId() { return transferId_; }
    static const std::string& SessionID() { return sessionId_; }
    static int32_t Platform() { return platform_; }
    static const std::vector<BaseDataVersion>& BaseDataVersionList() { return basedata_version_; }
    static int32_t UserID() { return userId_; }
    const std::string& ServerID() const { return serverId_; }

    // Asks the root server for the addresses of the others.
    void GetUrl(HttpRequestDelegate send, Finished finished, const std::string& checkCode, int32_t languageCode,
                int32_t assetBundleLanguage, int32_t platform);
    // Registers a new player first.
    void Login(LoggedIn finished, const std::string& digestSalt);

    // For the caller to start: delivers one table, from the device if it has the version.
    Engine::Routine GetBaseDataStart(BaseDataVersion table, Delivered finished);
    static void RemoveBaseDataCaches();

    // Of the server that is known at present. The account and its uuid lie in the secret store.
    void LoadAccountData();
    void SaveAccountData();

    // `finished` gets kNotReady when nothing could be sent.
    void RegistAccountTransferAsync(HttpRequestDelegate send, Answered finished,
                                    std::shared_ptr<IAccountTransferRegist> method, const std::string& digestSalt);
    void UnregistAccountTransferAsync(HttpRequestDelegate send, Answered finished,
                                      std::shared_ptr<IAccountTransferUnregist> method, const std::string& digestSalt);
    void RequestAccountTransferAsync(HttpRequestDelegate send, Answered finished,
                                     std::shared_ptr<IAccountTransferExec> method, const std::string& secureId,
                                     int32_t platform);

protected:
    void OnSingletonAwake() override;
    void OnFrame() override { mode_->proc(); }

private:
    // `isReady` becomes false when it takes too long.
    static Engine::Routine WaitForMethod(std::shared_ptr<IAccountTransferBase> method, bool needsSession,
                                         bool& isReady);
    Engine::Routine Transfer(std::shared_ptr<IAccountTransferBase> method, bool needsSession,
                             std::function<RequestPtr()> makeRequest, Answered answered, Answered finished);
    Engine::Routine SaveTable(BaseDataVersion table, std::string data, std::string message, Delivered finished);
    void SaveVersions(const std::vector<std::shared_ptr<HttpRequest::Login::BaseDataVersion>>& announced);

    void CheckAccount_Init();
    void RegistAccount_Init();
    void Login_Init();

    static inline std::string uuid_, account_, transferId_, sessionId_;
    static inline int32_t platform_ = 0, userId_ = 0;
    static inline std::vector<BaseDataVersion> basedata_version_;

    std::unique_ptr<Common::Mode> mode_;
    bool isNewUser_ = false;
    std::string checkCode_, digestSalt_, serverId_;
    int32_t languageCode_ = 0;
    HttpRequestDelegate httpRequestFunc_;
    LoggedIn finishedCallback_;
};

}  // namespace ZLKIT::Login
