#pragma once

#include <cstdint>
#include <vector>

#include "data/cards/BuffList.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// One place in the row of buff icons that cards, slots, enemies and word cores have. Any free place takes any category
// and shows how strong its buffs are together.
class BuffIcon : public Engine::Component {
public:
    using Icons = std::vector<Engine::Ref<BuffIcon>>;

    Common::BuffCategory BuffCategory() const { return buffCategory; }  // None while the place is free
    int32_t SubBuffCategory() const { return subBuffCategory; }

    // Shows a category as it is now. Answers whether the row looks different. With `isUpdate` the level replaces what
    // is shown, else it adds to that.
    static bool UpdateBuffIcons(const Icons& icons, int32_t buffValue, int32_t buffLevel, Common::BuffCategory category,
                                const Common::BuffStatus* buffStatus, bool isUpdate);

    bool Set(Common::BuffCategory category, int32_t level, int32_t value, bool isUpdate, int32_t subCategory);
    void SetIcon(Common::BuffCategory category, int32_t subCategory);
    // Frees the place; true when it showed a level or a value.
    bool Reset();

protected:
    Engine::Ref<Engine::Image> iconSprite;

public:
    RECORD(BuffIcon, iconSprite)

private:
    Common::BuffCategory buffCategory = Common::BuffCategory::None;
    int32_t subBuffCategory = 0;  // a special picture; 0 for the usual one
    int32_t buffLevel = 0;        // above 0 for buffs, below 0 for debuffs
    int32_t buffValue = 0;
};

}  // namespace Ivra::Scenes::Battle
