#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Ivra::Http::Battle {
struct BattleContinueResponse;
struct BattleRetireResponse;
}  // namespace Ivra::Http::Battle

namespace Ivra::Scenes::Battle {

// What a battle asks of the server after a defeat. Failures are told to the player before the callback, which then gets
// no answer, or one with a code other than 0.
class Connect {
public:
    template <class Response>
    using Callback = std::function<void(std::shared_ptr<Response> response, int32_t code, const std::string& message)>;

    // The player pays to go on.
    static void RequestBattleContinue(int32_t questId, Callback<Http::Battle::BattleContinueResponse> callback,
                                      bool retry);
    // The battle is given up, and nothing is left of it on the device. After a refusal it can still go on; `isQuiet`
    // hides that from a player who knows of no battle. Quest 0 is whichever battle the server has open.
    static void RequestBattleRetire(int32_t questId, bool isMulti,
                                    Callback<Http::Battle::BattleRetireResponse> callback, bool retry,
                                    bool isQuiet = false);
    // Whether the answer to that means that the battle is over: the server may have closed it before.
    static bool IsRetired(bool hasAnswer, int32_t code);
};

}  // namespace Ivra::Scenes::Battle
