#include "server/rules/Evolutions.h"

#include <algorithm>

#include "server/rules/Cards.h"

using namespace Evolutions;

namespace {

// The cards that could evolve when the player last looked.
struct EvolveGuide {
    std::vector<int64_t> seen;
    RECORD(EvolveGuide, seen)
};

}  // namespace

const EvolveBase* Evolutions::From(const World& world, int32_t baseId) {
    return world.Find("evolves", &EvolveBase::before_id, baseId);
}

bool Evolutions::IsEvolved(const World& world, int32_t baseId) {
    return world.Find("evolves", &EvolveBase::after_id, baseId) != nullptr;
}

std::optional<EvolveNaviCard> Evolutions::Describe(const World& world, Player& player, const CardInfo& card) {
    const EvolveBase* const evolution = From(world, card.base_id);
    const auto* const row = world.Card(card.base_id);
    if (!evolution || !row) return {};
    EvolveNaviCard state{evolution->evolve_id, card.base_id, row->rarity, card.lv};
    state.less_level_max = card.lv < row->max_lv;
    for (size_t i = 0; i < evolution->material_ids.size(); ++i) {
        const int32_t material = evolution->material_ids[i];
        if (material < 1) continue;
        const CardInfo* const own = Cards::FindCharacter(world, player, material);
        const int32_t luck = i < evolution->material_luks.size() ? evolution->material_luks[i] : 0;
        if (!own || own->luk < luck) state.less_material = true;
        if (own && own->base_id < material) state.less_material_evolve = true;  // later forms do as well
    }
    return state;
}

bool Evolutions::IsPossible(const World& world, Player& player, const CardInfo& card) {
    const auto state = Describe(world, player, card);
    return state && !state->less_level_max && !state->less_material && !state->less_material_evolve;
}

std::shared_ptr<Ivra::Http::User::NoticeDetail> Evolutions::Notice(PlayerCall& call) {
    const auto& seen = call.Mine<EvolveGuide>().seen;
    auto notice = std::make_shared<Ivra::Http::User::NoticeDetail>();
    notice->notice_num = static_cast<int32_t>(std::ranges::count_if(call.player.cards, [&](const CardInfo& card) {
        return std::ranges::find(seen, card.card_id) == seen.end() && IsPossible(call.world, call.player, card);
    }));
    return notice;
}

void Evolutions::NoteSeen(PlayerCall& call, std::vector<int64_t> ready) {
    call.Mine<EvolveGuide>().seen = std::move(ready);
}
