#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "server/rules/Goods.h"

// Something that waits in the player's present box, or that he has taken from it.
struct Present {
    int64_t present_id{};
    int32_t type{2};  // a PRIZE_TYPE; an item where an older server kept none
    int32_t item_id{};
    int32_t num{};
    std::string name;
    std::string desc;
    int64_t regist_ts{};
    int64_t receive_ts{};  // 0: it waits
    RECORD(Present, present_id, type, item_id, num, name, desc, regist_ts, receive_ts)
};

struct PresentBox {
    std::vector<Present> presents;  // oldest first
    int64_t last_delivery{};        // the day of the last daily present
    RECORD(PresentBox, presents, last_delivery)
};

namespace Presents {

inline bool IsWaiting(const Present& present) { return present.receive_ts == 0; }
// Today's name, which may differ from the one that a present was sent with; empty for what there is no more.
std::string NameOf(const World& world, const Goods::Prize& prize);
// `desc` tells the player why he gets it.
void Send(Call& call, const Player& player, const Goods::Prize& prize, const std::string& desc);
// Gives him these rewards. Those for which he has no room wait here instead, each as a whole, and are answered.
std::vector<std::shared_ptr<Ivra::Http::Result::RewardItem>> Deliver(
    Call& call, Player& player, const std::vector<std::shared_ptr<Ivra::Http::Result::RewardItem>>& rewards,
    const std::string& desc, Goods::Receipt& receipt);
// A ticket: the lottery draws it as it is taken out of the box, so it has to lie there first.
bool IsDrawn(const World& world, const Goods::Prize& prize);
// The badge of the box.
std::shared_ptr<Ivra::Http::User::NoticeDetail> Notice(Call& call, const Player& player);

}  // namespace Presents
