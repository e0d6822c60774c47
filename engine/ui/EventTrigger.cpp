#include "engine/ui/EventTrigger.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Engine::EventTrigger)
