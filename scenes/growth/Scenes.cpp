// The screens of growth open once the server knows their calls. They are made known together, so that no button leads
// to a place that isn't there.

#include "engine/object/ClassRegistry.h"
#include "scenes/growth/abilities/Scene.h"
#include "scenes/growth/boost/Scene.h"
#include "scenes/growth/evolve/Scene.h"
#include "scenes/growth/evolve_effect/Scene.h"
#include "scenes/growth/level_up/Scene.h"
#include "scenes/growth/limit_bonus/Acquired.h"
#include "scenes/growth/limit_bonus/Payment.h"
#include "scenes/growth/limit_bonus/Scene.h"
#include "scenes/growth/target/Scene.h"
#include "scenes/growth/top/Scene.h"

REGISTER_SCENE(Ivra::Scenes::BringUp)
REGISTER_SCENE(Ivra::Scenes::BringUp::Target)
REGISTER_SCENE(Ivra::Scenes::BringUp::Target::PowerUp)
REGISTER_SCENE(Ivra::Scenes::BringUp::Target::PowerUpCaution)
REGISTER_SCENE(Ivra::Scenes::BringUp::Target::Koedama)
REGISTER_SCENE(Ivra::Scenes::BringUp::Evolve)
REGISTER_SCENE(Ivra::Scenes::BringUp::EvolveEffect)
REGISTER_SCENE(Ivra::Scenes::BringUp::LimitBonusTop)
REGISTER_SCENE(Ivra::Scenes::BringUp::LimitBonusTop::LbDetailDialog)
REGISTER_SCENE(Ivra::Scenes::BringUp::LimitBonusTop::LvUp)
REGISTER_SCENE(Ivra::Scenes::BringUp::LimitBonusTop::Payment)
REGISTER_SCENE(Ivra::Scenes::BringUp::LimitBonusTop::Payment::Caution)
REGISTER_SCENE(Ivra::Scenes::BringUp::AmuletDetailDialog)
