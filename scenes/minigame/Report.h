#pragma once

#include <cstdint>
#include <functional>

namespace Ivra::Http::Home {
struct MinigameInfo;
}

namespace Ivra::Scenes::MiniGame {

// Tells the server how a game went, and takes the reward. What is asked before, and what a button of these dialogs
// says, is the same for all small games. A report is kept until it is answered: the client may be closed before.
class Report {
public:
    // `agreed` is called when the player wants to report, or to share his result for another play; `closed` in any
    // case.
    static void Confirm(bool isDecision, const Http::Home::MinigameInfo& info, std::function<void(bool agreed)> closed);
    // `accepted` gets the count that the server has taken, as the reward is shown.
    static void Send(const Http::Home::MinigameInfo& info, int32_t count, std::function<void(int32_t num)> accepted);
    // Asks what became of the last one. False when that is known.
    static bool SendAgain();
    static void Forget();

private:
    struct Sent;
    static void Send(const Sent& report, std::function<void(int32_t num)> accepted);
};

}  // namespace Ivra::Scenes::MiniGame
