#include "scenes/cards/FilterConditionTool.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <set>

#include "api/master/Card.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using Battle::BadStateType;
using Setting::PrefsManager;
using Util::Context;

namespace {

constexpr const char* kWords = "OTHER_WORD";  // a bit for each letter, as a decimal number

const std::vector<Engine::EnumInfo::Member>& AllTypes() { return EnumInfoOf(FilterType{}).Members(); }
int32_t KindOf(FilterType type) { return static_cast<int32_t>(type) / 100; }

// Leaders who can still evolve count with what they will be.
AbilityDatas AbilitiesOf(const CardData& card) {
    AbilityDatas abilities = card.GetAbilities(GetAbilityFlags::Leader, ReleaseAbilityFlags::None);
    const Http::Card::CardBase& row = *card.master();
    if (!row.is_only_evolved && row.evolve_base_id == row.base_id) {
        const auto evolution = Context::data().GetEvolveDataByBaseId(row.base_id);
        const auto evolved = evolution ? Context::data().GetCardBase(evolution->master->after_id) : nullptr;
        if (evolved) abilities.push_back(Context::data().GetAbilityData(evolved->leader_ability));
    }
    std::erase(abilities, nullptr);
    return abilities;
}

template <class Predicate>
bool HasAffect(const CardData& card, const Predicate& isWanted) {
    return std::ranges::any_of(AbilitiesOf(card), [&isWanted](const auto& ability) {
        return std::ranges::any_of(ability->AllAffect,
                                   [&isWanted](const auto& affect) { return !affect->disable && isWanted(*affect); });
    });
}

bool ResistsBadState(const AbilityAffect& affect, BadStateType state) {
    using enum AbilityType;
    static const std::set<AbilityType> resisting = {DeckBadStatusRegistance,
                                                    DeckBadstatusRegistanceDeckChara,
                                                    DeckBadstatusRegistanceDeckChara2,
                                                    DeckParamUp,
                                                    DeckParamUp2,
                                                    DeckParamUp3,
                                                    DeckParamUp4,
                                                    DeckParamUp5,
                                                    DeckParamUp6,
                                                    DeckParamUp7,
                                                    DeckParamWaveUp1};
    return resisting.contains(affect.type) && affect.GetResistBadStatusRate(state) > 0;
}

BadStateType BadStateOf(FilterType type) {
    using enum BadStateType;
    static constexpr BadStateType states[] = {Poison,  Sleep,  Curse,        Confusion, Pollution,
                                              Burning, TuneUp, Debilitation, Mutation,  Oblivion};
    return states[static_cast<size_t>(type) % 100];
}

AbilityType GuardAgainst(FilterType type) {
    using enum AbilityType;
    static constexpr AbilityType guards[] = {BlockShieldBreaker, BlockSpikeGuard,    CellChangeGuard,  CellAtkDownGuard,
                                             BlockWallBreaker,   BlockElectricGuard, BlockHealBreaker, CellCopyGuard,
                                             BlockFreezeBreaker, CellLandmineGuard};
    return guards[static_cast<size_t>(type) % 100];
}

// One for each family that the player lacks: its lowest form.
void AddSamples(FilterConditionTool::Cards& cards) {
    std::set<int32_t> families;
    for (const auto& card : cards) families.insert(card->master()->evolve_base_id);
    for (const auto& [id, row] : Context::data().CardBaseDataList()) {
        if (families.insert(row->evolve_base_id).second) cards.push_back(std::make_shared<CardData>(nullptr, row));
    }
}

}  // namespace

bool FilterConditionTool::IsSelected(FilterType type) {
    return PrefsManager::GetBool(Engine::EnumName(type), false, true);
}

void FilterConditionTool::Select(FilterType type, bool isSelected) {
    PrefsManager::SetBool(Engine::EnumName(type), isSelected);
}

