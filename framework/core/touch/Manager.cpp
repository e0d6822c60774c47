/*
 * Sorts each frame by the number of fingers and compares them with what earlier frames left in the
 * members. FollowFingers has to run first, since it moves the remembered positions to the places
 * that their fingers now hold; Read then makes an Info from them, the touch phase picks the event,
 * and the present positions are kept for the next frame. Start sets the deadlines by which
 * Release, Stay and CheckDeferredTap tell taps and long presses apart.
 */
#include "framework/core/touch/Manager.h"

#include <cmath>

#include "engine/frame/Time.h"
#include "engine/input/Physics.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(ZLKIT::Touch::Manager)

namespace ZLKIT::Touch {

using Engine::Time;
using Engine::Vector2;

namespace {

// Between 0 and 180 degrees; 0 when one of them has no length.
float AngleBetween(Vector2 a, Vector2 b) {
    a = a.Normalised();
    b = b.Normalised();
    if (a == Vector2{} || b == Vector2{}) return 0;
    // Rounding can push the product of two unit vectors just past 1, where acos gives no number.
    // Perpendicular vectors give 0 and so 90 degrees.
    return std::acos(std::clamp(a.x * b.x + a.y * b.y, -1.f, 1.f)) / Engine::kDegreesToRadians;
}

}  // namespace

void Manager::UnRegisterAll() {
    for (SingleEvent* event :
         {&eventSwipe, &eventSwipeUp, &eventSwipeDown, &eventSwipeRight, &eventSwipeLeft, &eventMove, &eventStart,
          &eventStationary, &eventRelease, &eventTap, &eventDoubleTap, &eventLongPress}) {
        event->Clear();
    }
    for (DoubleEvent* event : {&eventMoveTwo, &eventStartTwo, &eventStopTwo, &eventPinch, &eventRotation})
        event->Clear();
}

bool Manager::IsSelected(Vector2 pos, const Engine::Transform* trans, const Engine::Camera* camera) {
    if (!trans || !camera) return false;
    const Engine::RayHit hit = Engine::Physics::Raycast(Engine::Physics::ScreenRay(*camera, pos));
    return hit && hit.collider->transform == trans;
}

// Each axis is compared alone, so the area is a square: with offsetTouch at 11, a shift of (11,
// 11) is still the same place and (12, 0) is not.
bool Manager::IsSamePosition(Vector2 posA, Vector2 posB) const {
    return std::abs(posA.x - posB.x) <= offsetTouch && std::abs(posA.y - posB.y) <= offsetTouch;
}

void Manager::OnFirstFrame() { initPosition = lastPosition = {}; }

void Manager::OnLateFrame() {
    Detect();
    CheckDeferredTap();
}

// Three or more fingers match no case: Detect then tells nothing, and the remembered positions
// stay as they are.
void Manager::Detect() {
    const std::vector<Engine::Touch>& touches = Engine::Input::Touches();
    if (touches.empty()) DetectNone();
    if (touches.size() == 1) DetectOne(touches[0]);
    if (touches.size() == 2) DetectTwo(touches[0], touches[1]);
    prevTouchCount = touches.size();
}

// When a finger leaves, the next one takes its place in the list. It must not seem to have jumped there, nor to have
// made the other's way: its gesture begins anew where it is.
void Manager::FollowFingers(const Engine::Touch& touchA, const Engine::Touch* touchB) {
    const auto lastOf = [this](const Engine::Touch& touch) {
        if (touch.id == fingerA_) return lastPositionToDelta;
        return touch.id == fingerB_ ? lastPositionToDeltaB : touch.position;
    };
    // Looked up before any member is overwritten. When finger 1 leaves and finger 2 moves up to
    // the first place, lastA comes from lastPositionToDeltaB, so the movement read is finger 2's
    // own.
    const Vector2 lastA = lastOf(touchA), lastB = touchB ? lastOf(*touchB) : Vector2{};
    const bool isNewA = touchA.id != fingerA_, isNewB = touchB && touchB->id != fingerB_;
    if (isNewA && touchA.phase != Phase::Began) {
        initPosition = lastA;
        timeLongTap = Time::Now() + timeLongTouch;
        isLeftOver_ = true;
    }
    if (isNewB && touchB->phase != Phase::Began) initPositionB = lastB;
    if (touchB && (isNewA || isNewB)) initDistance = (lastB - lastA).Length();
    lastPositionToDelta = lastA;
    lastPositionToDeltaB = lastB;
    fingerA_ = touchA.id;
    fingerB_ = touchB ? touchB->id : 0;
}

Info Manager::Read(Vector2 position, Vector2 start, Vector2 last) const {
    const Vector2 delta = position - last;
    const float speed = Time::Delta() > 0 ? delta.Length() / Time::Delta() : 0;
    return {position, start, (position - start).Normalised(), delta, speed};
}

void Manager::DetectOne(const Engine::Touch& touch) {
    FollowFingers(touch, nullptr);
    const Info finger = Read(touch.position, initPosition, lastPositionToDelta);
    switch (touch.phase) {
        case Phase::Began:
            Start(finger);
            break;
        case Phase::Moved:
            eventMove.Invoke(finger);
            break;
        case Phase::Stationary:
            Stay(finger);
            break;
        case Phase::Ended:
            Swipe(finger);
            Release(finger, true);
            // Cleared only after Release, which hands initPosition on to lastPosition for the next
            // double tap.
            initPosition = {};
            break;
        case Phase::Cancelled:
            break;
    }
    lastPositionToDelta = touch.position;
    prevTouchPhase = touch.phase;
}

void Manager::DetectTwo(const Engine::Touch& touchA, const Engine::Touch& touchB) {
    FollowFingers(touchA, &touchB);
    const Info fingerA = Read(touchA.position, initPosition, lastPositionToDelta);
    const Info fingerB = Read(touchB.position, initPositionB, lastPositionToDeltaB);
    const auto isAny = [&](Phase phase) { return touchA.phase == phase || touchB.phase == phase; };
    // Either finger's phase decides, in this order: one moving and one resting count as a move.
    // When nobody listens for two fingers, a beginning or a move is passed on as finger A's alone.
    if (isAny(Phase::Began)) {
        if (!StartTwo(fingerA, fingerB)) Start(fingerA);
    } else if (isAny(Phase::Moved)) {
        if (!MoveTwo(fingerA, fingerB)) eventMove.Invoke(fingerA);
    } else if (isAny(Phase::Stationary)) {
        StopTwo(fingerA, fingerB);
    }
    // Kept apart from the chain above, because one finger may leave in the very frame in which the
    // other moves.
    if (touchA.phase == Phase::Ended) {
        Release(fingerA, true);
        initPosition = {};
    }
    if (touchB.phase == Phase::Ended) {
        initDistance = 0;
        initPositionB = {};
    }
    lastPositionToDelta = touchA.position;
    lastPositionToDeltaB = touchB.position;
    prevTouchPhase = touchA.phase;
}

void Manager::DetectNone() {
    // Of several frames without a touch, the count lets only the first through; Ended means that
    // Release has run already.
    if (prevTouchCount == 0 || prevTouchPhase == Phase::Ended) return;
    // Cancelled: the finger is gone, but it has not tapped.
    Release(Read(lastPositionToDelta, initPosition, lastPositionToDelta), false);
    initPosition = {};
}

void Manager::CheckDeferredTap() {
    // With the default times, a waiting tap that began at 10.0 s can become a double tap until
    // 10.3 s and is told after 10.35 s.
    if (!simpleTap || Time::Now() <= timeTap || !eventTap.HasListeners()) return;
    simpleTap = false;
    eventTap.Invoke(tapInfo);
}

void Manager::Start(const Info& finger) {
    const double now = Time::Now();
    initPosition = Engine::Input::PointerPosition();
    isLeftOver_ = false;
    eventStart.Invoke(finger);
    if (eventTap.HasListeners()) timeTap = now + elapsedTimeTap;
    if (eventDoubleTap.HasListeners()) {
        // lastPosition is where the gesture before began, so the two taps must start near each
        // other as well as in time. A match takes back the first tap, if it still waits.
        if (now <= timeDoubleTap && IsSamePosition(finger.currentPosition, lastPosition)) {
            eventDoubleTap.Invoke(finger);
            simpleTap = false;
        } else {
            timeDoubleTap = now + elapsedTimeDoubleTap;
        }
    }
    if (eventLongPress.HasListeners()) {
        timeLongTap = now + timeLongTouch;
        simpleTap = false;
    }
}

void Manager::Stay(const Info& finger) {
    if (Time::Now() > timeLongTap && IsSamePosition(initPosition, finger.currentPosition))
        eventLongPress.Invoke(finger);
    eventStationary.Invoke(finger);
}

void Manager::Swipe(const Info& finger) {
    const Vector2 now = finger.currentPosition, start = finger.initPosition;
    const auto far = static_cast<float>(minMoveToSwipe);
    // The axes are tested apart: going from (100, 100) to (160, 170) with a limit of 50 tells
    // right, then up, then eventSwipe once.
    const std::pair<bool, const SingleEvent*> directions[] = {{now.x >= start.x + far, &eventSwipeRight},
                                                              {now.x < start.x - far, &eventSwipeLeft},
                                                              {now.y >= start.y + far, &eventSwipeUp},
                                                              {now.y < start.y - far, &eventSwipeDown}};
    bool isSwipe = false;
    for (const auto& [isMeant, event] : directions) {
        if (!isMeant) continue;
        isSwipe = true;
        event->Invoke(finger);
    }
    if (isSwipe) eventSwipe.Invoke(finger);
}

void Manager::Release(const Info& finger, bool canTap) {
    eventRelease.Invoke(finger);
    const bool isTap = canTap && !isLeftOver_ && eventTap.HasListeners() && Time::Now() <= timeTap &&
                       IsSamePosition(finger.currentPosition, finger.initPosition);
    // A double-tap listener makes the tap wait in tapInfo, since the next touch may turn it into
    // half of a pair.
    if (isTap && eventDoubleTap.HasListeners()) {
        tapInfo = finger;
        simpleTap = true;
    } else if (isTap) {
        eventTap.Invoke(finger);
    }
    timeLongTap = 0;
    lastPosition = initPosition;
}

// These two tell whether anybody listens to two fingers.
bool Manager::StartTwo(const Info& fingerA, const Info& fingerB) {
    initDistance = (fingerB.currentPosition - fingerA.currentPosition).Length();
    initPosition = fingerA.currentPosition;
    initPositionB = fingerB.currentPosition;
    eventStartTwo.Invoke(fingerA, fingerB, initDistance, 0);
    return eventStartTwo.HasListeners();
}

bool Manager::MoveTwo(const Info& fingerA, const Info& fingerB) {
    if (!eventPinch.HasListeners() && !eventRotation.HasListeners() && !eventMoveTwo.HasListeners()) return false;
    const Vector2 line = fingerB.currentPosition - fingerA.currentPosition;
    // What both fingers do alike cancels out, so moving them together gives a motion of zero and
    // no rotation.
    const Vector2 motion = fingerB.deltaPosition - fingerA.deltaPosition;
    const float distance = line.Length();
    eventPinch.Invoke(fingerA, fingerB, distance - initDistance, 0);
    if (AngleBetween(motion, line) > minAngleRotation) {
        // A cross product with y upward: B is 100 pixels right of A and moves down by 5 while A
        // rests, so motion (0, -5) and line (100, 0) give 500, clockwise.
        eventRotation.Invoke(fingerA, fingerB, distance, motion.x * line.y - motion.y * line.x);
    }
    eventMoveTwo.Invoke(fingerA, fingerB, distance, 0);
    return true;
}

void Manager::StopTwo(const Info& fingerA, const Info& fingerB) {
    // The resting distance becomes the new zero for eventPinch: going from 200 to 260 tells 60,
    // and after a rest there, closing to 250 tells -10.
    initDistance = (fingerB.currentPosition - fingerA.currentPosition).Length();
    eventStopTwo.Invoke(fingerA, fingerB, initDistance, 0);
}

}  // namespace ZLKIT::Touch
