#pragma once

#include <memory>

#include "battle/gimmick/WordGimmickController.h"

namespace Ivra::Scenes::Battle {

class GimmickFactory {
public:
    // The gimmick that a skill of this kind lays; nothing for any other skill.
    static std::shared_ptr<WordGimmickController> Make(Common::SkillCategory category);
};

}  // namespace Ivra::Scenes::Battle
