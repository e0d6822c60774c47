#include "scenes/home/FunctionButton.h"

#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Scenes::Home {

using Util::ImageResourceManager;

void ButtonBase::OnPointerDown(Engine::PointerEvent& event) {
    Button::OnPointerDown(event);
    if (const auto callback = onLongClickEnter) callback();
}

void ButtonBase::OnPointerUp(Engine::PointerEvent& event) {
    Button::OnPointerUp(event);
    if (const auto callback = onLongClickExit) callback();
}

void LockAnimView::SetTrigger(const std::string& name, std::function<void()> ended) {
    eventReceiver->onEvent = [ended = std::move(ended)](int32_t) {
        if (ended) ended();
    };
    if (name == "release" || Util::Context::MapEffects) anim->SetTrigger(name);
}

void LockAnimView::SetLockIcon(const std::string& path) { ImageResourceManager::LoadFromAB(path, lockIcon); }

void FunctionButton::SetStatus(int32_t playerRank, int32_t releasedRank, bool isHeld) {
    status_ = playerRank < rank      ? ButtonStatus::LOCK
              : releasedRank == rank ? ButtonStatus::RELEASE
                                     : ButtonStatus::OPEN;
    isHeld_ = isHeld && status_ != ButtonStatus::LOCK;
    const bool isOpen = status_ == ButtonStatus::OPEN;
    lockAnim->gameObject->SetActive(!isOpen);
    picture->SetColor(isOpen && !isHeld_ ? kClosed : Engine::Color{1, 1, 1, 1});
    if (time && !isHeld_) time->gameObject->SetActive(false);
}

void FunctionButton::SetBadge(bool isShown) {
    if (badge) badge->SetActive(isShown && !IsLocked());
}

void FunctionButton::SetEnd(int64_t end_ts) {
    if (!time) return;
    constexpr int64_t kYear = 365LL * 24 * 3600 * 1000;  // beyond, nobody counts the days
    const bool isNear = end_ts > 0 && end_ts - ZLKIT::Common::Time::Manager::clientTime() < kYear;
    time->gameObject->SetActive(isNear && isHeld_);
    time->Set(end_ts);
}

void FunctionButton::SetPicture(const std::string& path) {
    ImageResourceManager::LoadFromAB(path, picture);
    if (lockAnim->gameObject->IsActiveSelf()) lockAnim->SetLockIcon(path);
}

}  // namespace Ivra::Scenes::Home

REGISTER_COMPONENT(Ivra::Scenes::Home::ButtonBase)
REGISTER_COMPONENT(Ivra::Scenes::Home::LockAnimView)
REGISTER_COMPONENT(Ivra::Scenes::Home::FunctionButton)
