/*
 * Turns touches and the wheel into calls on the handlers of the objects that a hit test finds.
 * Once in each Input phase the input is read, `front` is brought up to date, and then the fingers
 * and the wheel are handled. A press that `front` accepts gets a Pointer, which carries one
 * PointerEvent through press, drag and release until the finger is gone. Objects can also be found
 * and tapped by path, with a reason given when a tap would not arrive. The projection of screen
 * points onto rectangles at the end serves tilted and flattened ones too.
 */
#include "engine/ui/EventSystem.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "engine/draw/View.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/HitTest.h"
#include "engine/ui/Selectable.h"

namespace Engine {

namespace {

constexpr float kDragThreshold = 8;       // in units of the canvas
constexpr double kQuickSuccession = 0.3;  // seconds between presses that count together

// Who would be pressed there.
SceneObject* TakerAt(Vector2 point) {
    const GraphicHit hit = HitTest(point);
    return EventSystem::FindHandler<PointerDownHandler>(hit.graphic ? hit.graphic->gameObject : nullptr);
}

// Decides which presses, and which of the back key, are meant for what lies in front now.
class Front {
public:
    void Change() { changedAt_ = Time::UnscaledNow(); }
    // A run that begins anew knows nothing of the last one.
    void Step() {
        if (Time::UnscaledNow() < steppedAt_) *this = {};
        steppedAt_ = Time::UnscaledNow();
        if (std::ranges::count(Input::EditKeys(), EditKey::Escape) > 0) leftTextAt_ = steppedAt_;
    }

    // Leaving a text by the back key blocks that same press as well, since a time passed of 0
    // counts as within.
    bool IsBackMeant() const { return !IsWithin(kSettlingTime, changedAt_) && !IsWithin(kSettlingTime, leftTextAt_); }
    // Guards against the second half of a double tap hitting something new. Say a tap pressed at
    // 10.0 opens a dialog at 10.1. A press on the same place at 10.3 is refused because the front
    // has just changed, and one at 10.5 because the change came after the first press. At 10.8 the
    // 0.75 seconds are over and it is taken. With no change in between, a quick second press
    // passes if the first hit nobody or the same object takes both.
    bool IsMeant(Vector2 press) const {
        if (IsWithin(kSettlingTime, changedAt_)) return false;
        const float way = (press - tap_.pressPosition).Length() / Canvas::PlainView().scale;
        if (way > kSamePlace || !IsWithin(kDoubleTap, tap_.clickTime)) return true;
        return changedAt_ < tap_.clickTime && (!wasTaken_ || tap_.pressed == TakerAt(press));
    }
    void TakeTap(const PointerEvent& tap) {
        tap_ = tap;
        // Kept apart from the reference, which may be empty later: a tap on a button that has
        // vanished must not look like a tap on nothing.
        wasTaken_ = tap.pressed;
    }

private:
    static constexpr double kSettlingTime = 0.35;  // seconds
    static constexpr double kDoubleTap = 0.75;     // seconds from the first press to the second
    static constexpr float kSamePlace = 60;        // in units of the canvas

    static bool IsWithin(double seconds, double since) {
        // A moment that lies ahead, as after the clock has started anew, doesn't count.
        const double passed = Time::UnscaledNow() - since;
        return passed >= 0 && passed < seconds;
    }

    // Far enough back that a press or back key at time 0 is not refused.
    double changedAt_ = -kDoubleTap, steppedAt_ = 0;
    double leftTextAt_ = -kDoubleTap;             // by the back key
    PointerEvent tap_{.clickTime = -kDoubleTap};  // the last one
    bool wasTaken_ = false;                       // by somebody who may be gone since
};

Front front;

View ViewOf(const Camera* camera) { return camera ? camera->GetView() : Canvas::PlainView(); }

// One finger's way over the user interface.
class Pointer {
public:
    Pointer(const Touch& touch) {
        event_.pointerId = touch.id;
        event_.position = event_.pressPosition = touch.position;
        event_.clickTime = Time::UnscaledNow();
        event_.isClickPossible = true;
        const GraphicHit hit = HitTest(touch.position);
        // Set here only, so a whole gesture is measured by the camera of its press, even when the
        // finger moves over another canvas.
        event_.camera = hit.camera;
        SetHit(hit);
        // Before the press is sent, so that OnPointerDown already sees the right click count.
        CountClicks();

        event_.pressed = EventSystem::Send(event_.hit.Get(), event_, &PointerDownHandler::OnPointerDown);
        clicked_ = EventSystem::FindHandler<PointerClickHandler>(event_.hit);
        event_.dragged = EventSystem::FindHandler<DragHandler>(event_.hit);
        // What glides stops under the finger, even when this holds only something inside it.
        for (const auto& object : std::vector(entered_)) SendTo(object, &DragHandler::OnPress);
    }

