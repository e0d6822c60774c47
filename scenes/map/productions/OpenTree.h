#pragma once

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"

// The word tree that grows when the map opens a stage.
class OpenTree : public Engine::Component {
public:
    Engine::Ref<Engine::Animator> anim;
    RECORD(OpenTree, anim)

    bool isStay() const { return IsIn("StageOpenTree_stay"); }
    bool isOut() const { return IsIn("StageOpenTree_out"); }
    void setTriggerOut();

protected:
    void OnFirstFrame() override { anim->SetTrigger("entry"); }
    void OnFrame() override;

private:
    static constexpr float kSettled = 0.5f;

    bool IsIn(const char* state) const { return count < 0 && anim->IsInState(state); }

    float count = kSettled;  // seconds until the state is sure to be the one that was asked for
};
