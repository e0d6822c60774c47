#include <algorithm>

#include "api/base/Rules.h"
#include "api/card/GrowthCalls.h"
#include "api/master/ItemDef.h"
#include "server/calls/growth/Growth.h"
#include "server/rules/Goods.h"

// Items that make a card stronger: experience, and boosts of its values.

using namespace Ivra;
using namespace Http::Card;

namespace {

Json LvUpCard(PlayerCall& call) {
    CardInfo& card = Growth::OwnCard(call, call.form.Number("card_id"));
    const CardBase& row = *call.world.Card(card.base_id);
    const int64_t num = call.form.Number("item_num");
    if (call.form.Number("item_id") != ItemDef::BEAN || num < 1) Growth::Refuse();
    if (card.lv >= row.max_lv) Growth::Refuse("もう さいごまで そだっています。");
    // No more than the last level needs.
    const int64_t missing = Cards::ExpOf(call.world, row.rarity, row.max_lv) - card.amount_exp;
    const int64_t used = std::min(num, (missing + Rules::kExpOfItem - 1) / Rules::kExpOfItem);
    Goods::Pay(call.player, ItemDef::BEAN, used);
    Cards::Grow(call.world, card, used * Rules::kExpOfItem);
    return Growth::Tell<LvUpCardResponse>(call, card);
}
ANSWER("LvUpCard.do", LvUpCard)

Json KoedamaUpCard(PlayerCall& call) {
    CardInfo& card = Growth::OwnCard(call, call.form.Number("card_id"));
    const CardBase& row = *call.world.Card(card.base_id);
    const int64_t hp = call.form.Number("hp_num"), atk = call.form.Number("atk_num");
    const auto feed = [&](int32_t& boost, int32_t most, int64_t num, int32_t item) {
        if (num < 0 || num > std::max(most - boost, 0)) Growth::Refuse();
        Goods::Pay(call.player, item, num);
        boost += static_cast<int32_t>(num);
    };
    if (hp == 0 && atk == 0) Growth::Refuse();
    feed(card.koedama_hp, row.max_koedama_hp_num, hp, ItemDef::HP_AGEDAMA);
    feed(card.koedama_atk, row.max_koedama_atk_num, atk, ItemDef::ATK_AGEDAMA);
    return Growth::Tell<KoedamaUpCardResponse>(call, card);
}
ANSWER("KoedamaUpCard.do", KoedamaUpCard)

}  // namespace
