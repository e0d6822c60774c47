/*
 * Registers the manager, whose code stands in the header, as a component.
 */
#include "framework/net/device/SocialPlatform.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(ZLKIT::SocialPlatform::Manager)
