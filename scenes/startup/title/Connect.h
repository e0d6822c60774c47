#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "scenes/common/connect/ConnectBase.h"

namespace Ivra::Http {
struct BaseDataResponse;
struct LoginResponse;
struct RegistAccountResponse;
namespace AccountTransfer {
struct AccountTransferAppleIDResponse;
}
}  // namespace Ivra::Http

namespace ZLKIT::HttpRequest::Login {
struct AccountTransferPasswordRegistResponse;
struct AccountTransferResponse;
}  // namespace ZLKIT::HttpRequest::Login

namespace Ivra::Scenes::Title {

// The title's calls: a new account, the login, taking an account to another device, and the master data. Of the latter
// the device keeps what the server has sent last, one file for each table, and the server sends only what has changed
// since.
class Connect : public IVKT::Scene::ConnectBase {
public:
    // The client's part of the secret behind secure ids; the server has the same.
    static std::string Salt();

    template <class Answer>
    using Callback = std::function<void(const std::shared_ptr<Answer>& answer, int32_t code)>;

    // The answer is missing after a failure, which the player knows about then.
    void RequestResist(int32_t platform, Callback<Http::RegistAccountResponse> callback);
    void RequestLogin(Callback<Http::LoginResponse> callback);

    // Brings the account to this device that a password was set for. Of passwords only the digest goes out.
    void RequestTransferExecute(const std::string& transfer_id, const std::string& password,
                                const std::string& secure_id, int32_t platform,
                                Callback<ZLKIT::HttpRequest::Login::AccountTransferResponse> callback);
    // The same with the account that is bound to an Apple ID. No answer when the player doesn't sign in.
    void RequestAccountTransferAppleID(int32_t platform,
                                       Callback<Http::AccountTransfer::AccountTransferAppleIDResponse> callback);
    // Sets the password with which another device gets the account.
    void RequestSetTransferPass(const std::string& transfer_id, const std::string& password, const std::string& uuid,
                                const std::string& secure_id,
                                Callback<ZLKIT::HttpRequest::Login::AccountTransferPasswordRegistResponse> callback);

    // `callback` runs once all tables are in the data store, and only then.
    void RequestBaseData(std::function<void()> callback);
    // The tables that change with the weeks, for a client that runs across the end of a season. `callback` runs without
    // them, too, unless the game starts anew.
    static void RefreshSeasons(std::function<void()> callback);

private:
    using Tables = std::map<std::string, std::string>;  // the gzip of each table, by its key

    static void BaseDataCallback(const std::shared_ptr<Http::BaseDataResponse>& answer,
                                 const std::function<void()>& callback);
    static void RequestBaseData(const std::string& hash, const std::function<void()>& callback);
    // False when the tables can't be read; the store may then hold some of them.
    static bool ExpandBaseData(const Tables& tables);
    static bool RecycleBaseData();
    static Tables ReadCaches(const std::string& hash);
    static void SaveCaches(const std::string& hash, const Tables& tables, const std::string& formerHash);
};

}  // namespace Ivra::Scenes::Title
