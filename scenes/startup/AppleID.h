#pragma once

#include <functional>
#include <string>

#include "framework/core/state/Singleton.h"
#include "scenes/common/dialog/Model.h"

namespace AppleID {

enum class State : int32_t { Authorized, Revoked, NotFound, NotSignedIn };

struct UserInfo {
    std::string id, email, name, token;
};

// Signing in with an Apple ID. It isn't available on this device, so its screens don't offer it, and nothing that is
// asked for here ever answers.
class Manager : public ZLKIT::Common::Singleton<Manager> {
public:
    static bool IsAvailable() { return false; }
    void Login(std::function<void(const UserInfo& user)> completed, std::function<void(const std::string&)> failed) {}
    void CheckState(std::function<void(State state)> completed, std::function<void(const std::string&)> failed) {}
    static void OnLoginFailed(const std::string& error, Ivra::Scenes::Common::Dialog::Closed closed);
};

}  // namespace AppleID
