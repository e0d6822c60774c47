/*
 * Hands this object's transform, camera, icons and colours to the UI factory and the text manager.
 */
#include "framework/ui/text/GuiInitializer.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace ZLKIT::GUI {

void Initializer::OnSingletonAwake() {
    // Without this, Initialize would keep the root and camera of an earlier start.
    Manager::Terminate();
    Manager::Initialize(transform, cam);
    TextManager::Terminate();
    TextManager::Initialize(iconArray, colorArray);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::Initializer)
