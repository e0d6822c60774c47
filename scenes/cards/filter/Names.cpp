#include "scenes/cards/filter/Names.h"

#include <algorithm>
#include <cctype>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Utf.h"
#include "framework/ui/text/Manager.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using TextTable = ZLKIT::Text::Manager;
using Util::ItemUtil;

namespace {

std::string Lower(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

// The button of the same element or people.
FilterType TwinOf(int32_t place) {
    const int32_t first = static_cast<int32_t>(place < kFirstSpecies ? FilterType::FIRE : FilterType::GOD);
    return static_cast<FilterType>(first + place % kFirstSpecies);
}

std::string GroupName(int32_t place) {
    const auto& groups = Util::Context::data().CardGroupList();
    return place < static_cast<int32_t>(groups.size()) ? std::next(groups.begin(), place)->second : "";
}

const char* KeyOf(FilterType type, int32_t value) {
    static constexpr const char* kAttacks[] = {"skill_atk_simple", "skill_atk_all", "skill_atk_continu",
                                               "skill_atk_all_continu", "skill_atk_convergence"};
    static constexpr const char* kHeals[] = {"skill_heal", "skill_atk_heal"};
    static constexpr const char* kBuffs[] = {"skill_atk_up", "skill_damage_down", "skill_add_damage_up",
                                             "skill_target"};
    static constexpr const char* kLengths[] = {"skill_word_length_less_3", "skill_word_length_4", "skill_word_length_5",
                                               "skill_word_length_over_6"};
    static constexpr const char* kCores[] = {"damage", "heal"};
    static constexpr const char* kBadStates[] = {
        "skill_poison",    "skill_sleep",    "skill_confusion",      "measure_curse",    "measure_pollusion",
        "measure_burning", "measure_tuneup", "measure_debilitation", "measure_mutation", "measure_oblivion"};
    switch (type) {
        case FilterType::SKILL_ATTACK:
            return kAttacks[value];
        case FilterType::SKILL_HEAL:
            return kHeals[value];
        case FilterType::SKILL_BUFF:
            return kBuffs[value];
        case FilterType::SKILL_CONDITION_WORD_NUM:
            return kLengths[value];
        case FilterType::ABILITY_CORE_GIMMICK:
            return kCores[value];
        default:
            return kBadStates[value];
    }
}

}  // namespace

std::string NameOf(FilterType type) {
    const std::string name = Lower(Engine::EnumName(type));
    if (type <= FilterType::HEAVEN) return TextTable::GetText("common_elements_" + name);
    if (type >= FilterType::GOD && type <= FilterType::MATERIAL) return TextTable::GetText("common_species_" + name);
    return TextTable::GetText("collection_refine_btn_" + name);
}

std::string NameOf(FilterType type, int32_t value) {
    if (type == FilterType::OTHER_GROUP) return GroupName(value);
    if (OffersElements(type)) return NameOf(TwinOf(value));
    return TextTable::GetText(std::string("collection_refine_btn_") + KeyOf(type, value));
}

std::string InOneLine(std::string name) {
    std::erase(name, '\n');
    return name;
}

std::string DescribeChoice(FilterType type, int64_t choice) {
    if (KindOf(type) == ButtonKind::Switch) return "";
    std::string text;
    for (const int32_t value : FilterChoice::GetTypeList(type, choice)) {
        if (KindOf(type) == ButtonKind::Letters) {
            text += Engine::ToUtf8(std::u16string(1, KanaConfig::ToChar(value, KanaConfig::Non)));
        } else {
            text += (text.empty() ? "" : "・") + InOneLine(NameOf(type, value));
        }
    }
    return text;
}

std::string IconOf(FilterType type) {
    const int32_t number = static_cast<int32_t>(type) % 100 + 1;
    if (type <= FilterType::HEAVEN) return ItemUtil::GetElementIconPath(number);
    const bool isSpecies = type >= FilterType::GOD && type <= FilterType::MATERIAL;
    return isSpecies ? ItemUtil::GetRaceIconPath(number, ItemUtil::IconSize::LARGE) : "";
}

std::string IconOf(FilterType type, int32_t value) { return OffersElements(type) ? IconOf(TwinOf(value)) : ""; }

}  // namespace Ivra::Scenes::Common::CardFilter
