// What the deck is worth as a whole: what its cards do for each other, and what a quest asks of them.

#include <algorithm>
#include <functional>

#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "battle/flow/GameManager.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/WaveData.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffects;
using Common::AbilityType;
using Common::AbilityTypeExtension;
using Common::CharaData;
using Common::GetAbilityFlags;
using Common::ParamBonusType;

namespace {

// The effects of all cards that help everyone.
struct PartyAffects {
    AbilityAffects paramUps;
    AbilityAffects resistances;

    explicit PartyAffects(const Common::CharaDatas& cards) {
        for (const auto& card : cards) {
            for (const auto& affect :
                 card->GetReleasedAbilityAffects(GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet)) {
                if (affect->target != Common::AffectTarget::FriendAll) continue;
                if (AbilityTypeExtension::IsParamUpType(affect->type)) paramUps.push_back(affect);
                if (AbilityTypeExtension::IsBadStatusRegist(affect->type)) resistances.push_back(affect);
            }
        }
    }
    void Apply(const CharaData* leader, const Common::CharaDatas& cards, CharaData& target) const {
        CharaData::SetLeaderAbilityStatusUp(leader, target, cards);
        CharaData::SetAbilityStatusUp(target, cards);
        CharaData::SetOthersAbilityStatusUp(target, cards, paramUps);
        target.SetBadStatusData(leader, cards, resistances);
    }
};

void ApplyWaveAffects(const CharaData* leader, const Common::CharaDatas& cards, int32_t waveIndex,
                      const Common::CharaDatas& targets) {
    if (!leader || !leader->leaderAbility) return;
    const AbilityAffects affects = leader->leaderAbility->GetAffects(AbilityType::DeckParamWaveUp1);
    if (affects.empty()) return;
    for (const auto& target : targets) {
        target->ResetAbilityParamBonus(ParamBonusType::wave);
        BadStatusData::ResetRegistValue(ParamBonusType::wave, *target);
    }
    for (const auto& affect : affects) {
        const Engine::Decimal rate = Common::CharaLuck::GetLuckBoostLeaderRate(affect->luckBoost.get(), *leader);
        for (const auto& target : targets) {
            CharaData::SetAbilityStatusUpAffect(ParamBonusType::wave, *affect, *target, cards, rate, waveIndex);
            BadStatusData::SetRegistValue(ParamBonusType::wave, *affect, *target, cards, rate, waveIndex);
        }
    }
}

// Whether a deck does what a mission asks; missions about anything else aren't fulfilled by a deck.
bool FulfilsMission(const Http::Quest::MissionBase& mission, const Common::CharaDatas& deck) {
    const int32_t param = mission.param, kind = mission.element;
    using Row = const Http::Card::CardBase&;
    const auto all = [&deck](const std::function<bool(Row)>& fits) {
        return std::ranges::all_of(deck, [&fits](const auto& card) { return fits(*card->param->master()); });
    };
    const auto count = [&deck](const std::function<bool(Row)>& fits) {
        return std::ranges::count_if(deck, [&fits](const auto& card) { return fits(*card->param->master()); });
    };
    const auto isElement = [kind](Row card) { return card.element == kind; };
    const auto isRace = [kind](Row card) { return card.species == kind; };
    switch (static_cast<MissionType>(mission.mission_type)) {
        case MissionType::N_RARITY_CHARA_CLEAR:
            return all([param](Row card) { return card.rarity >= param; });
        case MissionType::LESS_N_RARITY_CHARA_CLEAR:
            return all([param](Row card) { return card.rarity <= param; });
        case MissionType::OUTSIDE_ELEMENT_CLEAR:
            return all([param](Row card) { return card.element != param; });
        case MissionType::ONLY_ELEMENT_CLEAR:
            return all([param](Row card) { return card.element == param; });
        case MissionType::SPECIFIC_CHARA_CLEAR:
            return count([param](Row card) { return card.base_id == param || card.evolve_base_id == param; }) > 0;
        case MissionType::OUTSIDE_RACE_CLEAR:
            return count(isRace) == 0;
        case MissionType::ONLY_RACE_CLEAR:
            return all([param](Row card) { return card.species == param; });
        case MissionType::N_ELEMENT_CLEAR:
            return count(isElement) >= param;
        case MissionType::N_RACE_CLEAR:
            return count(isRace) >= param;
        case MissionType::LESS_N_ELEMENT_CLEAR:
            return count(isElement) <= param;
        case MissionType::LESS_N_RACE_CLEAR:
            return count(isRace) <= param;
        default:
            return false;
    }
}

}  // namespace

void PlayerDeck::SetParamUpAffects(const CharaPtr& leader, const CharaDatas& deckCards) {
    const PartyAffects affects(deckCards);
    for (const CharaPtr& card : deckCards) affects.Apply(leader.get(), deckCards, *card);
}

void PlayerDeck::SetTargetParamUpAffects(const CharaPtr& leader, const CharaDatas& deckCards,
                                         const CharaPtr& targetChara) {
    if (targetChara) PartyAffects(deckCards).Apply(leader.get(), deckCards, *targetChara);
}

void PlayerDeck::SetAssistParamUpAffects(const CharaPtr& assist, const CharaDatas& deckCards) {
    SetTargetParamUpAffects(assist, deckCards, assist);
}

void PlayerDeck::SetWaveUpAffects(const CharaPtr& leader, const CharaDatas& deckCards, int32_t waveIndex) {
    ApplyWaveAffects(leader.get(), deckCards, waveIndex, deckCards);
}

void PlayerDeck::SetTargetWaveUpAffects(const CharaPtr& leader, const CharaDatas& deckCards, int32_t waveIndex,
                                        const CharaPtr& targetChara) {
    if (targetChara) ApplyWaveAffects(leader.get(), deckCards, waveIndex, {targetChara});
}

void PlayerDeck::SetAssistWaveUpAffects(const CharaPtr& assist, const CharaDatas& deckCards, int32_t waveIndex) {
    SetTargetWaveUpAffects(assist, deckCards, waveIndex, assist);
}

void PlayerDeck::ResetAbilityDisable() {
    for (const CharaPtr& card : AllCards()) {
        for (const auto& ability : card->GetAbilities(GetAbilityFlags::All, Common::ReleaseAbilityFlags::None)) {
            if (ability) ability->ResetDisable();
        }
    }
}

void PlayerDeck::DeckMissionClearCheck() {
    const GameManager& game = *GameManager::Instance();
    if (!game.isSoloDeck) return;
    const auto& missions = game.BattleData->MissionDatas();
    std::vector<int32_t>& isClear = game.BattleData->missionClear;
    const CharaDatas cards = AllCards();
    for (size_t i = 0; i < std::min(missions.size(), isClear.size()); ++i) {
        if (isClear[i] != 1) isClear[i] = FulfilsMission(*missions[i]->master, cards);
    }
}

}  // namespace Ivra::Scenes::Battle
