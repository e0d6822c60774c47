#include "battle/view/BattleUIManager.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleUIManager)
