#include "server/calls/battle/Amulets.h"

#include <algorithm>

#include "api/amulet/Amulet.h"
#include "api/base/Game.h"
#include "api/master/ItemDef.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Cards.h"
#include "server/rules/Goods.h"
#include "server/rules/Users.h"

using namespace Ivra;

namespace {

constexpr int32_t kBellsForRarity = 100;

// The leader keeps one amulet, a new one or his own; all others become silver bells.
Json AmuletEquip(PlayerCall& call) {
    auto& choice = call.Mine<AmuletChoice>();
    Cards::CardInfo* const leader = Cards::Find(call.player, choice.card_id);
    if (choice.amulets.empty() || !leader) throw Refusal{ResCode::AMULET_NOT_DROPED, "えらぶ 根付が ありません。"};
    const std::vector<int64_t> chosen = call.form.Numbers("amulet_id");
    const int64_t id = chosen.size() == 1 ? chosen.front() : -1;
    const int32_t worn = leader->amulet.empty() ? 0 : leader->amulet.front();
    std::vector<int32_t> others = std::move(choice.amulets);
    choice = {};
    if (id != 0 && id != worn) {
        const auto place = std::ranges::find(others, id);
        if (place == others.end())
            throw Refusal{ResCode::AMULET_SELECT_AMULET_DATA_ILLEGAL, "その 根付は えらべません。"};
        leader->amulet = {*place};
        *place = worn;
    }
    int64_t bells = 0;
    for (const int32_t other : others) {
        const auto* amulet = call.world.Find("amulets", &Http::Amulet::AmuletBase::amulet_id, other);
        if (amulet) bells += kBellsForRarity * amulet->rarity;
    }
    Goods::Receipt receipt;
    Goods::Give(call, call.player, {Server::Define::Game::PRIZE_TYPE_ITEM, ItemDef::SILVER_IVRA, bells}, receipt);

    Http::Amulet::AmuletEquipResponse answer;
    answer.cards = {std::make_shared<Cards::CardInfo>(*leader)};
    answer.items = std::move(receipt.items);
    answer.user = Users::Describe(call, call.player);
    return ToAnswer(answer);
}
ANSWER("AmuletEquip.do", AmuletEquip)

}  // namespace
