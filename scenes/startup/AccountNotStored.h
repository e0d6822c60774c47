#pragma once

#include <utility>

#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes {

// The device couldn't keep the account that the server gave it, so it goes on with the one it had, if any.
inline void SayAccountNotStored(Common::Dialog::Closed closed) {
    Common::Dialog::Tell("account_not_stored_title", "account_not_stored_msg", std::move(closed));
}

}  // namespace Ivra::Scenes
