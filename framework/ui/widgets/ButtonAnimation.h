#pragma once

#include <functional>

#include "engine/animation/Animator.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "framework/ui/widgets/SoundCues.h"

namespace IVKT::Scene::UI {

// A button that moves under the finger, clicks when the finger leaves above it, and makes a sound.
//
// It hears the finger itself or through `eventTrigger`. An object with an event trigger keeps drags from the scroll
// view around it; `scrollRect` gets them all the same.
class ButtonAnimation : public Engine::Component, public Engine::PointerDownHandler, public Engine::PointerUpHandler {
public:
    MEMBER_ENUM(TargetSESoundType, NO_SOUND, COMMON, SIM, BATTLE)
    // The parameters of the button's animator. All are triggers but the last, which is a bool.
    MEMBER_ENUM(BtnCommonAnimTrigger, Normal, Highlight, Highlighted, Pressed, Release, Disabled)

    Engine::Ref<Engine::Button> btn;  // whether it takes the finger, and where
    Engine::OptionalRef<Engine::EventTrigger> eventTrigger;
    Engine::OptionalRef<Engine::Animator> anim;
    Engine::OptionalRef<IVKT::Animation::EventReceiver> animEvent;
    Engine::OptionalRef<Engine::ScrollView> scrollRect;

    std::function<void()> onClick;
    // In place of onClick: the button stays blocked until the callee runs what it is given.
    std::function<void(std::function<void()> unblock)> onClicWithkCallback;
    std::function<void()> onButtonAnimeFinished;

    // The sound, unless SetOnClickSound has chosen one. CUENUM is none.
    TargetSESoundType targetSESound = TargetSESoundType::COMMON;
    Ivra::Sound::COMMON buttonSoundCommon = Ivra::Sound::COMMON::SE_DECISION;
    Ivra::Sound::BATTLE buttonSoundBattle = Ivra::Sound::BATTLE::CUENUM;
    Ivra::Sound::SIM buttonSoundSim = Ivra::Sound::SIM::CUENUM;
    RECORD(ButtonAnimation, btn, eventTrigger, anim, animEvent, scrollRect, targetSESound, buttonSoundCommon,
           buttonSoundBattle, buttonSoundSim)

    // A masked button looks switched off, whether it is or not.
    void EnableButton(bool enable, bool isMask = false, bool interractableControl = true);
    void SetOnClickSound(Ivra::Sound::COMMON soundId);
    void SetOnClickSound(Ivra::Sound::BATTLE soundId);
    void SetOnClickSound(Ivra::Sound::SIM soundId);
    // From now on drags on the button's event trigger move this scroll view.
    void SetupScroll(Engine::ScrollView* scroll_rect);

    void OnPointerDown(Engine::PointerEvent& data) override;
    void OnPointerUp(Engine::PointerEvent& data) override;

protected:
    void OnCreate() override;
    // What the animator can't know.
    virtual void ShowEnabled(bool isEnabled) {}

    Engine::Ref<Engine::Camera> camera;  // shows the button, unless the user interface's own camera does

private:
    // The engine tells both this component and a trigger on the same object; one of them is enough.
    bool HearsThroughTrigger() const { return eventTrigger && eventTrigger->gameObject == gameObject; }
    void ListenTo(Engine::EventTrigger& trigger);
    void Press();
    void Release(const Engine::PointerEvent& data);
    void Click();
    void PlaySound() const;
    void SetTrigger(BtnCommonAnimTrigger trigger);

    TargetSESoundType indicateSoundType = TargetSESoundType::NO_SOUND;  // chosen by code
    int32_t indicateSoundId = 0;
    bool dragging = false;  // the scroll view has had a drag since the finger left last
};

}  // namespace IVKT::Scene::UI
