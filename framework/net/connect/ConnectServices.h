#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace IVKT::Common {

// What Connect needs of the game above it: dialogs to tell the player, and what has to be tidied up before the game
// starts anew. The screens fill it in at start.
struct ConnectServices {
    // The scene "Common.DialogError": a failure with its code, and one button.
    struct Failure {
        enum class Button { Close, Retry, ReStart };
        std::string title, msg;
        int32_t code = 0;
        Button button = Button::Close;
        std::function<void()> closed;
    };
    std::function<void(const Failure&)> openFailure = [](const Failure&) {};
    std::function<bool()> isFailureOpen = [] { return false; };

    // The scene "Common.Dialog".
    struct Notice {
        struct Button {
            std::string text;
            bool isBlue = true;  // or brown
            std::function<void()> onClick;
        };
        std::string title, msg;
        std::vector<Button> buttons;
        std::function<void()> closed;
        int32_t size = 0;  // the panel's height; 0 as it is drawn
        bool isCloseBtn = false;
        bool hasBaseDeco = false;
    };
    std::function<void(const Notice&)> openNotice = [](const Notice&) {};
    // A page of the game's web site that can't be closed.
    std::function<void(const std::string& address, const std::string& title)> openPage = [](const auto&, const auto&) {
    };

    std::function<void(bool isEnabled)> setGuildChat = [](bool) {};
    std::function<bool()> isTutorialComplete = [] { return true; };

    // Before the start from the scene "Boot". `reloadsProgress`: the server's data are new, so the place on the map is
    // to be found again.
    std::function<void()> closeMenus = [] {};
    std::function<void(bool reloadsProgress)> leaveEventMap = [](bool) {};
    std::function<void()> forgetBattleKey = [] {};
    std::function<void()> forgetBattle = [] {};
    std::function<void()> deletePlayer = [] {};  // the account and everything that is stored on the device

    std::function<void()> disconnectMultiplay = [] {};
    std::function<void()> leaveMultiplayRoom = [] {};  // with all that listens to the room

    static ConnectServices current;
};

}  // namespace IVKT::Common
