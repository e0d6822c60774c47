/*
 * Works out where the map lies and how deep, from fingers, inertia and timed glides. Touch calls
 * change targetPosition as they come; OnFrame runs the current mode, then a glide in progress,
 * then the zoom report. The component's own transform holds the depth that the calculations read,
 * and Map is moved to match. SetUp has to run before the limits mean anything, since they start at
 * zero and CalcClamp measures against them.
 */
#include "scenes/map/continent/MapTarget.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/Camera.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/map/continent/MapDrag.h"
#include "scenes/map/continent/View.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes::Map {

using Engine::Input;
using Engine::Time;
using Engine::Vector3;

namespace {

constexpr float kAtOnce = 0.001f;
constexpr Vector3 (*kDefaultView)() = &View::DEFAULT_MAP_POS;

float DepthUnit() { return Setting::Option::Performance::QualityManager::CalcScreenHeightRatioByBaseHeight(); }

}  // namespace

void MapTarget::Queue::Push(const Vector3& element) {
    queueList.push_back(element);
    if (queueList.size() > queueNum) queueList.pop_front();
}

Vector3 MapTarget::Queue::Get(size_t elementId) const {
    return elementId < queueList.size() ? queueList[elementId] : Vector3{-100000, -100000, -10000};
}

float MapTarget::MinZoom() { return 8 * DepthUnit(); }

float MapTarget::MaxZoom() { return 55 * DepthUnit(); }

void MapTarget::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void MapTarget::OnFirstFrame() {
    homingStartPos = kDefaultView();
    InitZoomRate();
}

void MapTarget::OnFrame() {
    // After a pinch, a finger left behind must not drag the map, so dragging returns when the last
    // one is gone.
    if (!enableDrag && Input::Touches().empty()) enableDrag = true;
    mode_->proc();
    StepGlide();
    UpdateZoomRate();
}

void MapTarget::SetUp() {
    // The map moves against the view, so the signs turn round: a marker at x -40 gives minX 40,
    // and one at 40 gives maxX -40. minX is then the greater bound, and the same holds for Y.
    minX = -minXObj->transform->Position().x;
    maxX = -maxXObj->transform->Position().x;
    minY = -minYObj->transform->Position().y;
    maxY = -maxYObj->transform->Position().y;
    const Vector3 player = View::getPlayerPos(), map = Map->transform->Position();
    // Shifts the map so that the player's button comes to 0: with the map at 5 and the button at
    // 12, the new place is -7.
    SetTargetPosition({map.x - player.x, map.y - player.y, kDefaultView().z}, 0);
}

// The transform takes the new place at once; during homing, Map alone lags behind. With a time up
// to kAtOnce, or once isHomingEnd is set, Map jumps too, so a glide needs that flag cleared first.
void MapTarget::SetTargetPosition(const Vector3& position, float lerp_time) {
    lerp_time_ = lerp_time;
    targetPosition = position;
    transform->SetPosition(position);
    if (lerp_time > kAtOnce && !isHomingEnd) return Homing();
    SetMapPosition(position, lerp_time);
    isHomingEnd = true;
}

void MapTarget::SetMapPosition(const Vector3& position, float) { Map->transform->SetPosition(position); }

void MapTarget::Homing() {
    constexpr float kPace = 10, kNear = 0.1f;
    const float way = (targetPosition - homingStartPos).Length();
    // The share gained per second is way / (lerp_time_ * kPace): over 20 units with a time of 1 it
    // is 2, done in about half a second; over 5 units it is 0.5, about two seconds.
    homingTimer += Time::Delta() * way / (lerp_time_ * kPace);
    Vector3 place = Engine::Lerp(homingStartPos, targetPosition, homingTimer);
    place.z = transform->Position().z;
    SetMapPosition(place, lerp_time_);
    if ((place - targetPosition).Length() <= kNear) return End();
    setEnableInput(false);
    isHomingEnd = false;
}

void MapTarget::End() {
    setEnableInput(true);
    isHomingEnd = true;
    homingTimer = 0;
    mode_->set(State::None);
}

