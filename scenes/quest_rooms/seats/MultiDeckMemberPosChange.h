#pragma once

#include <functional>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Common {

// The mark of a seat that may change places, and the sheet that covers the seat while who sits there changes.
class MultiDeckMemberPosChange : public Engine::Component, public Engine::AnimationListener {
public:
    MEMBER_ENUM(Mode, Normal, Disable, Selected)

    Engine::Ref<Engine::Image> imgPosChange, imgCheck, imgTrasition;
    Engine::Ref<Engine::Animator> animator;  // on the same object; its state "sweep" covers the seat, and uncovers it
    RECORD(MultiDeckMemberPosChange, imgPosChange, imgCheck, imgTrasition, animator)

    void SetUp();                   // nothing is seen of it
    void SetActive(bool isActive);  // shows the mark
    void SetMode(Mode mode);
    bool IsSelected() const { return mode_ == Mode::Selected; }
    // The event comes while the seat is covered.
    void Trasition(std::function<void()> event);
    bool IsMoving() const { return isMoving_; }

    void OnAnimationEvent(int id) override;

private:
    enum Event { Covered, Uncovered };

    Mode mode_ = Mode::Normal;
    bool isActive_ = false, isMoving_ = false;
    std::function<void()> event_;
};

}  // namespace Ivra::Scenes::Common
