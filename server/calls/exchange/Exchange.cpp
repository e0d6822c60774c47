// The exchange shops, and the exchanges.

#include <algorithm>
#include <set>

#include "api/base/Game.h"
#include "framework/net/http/ResCode.h"
#include "server/calls/exchange/Barter.h"
#include "server/rules/Boards.h"
#include "server/rules/Cards.h"
#include "server/rules/Evolutions.h"
#include "server/rules/Missions.h"
#include "server/rules/Presents.h"
#include "server/rules/Users.h"

using namespace Ivra;
namespace ExchangeApi = Ivra::Http::Exchange;
using Kind = Server::Define::Game;
using Barter::BarterOffer;
using Barter::BarterShop;

namespace {

constexpr int64_t kNothingSaid = -1;  // of a shop's end

// What catalogues of both kinds tell of an offer.
template <class Entry>
std::shared_ptr<Entry> Show(PlayerCall& call, const BarterOffer& offer) {
    auto entry = std::make_shared<Entry>();
    entry->exchange_catalog_id = offer.offer_id;
    entry->name = offer.name;
    entry->icon = offer.icon;
    entry->ribbon = offer.ribbon;
    entry->reset_ts = offer.Reset();
    entry->rest_num = Barter::LeftOf(call, offer);
    for (const Goods::Prize& prize : Barter::GoodsOf(call.world, offer)) {
        auto reward = std::make_shared<Http::Result::RewardItem>();
        reward->type = prize.type;
        reward->item_id = prize.id;
        reward->num = reward->disp_num = static_cast<int32_t>(prize.num);
        entry->reward_items.push_back(std::move(reward));
    }
    return entry;
}

std::shared_ptr<ExchangeApi::ExchangeItem> Tell(int32_t type, int32_t id, int64_t num, bool isNew = false) {
    return std::make_shared<ExchangeApi::ExchangeItem>(
        ExchangeApi::ExchangeItem{type, id, static_cast<int32_t>(num), isNew});
}

// Hands the goods over. What is drawn and what finds no room waits in the present box.
void HandOver(PlayerCall& call, const BarterOffer& offer, int32_t count, ExchangeApi::ExchangeExecResponse& answer) {
    Goods::Receipt receipt;
    for (const Goods::Prize& prize : Barter::GoodsOf(call.world, offer)) {
        const int64_t num = prize.num * count;
        if (Presents::IsDrawn(call.world, prize)) {
            Presents::Send(call, call.player, {prize.type, prize.id, num}, "交換所の おたのしみ");
            for (int64_t i = 0; i < num; ++i) answer.failed_list.push_back(Tell(Kind::PRIZE_TYPE_RANDOM, prize.id, 1));
            continue;
        }
        const int64_t taken = std::min(num, Goods::RoomFor(call.world, call.player, prize));
        Goods::Give(call, call.player, {prize.type, prize.id, taken}, receipt);
        if (taken == num) continue;
        Presents::Send(call, call.player, {prize.type, prize.id, num - taken}, "交換所で もちきれなかったもの");
        answer.failed_list.push_back(Tell(prize.type, prize.id, num - taken));
    }
    for (const auto& item : receipt.items)
        answer.received_list.push_back(Tell(item->type, item->item_id, item->num, item->is_new));
    answer.cards = std::move(receipt.cards);
    Barter::Note(call, offer, count);
    answer.user = Users::Describe(call, call.player);
    answer.notice_present_box = Presents::Notice(call, call.player);
    answer.notice_evolve_box = Evolutions::Notice(call);
    answer.notice_homework_box = Missions::Notice(call, call.player);
    answer.notice_panel_boxes = Boards::Notices(call, call.player);
}

Json ExchangeShopList(PlayerCall& call) {
    const int64_t portal = call.form.Number("event_portal_id");
    ExchangeApi::ExchangeShopListResponse answer;
    for (const BarterShop& shop : Barter::Shops(call.world)) {
        if (portal == 0 || shop.event_portal_id == portal) answer.shop_list.push_back(Barter::Describe(call, shop));
    }
    return ToAnswer(answer);
}
ANSWER("ExchangeShopList.do", ExchangeShopList)

Json ExchangeCatalogList(PlayerCall& call) {
    const BarterShop& shop = Barter::ShopOf(call, false);
    ExchangeApi::ExchangeCatalogListResponse answer;
    for (const BarterOffer* offer : Barter::OffersOf(call.world, shop)) {
        auto entry = Show<ExchangeApi::ExchangeCatalog>(call, *offer);
        for (const auto& item : offer->price) entry->use_items.push_back(std::make_shared<Http::User::Item>(item));
        answer.catalog_list.push_back(std::move(entry));
    }
    answer.user_items = Barter::PurseFor(call, shop);
    answer.end_ts = kNothingSaid;
    answer.header_banner_id = shop.banner_id;
    return ToAnswer(answer);
}
ANSWER("ExchangeCatalogList.do", ExchangeCatalogList)

Json ExchangeLuckCatalogList(PlayerCall& call) {
    const BarterShop& shop = Barter::ShopOf(call, true);
    ExchangeApi::ExchangeLuckCatalogListResponse answer;
    for (const BarterOffer* offer : Barter::OffersOf(call.world, shop)) {
        auto entry = Show<ExchangeApi::ExchangeLuckCatalog>(call, *offer);
        entry->consume_luck_pt = offer->luck_price;
        for (const auto& rate : shop.luck_rates)
            entry->luck_point_rates.push_back(std::make_shared<ExchangeApi::ExchangeLuckRate>(rate));
        answer.catalog_list.push_back(std::move(entry));
    }
    answer.end_ts = kNothingSaid;
    answer.header_banner_id = shop.banner_id;
    return ToAnswer(answer);
}
ANSWER("ExchangeLuckCatalogList.do", ExchangeLuckCatalogList)

Json ExchangeExec(PlayerCall& call) {
    int32_t count = 0;
    const BarterOffer& offer = Barter::ChosenOffer(call, Barter::ShopOf(call, false), count);
    for (const auto& [id, num] : offer.price) Goods::Pay(call.player, id, int64_t{num} * count);
    ExchangeApi::ExchangeExecResponse answer;
    HandOver(call, offer, count, answer);
    return ToAnswer(answer);
}
ANSWER("ExchangeExec.do", ExchangeExec)

// The player chooses whose luck he gives. A card's last point may be worth more than is still missing.
Json ExchangeLuckExec(PlayerCall& call) {
    const BarterShop& shop = Barter::ShopOf(call, true);
    int32_t count = 0;
    const BarterOffer& offer = Barter::ChosenOffer(call, shop, count);
    const auto lines = call.form.Numbers("use_luck_card_base_ids");
    const auto lucks = call.form.Numbers("use_luck_nums");
    const auto refuse = [] {
        throw Refusal{ResCode::EXCHANGE_PARAMETER_ERROR, "運を わける なかまを えらびなおしてください。"};
    };
    if (lines.size() != lucks.size() || std::set(lines.begin(), lines.end()).size() != lines.size()) refuse();

    ExchangeApi::ExchangeLuckExecResponse answer;
    int64_t points = 0;
    for (size_t i = 0; i < lines.size(); ++i) {
        const auto rate =
            std::ranges::find(shop.luck_rates, lines[i], &ExchangeApi::ExchangeLuckRate::card_evolve_base_id);
        if (rate == shop.luck_rates.end()) refuse();
        Cards::CardInfo* const card = Cards::FindCharacter(call.world, call.player, rate->card_evolve_base_id);
        const int32_t most = !card                      ? 0
                             : rate->exchange_limit < 0 ? card->luk
                                                        : std::min(card->luk, rate->exchange_limit);
        if (lucks[i] < 1 || lucks[i] > most) refuse();
        card->luk -= static_cast<int32_t>(lucks[i]);
        points += lucks[i] * rate->point_rate;
    }
    if (points < int64_t{offer.luck_price} * count) refuse();
    HandOver(call, offer, count, answer);
    // Only now: the exchange may have brought one of them new luck.
    for (const int64_t line : lines) {
        const auto* const card = Cards::FindCharacter(call.world, call.player, static_cast<int32_t>(line));
        answer.material_cards.push_back(std::make_shared<Cards::CardInfo>(*card));
    }
    return ToAnswer(answer);
}
ANSWER("ExchangeLuckExec.do", ExchangeLuckExec)

}  // namespace