void MapTarget::setEnableInput(bool isEnabled) {
    if (mapDrag) mapDrag->enableInput = isEnabled;
}

void MapTarget::SetHorming(const Vector3& place, float seconds) {
    const Vector3 now = transform->Position();
    GlideTo({now.x - place.x, now.y - place.y, place.z}, seconds);
}

void MapTarget::ResetMapPosition(float seconds) { GlideTo({0, 18, 60}, seconds); }

void MapTarget::GlideTo(const Vector3& place, float seconds) {
    // Without a time there is no glide and no division by zero, and one already under way goes on.
    if (seconds > 0) glide_ = {place, transform->Position(), seconds, 1 / seconds};
}

void MapTarget::StepGlide() {
    if (glide_.count <= 0) return;
    glide_.count = std::max(glide_.count - Time::Delta(), 0.f);
    // With 0.5 of 2 seconds left, countBase is 0.5 and the curve is asked for 0.75. Holding count
    // at 0 or above makes the last step ask for 1, the end of the glide.
    const float share = animCurve(1 - glide_.countBase * glide_.count);
    SetTargetPosition(Engine::Lerp(glide_.posNow, glide_.posTgt, share), 0);
}

MapTarget::ZOOM MapTarget::GetZoom() const {
    // At a DepthUnit of 1, depth 20 gives (20 - 8) / 47, about 0.26, which is LOW.
    const float share = (transform->Position().z - MinZoom()) / (MaxZoom() - MinZoom());
    if (share >= 0.95f) return ZOOM::MAX;
    if (share >= 0.7f) return ZOOM::HIGH;
    if (share > 0.3f) return ZOOM::MIDLE;
    return share > 0.05f ? ZOOM::LOW : ZOOM::MIN;
}

void MapTarget::UpdateZoomRate() {
    if (const ZOOM zoom = GetZoom(); zoom != std::exchange(ZoomRate, zoom)) zev.Invoke(zoom);
}

Vector3 MapTarget::FingerAt(float depth) const {
    const Engine::Camera* const camera = Engine::Camera::Main();
    const Engine::Vector2 finger = Input::PointerPosition();
    return camera ? camera->ScreenToWorld({finger.x, finger.y, depth}) : Vector3{};
}

void MapTarget::OnStart() {
    isFirstFrame = true;
    queueInputMouse.Clear();
    const Engine::Camera* const camera = Engine::Camera::Main();
    if (camera) currentInputInformation = FingerAt((targetPosition - camera->transform->Position()).Length());
    isFlick = true;
}

Vector3 MapTarget::CalcTargetPosition() {
    const float depth = transform->Position().z;
    if (!enableDrag) {
        targetPosition.z = depth;
        return targetPosition;
    }
    wasDrag = true;
    const Engine::Camera* const camera = Engine::Camera::Main();
    if (prev_camera_z != depth && camera) {
        pos_ = {0, 0, targetPosition.z - camera->transform->Position().z};
        prev_camera_z = depth;
    }
    currentInputInformation = FingerAt(pos_.z);
    // The first reading becomes its own predecessor, so the step is zero and the map does not leap
    // from where the last touch ended.
    if (isFirstFrame && currentInputInformation != Vector3{}) {
        prevInputInfomation = currentInputInformation;
        isFirstFrame = false;
    }
    // The map follows the finger.
    targetPosition += currentInputInformation - prevInputInfomation;
    queueInputMouse.Push(currentInputInformation);
    lastMove_ = Time::Now();
    CalcClamp();
    // Noted even when the clamp has held the map back, so a finger that turns round at an edge
    // moves it at once.
    prevInputInfomation = currentInputInformation;
    return targetPosition;
}

Vector3 MapTarget::CalcTargetPosition(Engine::Vector2 movement) {
    targetPosition.x = std::min(std::max(targetPosition.x + movement.x, maxX), minX);
    targetPosition.y = std::min(std::max(targetPosition.y + movement.y, maxY), minY);
    if (enableDrag) targetPosition.z = transform->Position().z;
    return targetPosition;
}

