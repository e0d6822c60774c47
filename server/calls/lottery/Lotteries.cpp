#include "server/calls/lottery/Lotteries.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/tutorial/TutorialDef.h"
#include "engine/base/Format.h"
#include "framework/net/http/ResCode.h"
#include "server/Pages.h"
#include "server/rules/Clock.h"

using namespace Ivra;
using Prize = Ivra::Server::Define::Game;

namespace Lotteries {

namespace {

template <class Fits>
const Lottery& FindOpen(PlayerCall& call, const Fits& fits) {
    for (const Lottery& lottery : All(call.world)) {
        if (fits(lottery) && IsOpen(call, lottery)) return lottery;
    }
    throw Refusal{ResCode::GACHA_FINISH, "この福引きは おわりました。"};
}

bool HasDraw(const Lottery& lottery, int64_t id) {
    return id != 0 && (lottery.gacha_id == id || lottery.multi_gacha_id == id);
}

std::string Percent(int32_t thousandths) {
    return Engine::Format("{0}.{1:000}%", {thousandths / 1000, thousandths % 1000});
}

}  // namespace

int32_t Tally::DrawsToday() {
    if (Clock::IsNewDay(day)) today = 0;
    return today;
}

Tally* LotteryBook::Find(int32_t group) {
    const auto known = std::ranges::find(tallies, group, &Tally::group);
    return known == tallies.end() ? nullptr : &*known;
}

Tally& LotteryBook::Of(int32_t group) {
    const auto known = std::ranges::find(tallies, group, &Tally::group);
    return known != tallies.end() ? *known : tallies.emplace_back(Tally{group});
}

const std::vector<Lottery>& All(const World& world) { return world.Table<Lottery>("lotteries"); }

bool IsOpen(PlayerCall& call, const Lottery& lottery) {
    if (lottery.present_item != 0) return false;
    const bool isTaught = call.player.tutorial_step == TutorialDef::TUTORIAL_GACHA;
    if (lottery.is_first || isTaught) return lottery.is_first == isTaught;
    if (lottery.per_day == 0) return true;
    Tally* const tally = call.Mine<LotteryBook>().Find(lottery.gacha_group_id);
    return !tally || tally->DrawsToday() < lottery.per_day;
}

const Lottery& OfDraw(PlayerCall& call, int64_t id) {
    return FindOpen(call, [id](const Lottery& lottery) { return HasDraw(lottery, id); });
}

const Lottery& OfGroup(PlayerCall& call, int64_t group) {
    return FindOpen(call, [group](const Lottery& lottery) { return lottery.gacha_group_id == group; });
}

int64_t EndOf(const Lottery& lottery) { return lottery.per_day > 0 ? Clock::EndOfPeriod(1) : 0; }

std::shared_ptr<Http::Gacha::GachaTop> TopFor(PlayerCall& call, const Lottery& lottery) {
    auto top = std::make_shared<Http::Gacha::GachaTop>(lottery);
    const Tally* const tally = call.Mine<LotteryBook>().Find(lottery.gacha_group_id);
    top->end_ts = EndOf(lottery);
    top->is_new = lottery.is_new && !tally;  // to him
    if (lottery.steps.empty()) return top;
    const size_t step = tally ? static_cast<size_t>(tally->steps) % lottery.steps.size() : 0;
    top->step_no = static_cast<int32_t>(step) + 1;
    top->multi_item = std::make_shared<Http::Gacha::Resource>(lottery.steps[step]);
    return top;
}

int32_t LeftToday(Call& call, const Player& player) {
    if (player.tutorial_step >= 0) return 0;
    auto* const book = call.records.Find<LotteryBook>(player.user_id);
    int32_t left = 0;
    for (const Lottery& lottery : All(call.world)) {
        Tally* const tally = book ? book->Find(lottery.gacha_group_id) : nullptr;
        left += std::max(lottery.per_day - (tally ? tally->DrawsToday() : 0), 0);
    }
    return left;
}

void CheckPicks(const Lottery& lottery, const std::vector<int64_t>& picks, bool isComplete) {
    size_t offered = 0;
    for (const auto& group : lottery.candidates) {
        const auto taken = std::ranges::count_if(
            picks, [&](int64_t id) { return std::ranges::find(group.lineup, id) != group.lineup.end(); });
        offered += static_cast<size_t>(taken);
        if (taken > group.num_of_selection || (isComplete && taken < group.num_of_selection))
            throw Refusal{ResCode::GACHA_SELECT_CARD_IS_INVALID, "えらんだなかまを たしかめてください。"};
    }
    const auto isDouble = [&picks](int64_t id) { return std::ranges::count(picks, id) > 1; };
    if (offered != picks.size() || std::ranges::any_of(picks, isDouble))
        throw Refusal{ResCode::GACHA_SELECT_CARD_IS_INVALID, "えらんだなかまを たしかめてください。"};
}

std::vector<int32_t> PicksOf(const Http::Gacha::CandidateLineup& candidates, const std::vector<int32_t>& picks) {
    std::vector<int32_t> found;
    std::ranges::copy_if(picks, std::back_inserter(found), [&candidates](int32_t id) {
        return std::ranges::find(candidates.lineup, id) != candidates.lineup.end();
    });
    return found;
}

std::vector<std::shared_ptr<Http::Gacha::PickUp>> LineUp(const World& world, const Lottery& lottery) {
    std::vector<std::shared_ptr<Http::Gacha::PickUp>> all;
    for (const Share& share : lottery.odds) {
        const auto* const group =
            share.picks > 0 ? &lottery.candidates.at(static_cast<size_t>(share.picks) - 1) : nullptr;
        const std::vector<int32_t>& ids = group ? group->lineup : share.ids;
        // Of candidates, each has the chance that it gets by being picked.
        const int64_t sharers = group ? group->num_of_selection : static_cast<int64_t>(ids.size());
        for (const int32_t id : ids) {
            auto entry = std::make_shared<Http::Gacha::PickUp>();
            entry->item_id = id;
            entry->type = share.type;
            entry->num = share.num;
            // Where players choose from an offer, what counts is who gets into it.
            const int64_t chance = lottery.lineups.empty() ? share.share * 10 : kOfferedAlone * 100'000;
            entry->val = static_cast<int32_t>(chance / std::max<int64_t>(sharers, 1));
            entry->pick_up = std::ranges::any_of(lottery.pickup_list, [id](const auto& featured) {
                return !featured->is_banner && featured->item_id == id;
            });
            all.push_back(std::move(entry));
        }
    }
    return all;
}

std::vector<int32_t> CardsFor(const World& world, int32_t item) {
    std::vector<int32_t> cards;
    const auto lottery = std::ranges::find_if(All(world), [item](const Lottery& known) {
        return known.present_item == item ||
               (known.item && known.item->item_id == item && known.category == Prize::GACHA_TYPE_TICKET);
    });
    if (lottery == All(world).end()) return cards;
    for (const auto& entry : LineUp(world, *lottery)) {
        if (entry->type == Prize::PRIZE_TYPE_CHARACTER) cards.push_back(entry->item_id);
    }
    return cards;
}

std::string RatesPage(const World& world, int64_t id) {
    const auto& lotteries = All(world);
    const auto lottery = std::ranges::find_if(lotteries, [id](const Lottery& known) { return HasDraw(known, id); });
    if (lottery == lotteries.end()) return "";
    const char* const meaning = lottery->lineups.empty()
                                    ? "1回引いたときに 出る確率です。"
                                    : "ひとりで引いて その組を えらんだときに、候補に 入る確率です。";
    std::string rows;
    for (const auto& entry : LineUp(world, *lottery)) {
        const bool isCard = entry->type == Prize::PRIZE_TYPE_CHARACTER;
        const auto* const card = isCard ? world.Card(entry->item_id) : nullptr;
        const auto* const item = isCard ? nullptr : world.Item(entry->item_id);
        const std::string name = card ? card->name : item ? item->item_name : "";
        rows += "<tr><td>" + name + (entry->num > 1 ? " ×" + std::to_string(entry->num) : "") + "<td>" +
                Percent(entry->val);
    }
    return Pages::Dressed(lottery->name, "<p>" + lottery->free_txt + " " + lottery->desc + "</p><p>" + meaning +
                                             "</p><table>" + rows + "</table>");
}

}  // namespace Lotteries