    int Id() const { return event_.pointerId; }

    // A touch that moves and ends in one step is first dragged to its last place and then leaves,
    // so a quick swipe is not lost.
    void Step(const Touch& touch) {
        event_.delta = touch.position - event_.position;
        event_.position = touch.position;
        if (event_.delta != Vector2{}) {
            SetHit(HitTest(event_.position));
            Drag();
        }
        if (touch.IsOver()) Leave(touch.phase == Touch::Phase::Ended);
    }

private:
    template <class Handler>
    void SendTo(SceneObject* target, void (Handler::*method)(PointerEvent&)) {
        EventSystem::SendTo(target, event_, method);
    }

    void SetHit(const GraphicHit& hit) {
        event_.hit = hit.graphic ? hit.graphic->gameObject : nullptr;
        Enter(event_.hit);
    }

    // Tells who has come under the finger, and who is no longer there.
    void Enter(SceneObject* object) {
        std::vector<Ref<SceneObject>> now;
        for (Transform* up = object ? object->transform : nullptr; up; up = up->Parent()) now.push_back(up->gameObject);
        const std::vector<Ref<SceneObject>> before = std::exchange(entered_, now);
        const auto isIn = [](const std::vector<Ref<SceneObject>>& list, SceneObject* one) {
            return std::any_of(list.begin(), list.end(), [one](SceneObject* other) { return other == one; });
        };
        for (SceneObject* left : before) {
            if (!isIn(now, left)) SendTo(left, &PointerExitHandler::OnPointerExit);
        }
        for (SceneObject* entered : now) {
            if (!isIn(before, entered)) SendTo(entered, &PointerEnterHandler::OnPointerEnter);
        }
    }

    void CountClicks() {
        // Static, because each press has a Pointer of its own and must still know of the one
        // before. The time is measured from the previous press, not the first: presses on one
        // object at 1.0, 1.2 and 1.4 count 1, 2, 3. A press that nobody takes counts as 1.
        static Ref<SceneObject> lastPressed;
        static double lastTime = 0;
        static int lastCount = 0;
        SceneObject* pressed = EventSystem::FindHandler<PointerDownHandler>(event_.hit);
        const bool isRepeated = pressed && pressed == lastPressed && event_.clickTime - lastTime < kQuickSuccession;
        event_.clickCount = lastCount = isRepeated ? lastCount + 1 : 1;
        lastPressed = pressed;
        lastTime = event_.clickTime;
    }

    void Drag() {
        // Pixels become canvas units, so the threshold feels the same in any window: at 0.5 pixels
        // per unit, 8 units are 4 pixels. Once begun, a drag goes on even if the finger comes back
        // to its start.
        const float way = (event_.position - event_.pressPosition).Length() / Canvas::PlainView().scale;
        if (!event_.isDragging && event_.dragged && way >= kDragThreshold) {
            event_.isDragging = true;
            // A button inside a list gives up its press when the list starts to move. The click is
            // ruled out before OnPointerUp, so the handler can see that none will follow, and
            // clearing `pressed` keeps Leave from releasing it a second time. An object that takes
            // both press and drag keeps its press.
            if (event_.pressed != event_.dragged) {
                event_.isClickPossible = false;
                SendTo(event_.pressed, &PointerUpHandler::OnPointerUp);
                event_.pressed = nullptr;
            }
            SendTo(event_.dragged, &DragHandler::OnBeginDrag);
        }
        if (event_.isDragging) SendTo(event_.dragged, &DragHandler::OnDrag);
    }

