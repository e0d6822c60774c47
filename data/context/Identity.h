#pragma once

#include <string>

namespace Ivra::Util {

// All by which the servers know an account. It is stored in one go, so that no device ends up with half of one.
struct Identity {
    std::string account, uuid, transferId, transferPassword;

    // False when it couldn't be written: the device still has its former account.
    bool Store() const;
};

}  // namespace Ivra::Util
