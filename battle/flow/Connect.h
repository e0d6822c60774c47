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
    static void RequestBattleContinue(int32_t questId, Callback<Http::Battle::BattleContinueResponse> callback, bool retry);
    // The battle is given up. Whatever the answer, it can't be taken up again.
    static void RequestBattleRetire(int32_t questId, bool isMulti, Callback<Http::Battle::BattleRetireResponse> callback,
                                    bool retry);
};

}  // namespace Ivra::Scenes::Battle
