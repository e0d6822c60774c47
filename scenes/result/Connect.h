#pragma once

#include <functional>
#include <memory>

#include "scenes/common/connect/ConnectBase.h"

namespace Ivra::Http::Battle {
struct BattleResultResponse;
}

namespace Ivra::Scenes::Result {

// Reports the battle of the data store's resultBattleData, and takes over what it has earned.
class Connect : public IVKT::Scene::ConnectBase {
public:
    using Callback = std::function<void(const std::shared_ptr<Http::Battle::BattleResultResponse>& answer)>;

    // The callback comes only when the server has accepted the result; nothing of the battle is left on the device
    // then. After a refusal the player returns to the hub. From there the result is sent once more, unless the server
    // says that it will never take it.
    static void RequestBattleResult(Callback callback);

private:
    static void TakeOver(const Http::Battle::BattleResultResponse& answer);
    static void OnRefused(int32_t code);

    static inline bool wasRefused_ = false;
};

}  // namespace Ivra::Scenes::Result
