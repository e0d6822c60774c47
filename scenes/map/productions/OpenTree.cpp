#include "scenes/map/productions/OpenTree.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

void OpenTree::setTriggerOut() {
    anim->SetTrigger("out");
    count = kSettled;
}

void OpenTree::OnFrame() { count -= Engine::Time::Delta(); }

REGISTER_COMPONENT(OpenTree)
