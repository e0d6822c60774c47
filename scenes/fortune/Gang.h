#pragma once

#include "scenes/fortune/Show.h"

// The scene "Common.Fortunetelling.Animation": in which of four bands the player walks at the festival.
namespace Ivra::Scenes::Common::Fortunetelling {

class GangDefine {
public:
    enum class CorpsNo : int32_t { None, FirstCorps, SecondCorps, ThirdCorps, FourCorps };

    static constexpr int32_t QUEST_ID = 539050601;

    static CorpsNo LotteryCorpsNo(int64_t userId);
    static Result::Fortune CreateGangResult(CorpsNo corps);
};

namespace Animation {

class Control : public ShowControl {
public:
    Control();

protected:
    // The first tap after the opening brings the band on, the next one tells more of it.
    void OnClickDecision() override;
    Result::Fortune Tell() const override;
    const char* ResultScene() const override { return "Common.Fortunetelling.Result"; }

private:
    enum class AnimationState : int32_t { Start, Main, End };

    Engine::Routine ShowBand();

    AnimationState _animationState = AnimationState::Start;
    Engine::Ref<Engine::Animator> MainAnimator;  // the band's
};

class Scene : public ShowScene<Control> {};

}  // namespace Animation
}  // namespace Ivra::Scenes::Common::Fortunetelling
