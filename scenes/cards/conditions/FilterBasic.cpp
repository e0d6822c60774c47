/*
 * Checks a card's rarity, people, element, letters and groups against the player's choices. The
 * params come from outside, and one that is null or empty lets each card pass. Rarity, people and
 * groups come from the card itself, while element and letters may also come from abilities,
 * through GetAbilityAffects. GetValidKanaCount limits both of these to the letters that count
 * under the player's options.
 */
#include "scenes/cards/conditions/FilterBasic.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaLuck.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using enum FilterType;

namespace {

const RowParam::TypeDic elementTypeDic = {{FIRE, 1}, {WATER, 2}, {WOOD, 3},  {LIGHT, 4},
                                          {DARK, 5}, {MEI, 6},   {HEAVEN, 7}};
// N_HN stands here twice, as one button covers rarities 1 and 2.
const RowParam::TypeDic rarityTypeDic = {{N_HN, 1}, {N_HN, 2}, {R, 3}, {SR, 4}, {SSR, 5}, {UR, 6}};
const RowParam::TypeDic speciesTypeDic = {{GOD, 1},   {DEVIL, 2},  {HERO, 3},    {DRAGON, 4},
                                          {BEAST, 5}, {ASTRAL, 6}, {MATERIAL, 7}};

}  // namespace

ElementParam::ElementParam() : RowParam(elementTypeDic) {}
RarityParam::RarityParam() : RowParam(rarityTypeDic) {}
SpeciesParam::SpeciesParam() : RowParam(speciesTypeDic) {}

FilterBasic::FilterBasic(Util::IDataRepository& dataRepository, Param element, Param rarity, Param species, Param word,
                         Param group)
    : Filter(dataRepository),
      elementParam(std::move(element)),
      rarityParam(std::move(rarity)),
      speciesParam(std::move(species)),
      wordParam(std::move(word)),
      groupParam(std::move(group)) {
    // The loop has to use the members, since the arguments were moved from. Params receives plain
    // pointers, and the members keep the objects alive; a null param is left out because the base
    // class dereferences each entry.
    for (const Param& param : {elementParam, rarityParam, speciesParam, wordParam, groupParam}) {
        if (param) params.push_back(param.get());
    }
}

bool FilterBasic::CheckFilter(const CardData& card) const {
    // The comparisons with the master row come first, so many cards fail before any abilities have
    // to be collected.
    return IsSelectedRarity(card) && IsSelectedSpecies(card) && IsSelectedElement(card) && IsSelectedWord(card) &&
           IsSelectedGroup(card);
}

bool FilterBasic::IsSelectedRarity(const CardData& card) const {
    return !rarityParam || rarityParam->AcceptsNumber(card.master()->rarity);
}

bool FilterBasic::IsSelectedSpecies(const CardData& card) const {
    return !speciesParam || speciesParam->AcceptsNumber(card.master()->species);
}

bool FilterBasic::IsSelectedElement(const CardData& card) const {
    // An empty param accepts each number, so the search for added elements below runs only when
    // something is chosen and the card's own element isn't it.
    if (!elementParam || elementParam->AcceptsNumber(card.master()->element)) return true;
    return optionFlags.IsOptionSubElement && std::ranges::any_of(GetHasSubElements(card), [this](int32_t element) {
               return elementParam->AcceptsNumber(element);
           });
}

std::vector<int32_t> FilterBasic::GetHasSubElements(const CardData& card) const {
    std::vector<int32_t> elements;
    for (const auto& affect : GetAbilityAffects(card)) {
        if (affect->type != AbilityType::DeckAddWords) continue;
        const size_t count = GetValidKanaCount(*affect, card);
        // In this kind of effect, attrs holds an element number for each letter, not flags as in
        // IsMatchType. Three letters with attrs {1, 2, 3}, two of them released, give {1, 2}. An
        // effect with fewer entries than letters is skipped, as the copy would run past its end.
        if (affect->attrs.size() < count) continue;
        elements.insert(elements.end(), affect->attrs.begin(), affect->attrs.begin() + static_cast<ptrdiff_t>(count));
    }
    return elements;
}

size_t FilterBasic::GetValidKanaCount(const AbilityAffect& affect, const CardData& card) const {
    // Counted in UTF-16 units, of which a kana takes one, so the result also serves as a length
    // for substr in IsSelectedWord.
    const size_t all = Engine::ToUtf16(affect.targetTxt).size();
    if (!optionFlags.IsOptionReleasedAbilityKanaOnly || !affect.HasLuckBoost()) return all;
    const auto released = CharaLuck::GetLuckBoostRate(affect.luckBoost.get(), card.Luck(), card.Rarity()).ToInt32();
    // The rate is taken as the number of released letters: of three letters, a rate of 2 leaves
    // two, and a rate of 5 still gives three.
    return std::min(all, static_cast<size_t>(released));
}

bool FilterBasic::IsSelectedWord(const CardData& card) const {
    if (!wordParam || wordParam->AcceptsNumber(KanaConfig::ToId(card.master()->base_word))) return true;
    const auto addsLetters = [this](AbilityType type) {
        using enum AbilityType;
        if (type == DeckAddWords || type == DeckAddWordsDeleteSuperSkill) return true;
        // These guards count for their letters only when the player includes what a battle brings
        // about.
        return optionFlags.IsOptionValidateInBattle &&
               (type == CellChangeGuard || type == CellCopyGuard || type == CellLandmineGuard);
    };
    return std::ranges::any_of(GetAbilityAffects(card), [&](const auto& affect) {
        if (!addsLetters(affect->type)) return false;
        // Letters are released from the front, so the first ones are kept. An effect without text
        // has none and can't match.
        const std::u16string letters = Engine::ToUtf16(affect->targetTxt).substr(0, GetValidKanaCount(*affect, card));
        return std::ranges::any_of(
            letters, [this](char16_t letter) { return wordParam->AcceptsNumber(KanaConfig::ToId(letter)); });
    });
}

// The chosen numbers are places in the list of all groups.
bool FilterBasic::IsSelectedGroup(const CardData& card) const {
    if (!groupParam || !groupParam->HasParameter()) return true;
    std::vector<int32_t> ids;
    // A place becomes an id by the order of this list: with ids 12, 40 and 7, place 1 means group
    // 40. The order has to be the one in which the choice was made.
    for (const auto& [id, name] : dataRepository.CardGroupList()) ids.push_back(id);
    const std::vector<int32_t> groups = card.GetAllGroups();
    return groupParam->Accepts([&](int32_t place) {
        // A place beyond the end of the list matches no card instead of reading outside it.
        return place < static_cast<int32_t>(ids.size()) &&
               std::ranges::find(groups, ids[static_cast<size_t>(place)]) != groups.end();
    });
}

}  // namespace Ivra::Scenes::Common::CardFilter
