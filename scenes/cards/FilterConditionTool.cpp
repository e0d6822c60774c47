/*
 * Builds the card list from the stored filter choices. GetFilteredCardList starts with the user's
 * cards, adds samples of missing ones if that is chosen, and lets six filter groups remove what
 * doesn't fit. DoSelect sorts the outcome and puts it into the repository's shared list.
 */
#include "scenes/cards/FilterConditionTool.h"

#include <algorithm>
#include <set>

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/conditions/FilterAbilities.h"
#include "scenes/cards/conditions/FilterBasic.h"
#include "scenes/cards/conditions/FilterSkills.h"

namespace Ivra::Scenes::Common::CardFilter {

using Util::Context;

namespace {

// One for each family that the player lacks: its lowest form. The master's rows also hold enemies and what exists only
// during a battle.
void AddSamples(FilterConditionTool::Cards& cards) {
    constexpr int32_t kCompanion = 1;
    std::set<int32_t> families;
    // The families already present are entered first, so that no sample is made for them.
    for (const auto& card : cards) families.insert(card->Family());
    for (const auto& [id, row] : Context::data().CardBaseDataList()) {
        // The type is tested before the insertion, so a row of another type doesn't use up its
        // family's place. The insertion fails for a known family, which leaves one sample for each
        // new one.
        if (row->card_type != kCompanion || !families.insert(row->evolve_base_id).second) continue;
        cards.push_back(std::make_shared<CardData>(nullptr, row));
    }
}

}  // namespace

bool FilterConditionTool::CheckIsAnySelected() {
    return std::ranges::any_of(EnumInfoOf(FilterType{}).Members(),
                               [](const auto& type) { return IsSelected(static_cast<FilterType>(type.value)); });
}

FilterConditionTool::Cards FilterConditionTool::GetFilteredCardList() {
    Cards cards = Context::data().GetUserCardData();
    // Samples join before the groups run and must pass the same filters as the user's own cards.
    if (IsSelected(FilterType::OTHER_NOT_POSSESSION)) AddSamples(cards);
    Util::IDataRepository& store = Context::data();
    FilterBasic filterBasic(store, std::make_shared<ElementParam>(), std::make_shared<RarityParam>(),
                            std::make_shared<SpeciesParam>(), std::make_shared<WordParam>(),
                            std::make_shared<GroupParam>());
    FilterGimmick filterGimmick(store);
    FilterBadStatus filterBadStatus(store);
    FilterSkillAffect filterSkillAffect(store);
    FilterSkillCondition filterSkillCondition(store);
    FilterAbility filterAbility(store);
    // Loaded once, so that the groups all work from the same choices.
    const OptionFlags flags = OptionFlags::Load();
    for (CardFilter::Filter* group :
         std::initializer_list<CardFilter::Filter*>{&filterBasic, &filterGimmick, &filterBadStatus, &filterSkillAffect,
                                                    &filterSkillCondition, &filterAbility}) {
        group->Initialize(flags);
        // Each group sees only what the earlier ones left, so a card has to pass all six. A group
        // must be initialized with the flags before it checks a card.
        std::erase_if(cards, [group](const auto& card) { return !group->CheckFilter(*card); });
    }
    return cards;
}

const FilterConditionTool::Cards& FilterConditionTool::DoSelect() {
    // A reference to the repository's own list: the assignment replaces it for everyone who reads
    // it, and the returned reference changes with the next call.
    Cards& cards = Context::data().UserCardDataList;
    cards = GetFilteredCardList();
    CardSort::SortTool::Sort(cards);
    return cards;
}

}  // namespace Ivra::Scenes::Common::CardFilter
