#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Camera.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// One finger (or the mouse) on the user interface, from its press to its release. Handlers get it by reference and may
// hand it on to another widget's handler.
struct PointerEvent {
    int pointerId = 0;      // the touch's id
    Vector2 position;       // in the screen's pixels
    Vector2 pressPosition;  // where the finger came down
    Vector2 delta;          // since the frame before
    Vector2 scroll;         // notches of the wheel, for OnScroll only
    double clickTime = 0;   // unscaled time of the press
    int clickCount = 1;     // presses on the same object in quick succession
    bool isDragging = false;
    bool isClickPossible = false;  // no other object has taken the finger as a drag
    Ref<Camera> camera;            // shows the canvas that was pressed; none for canvases without one
    Ref<SceneObject> hit;          // the topmost graphic under the finger now
    Ref<SceneObject> pressed;      // who took the press
    Ref<SceneObject> dragged;      // who takes the drag
};

// What components implement to hear of fingers. An event goes to the topmost graphic under the finger or, when nobody
// listens there, to the nearest object above it that has a handler of that kind; all its handlers get it.

class PointerDownHandler {
public:
    virtual ~PointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};

// For whoever took the press: the finger left the screen, or went on as a drag of another object.
class PointerUpHandler {
public:
    virtual ~PointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};

// The finger left the screen above the object that it had pressed, and no other object has taken it as a drag. Comes
// after OnPointerUp.
class PointerClickHandler {
public:
    virtual ~PointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

// These two go to every object from the graphic under the finger upwards.
class PointerEnterHandler {
public:
    virtual ~PointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};

class PointerExitHandler {
public:
    virtual ~PointerExitHandler() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};

// A drag begins once the finger has moved by 8 units of the canvas. If it goes to another object than the press did,
// the pressed one gets its OnPointerUp then, and no click.
class DragHandler {
public:
    virtual ~DragHandler() = default;
    virtual void OnPress(PointerEvent& event) {}  // on it, or on something inside it that may take the drag
    virtual void OnBeginDrag(PointerEvent& event) {}
    virtual void OnDrag(PointerEvent& event) {}  // every frame in which the finger moves, the first included
    virtual void OnEndDrag(PointerEvent& event) {}
};

// Something dragged was let go here.
class DropHandler {
public:
    virtual ~DropHandler() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};

class ScrollHandler {
public:
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(PointerEvent& event) = 0;
};

}  // namespace Engine
