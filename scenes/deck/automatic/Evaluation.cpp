#include "scenes/deck/automatic/Evaluation.h"

#include <algorithm>
#include <bit>
#include <string_view>

#include "api/master/Card.h"
#include "battle/damage/Element.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/SkillData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Common::DeckEdit {

using Battle::BadStateType;
using Engine::Decimal;

namespace {

constexpr int32_t kBestLuck = 99;

uint32_t GimmicksOf(const CharaData& chara) {
    using enum AbilityType;
    static constexpr AbilityType kinds[] = {CellAtkDownGuard,  CellChangeGuard,  CellCopyGuard,
                                            CellLandmineGuard, BlockSpikeGuard,  BlockShieldBreaker,
                                            BlockHealBreaker,  BlockWallBreaker, BlockElectricGuard};
    uint32_t bits = 0;
    for (size_t i = 0; i < std::size(kinds); ++i) {
        if (chara.HasReleasedAbility(kinds[i], GetAbilityFlags::LimitBonus)) bits |= 1u << i;
    }
    return bits;
}

// Effects for one people only say little about a whole party.
bool IsForAll(const AbilityAffect& affect) {
    return std::ranges::none_of(affect.races, [](int32_t flag) { return flag > 0; });
}

Decimal Resistance(const AbilityAffect& affect, BadStateType state, const Decimal& luckRate) {
    const Decimal rate = affect.GetResistBadStatusRate(state);
    return rate + (rate * luckRate).Ceiling();
}

}  // namespace

CardTraits::CardTraits(std::shared_ptr<CardData> data) : card(std::move(data)), chara(card) {
    Util::IDataRepository& store = card->Repository();
    leaderAbility = store.GetAbilityData(card->master()->leader_ability);
    gimmicks = GimmicksOf(chara);
    const auto skill = store.GetSkillData(card->master()->skill_id);
    isHealer = skill && skill->HasMainCategory(SkillCategory::Heal);
    addedKanas = chara.GetAddAbilityKanas(true);
}

int32_t Evaluation::CompareElement() const {
    const int32_t own = candidate.card->master()->element, wanted = sample.card->master()->element;
    if (own == wanted) return 1;
    return Battle::Element(wanted).CompareElement(own, false) < 0 ? -1 : 0;
}

Decimal Evaluation::GetLeaderAbilityParamPoint(const AbilityData* ability, int32_t luck, int32_t rarity) {
    constexpr int32_t numInDeck = 12;
    Decimal points;
    if (!ability) return points;
    for (const auto& affect : ability->abilityAffect()) {
        if (!IsForAll(*affect)) continue;
        const Decimal luckRate = CharaLuck::GetLuckBoostRate(affect->luckBoost.get(), luck, rarity);
        points += CharaData::GetAddAtkRate(*affect, luckRate, numInDeck);
        points += CharaData::GetAddHpRate(*affect, luckRate, numInDeck);
    }
    return points;
}

Decimal Evaluation::GetLeaderAbilityParamDiff() const {
    return GetLeaderAbilityParamPoint(candidate.leaderAbility.get(), candidate.card->Luck(), candidate.card->Rarity()) -
           GetLeaderAbilityParamPoint(sample.leaderAbility.get(), kBestLuck, sample.card->Rarity());
}

// The other counts with the first bad state that it resists, the candidate with all.
Decimal Evaluation::GetLeaderAbilityRegistDiff() const {
    const auto resisting = [](const AbilityData* ability) {
        AbilityAffects affects = ability ? ability->abilityAffect() : AbilityAffects();
        std::erase_if(affects, [](const auto& affect) {
            return affect->type != AbilityType::DeckBadStatusRegistance || !IsForAll(*affect);
        });
        return affects;
    };
    const auto forEachState = [](const auto& visit) {
        for (int32_t i = 0; i < static_cast<int32_t>(BadStateType::TypeNum); ++i) visit(static_cast<BadStateType>(i));
    };
    Decimal wanted;
    auto tracked = BadStateType::TypeNum;
    for (const auto& affect : resisting(sample.leaderAbility.get())) {
        const Decimal luckRate = CharaLuck::GetLuckBoostRate(affect->luckBoost.get(), kBestLuck, sample.card->Rarity());
        forEachState([&](BadStateType state) {
            if (affect->GetResistBadStatusRate(state) <= 0) return;
            if (tracked != BadStateType::TypeNum && tracked != state) return;
            tracked = state;
            wanted = Resistance(*affect, state, luckRate);
        });
    }
    if (wanted <= 0) return 0;
    Decimal own;
    for (const auto& affect : resisting(candidate.leaderAbility.get())) {
        const Decimal luckRate =
            CharaLuck::GetLuckBoostRate(affect->luckBoost.get(), candidate.card->Luck(), candidate.card->Rarity());
        forEachState([&](BadStateType state) { own += Resistance(*affect, state, luckRate); });
    }
    return own - wanted;
}

int32_t Evaluation::GetSameGimmickCount() const { return std::popcount(candidate.gimmicks & sample.gimmicks); }

bool Evaluation::IsConnectWord(char16_t connect) const {
    const auto has = [this](char16_t letter) {
        const auto isIt = [letter](const Kana& kana) { return kana.Char() == letter; };
        return std::ranges::any_of(candidate.chara.OptionKanas, isIt) ||
               std::ranges::any_of(candidate.addedKanas, isIt);
    };
    return has(connect) || has(u'ん');
}

bool Evaluation::IsAxis() const {
    constexpr std::u16string_view axes[] = {u"あいえかけさすせたつてなねはへまめやらるれわん",
                                            u"うおくこすそつとのひふほみもゆよりろん", u"きしちにひみり"};
    const char16_t own = candidate.chara.DefaultKana.Char(), wanted = sample.chara.DefaultKana.Char();
    const auto holdsBoth = [own, wanted](std::u16string_view letters) {
        return letters.find(own) != letters.npos && letters.find(wanted) != letters.npos;
    };
    return own == wanted || std::ranges::any_of(axes, holdsBoth) ||
           KanaConfig::ToVowelIdx(candidate.chara.Kana.Char()) == KanaConfig::ToVowelIdx(sample.chara.Kana.Char());
}

}  // namespace Ivra::Scenes::Common::DeckEdit
