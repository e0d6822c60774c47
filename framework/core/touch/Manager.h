#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "framework/core/state/Singleton.h"
#include "framework/core/state/Verbose.h"
#include "framework/core/touch/Info.h"

namespace ZLKIT::Touch {

struct Verbose : Common::Verbose<Verbose> {};

// Turns the fingers on the screen into gestures, once a frame after all other steps. Whoever wants to hear of one
// registers a listener, which ends with the object that it belongs to:
//
//   Manager::RegisterTap(this, [this](const Info& finger) { Pick(finger.currentPosition); });
//
// Listeners may be registered before the manager exists; they hear nothing until then.
class Manager : public Common::Singleton<Manager> {
public:
    using SingleAction = std::function<void(const Info& finger)>;
    // What distance and rotation mean depends on the event.
    using DoubleAction = std::function<void(const Info& fingerA, const Info& fingerB, float distance, float rotation)>;
    using SingleEvent = Engine::Event<const Info&>;
    using DoubleEvent = Engine::Event<const Info&, const Info&, float, float>;

#define GESTURE(Kind, event, Register, UnRegister)                                              \
    static void Register(const Engine::Object* listener, Kind##Action action) {                 \
        event.AddListener(listener, std::move(action));                                         \
    }                                                                                           \
    static void UnRegister(const Engine::Object* listener) { event.RemoveListeners(listener); } \
    static inline Kind##Event event

    // On release, in each direction in which the finger went far enough; then eventSwipe.
    GESTURE(Single, eventSwipe, RegisterSwipe, UnRegisterSwipe);
    GESTURE(Single, eventSwipeUp, RegisterSwipeUp, UnRegisterSwipeUp);
    GESTURE(Single, eventSwipeDown, RegisterSwipeDown, UnRegisterSwipeDown);
    GESTURE(Single, eventSwipeRight, RegisterSwipeRight, UnRegisterSwipeRight);
    GESTURE(Single, eventSwipeLeft, RegisterSwipeLeft, UnRegisterSwipeLeft);
    GESTURE(Single, eventMove, RegisterMove, UnRegisterMove);
    GESTURE(Single, eventStart, RegisterStart, UnRegisterStart);
    GESTURE(Single, eventStationary, RegisterStationary, UnRegisterStationary);
    GESTURE(Single, eventRelease, RegisterRelease, UnRegisterRelease);
    // With a double-tap listener, a tap is told only when no second one can follow any more.
    GESTURE(Single, eventTap, RegisterTap, UnRegisterTap);
    GESTURE(Single, eventDoubleTap, RegisterDoubleTap, UnRegisterDoubleTap);
    GESTURE(Single, eventLongPress, RegisterLongPress, UnRegisterLongPress);
    GESTURE(Double, eventMoveTwo, RegisterMoveTwo, UnRegisterMoveTwo);
    GESTURE(Double, eventStartTwo, RegisterStartTwo, UnRegisterStartTwo);
    GESTURE(Double, eventStopTwo, RegisterStopTwo, UnRegisterStopTwo);
    // distance: by how much it has changed since the fingers began or last rested.
    GESTURE(Double, eventPinch, RegisterPinch, UnRegisterPinch);
    // rotation: positive when the fingers turn clockwise.
    GESTURE(Double, eventRotation, RegisterRotation, UnRegisterRotation);
#undef GESTURE
    static void UnRegisterAll();

    // Whether a ray from the camera through this pixel hits a collider of this very object first.
    static bool IsSelected(Engine::Vector2 pos, const Engine::Transform* trans, const Engine::Camera* camera);
    // Near enough to count as one place.
    bool IsSamePosition(Engine::Vector2 posA, Engine::Vector2 posB) const;

protected:
    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    using Phase = Engine::Touch::Phase;

    void Detect();
    void DetectOne(const Engine::Touch& touch);
    void DetectTwo(const Engine::Touch& touchA, const Engine::Touch& touchB);
    void DetectNone();
    void FollowFingers(const Engine::Touch& touchA, const Engine::Touch* touchB);
    void CheckDeferredTap();

    Info Read(Engine::Vector2 position, Engine::Vector2 start, Engine::Vector2 last) const;
    void Start(const Info& finger);
    void Stay(const Info& finger);
    void Swipe(const Info& finger);
    void Release(const Info& finger, bool canTap);
    bool StartTwo(const Info& fingerA, const Info& fingerB);
    bool MoveTwo(const Info& fingerA, const Info& fingerB);
    void StopTwo(const Info& fingerA, const Info& fingerB);

    int minMoveToSwipe = 50;  // pixels along an axis
    float timeLongTouch = 1;  // seconds, as the next two
    float elapsedTimeDoubleTap = 0.3f;
    float elapsedTimeTap = 0.35f;
    float offsetTouch = 11;       // pixels to each side that count as the same place
    float minAngleRotation = 50;  // degrees between the fingers' relative motion and the line between them

public:
    RECORD(Manager, minMoveToSwipe, timeLongTouch, offsetTouch, elapsedTimeDoubleTap, elapsedTimeTap, minAngleRotation)

private:
    // The present gesture: where it began, and where its fingers were in the frame before.
    Engine::Vector2 initPosition, initPositionB;
    Engine::Vector2 lastPositionToDelta, lastPositionToDeltaB;
    float initDistance = 0;
    Engine::Vector2 lastPosition;  // where the gesture before began
    int fingerA_ = 0, fingerB_ = 0;
    bool isLeftOver_ = false;  // finger A is what remains of two

    double timeTap = 0, timeDoubleTap = 0, timeLongTap = 0;  // in game time: until when, or from when on
    bool simpleTap = false;                                  // a tap waits to be told
    Info tapInfo;
    size_t prevTouchCount = 0;
    Phase prevTouchPhase = Phase::Ended;
};

}  // namespace ZLKIT::Touch
