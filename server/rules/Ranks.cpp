#include "server/rules/Ranks.h"

#include <utility>

#include "api/base/Game.h"
#include "server/rules/Goods.h"
#include "server/rules/Presents.h"
#include "server/rules/Users.h"

namespace {

constexpr int32_t kItem = Ivra::Server::Define::Game::PRIZE_TYPE_ITEM;

struct RankChange {
    bool is_made_up{};
    RECORD(RankChange, is_made_up)
};

}  // namespace

const std::vector<Ivra::Http::Home::UserLevelReward>& Ranks::Rewards() {
    static const std::vector<Ivra::Http::Home::UserLevelReward> rewards = {
        {5, 301001},  {10, 204001}, {15, 204002}, {20, 204002}, {30, 204002},
        {40, 204002}, {50, 204002}, {60, 303001}, {80, 204002}, {100, 204002}};
    return rewards;
}

std::vector<std::shared_ptr<Ivra::Http::Item::Reward>> Ranks::Reward(Call& call, Player& player, int32_t before,
                                                                     int32_t after) {
    std::vector<std::shared_ptr<Ivra::Http::Item::Reward>> given;
    Goods::Receipt receipt;
    for (const auto& reward : Rewards()) {
        if (before >= reward.user_level || reward.user_level > after) continue;
        Goods::Give(call, player, {kItem, reward.item_id, 1}, receipt);
        given.push_back(std::make_shared<Ivra::Http::Item::Reward>(Ivra::Http::Item::Reward{kItem, reward.item_id, 1}));
    }
    return given;
}

void Ranks::MakeUp(Call& call, const Player& player) {
    if (std::exchange(call.records.Get<RankChange>(player.user_id).is_made_up, true)) return;
    const int32_t rank = Users::RankOf(player.exp);
    const int32_t exp = player.exp - Users::ExtraExp(rank + 1);  // which the store has added
    int32_t before = 1;
    while (50 * before * (before + 1) <= exp) ++before;
    for (const auto& reward : Rewards()) {
        if (before < reward.user_level && reward.user_level <= rank)
            Presents::Send(call, player, {kItem, reward.item_id, 1}, "段位のごほうび");
    }
}
