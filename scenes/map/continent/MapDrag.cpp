/*
 * Passes touch events on to the map target, scales a panel by pinch, and holds a short lock
 * against repeated taps. MapDrag registers callbacks and asks IsEnableDrag anew at each event, so
 * a window that opens takes effect in the middle of a gesture. A drag runs through OnStart, OnMove
 * and OnRelease, which share isOnPanel_, isDrag and dragmode. PinchScalingManager polls the
 * fingers frame by frame instead, and MultiTapManager steps through its states until it destroys
 * itself.
 */
#include "scenes/map/continent/MapDrag.h"

#include <algorithm>
#include <utility>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/touch/Manager.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using Engine::Input;
using Touches = ZLKIT::Touch::Manager;

// True also promises that mapTarget is set, so the touch callbacks use it without a check of their
// own.
bool MapDrag::IsEnableDrag() const {
    using MAP_STATUS = Util::IDataRepository::MAP_STATUS;
    const MAP_STATUS status = Util::Context::data().SaveMapStatus;
    const bool isEnabled = Tutorial::TutorialManager::IsTutorialMainComplete() && !isWindowOpen && enableInput &&
                           !isOnPanel_ && (status == MAP_STATUS::NORMAL || status == MAP_STATUS::ADVENTURE);
    if (!isEnabled && mapTarget) mapTarget->SetIsFlick(false);
    return isEnabled && mapTarget;
}

// isRegistered_ is not reset, so enabling the component again renews the target's back pointer but
// adds no second set of callbacks. They capture this, so OnDestroy has to remove them.
void MapDrag::OnEnable() {
    if (mapTarget) mapTarget->mapDrag = this;
    if (std::exchange(isRegistered_, true)) return;
    Touches::RegisterMove(this, [this](const Info& info) { OnMove(info); });
    Touches::RegisterStart(this, [this](const Info&) { OnStart(); });
    Touches::RegisterRelease(this, [this](const Info&) { OnRelease(); });
    RegisterTwo();
}

void MapDrag::OnDestroy() {
    Touches::UnRegisterMove(this);
    Touches::UnRegisterStart(this);
    Touches::UnRegisterRelease(this);
    UnRegisterTwo();
}

void MapDrag::RegisterTwo() {
    if (std::exchange(resisteredPinch, true)) return;
    constexpr float kPixelsPerUnit = 10;
    Touches::RegisterPinch(this, [this](const Info&, const Info&, float distance, float) {
        if (IsEnableDrag()) mapTarget->OnPinch(distance / kPixelsPerUnit);
    });
    Touches::RegisterStartTwo(this, [this](const Info&, const Info&, float, float) {
        if (IsEnableDrag()) mapTarget->OnStartTwo();
    });
    Touches::RegisterStopTwo(this, [this](const Info&, const Info&, float, float) {
        if (IsEnableDrag()) mapTarget->OnStopTwo();
    });
}

void MapDrag::UnRegisterTwo() {
    Touches::UnRegisterPinch(this);
    Touches::UnRegisterStartTwo(this);
    Touches::UnRegisterStopTwo(this);
    resisteredPinch = false;
}

void MapDrag::MultiTap(bool isEnabled) {
    Input::SetMultiTouch(isEnabled);
    if (isEnabled) return RegisterTwo();
    UnRegisterTwo();
    if (!Input::Touches().empty()) Input::Reset();
}

void MapDrag::addOnChangeZoomRate(std::function<void(MapTarget::ZOOM)> listener) {
    if (mapTarget) mapTarget->addOnChangeZoomRate(std::move(listener));
}

void MapDrag::OnStart() {
    const Engine::SceneObject* const touched = Engine::EventSystem::ObjectAt(Input::PointerPosition());
    const Engine::SceneObject* const map = mapTarget ? mapTarget->GetMapObj() : nullptr;
    // Nothing under the finger counts as free to drag, while without a map object a hit on
    // anything counts as a panel. The flag must be set before IsEnableDrag, which reads it.
    isOnPanel_ = touched && !(map && touched->transform->IsChildOf(map->transform));
    if (IsEnableDrag()) mapTarget->OnStart();
}

