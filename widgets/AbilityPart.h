#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/animation/AnimationListener.h"
#include "engine/animation/Animator.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

class AbilityData;
class CardData;

// A row that tells of one ability of a card: its icon, its name, and what it does with the card's luck. A lock covers
// what the card doesn't have yet.
class AbilityPart : public Engine::Component, public Engine::AnimationListener {
public:
    // Without an ability the row says so. The leader's row does it in place of the name.
    void Set(const std::shared_ptr<AbilityData>& ability, bool enable, bool isLeaderAbility, const CardData* cardData);
    void NoneAbilitySetup(bool enable, bool isLeaderAbility);
    void HideLockObject(bool enable);

    // The row's motions, and what follows them: its animations call DoEvent and ReCallEvent.
    void SetAnimeEnable(bool enable) { animator->SetEnabled(enable); }
    void AllEffectObjectDisable();
    void AnimeOpen() { animator->SetTrigger("open"); }
    void AnimeStay() { animator->SetTrigger("stay"); }
    void AnimeOut() { animator->SetTrigger("out"); }
    void AnimeLock() { animator->SetTrigger("lock"); }
    void AnimeTouch() { animator->SetTrigger("touch"); }
    void AnimeRelease() { animator->SetTrigger("release"); }
    void AnimeChange() { animator->SetTrigger("change"); }
    void ResetTrigger(const std::string& trigger) { animator->ResetTrigger(trigger); }
    void AddEvent(std::function<void()> call) { animEvent = std::move(call); }
    void AddRecallEvent(std::function<void()> call) { recallEvent = std::move(call); }
    void DoEvent();
    void ReCallEvent();
    ANIMATION_CALLS(DoEvent, ReCallEvent)

protected:
    int32_t MAX_NAME_LENGTH = 46, MAX_DESC_LENGTH = 26;  // visible letters
    Engine::Ref<Engine::Image> icon;
    Engine::OptionalRef<Engine::Text> txtName, txtDescribe;
    Engine::OptionalRef<Engine::SceneObject> objCover;
    Engine::OptionalRef<Engine::Image> imgKeyEff;
    Engine::OptionalRef<Engine::SceneObject> shadowCover, attentionCover;  // the animations show these
    Engine::Ref<Engine::Animator> animator;
    Engine::OptionalRef<Engine::Image> imgDetail;  // there is more to read behind a tap

public:
    RECORD(AbilityPart, MAX_NAME_LENGTH, MAX_DESC_LENGTH, icon, txtName, txtDescribe, objCover, imgKeyEff, shadowCover,
           attentionCover, animator, imgDetail)

private:
    void ShowTexts(const std::string& name, const std::string& description);

    std::function<void()> animEvent, recallEvent;
};

}  // namespace Ivra::Scenes::Common
