#include <algorithm>

#include "api/presentbox/PresentBox.h"
#include "server/Answers.h"

// The presents that wait for a player, and those that he has taken.

using namespace Ivra;
using Http::PresentBox::PresentReward;

namespace {

constexpr int32_t kItem = 2;                      // the kind of reward
constexpr size_t kMostTaken = 30;                 // presents that the history keeps

// Something for each day of the week.
constexpr std::pair<int32_t, int32_t> kDailyPresents[] = {{301001, 1}, {201001, 50}, {301002, 2}, {201002, 3},
                                                          {301001, 1}, {201001, 80}, {100001, 5}};

std::shared_ptr<PresentReward> Show(const Present& present) {
    auto shown = std::make_shared<PresentReward>();
    shown->present_id = present.present_id;
    shown->name = present.name;
    shown->desc = present.desc;
    shown->regist_ts = present.regist_ts;
    shown->receive_ts = present.receive_ts;
    const auto item = std::make_shared<Http::Result::RewardItem>();
    item->item_id = present.item_id;
    item->type = kItem;
    item->num = item->disp_num = present.num;
    shown->items.push_back(item);
    return shown;
}

template <class Fits>
std::vector<std::shared_ptr<PresentReward>> List(const Player& player, const Fits& fits) {
    std::vector<std::shared_ptr<PresentReward>> list;
    for (const Present& present : player.presents) {
        if (fits(present)) list.insert(list.begin(), Show(present));
    }
    return list;
}

bool IsWaiting(const Present& present) { return present.receive_ts == 0; }

}  // namespace

void Game::SendPresent(Player& player, int32_t itemId, int32_t num, const std::string& desc) const {
    const auto* const item = world_.Item(itemId);
    if (!item) return;
    const int64_t id = player.presents.empty() ? 1 : player.presents.back().present_id + 1;
    player.presents.push_back({id, itemId, num, item->item_name, desc, Now()});
}

// On a player's first call of a day.
void Game::DeliverPresents(Player& player) const {
    const int64_t today = Today();
    if (player.last_delivery == today) return;
    if (player.last_delivery == 0) {
        SendPresent(player, 301001, 3, "おりのくにへ ようこそ！");
        SendPresent(player, 100001, 30, "おりのくにへ ようこそ！");
    }
    player.last_delivery = today;
    const auto& [item, num] = kDailyPresents[static_cast<size_t>(today) % std::size(kDailyPresents)];
    SendPresent(player, item, num, "きょうの おとどけもの");
}

std::shared_ptr<Http::User::NoticeDetail> Game::PresentNotice(const Player& player) {
    auto notice = std::make_shared<Http::User::NoticeDetail>();
    notice->notice_num = static_cast<int32_t>(std::ranges::count_if(player.presents, &IsWaiting));
    return notice;
}

Game::Json Game::PresentList(const Form&, Player& player) {
    Http::PresentBox::PresentListResponse answer;
    answer.present_list = List(player, &IsWaiting);
    return ToAnswer(answer);
}

Game::Json Game::PresentRecvHistory(const Form&, Player& player) {
    Http::PresentBox::PresentRecvHistoryResponse answer;
    answer.receive_list = List(player, [](const Present& present) { return !IsWaiting(present); });
    return ToAnswer(answer);
}

Game::Json Game::PresentRecv(const Form& form, Player& player) {
    constexpr int64_t kAll = -1;
    Http::PresentBox::PresentRecvResponse answer;
    const int64_t wanted = form.Numbers("uniq_id").empty() ? 0 : form.Numbers("uniq_id").front();
    for (Present& present : player.presents) {
        if (!IsWaiting(present) || (wanted != kAll && present.present_id != wanted)) continue;
        present.receive_ts = Now();
        player.CountOf(present.item_id) += present.num;
        answer.receive_list.push_back(Show(present));
    }
    answer.is_receive_failed = answer.receive_list.empty();
    while (std::ranges::count_if(player.presents, std::not_fn(&IsWaiting)) > static_cast<int64_t>(kMostTaken)) {
        player.presents.erase(std::ranges::find_if(player.presents, std::not_fn(&IsWaiting)));
    }
    answer.present_list = List(player, &IsWaiting);
    answer.user = UserOf(player);
    return ToAnswer(answer);
}