void MapDrag::OnMove(const Info& info) {
    if (!IsEnableDrag()) return;
    mapTarget->SetTargetPosition(mapTarget->CalcTargetPosition(), 0);
    if (!std::exchange(isDrag, true)) {
        startPos = info.currentPosition;
        dragmode = false;
        return;
    }
    const float width = static_cast<float>(Engine::Screen::Width());
    // On a screen 1000 wide with dragRate at 0.05, the finger must be more than 50 away from
    // startPos. dragmode then holds until release, even if the finger comes back.
    if ((info.currentPosition - startPos).Length() > width * dragRate) dragmode = true;
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (dragmode && menu) menu->MenuFlameIn(false);
}

void MapDrag::OnRelease() {
    isDrag = false;
    // Asked before isOnPanel_ is cleared; the other way round, a finger lifted after touching a
    // panel would pass for a map drag and bring the menu in.
    const bool isEnabled = IsEnableDrag();
    isOnPanel_ = false;
    // Whoever sent the menu away brings it back, whatever has happened in between.
    MainMenuView* const menu = MainMenuView::GetInstance();
    if ((isEnabled || dragmode) && menu) menu->MenuFlameIn(true);
    dragmode = false;
    if (isEnabled) mapTarget->OnRelease();
}

void PinchScalingManager::InitPinch() {
    center = content->LocalPosition() - initial_pos->LocalPosition();
    content->SetLocalPosition(center);
    wrapper->SetLocalScale({scale, scale, 1});
    content->SetAnchoredPosition(content->AnchoredPosition() * scale);
}

float PinchScalingManager::Calcdistance() const {
    const auto& fingers = Input::Touches();
    return fingers.size() < 2 ? 0 : (fingers[0].position - fingers[1].position).Length();
}

void PinchScalingManager::SetNewScale(float new_scale) {
    scale = std::max(RangeScale.min, std::min(new_scale, RangeScale.max));
}

void PinchScalingManager::UpdateScaling() {
    content->SetLocalPosition(center * scale);
    wrapper->SetLocalScale({scale, scale, 1});
}

// A pinch starts with exactly two fingers and lasts while at least two are down. At its start,
// center and max_distance are divided by the present scale, so the first update gives that scale
// back and the panel does not jump: fingers 300 apart at scale 1.5 give 200, and 400 apart then
// means 2, before the limits apply. Requiring a distance above 0 keeps max_distance from becoming
// a zero divisor.
void PinchScalingManager::MobileControl() {
    const size_t fingers = Input::Touches().size();
    if (isPinch) {
        isPinch = fingers > 1;
        if (!isPinch) return;
        SetNewScale(Calcdistance() / max_distance);
        UpdateScaling();
    } else if (fingers == 2 && Calcdistance() > 0) {
        center = content->LocalPosition() / scale;
        isPinch = true;
        max_distance = Calcdistance() / scale;
    }
}

MultiTapManager& MultiTapManager::Instance() {
    if (!instance_) {
        instance_ = Engine::SceneObject::Create("MultiTapManager")->AddComponent<MultiTapManager>();
        instance_->SetUp();
    }
    return *instance_;
}

void MultiTapManager::SetUp() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

bool MultiTapManager::isLockEventExec() {
    if (isLock) return true;
    isLock = true;
    mode_->set(State::Lock);
    return false;
}

void MultiTapManager::UnLockEventExec() {
    if (instance_) instance_->isLock = false;
}

void MultiTapManager::Lock_Proc() {
    // The count is compared before it grows, so with MAX_FRAME at 5 the seventh call is the first
    // to see 6 and unlock.
    if (lockTimeCounter++ > MAX_FRAME) mode_->set(State::UnLock);
}

void MultiTapManager::UnLock_Init() {
    isLock = false;
    mode_->set(State::Term);
}

void MultiTapManager::Delete() {
    mode_->set(State::None);
    Engine::SceneObject::Destroy(gameObject);
    // The next call of Instance builds a new object, whose counter starts at 0 again.
    instance_ = nullptr;
}

void MultiTapManager::OnDestroy() {
    if (instance_ == this) instance_ = nullptr;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapDrag)
REGISTER_COMPONENT(Ivra::Scenes::Map::PinchScalingManager)
REGISTER_COMPONENT(Ivra::Scenes::Map::MultiTapManager)
