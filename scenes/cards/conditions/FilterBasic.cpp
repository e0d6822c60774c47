#include "scenes/cards/conditions/FilterBasic.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaLuck.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using enum FilterType;

ElementParam::ElementParam()
    : RowParam({{FIRE, 1}, {WATER, 2}, {WOOD, 3}, {LIGHT, 4}, {DARK, 5}, {MEI, 6}, {HEAVEN, 7}}) {}
RarityParam::RarityParam() : RowParam({{N_HN, 1}, {N_HN, 2}, {R, 3}, {SR, 4}, {SSR, 5}, {UR, 6}}) {}
SpeciesParam::SpeciesParam()
    : RowParam({{GOD, 1}, {DEVIL, 2}, {HERO, 3}, {DRAGON, 4}, {BEAST, 5}, {ASTRAL, 6}, {MATERIAL, 7}}) {}

FilterBasic::FilterBasic(Util::IDataRepository& dataRepository, Param element, Param rarity, Param species, Param word,
                         Param group)
    : Filter(dataRepository),
      elementParam(std::move(element)),
      rarityParam(std::move(rarity)),
      speciesParam(std::move(species)),
      wordParam(std::move(word)),
      groupParam(std::move(group)) {}

void FilterBasic::InitializeFilterParam() {
    for (const Param& param : {elementParam, rarityParam, speciesParam, wordParam, groupParam}) {
        if (param) param->InitializeFilterParam();
    }
}

bool FilterBasic::IsValid() const {
    const auto isChosen = [](const Param& param) { return param && param->HasParameter(); };
    return isChosen(elementParam) || isChosen(rarityParam) || isChosen(speciesParam) || isChosen(wordParam) ||
           isChosen(groupParam);
}

bool FilterBasic::CheckFilter(const CardData& card) const {
    const Http::Card::CardBase& row = *card.master();
    return (!rarityParam || rarityParam->AcceptsNumber(row.rarity)) &&
           (!speciesParam || speciesParam->AcceptsNumber(row.species)) && IsSelectedElement(card) &&
           IsSelectedWord(card) && IsSelectedGroup(card);
}

// An added letter may bring an element of its own.
bool FilterBasic::IsSelectedElement(const CardData& card) const {
    if (!elementParam || elementParam->AcceptsNumber(card.master()->element)) return true;
    if (!optionFlags.IsOptionSubElement) return false;
    return std::ranges::any_of(GetAbilityAffects(card), [this, &card](const auto& affect) {
        if (affect->type != AbilityType::DeckAddWords) return false;
        const size_t count = GetValidKanaCount(*affect, card);
        if (affect->attrs.size() < count) return false;
        return std::any_of(affect->attrs.begin(), affect->attrs.begin() + static_cast<ptrdiff_t>(count),
                           [this](int32_t element) { return elementParam->AcceptsNumber(element); });
    });
}

size_t FilterBasic::GetValidKanaCount(const AbilityAffect& affect, const CardData& card) const {
    const size_t all = Engine::ToUtf16(affect.targetTxt).size();
    if (!optionFlags.IsOptionReleasedAbilityKanaOnly || !affect.HasLuckBoost()) return all;
    const auto released = CharaLuck::GetLuckBoostRate(affect.luckBoost.get(), card.Luck(), card.Rarity()).ToInt32();
    return std::min(all, static_cast<size_t>(released));
}

bool FilterBasic::IsSelectedWord(const CardData& card) const {
    if (!wordParam || wordParam->AcceptsNumber(KanaConfig::ToId(card.master()->base_word))) return true;
    const auto addsLetters = [this](AbilityType type) {
        using enum AbilityType;
        if (type == DeckAddWords || type == DeckAddWordsDeleteSuperSkill) return true;
        return optionFlags.IsOptionValidateInBattle &&
               (type == CellChangeGuard || type == CellCopyGuard || type == CellLandmineGuard);
    };
    return std::ranges::any_of(GetAbilityAffects(card), [&](const auto& affect) {
        if (!addsLetters(affect->type)) return false;
        const std::u16string letters = Engine::ToUtf16(affect->targetTxt).substr(0, GetValidKanaCount(*affect, card));
        return std::ranges::any_of(
            letters, [this](char16_t letter) { return wordParam->AcceptsNumber(KanaConfig::ToId(letter)); });
    });
}

// The chosen numbers are places in the list of all groups.
bool FilterBasic::IsSelectedGroup(const CardData& card) const {
    if (!groupParam || !groupParam->HasParameter()) return true;
    std::vector<int32_t> ids;
    for (const auto& [id, name] : dataRepository.CardGroupList()) ids.push_back(id);
    const std::vector<int32_t> groups = card.GetAllGroups();
    return groupParam->Accepts([&](int32_t place) {
        return place < static_cast<int32_t>(ids.size()) &&
               std::ranges::find(groups, ids[static_cast<size_t>(place)]) != groups.end();
    });
}

}  // namespace Ivra::Scenes::Common::CardFilter