std::vector<int32_t> FilterConditionTool::GetWordIds() {
    const std::string text = PrefsManager::GetString(kWords, "0", true);
    int64_t bits = 0;
    std::from_chars(text.data(), text.data() + text.size(), bits);
    std::vector<int32_t> ids;
    for (int32_t id = 0; bits > 0 && id < KanaConfig::Count; ++id) {
        if (bits >> id & 1) ids.push_back(id);
    }
    return ids;
}

void FilterConditionTool::SelectWords(const std::vector<int32_t>& ids) {
    int64_t bits = 0;
    for (const int32_t id : ids) bits |= int64_t{1} << id;
    PrefsManager::SetString(kWords, std::to_string(bits));
}

bool FilterConditionTool::CheckIsAnySelected() {
    return !GetWordIds().empty() || std::ranges::any_of(AllTypes(), [](const auto& type) {
        return IsSelected(static_cast<FilterType>(type.value));
    });
}

bool FilterConditionTool::IsKnown(FilterType type) {
    const Util::IDataRepository& store = Context::data();
    switch (type) {
        case FilterType::HEAVEN:
            return store.IsDispHeaven();
        case FilterType::MUTAION:
            return store.IsDispMutation();
        case FilterType::OBLIVION:
            return store.IsDispOblivion();
        case FilterType::FREEZE:
            return store.IsDispFreezeGimmick();
        case FilterType::LANDMINE:
            return store.IsDispLandMine();
        default:
            return true;
    }
}

FilterConditionTool::Cards FilterConditionTool::GetFilteredCardList() {
    Cards cards = Context::data().GetUserCardData();
    if (IsSelected(FilterType::OTHER_NOT_POSSESSION)) AddSamples(cards);
    return Filter(std::move(cards));
}

FilterConditionTool::Cards FilterConditionTool::Filter(Cards cards) {
    std::map<int32_t, std::vector<FilterType>> choices;  // by kind
    for (const auto& member : AllTypes()) {
        const auto type = static_cast<FilterType>(member.value);
        if (type != FilterType::OTHER_NOT_POSSESSION && IsSelected(type)) choices[KindOf(type)].push_back(type);
    }
    const std::vector<int32_t> words = GetWordIds();
    std::erase_if(cards, [&choices, &words](const auto& card) {
        const auto carries = [&card](int32_t id) { return IsWord(*card, id); };
        if (!words.empty() && std::ranges::none_of(words, carries)) return true;
        return !std::ranges::all_of(choices, [&card](const auto& kind) {
            return std::ranges::any_of(kind.second, [&card](FilterType type) { return Fits(*card, type); });
        });
    });
    return cards;
}

bool FilterConditionTool::Fits(const CardData& card, FilterType type) {
    const Http::Card::CardBase& row = *card.master();
    const int32_t place = static_cast<int32_t>(type) % 100;
    switch (KindOf(type)) {
        case 1:
            return row.element == place + 1;
        case 2:
            return type == FilterType::N_HN ? row.rarity == 1 || row.rarity == 2 : row.rarity == place + 2;
        case 3:
            return row.species == place + 1;
        case 10:
            return HasAffect(card, [state = BadStateOf(type)](const AbilityAffect& affect) {
                return ResistsBadState(affect, state);
            });
        case 20:
            return HasAffect(
                card, [guard = GuardAgainst(type)](const AbilityAffect& affect) { return affect.type == guard; });
        default:
            return true;
    }
}

bool FilterConditionTool::IsWord(const CardData& card, int32_t wordId) {
    if (KanaConfig::ToId(card.master()->base_word) == wordId) return true;
    return HasAffect(card, [wordId](const AbilityAffect& affect) {
        if (affect.type != AbilityType::DeckAddWords && affect.type != AbilityType::DeckAddWordsDeleteSuperSkill)
            return false;
        return std::ranges::any_of(Engine::ToUtf16(affect.targetTxt),
                                   [wordId](char16_t letter) { return KanaConfig::ToId(letter) == wordId; });
    });
}

}  // namespace Ivra::Scenes::Common::CardFilter
