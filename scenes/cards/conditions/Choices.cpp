/*
 * Translates between the filter's buttons, the number kept for each in the preferences, and the
 * list of values that the filters compare with cards. KindOf settles how a number is stored and
 * read: Load and Store choose text or integer by it, and GetTypeList returns the number itself or
 * unpacks its bits. GetTypeList also leaves out what the data repository doesn't display, so a
 * hidden choice stays in the preferences but is missing from the list. BitsOf goes the other way,
 * from a list to bits.
 */
#include "scenes/cards/conditions/Choices.h"

#include <algorithm>
#include <charconv>

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using Setting::PrefsManager;
using Util::Context;

ButtonKind KindOf(FilterType type) {
    switch (type) {
        case FilterType::OTHER_WORD:
        case FilterType::SKILL_CONDITION_INITIAL:
        case FilterType::SKILL_CONDITION_END:
            return ButtonKind::Letters;
        default:
            // OTHER_GROUP is named on its own because its count is the length of a loaded list.
            // With an empty list it would otherwise become a switch, and its bits would be read as
            // one value.
            return FilterChoice::GetFilterButtonTypeCount(type) > 0 || type == FilterType::OTHER_GROUP
                       ? ButtonKind::Chooser
                       : ButtonKind::Switch;
    }
}

bool OffersElements(FilterType type) {
    return type == FilterType::ABILITY_KILLER || type == FilterType::ABILITY_GUARD || type == FilterType::DRAW_ATK_UP ||
           type == FilterType::DRAW_DEF_UP || type == FilterType::TABLE_ATK_UP;
}

int32_t FilterChoice::GetFilterButtonTypeCount(FilterType type) {
    using namespace SubWindow::ButtonType;
    // Values 0 to 30 take the lower bits of the int32_t that Store writes. Bit 31 would make the
    // number negative, and GetTypeList finds no values in a chooser's negative number.
    constexpr size_t kMostGroups = 31;  // as many as fit into the stored number
    switch (type) {
        case FilterType::OTHER_GROUP:
            return static_cast<int32_t>(std::min(Context::data().CardGroupList().size(), kMostGroups));
        case FilterType::SKILL_ATTACK:
            return static_cast<int32_t>(ATTACK::NUM);
        case FilterType::SKILL_HEAL:
            return static_cast<int32_t>(HEAL::NUM);
        case FilterType::SKILL_BUFF:
            return static_cast<int32_t>(BUFF::NUM);
        case FilterType::SKILL_ABNORMAL_BARRIER:
        case FilterType::DRAW_ABNORMAL_RECOVERY:
            return static_cast<int32_t>(ABNORMAL::NUM);
        case FilterType::SKILL_CONDITION_WORD_NUM:
            return static_cast<int32_t>(WORD_NUM::NUM);
        case FilterType::ABILITY_CORE_GIMMICK:
            return static_cast<int32_t>(CORE_GIMMICK_TYPE::NUM);
        default:
            return OffersElements(type) ? static_cast<int32_t>(ELEMENT_AND_SPECIES::NUM) : 0;
    }
}

bool FilterChoice::CheckDisplayFilterType(FilterType type) {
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

bool FilterChoice::CheckDisplayFilterType(FilterType type, int32_t value) {
    using namespace SubWindow::ButtonType;
    // Of the elements and peoples, HEAVEN alone can be hidden, by the same rule as its own button.
    if (OffersElements(type))
        return value != static_cast<int32_t>(ELEMENT_AND_SPECIES::HEAVEN) || CheckDisplayFilterType(FilterType::HEAVEN);
    if (type == FilterType::SKILL_ABNORMAL_BARRIER || type == FilterType::DRAW_ABNORMAL_RECOVERY) {
        if (value == static_cast<int32_t>(ABNORMAL::MUTATION)) return CheckDisplayFilterType(FilterType::MUTAION);
        if (value == static_cast<int32_t>(ABNORMAL::OBLIVION)) return CheckDisplayFilterType(FilterType::OBLIVION);
    }
    return true;
}

int64_t FilterChoice::Load(FilterType type) {
    // The name of the enumerator is the key, so renaming one loses what players have stored under
    // it.
    if (KindOf(type) != ButtonKind::Letters) return PrefsManager::GetInt(Engine::EnumName(type), 0, true);
    const std::string text = PrefsManager::GetString(Engine::EnumName(type), "0", true);
    int64_t bits = 0;
    // Text that doesn't start with a number leaves bits at 0, which means that nothing is chosen.
    std::from_chars(text.data(), text.data() + text.size(), bits);
    return bits;
}

void FilterChoice::Store(FilterType type, int64_t choice) {
    if (KindOf(type) == ButtonKind::Letters) {
        // Text keeps all 64 bits of a letter choice, where the integer form below keeps 32.
        PrefsManager::SetString(Engine::EnumName(type), std::to_string(choice));
    } else {
        PrefsManager::SetInt(Engine::EnumName(type), static_cast<int32_t>(choice));
    }
}

std::vector<int32_t> FilterChoice::GetTypeList(FilterType type, int64_t choice) {
    std::vector<int32_t> values;
    if (choice == 0 || !CheckDisplayFilterType(type)) return values;
    const ButtonKind kind = KindOf(type);
    if (kind == ButtonKind::Switch) return {static_cast<int32_t>(choice)};
    const int32_t count = kind == ButtonKind::Letters ? KanaConfig::Count : GetFilterButtonTypeCount(type);
    // For example, 5 for SKILL_ATTACK is binary 101 and gives {0, 2}. Bits at or above the count
    // are ignored, such as those of groups that the list no longer has.
    for (int32_t value = 0; choice > 0 && value < count; ++value) {
        if ((choice >> value & 1) != 0 && CheckDisplayFilterType(type, value)) values.push_back(value);
    }
    return values;
}

int64_t FilterChoice::BitsOf(const std::vector<int32_t>& values) {
    int64_t bits = 0;
    // The one has to be an int64_t, since an int can't be shifted by 32 or more. Values must lie
    // between 0 and 62; {0, 2} gives 5.
    for (const int32_t value : values) bits |= int64_t{1} << value;
    return bits;
}

OptionFlags OptionFlags::Load() {
    using Keys = PrefsManager::Filter;
    const auto isOn = [](const char* key) { return PrefsManager::GetBool(key, false, true); };
    return {.IsOptionGimmickFullMatching = isOn(Keys::OPTION_GIMMICK_FULL_MATCHING),
            .IsOptionReleasedAbilityKanaOnly = isOn(Keys::OPTION_RELEASED_ABILITY_KANA_ONLY),
            .IsOptionLimitBonus = isOn(Keys::OPTION_LIMIT_BONUS),
            .IsOptionSubElement = isOn(Keys::OPTION_SUB_ELEMENT),
            .IsOptionValidateInBattle = isOn(Keys::OPTION_VALIDATE_IN_BATTLE)};
}

}  // namespace Ivra::Scenes::Common::CardFilter
