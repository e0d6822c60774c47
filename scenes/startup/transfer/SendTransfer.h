#pragma once

#include "framework/net/connect/Connect.h"
#include "framework/net/login/Manager.h"

namespace Ivra::Scenes::Title::AccountTransfer {

// How the framework's account service sends its requests: with the game's own dialogs for what goes wrong.
inline void Send(const ZLKIT::Login::RequestPtr& request, const ZLKIT::Login::Manager::Answered& finished, bool, bool) {
    IVKT::Common::Connect::RequestAny(request, finished);
}

}  // namespace Ivra::Scenes::Title::AccountTransfer
