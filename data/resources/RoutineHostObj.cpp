/*
 * Creates the scene object and its component on first demand, then keeps returning that one.
 */
#include "data/resources/RoutineHostObj.h"

namespace Ivra::Util {

RoutineHostObj* RoutineHostObj::GetRoutineHost() {
    if (!instance) {
        instance = Engine::SceneObject::Create("IconResourceManageObj")->AddComponent<RoutineHostObj>();
    }
    return instance;
}

}  // namespace Ivra::Util
