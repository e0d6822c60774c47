#include "framework/ui/widgets/EventReceiver.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(IVKT::Animation::EventReceiver)
