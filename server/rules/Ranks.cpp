#include "server/rules/Ranks.h"

#include "api/base/Game.h"
#include "server/rules/Presents.h"

const std::vector<Ivra::Http::Home::UserLevelReward>& Ranks::Rewards() {
    static const std::vector<Ivra::Http::Home::UserLevelReward> rewards = {
        {5, 301001},  {10, 204001}, {15, 205001}, {20, 204002}, {30, 100001},
        {40, 204002}, {50, 205001}, {60, 303001}, {80, 204002}, {100, 100001}};
    return rewards;
}

void Ranks::Reward(Call& call, Player& player, int32_t before, int32_t after) {
    constexpr int32_t kItem = Ivra::Server::Define::Game::PRIZE_TYPE_ITEM;
    for (const auto& reward : Rewards()) {
        if (before >= reward.user_level || reward.user_level > after) continue;
        Presents::Send(call, player, {kItem, reward.item_id, 1},
                       "段位" + std::to_string(reward.user_level) + "の ごほうび");
    }
}
