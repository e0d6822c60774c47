#include "engine/animation/AnimationListener.h"

#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"

namespace Engine {

void TellListeners(SceneObject& object, const AnimationEvent& event) {
    bool isTaken = event.method.empty();
    // By index: what hears it may add components.
    for (size_t i = 0; i < object.Components().size(); ++i) {
        auto* listener = dynamic_cast<AnimationListener*>(object.Components()[i].get());
        if (!listener) continue;
        if (event.method.empty()) {
            listener->OnAnimationEvent(event.id);
        } else {
            isTaken |= listener->OnAnimationCall(event);
        }
    }
    if (!isTaken) Log::Warning("Nobody has the method \"" + event.method + "\" that an animation calls", &object);
}

}  // namespace Engine
