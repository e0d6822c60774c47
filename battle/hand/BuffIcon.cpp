/*
 * Keeps a row of buff icons in step with the buffs of its bearer. UpdateBuffIcons picks the place
 * in the row, Set works out the level and whether something changed, and SetIcon loads the picture
 * from the level that Set has just stored. A level of 0 frees a place for another category.
 */
#include "battle/hand/BuffIcon.h"

#include <algorithm>
#include <cstdlib>

#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::BuffIcon)

namespace Ivra::Scenes::Battle {

using Category = Common::BuffCategory;

bool BuffIcon::UpdateBuffIcons(const Icons& icons, int32_t buffValue, int32_t buffLevel, Category category,
                               const Common::BuffStatus* buffStatus, bool isUpdate) {
    const auto find = [&icons](Category shown) -> BuffIcon* {
        const auto icon = std::ranges::find_if(icons, [shown](BuffIcon* i) { return i && i->buffCategory == shown; });
        return icon == icons.end() ? nullptr : icon->Get();
    };
    // A category keeps the place it already has; only a new one takes the first free place. When
    // the row is full, nothing is shown and the answer is false.
    BuffIcon* icon = find(category);
    if (buffLevel == 0) return icon && icon->Reset();
    if (!icon) icon = find(Category::None);
    return icon && icon->Set(category, buffLevel, buffValue, isUpdate, buffStatus ? buffStatus->subCategory : 0);
}

bool BuffIcon::Set(Category category, int32_t level, int32_t value, bool isUpdate, int32_t subCategory) {
    const bool isSame = category == buffCategory && subCategory == subBuffCategory;
    const bool hasChanged = value != buffValue || (category == buffCategory && subCategory != subBuffCategory);
    // Adds up only for the same category and the same special picture: 2 shown and 1 more give 3,
    // while with isUpdate the 1 replaces the 2. Buffs and debuffs can cancel out, as 2 and -2 do,
    // and then the place is freed.
    buffLevel = isSame && !isUpdate ? buffLevel + level : level;
    buffValue = value;
    if (buffLevel == 0) {
        Reset();
        return true;
    }
    SetIcon(category, subCategory);
    return hasChanged;
}

void BuffIcon::SetIcon(Category category, int32_t subCategory) {
    constexpr int32_t SpecialPicture = 9;
    constexpr int32_t HighestLevel = 4;

    buffCategory = category;
    subBuffCategory = subCategory;
    gameObject->SetActive(true);
    const auto number = static_cast<int32_t>(category);
    // A special picture is chosen by subCategory alone. Otherwise the sign picks buff or debuff
    // and the strength stops at 4, so level -6 shows the debuff picture of strength 4.
    const std::string path = subCategory >= 1 ? Util::ItemUtil::GetBuffIconPath(number, SpecialPicture, subCategory)
                                              : Util::ItemUtil::GetBuffIconPath(
                                                    number, buffLevel > 0, std::min(std::abs(buffLevel), HighestLevel));
    Util::ImageResourceManager::LoadFromAB(path, iconSprite);
}

bool BuffIcon::Reset() {
    // Must be read before the fields are cleared, or the answer would be false each time.
    const bool wasShown = buffLevel != 0 || buffValue != 0;
    buffLevel = buffValue = 0;
    buffCategory = Category::None;
    gameObject->SetActive(false);
    return wasShown;
}

}  // namespace Ivra::Scenes::Battle
