#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Http::Battle {
struct BattleResultResponse;
}
namespace Ivra::Http::Item {
struct Reward;
}
namespace Ivra::Http::Result {
struct RewardItem;
}
namespace Ivra::Scenes::Common {
struct ItemData;
}

// What the screens after a battle are opened with. Each calls back once, when it has gone, however it was closed.
namespace Ivra::Scenes::Result {

struct StepArgument : Engine::Boxed {
    explicit StepArgument(std::function<void()> callback) : callback(std::move(callback)) {}

    std::function<void()> callback;
};

namespace NewWord {
using Argument = StepArgument;
}
namespace Collect {
using Argument = StepArgument;
}
namespace BattlePass {
class BattlePassResultInfo;

// "Result.BattlePass": the points that a battle has earned for a battle pass.
struct Argument : Engine::Boxed {
    Argument(std::function<void()> onClosed, std::shared_ptr<BattlePassResultInfo> battlePassInfo)
        : onClosed(std::move(onClosed)), battlePassInfo(std::move(battlePassInfo)) {}

    std::function<void()> onClosed;
    std::shared_ptr<BattlePassResultInfo> battlePassInfo;
};
}  // namespace BattlePass

namespace Mission {
using Argument = StepArgument;

// "Result.Mission.Item": one thing that the player has just got.
namespace Item {
struct Argument : StepArgument {
    Argument(std::shared_ptr<Common::ItemData> item, std::function<void()> callback, bool isRandom = false,
             std::shared_ptr<Http::Result::RewardItem> rewardItem = nullptr)
        : StepArgument(std::move(callback)),
          item(std::move(item)),
          isRandom(isRandom),
          rewardItem(std::move(rewardItem)) {}

    std::shared_ptr<Common::ItemData> item;  // with the number that was got; only counts without a `rewardItem`
    bool isRandom;                           // tells before closing that it was sent to the presents
    std::shared_ptr<Http::Result::RewardItem> rewardItem;
    const char* title = "battle_result_mission_item";  // the text's key; some say what it is for
};
}  // namespace Item
}  // namespace Mission

namespace Exp {
using Rewards = std::vector<std::shared_ptr<Http::Item::Reward>>;

struct Argument : StepArgument {
    Argument(std::function<void()> callback, Rewards rewards)
        : StepArgument(std::move(callback)), userLevelRewards(std::move(rewards)) {}

    Rewards userLevelRewards;  // for the ranks that were reached
};

namespace LvUp {
using Argument = StepArgument;
}
}  // namespace Exp

namespace Reward {
struct Argument : StepArgument {
    Argument(std::function<void()> callback, std::shared_ptr<Http::Battle::BattleResultResponse> response)
        : StepArgument(std::move(callback)), response(std::move(response)) {}

    std::shared_ptr<Http::Battle::BattleResultResponse> response;
};
}  // namespace Reward

namespace BringUp {
// Told whether the player wants to evolve his cards now.
struct Argument : Engine::Boxed {
    explicit Argument(std::function<void(bool)> callback) : callback(std::move(callback)) {}

    std::function<void(bool)> callback;
};

namespace List {
using Argument = BringUp::Argument;
}
}  // namespace BringUp

namespace Retry {
struct Argument : Engine::Boxed {
    explicit Argument(std::function<void(int32_t)> closed) : closed(std::move(closed)) {}

    std::function<void(int32_t index)> closed;  // above 0: the next battle begins
};
}  // namespace Retry

}  // namespace Ivra::Scenes::Result