Vector3 MapTarget::CalcFlickSpeed() {
    constexpr double kFlick = 0.1;  // a finger that has rested for longer flicks nothing
    intervalVec = {};
    const size_t count = queueInputMouse.Count();
    if (count < 2 || Time::Now() - lastMove_ > kFlick) {
        queueInputMouse.Clear();
        return intervalVec;
    }
    // Two points 0.3 apart in a frame of 0.02 seconds make 15 units per second.
    if (Time::Delta() > 0)
        intervalVec = (queueInputMouse.Get(count - 1) - queueInputMouse.Get(count - 2)) / Time::Delta();
    if (intervalVec.Length() > 0 && std::exchange(wasDrag, false)) mode_->set(State::Intertia);
    return intervalVec;
}

void MapTarget::StopInertia() {
    intervalVec = {};
    queueInputMouse.Clear();
    mode_->set(State::Wait);
}

void MapTarget::Intertia_Proc() {
    constexpr float kLinearDrag = 20;  // units per second, each second
    const auto isDown = [](const Engine::Touch& touch) { return !touch.IsOver(); };
    if (std::ranges::any_of(Input::Touches(), isDown)) return StopInertia();
    targetPosition.x += intervalVec.x * Time::Delta();
    targetPosition.y += intervalVec.y * Time::Delta();
    // A speed of 15 loses 20 per second and is spent after 0.75 seconds. Below zero it would turn
    // the map back, hence the stop.
    const float speed = intervalVec.Length() - Time::Delta() * kLinearDrag;
    if (speed <= 0) {
        StopInertia();
    } else {
        intervalVec = intervalVec.Normalised() * speed;
    }
    CalcClamp();
    SetTargetPosition(targetPosition, 0);
}

void MapTarget::OnStartTwo() {
    offset = transform->Position().z;
    isFlick = false;
}

void MapTarget::OnPinch(float distance) {
    constexpr float kEnough = 2;
    enableDrag = false;
    // The distance counts from offset, the depth noted when the pinch began, and not from the last
    // call: offset 30, distance 5 and a DepthUnit of 1 give 25.
    float depth = std::clamp(offset - DepthUnit() * distance, MinZoom(), MaxZoom());
    transform->SetPosition({targetPosition.x, targetPosition.y, depth});
    // With little slack, CalcClamp has already drawn the transform nearer by it. depth takes the
    // same step, or the next line would undo that, so both kEnough values must agree.
    if (const float slack = CalcClamp(); slack < kEnough) depth -= slack;
    transform->SetPosition({targetPosition.x, targetPosition.y, depth});
    CalcClamp();
    SetMapPosition(transform->Position(), 0);
    isFlick = false;
}

float MapTarget::CalcClamp() {
    constexpr float kEnough = 2;
    const Engine::Camera* const camera = Engine::Camera::Main();
    if (!camera) return 0;
    const float aspect = static_cast<float>(camera->PixelWidth()) / static_cast<float>(camera->PixelHeight());
    const float angle = camera->fieldOfView * Engine::kDegreesToRadians * 0.5f;
    const float across = std::tan(aspect * angle), upwards = std::tan(angle);
    const Vector3 own = transform->Position();
    const float middle = camera->transform->Position().x;

    // The edges of the picture, where the map lies.
    float x = targetPosition.x, y = targetPosition.y;
    const float right = x - own.z * across + middle, left = x + own.z * across + middle;
    const float upper = y + own.z * upwards + middle, lower = y - own.z * upwards + middle;
    // The edges are taken once, before the shifts, so a picture that sticks out on both sides gets
    // both: 3 past one limit and 1 past the other leave a shift of 2.
    if (right < maxX) x -= right - maxX;
    if (left > minX) x -= left - minX;
    if (upper > minY) y -= upper - minY;
    if (lower < maxY) y -= lower - maxY;

    // Limits of 20 and -20 with edges at 20.5 and -20.25 leave 0.75, so depth 30 becomes 29.25.
    const float slack = std::fabs(minY - upper) + std::fabs(maxY - lower);
    if (slack < kEnough) transform->SetPosition({own.x, own.y, own.z - slack});
    targetPosition = {x, y, transform->Position().z};
    SetMapPosition(targetPosition, 0);
    return slack;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapTarget)
