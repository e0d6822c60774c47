#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

// Turns touches into pointer events of the user interface, at the start of each frame.
class EventSystem {
public:
    // The topmost graphic that takes touches at this pixel of the screen; nullptr when there is none.
    static SceneObject* ObjectAt(Vector2 screenPoint);

    // Hands an event to the nearest object from `target` upwards that has an active handler of the kind, and returns
    // that object: EventSystem::Send(object, event, &PointerDownHandler::OnPointerDown);
    template <class Handler>
    static SceneObject* Send(SceneObject* target, PointerEvent& event, void (Handler::*method)(PointerEvent&)) {
        target = FindHandler<Handler>(target);
        SendTo(target, event, method);
        return target;
    }
    // The same without looking upwards.
    template <class Handler>
    static void SendTo(SceneObject* target, PointerEvent& event, void (Handler::*method)(PointerEvent&)) {
        // By index: handlers may add components.
        for (size_t i = 0; target && i < target->Components().size(); ++i) {
            Component& component = *target->Components()[i];
            auto* handler = component.IsActive() ? dynamic_cast<Handler*>(&component) : nullptr;
            if (!handler) continue;
            try {
                (handler->*method)(event);
            } catch (const std::exception& error) {
                Log::Exception(error, target);  // the other events of this frame still have to go out
            }
        }
    }
    template <class Handler>
    static SceneObject* FindHandler(SceneObject* from) {
        for (Transform* up = from ? from->transform : nullptr; up; up = up->Parent()) {
            for (const auto& component : up->gameObject->Components()) {
                if (component->IsActive() && dynamic_cast<Handler*>(component.get())) return up->gameObject;
            }
        }
        return nullptr;
    }

    // Another screen or dialog has come to the front. Whoever presses in the next moment still means what was there
    // before: such presses are swallowed. So is the second tap of a double tap when something else lies there by then.
    static void NoteNewFront();
    // The same for the back key: whether it means what lies in front when it is let go now. After it has left a text,
    // its next press doesn't mean the form around that, either.
    static bool IsBackMeant();

    // For scripts that play: taps an object in the next two frames as a finger would. `path` is its name or the end of
    // its path ("Dialog/btnOk"); of several objects the first that a finger can reach is meant. When there is none,
    // nothing happens and the answer says why; else it is empty.
    static std::string Tap(std::string_view path);
    // The first active object that the path fits.
    static SceneObject* Find(std::string_view path);
    // The pixel where the middle of an object shows.
    static Vector2 ScreenPoint(const SceneObject& object);
};

// The point of a rectangle's own space that shows at a pixel of the screen. `camera` is the one that shows its canvas;
// nullptr for a canvas without one. False, and `local` unchanged, when the line of sight misses the rectangle's plane.
bool ScreenToLocal(const Transform& rectangle, Vector2 screenPoint, const Camera* camera, Vector2& local);
// Whether the pixel lies inside the rectangle.
bool IsInside(const Transform& rectangle, Vector2 screenPoint, const Camera* camera);

}  // namespace Engine
