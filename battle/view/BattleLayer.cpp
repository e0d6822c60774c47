#include "battle/view/BattleLayer.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleLayer)
