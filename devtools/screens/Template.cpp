#include "devtools/screens/Template.h"

#include "engine/object/ClassRegistry.h"

REGISTER_SCENE(Ivra::Scenes::Template)
