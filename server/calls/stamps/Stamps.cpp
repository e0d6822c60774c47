#include <algorithm>
#include <stdexcept>

#include "api/master/Banner.h"
#include "api/master/Shop.h"
#include "api/stamp/Stamp.h"
#include "framework/net/http/ResCode.h"
#include "server/Call.h"
#include "server/rules/Clock.h"

// The stamps that players send each other in shared battles.

using namespace Ivra::Http::Stamp;

namespace {

constexpr int32_t kDecks = 3, kForBattles = 1;
constexpr size_t kPlacesOfStamps = 12;

// The decks of a player, in the order of their numbers.
struct StampDecks {
    std::vector<StampDeck> decks;
    RECORD(StampDecks, decks)
};

bool HasStamp(const Player& player, int64_t id) { return std::ranges::find(player.stamps, id) != player.stamps.end(); }

// Everybody begins with the stamps of the first group, and has them at hand.
std::vector<StampDeck>& DecksOf(PlayerCall& call) {
    constexpr int32_t kFirstGroup = 1;
    auto& decks = call.Mine<StampDecks>().decks;
    if (!decks.empty()) return decks;
    for (int32_t no = 1; no <= kDecks; ++no) decks.push_back({kForBattles, no, std::vector<int32_t>(kPlacesOfStamps)});
    size_t place = 0;
    for (const auto& stamp : call.world.Table<Ivra::Http::StampBase>("stamp")) {
        if (stamp.group_id != kFirstGroup) continue;
        if (!HasStamp(call.player, stamp.stamp_id)) call.player.stamps.push_back(stamp.stamp_id);
        if (place < kPlacesOfStamps) decks.front().stamp_ids[place++] = stamp.stamp_id;
    }
    return decks;
}

template <class Answer>
void TellDecks(PlayerCall& call, Answer& answer) {
    for (const StampDeck& deck : DecksOf(call)) answer.stamp_decks.push_back(std::make_shared<StampDeck>(deck));
}

Json GetStampList(PlayerCall& call) {
    GetStampListResponse answer;
    TellDecks(call, answer);
    answer.stamp_ids = call.player.stamps;
    if (call.form.IsTrue("require_shop_stamp_ids")) {
        for (const auto& goods : call.world.Table<Ivra::Http::Shop::CatalogBase>("catalogs")) {
            if (goods.start_ts > Clock::Now()) continue;
            std::ranges::copy_if(goods.stamp_ids, std::back_inserter(answer.shop_stamp_ids),
                                 [&call](int32_t id) { return !HasStamp(call.player, id); });
        }
    }
    return ToAnswer(answer);
}
ANSWER("GetStampList.do", GetStampList)

Json UpdateStampDeck(PlayerCall& call) {
    if (call.form.Number("stamp_type") != kForBattles) throw std::invalid_argument("stamp_type");
    for (StampDeck& deck : DecksOf(call)) {
        const std::vector<int64_t> ids = call.form.Numbers("deck" + std::to_string(deck.deck_no) + "_stamp_ids");
        if (ids.size() != kPlacesOfStamps) throw std::invalid_argument("stamp_ids");
        for (const int64_t id : ids) {
            if (id != 0 && !HasStamp(call.player, id))
                throw Refusal{ResCode::DATA_NOT_USERS, "そのスタンプは もっていません。"};
        }
        deck.stamp_ids.assign(ids.begin(), ids.end());
    }
    UpdateStampDeckResponse answer;
    TellDecks(call, answer);
    return ToAnswer(answer);
}
ANSWER("UpdateStampDeck.do", UpdateStampDeck)

}  // namespace
