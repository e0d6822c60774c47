#pragma once

#include <functional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "scenes/shell/Ticker.h"
#include "widgets/TimeRemainingView.h"

namespace Ivra::Scenes::Home {

// A button that also tells when a finger comes down on it and when it leaves.
class ButtonBase : public Engine::Button {
public:
    std::function<void()> onLongClickEnter, onLongClickExit;
    DERIVED_RECORD(ButtonBase, Button)

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
};

// The lock over an entrance that the player's rank hasn't opened yet.
class LockAnimView : public Engine::Component {
public:
    Engine::Ref<Engine::Animator> anim;   // triggers "lock" and "release"
    Engine::Ref<Engine::Image> lockIcon;  // what is locked
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    RECORD(LockAnimView, anim, lockIcon, eventReceiver)

    // `ended` comes with the animation's event.
    void SetTrigger(const std::string& name, std::function<void()> ended = {});
    void SetLockIcon(const std::string& path);
};

// An entrance of the home screen that opens with the player's rank: growth, amulets, tower, adventure.
class FunctionButton : public Engine::Component {
public:
    static constexpr Engine::Color kClosed{0.62f, 0.6f, 0.6f, 1};
    // RELEASE: the rank has just been reached, and the lock has still to open before the player's eyes.
    MEMBER_ENUM(ButtonStatus, LOCK, RELEASE, OPEN)

    int32_t rank = 0;      // from which on it is open
    int32_t lessonId = 0;  // the tutorial that explains it
    Engine::Ref<ButtonBase> button;
    Engine::Ref<Engine::Image> picture;
    Engine::Ref<Map::MainMenu::Ticker> ticker;
    Engine::OptionalRef<Engine::SceneObject> badge;
    Engine::OptionalRef<TimeRemainingView> time;  // until what lies behind it ends
    Engine::Ref<LockAnimView> lockAnim;
    RECORD(FunctionButton, rank, lessonId, button, picture, ticker, badge, time, lockAnim)

    // What the player's ranks say. `isHeld`: what lies behind the entrance is going on now.
    void SetStatus(int32_t playerRank, int32_t releasedRank, bool isHeld);
    ButtonStatus Status() const { return status_; }
    bool IsLocked() const { return status_ == ButtonStatus::LOCK; }
    bool IsHeld() const { return isHeld_; }
    void SetBadge(bool isShown);
    // With no end (0), nothing is shown.
    void SetEnd(int64_t end_ts);
    void SetPicture(const std::string& path);

private:
    ButtonStatus status_ = ButtonStatus::LOCK;
    bool isHeld_ = false;
};

}  // namespace Ivra::Scenes::Home
