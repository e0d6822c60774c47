/*
 * Turns a skill category into the controller that runs the gimmick laid by such a skill. The
 * choice is one plain switch without state, so two calls with the same category give two separate
 * controllers.
 */
#include "battle/gimmick/GimmickFactory.h"

#include "battle/gimmick/BombGimmickController.h"
#include "battle/gimmick/BreakBlockGimmickController.h"
#include "battle/gimmick/CellGimmickController.h"
#include "battle/gimmick/ElectricGimmickController.h"
#include "battle/gimmick/MosaicGimmickController.h"
#include "battle/gimmick/SpikeGimmickController.h"

namespace Ivra::Scenes::Battle {

// The controllers come as shared pointers because those for slots pass shared_from_this() to the
// units they create, which works only while a shared_ptr owns the object.
std::shared_ptr<WordGimmickController> GimmickFactory::Make(Common::SkillCategory category) {
    using enum Common::SkillCategory;
    switch (category) {
        case BlockSpike:
            return std::make_shared<SpikeGimmickController>();
        case BlockWall:
            return std::make_shared<WallBlockGimmickController>();
        case BlockElectric:
            return std::make_shared<ElectricGimmickController>();
        case BlockShield:
            return std::make_shared<ShieldBlockGimmickController>();
        case BlockHeal:
            return std::make_shared<HealBlockGimmickController>();
        case BlockFreeze:
            return std::make_shared<FreezeBlockGimmickController>();
        case BlockMosaic:
            return std::make_shared<MosaicGimmickController>();
        case CellAtkDown:
            return std::make_shared<AtkDownGimmickController>();
        case CellChange:
            return std::make_shared<ChangeGimmickController>();
        case CellCopy:
            return std::make_shared<CopyGimmickController>();
        case CellLandmine:
            return std::make_shared<LandmineGimmickController>();
        case TimeBomb:
            return std::make_shared<Gimmick::OrderGimmick::TimeBombGimmickController>();
        case ElementBomb:
            return std::make_shared<Gimmick::OrderGimmick::ElementBombGimmickController>();
        case ElementBombNormalSkill:
            return std::make_shared<Gimmick::OrderGimmick::ElementBombNormalSkillGimmickController>();
        // Skills that lay nothing end here, so the caller has to test for null before using the
        // result. A new category without its own case would land here too.
        default:
            return nullptr;
    }
}

}  // namespace Ivra::Scenes::Battle
