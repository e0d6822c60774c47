/*
 * Turns a card's luck into the strength of its abilities and writes the result into their texts. A
 * table lists luck levels with percentages for a rarity. Lookups run from luck to percentage to
 * factor, or from a percentage to the next level that beats it. ChangeLuckBoostText uses both
 * directions: it puts the scaled numbers into the text's numbered placeholders, then colours the
 * luck levels.
 */
#include "data/cards/CharaLuck.h"

#include <algorithm>
#include <regex>
#include <vector>

#include "data/cards/CharaData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Extensions.h"
#include "framework/ui/text/TextHyphenation.h"

namespace Ivra::Scenes::Common {

using Engine::Decimal;
using Util::ReplaceAll;

namespace {

constexpr int32_t FullLuck = 99;

// An id of 0 or less counts as no table. The result points into `lbd` and lives no longer than it.
const LuckBoostList* FindList(const LuckBoostData* lbd, int32_t rarity) {
    if (!lbd || lbd->id <= 0) return nullptr;
    const auto list = std::ranges::find(lbd->datas, rarity, &LuckBoostList::rarity);
    return list == lbd->datas.end() ? nullptr : &*list;
}

std::string Red(const std::string& text) { return "<color=#ff0000>" + text + "</color>"; }

// The text without tags and line breaks, in the letters of the luck marks.
std::string PlainText(const std::string& text) {
    // Marks are found later by plain comparison, so a tag or line break inside one would hide it.
    static const std::regex tags(ZLKIT::GUI::TextHyphenation::RITCH_TEXT);
    std::string plain = std::regex_replace(text, tags, "");
    ReplaceAll(plain, "\n", "");
    ReplaceAll(plain, "・", "･");
    return plain;
}

// The luck levels at which an effect grows, as its ability's text writes them: "福1･50･満福".
std::string LuckMark(const AbilityAffect& affect, int32_t rarity) {
    const LuckBoostData* table = affect.luckBoost.get();
    int32_t level = CharaLuck::GetLuckBoostNextLuckLv(table, rarity, 0);
    if (!AbilityTypeExtension::IsAddWordType(affect.type) && !affect.IsAntiGimmickAddWord()) {
        return level >= FullLuck ? "満福" : "福" + std::to_string(level);
    }
    // Each hundred of the table is one more letter.
    const int32_t letters = CharaLuck::GetLuckBoostRate(table, FullLuck, rarity, true).ToInt32();
    std::string mark;
    // With 1:100, 50:200 and 99:300 there are three letters. The first level is 1, the next above
    // 100 is 50, the next above 200 is 99, which gives 福1･50･満福.
    for (int32_t i = 0; i < letters && level > 0; ++i) {
        if (i > 0) mark += "･";
        if (i == 0 && level < FullLuck) mark += "福";
        mark += level >= FullLuck ? "満福" : std::to_string(level);
        const int32_t value = CharaLuck::GetLuckBoostValue(table, level, rarity, true);
        // Searching on from 0 would find the first level again.
        if (value <= 0) break;
        level = CharaLuck::GetLuckBoostNextLuckLv(table, rarity, value);
    }
    return mark;
}

}  // namespace

std::vector<int32_t> CharaLuck::GrowingValues(const AbilityAffect& affect) {
    std::vector<int32_t> values;
    const auto add = [&](int32_t value) {
        // What is left out here takes no placeholder number in the text.
        if (value > 0) values.push_back(value);
    };
    if (AbilityTypeExtension::IsAtkUpType(affect.type)) add(affect.atkUp);
    if (AbilityTypeExtension::IsBaseHpUpType(affect.type)) add(affect.hpUp);
    if (AbilityTypeExtension::IsBadStatusRegist(affect.type)) {
        for (const int32_t rate : affect.resistBadStatusRate) add(rate);
    }
    if (affect.type == AbilityType::DeckDamageDecrease) add(affect.dGuardValue);
    if (affect.type == AbilityType::DeckKiller) add(affect.killerValue - 100);
    return values;
}

int32_t CharaLuck::GetLuckLimitInLv(int32_t luck, int32_t rarity) {
    constexpr int32_t limits[] = {0, rare1, rare2, rare3, rare4, rare5, rare6};
    const int32_t limit = rarity >= 1 && rarity <= 6 ? limits[rarity] : 0;
    // Luck below 1 counts as 1 even for an unknown rarity, where higher luck is cut to 0. Luck 70
    // at rarity 3 gives 60.
    if (luck < 1) return 1;
    return std::min(luck, limit);
}

int32_t CharaLuck::GetLuckBoostValue(const LuckBoostData* lbd, int32_t luck, int32_t rarity, bool isReference) {
    const LuckBoostList* list = FindList(lbd, rarity);
    if (!list) return 0;
    const int32_t level = isReference ? std::clamp(luck, 1, FullLuck) : GetLuckLimitInLv(luck, rarity);
    // Searching from the back finds the highest level reached, provided the elements stand in
    // rising order of level. With 1:100 and 50:200, luck 70 at rarity 2 is cut to 40 and gives
    // 100; as a reference it stays 70 and gives 200.
    const auto reached = std::find_if(list->elements.rbegin(), list->elements.rend(),
                                      [&](const LuckBoostElement& element) { return element.lv <= level; });
    return reached == list->elements.rend() ? 0 : reached->value;
}

Decimal CharaLuck::GetLuckBoostRate(const LuckBoostData* lbd, int32_t luck, int32_t rarity, bool isReference) {
    // No table leaves a value as it is, but a table without this rarity gives 0. A percentage of
    // 150 becomes 1.5.
    if (!lbd || lbd->id <= 0) return 1;
    return Decimal::Scaled(std::max(GetLuckBoostValue(lbd, luck, rarity, isReference), 0), 2);
}

int32_t CharaLuck::GetLuckBoostNextLuckLv(const LuckBoostData* lbd, int32_t rarity, int32_t value) {
    const LuckBoostList* list = FindList(lbd, rarity);
    if (!list) return 0;
    const auto higher =
        std::ranges::find_if(list->elements, [&](const auto& element) { return element.value > value; });
    return higher == list->elements.end() ? 0 : higher->lv;
}

Decimal CharaLuck::GetLuckBoostLeaderRate(const LuckBoostData* lbd, const CharaData& leader, bool isReference) {
    return GetLuckBoostRate(lbd, leader.Luck(), leader.Rarity(), isReference);
}

std::string CharaLuck::ChangeLuckBoostText(const CardData* cardData, const AbilityData* ability, bool isName) {
    if (!cardData || !ability) return "";
    // A sample shows what the card can become.
    const auto sample = cardData->individual ? nullptr : CardData::GetMaxCard(cardData->baseId());
    // Only the luck comes from the sample; the rarity stays the card's own.
    const int32_t luck = sample ? sample->Luck() : cardData->Luck();
    const int32_t rarity = cardData->Rarity();

    std::string text = PlainText(isName ? ability->name : ability->text);
    std::vector<std::string> marks;
    int32_t place = 0;
    for (const auto& affect : ability->abilityAffect()) {
        if (!affect->HasLuckBoost()) continue;
        const Decimal rate = GetLuckBoostRate(affect->luckBoost.get(), luck, rarity, true);
        for (const int32_t value : GrowingValues(*affect)) {
            // Rounded up: 15 at a rate of 1.5 is 22.5 and shows as 23. The placeholder number runs
            // on across the effects and moves only for a result above 0.
            const int32_t grown = (value * rate).Ceiling().ToInt32();
            if (grown > 0) ReplaceAll(text, "{" + std::to_string(place++) + "}", Red(std::to_string(grown)));
        }
        const std::string mark = LuckMark(*affect, rarity);
        // Effects may share a mark, and colouring it twice would nest the tags.
        if (!mark.empty() && std::ranges::find(marks, mark) == marks.end()) marks.push_back(mark);
    }
    for (const std::string& mark : marks) ReplaceAll(text, mark, Red(mark));
    // A coloured mark that ends in 福 is now followed by its closing tag, so it isn't matched
    // again.
    for (const std::string letter : {"に", "の"}) ReplaceAll(text, "福" + letter, Red("福") + letter);
    return text;
}

}  // namespace Ivra::Scenes::Common