    void Leave(bool isIntended) {
        // Before the handlers below, which may remove the pressed object. The end of a drag is no
        // tap and leaves the last one in place.
        if (!event_.isDragging) front.TakeTap(event_);
        SetHit(HitTest(event_.position));  // it may have changed under a finger at rest
        event_.isClickPossible &= isIntended;
        SendTo(event_.pressed, &PointerUpHandler::OnPointerUp);
        SceneObject* target = EventSystem::FindHandler<PointerClickHandler>(event_.hit);
        // The click handler has to be the same at press and release, not the graphic: going from a
        // button's label to its icon still clicks.
        if (event_.isClickPossible && target && target == clicked_) {
            SendTo(target, &PointerClickHandler::OnPointerClick);
        }
        if (event_.isDragging) {
            // A cancelled touch ends the drag without a drop. Otherwise the receiver hears of the
            // drop before the dragged object hears of the end.
            if (isIntended) EventSystem::Send(event_.hit.Get(), event_, &DropHandler::OnDrop);
            SendTo(event_.dragged, &DragHandler::OnEndDrag);
        }
        Enter(nullptr);
    }

    PointerEvent event_;
    Ref<SceneObject> clicked_;               // who takes the click if the finger leaves above it
    std::vector<Ref<SceneObject>> entered_;  // from the graphic under the finger upwards
};

std::vector<std::unique_ptr<Pointer>> pointers;

void StepPointers() {
    for (const Touch& touch : Input::Touches()) {
        const auto mine = [&touch](const auto& pointer) { return pointer->Id() == touch.id; };
        const auto pointer = std::find_if(pointers.begin(), pointers.end(), mine);
        if (pointer != pointers.end()) {
            (*pointer)->Step(touch);
        } else if (touch.phase == Touch::Phase::Began && front.IsMeant(touch.position)) {
            pointers.push_back(std::make_unique<Pointer>(touch));
        }
    }
    // After the loop, so that a touch that ends now has had its Step, and with it release and
    // click, before its Pointer goes.
    std::erase_if(pointers, [](const auto& pointer) {
        const auto isStillThere = [&pointer](const Touch& touch) {
            return touch.id == pointer->Id() && !touch.IsOver();
        };
        return std::none_of(Input::Touches().begin(), Input::Touches().end(), isStillThere);
    });
}

void StepWheel() {
    if (Input::Wheel() == Vector2{}) return;
    const GraphicHit hit = HitTest(Input::PointerPosition());
    if (!hit.graphic) return;
    PointerEvent event;
    event.position = event.pressPosition = Input::PointerPosition();
    event.scroll = Input::Wheel();
    event.camera = hit.camera;
    event.hit = hit.graphic->gameObject;
    EventSystem::Send(event.hit.Get(), event, &ScrollHandler::OnScroll);
}

[[maybe_unused]] const bool isInFrame = [] {
    // The order matters: the later steps read what Input::Step brings, and `front` must have
    // forgotten an earlier run before StepPointers asks it about a press.
    Runtime::Instance().AddStep(Runtime::Phase::Input, [] {
        Input::Step();
        front.Step();
        StepPointers();
        StepWheel();
    });
    return true;
}();

// Whether the last names of the object's path are those of `path`.
bool Fits(const Transform* transform, std::string_view path) {
    while (transform) {
        const size_t slash = path.rfind('/');
        // Without a slash, npos + 1 wraps to 0 and the whole rest of the path is compared.
        if (transform->gameObject->name != path.substr(slash + 1)) return false;
        if (slash == std::string_view::npos) return true;
        path = path.substr(0, slash);
        transform = transform->Parent();
    }
    return false;
}

// The first active object that the path fits and that `isWanted` takes.
template <class Predicate>
SceneObject* FindBelow(const std::vector<Transform*>& transforms, std::string_view path, const Predicate& isWanted) {
    for (const Transform* transform : transforms) {
        if (!transform->gameObject->IsActive()) continue;
        if (Fits(transform, path) && isWanted(*transform->gameObject)) return transform->gameObject;
        if (SceneObject* found = FindBelow(transform->Children(), path, isWanted)) return found;
    }
    return nullptr;
}

// Why a tap in the middle of the object would not reach it; empty when it would.
std::string Obstacle(SceneObject& object) {
    const Vector2 point = EventSystem::ScreenPoint(object);
    const Rect screen{0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    if (!screen.Contains(point)) return object.name + " is off the screen";
    SceneObject* hit = EventSystem::ObjectAt(point);
    const bool isOnCanvas = object.GetComponentInParent<Canvas>();
    // Off a canvas, no hit means that no graphic lies in front, so nothing is in the way.
    if (!hit) return isOnCanvas ? object.name + " takes no touches" : "";
    SceneObject* taker = EventSystem::FindHandler<PointerClickHandler>(hit);
    // Also reached when the hit and the object lead to the same click handler, as for a label
    // whose button takes the click.
    const bool isReached = hit->transform->IsChildOf(object.transform) ||
                           (taker && taker == EventSystem::FindHandler<PointerClickHandler>(&object));
    if (!isReached) return object.name + " is covered by " + hit->name;
    const auto* selectable = object.GetComponent<Selectable>();
    const bool isOn = !selectable || (selectable->IsEnabled() && selectable->IsInteractable());
    if (!isOn) return object.name + " is switched off";
    const bool isMeant = front.IsMeant(point);
    return isMeant ? "" : object.name + " has only just come to the front";
}

}  // namespace

void EventSystem::NoteNewFront() { front.Change(); }
bool EventSystem::IsBackMeant() { return front.IsBackMeant(); }

SceneObject* EventSystem::ObjectAt(Vector2 screenPoint) {
    const GraphicHit hit = HitTest(screenPoint);
    return hit.graphic ? hit.graphic->gameObject : nullptr;
}

SceneObject* EventSystem::Find(std::string_view path) {
    return FindBelow(SceneObject::Roots(), path, [](const SceneObject&) { return true; });
}

std::string EventSystem::Tap(std::string_view path) {
    std::string obstacle = "there is no " + std::string(path);
    // Dialogs that lie above each other often have buttons of one name.
    const SceneObject* object = FindBelow(SceneObject::Roots(), path, [&obstacle](SceneObject& found) {
        // Overwritten for each match, so if none can be tapped the caller learns what was wrong
        // with the last one; with no match the first text stands.
        obstacle = Obstacle(found);
        return obstacle.empty();
    });
    if (!object) return obstacle;
    const Vector2 point = ScreenPoint(*object);
    Input::Press(point);
    Input::Release(point);
    return "";
}

Vector2 EventSystem::ScreenPoint(const SceneObject& object) {
    Canvas* canvas = object.GetComponentInParent<Canvas>(true);
    // The root's camera, because a canvas inside another is seen through that of the outermost.
    const Camera* camera = canvas ? CameraOf(*canvas->RootCanvas()) : Camera::Main();
    const Transform& transform = *object.transform;
    return ViewOf(camera).ToScreen(transform.ToWorldPoint(transform.GetRect().Centre()));
}

// Follows the line of sight through the screen point to the plane of the rectangle, then expresses
// the meeting point in the rectangle's own axes. On failure `local` is left as it was.
bool ScreenToLocal(const Transform& rectangle, Vector2 screenPoint, const Camera* camera, Vector2& local) {
    const View view = ViewOf(camera);
    const Vector3 near = view.ToWorld({screenPoint.x, screenPoint.y, 1});
    const Vector3 sight = view.ToWorld({screenPoint.x, screenPoint.y, 2}) - near;
    // Not by the inverse matrix: rectangles may be flattened along their z axis.
    const Matrix& toWorld = rectangle.ToWorld();
    const Vector3 &across = toWorld.xAxis, &up = toWorld.yAxis, normal = Cross(across, up);
    const float slope = Dot(sight, normal);
    // The line of sight runs along the plane, or the rectangle has no area because one of its axes
    // is zero; there is no single meeting point.
    if (slope == 0) return false;
    const float distance = Dot(toWorld.origin - near, normal) / slope;  // from `near`, which is 1 away from the viewer
    // `near` is one step before the viewer, so -1 is the viewer and anything lower lies behind. A
    // flat view has no such point.
    if (view.isPerspective && distance <= -1) return false;
    const Vector3 way = near + sight * distance - toWorld.origin;
    const float area = Dot(normal, normal);
    // Each cross product drops the part along one axis and leaves the share of the other times
    // `area`. With across (2, 0, 0), up (0, 4, 0) and way (6, 4, 0), the normal is (0, 0, 8) and
    // the area 64, which gives 192 / 64 = 3 and 64 / 64 = 1.
    local = {Dot(Cross(way, up), normal) / area, Dot(Cross(across, way), normal) / area};
    return true;
}

bool IsInside(const Transform& rectangle, Vector2 screenPoint, const Camera* camera) {
    Vector2 local;
    // `local` is read only after the projection has succeeded, so the order of the two conditions
    // must stay.
    return ScreenToLocal(rectangle, screenPoint, camera, local) && rectangle.GetRect().Contains(local);
}

}  // namespace Engine
