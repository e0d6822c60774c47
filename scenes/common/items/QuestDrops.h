#pragma once

#include <memory>
#include <vector>

namespace Ivra::Scenes::Common {

class QuestData;
struct QuestRewardData;

// What a quest can bring, as the screens before it show: each thing once, without numbers, the most precious first.
class QuestDrops {
public:
    enum class Player { Alone, Host, Guest };

    // `isFirst`: what comes with the first victory is still to be had.
    static std::vector<std::shared_ptr<QuestRewardData>> List(const QuestData& quest, Player player, bool isFirst);
};

}  // namespace Ivra::Scenes::Common
