/*
 * Turns a finger's down and up into animator triggers, a click and a sound. The events arrive
 * through the component's own handlers or through the event trigger, and both ways end in Press
 * and Release. Release decides whether it was a click, runs the callback and then plays the sound.
 * EnableButton sets the switched-off look apart from whether the button takes the finger.
 */
#include "framework/ui/widgets/ButtonAnimation.h"

#include "engine/assets/Dressing.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/widgets/WidgetServices.h"

namespace IVKT::Scene::UI {

using Engine::PointerEvent;

void ButtonAnimation::OnCreate() {
    if (eventTrigger) ListenTo(*eventTrigger);
    if (animEvent) {
        // The animation may end after the button is gone, so the handler holds a Ref and tests it
        // instead of relying on a bare pointer.
        animEvent->onEvent = [self = Engine::Ref<ButtonAnimation>(this)](int32_t) {
            if (self && self->onButtonAnimeFinished) self->onButtonAnimeFinished();
        };
    }
    camera = Engine::Camera::Main();
}

void ButtonAnimation::ListenTo(Engine::EventTrigger& trigger) {
    trigger.onPointerDown.AddListener(this, [this](PointerEvent&) { Press(); });
    trigger.onPointerUp.AddListener(this, [this](PointerEvent& data) {
        // The up that ends a forwarded drag skips Release, so scrolling neither clicks nor sounds.
        // The exchange also clears the flag for the next press.
        if (!std::exchange(dragging, false)) Release(data);
    });
    trigger.onBeginDrag.AddListener(this, [this](PointerEvent& data) {
        // Without a scroll view, dragging stays false and the finger's leaving is still handled as
        // a release.
        if (!scrollRect) return;
        scrollRect->OnBeginDrag(data);
        dragging = true;
    });
    trigger.onDrag.AddListener(this, [this](PointerEvent& data) {
        if (scrollRect) scrollRect->OnDrag(data);
    });
    trigger.onEndDrag.AddListener(this, [this](PointerEvent& data) {
        if (scrollRect) scrollRect->OnEndDrag(data);
    });
}

void ButtonAnimation::SetupScroll(Engine::ScrollView* scroll_rect) {
    // Null is ignored, so a scroll view that is already set stays.
    if (scroll_rect) scrollRect = scroll_rect;
}

void ButtonAnimation::EnableButton(bool enable, bool isMask, bool interractableControl) {
    // EnableButton(true, true) leaves the button able to take the finger but sets Disabled in the
    // animator. With interractableControl false, only the look changes.
    if (interractableControl) btn->SetInteractable(enable);
    ShowEnabled(enable && !isMask);
    if (!anim) return;
    // A click may switch its own button off. The finger's leaving must not light it again.
    if (!enable || isMask) anim->ResetTrigger(Engine::EnumName(BtnCommonAnimTrigger::Release));
    anim->SetBool(Engine::EnumName(BtnCommonAnimTrigger::Disabled), !enable || isMask);
}

void ButtonAnimation::SetOnClickSound(Ivra::Sound::COMMON soundId) {
    // The id is kept as a plain number, so the type stored beside it must tell PlaySound which
    // enum to cast it back to.
    indicateSoundType = TargetSESoundType::COMMON;
    indicateSoundId = static_cast<int32_t>(soundId);
}

void ButtonAnimation::SetOnClickSound(Ivra::Sound::BATTLE soundId) {
    indicateSoundType = TargetSESoundType::BATTLE;
    indicateSoundId = static_cast<int32_t>(soundId);
}

void ButtonAnimation::SetOnClickSound(Ivra::Sound::SIM soundId) {
    indicateSoundType = TargetSESoundType::SIM;
    indicateSoundId = static_cast<int32_t>(soundId);
}

void ButtonAnimation::OnPointerDown(PointerEvent&) {
    if (!HearsThroughTrigger()) Press();
}

void ButtonAnimation::OnPointerUp(PointerEvent& data) {
    if (!HearsThroughTrigger()) Release(data);
}

void ButtonAnimation::Press() {
    if (btn->IsInteractable()) SetTrigger(BtnCommonAnimTrigger::Pressed);
}

void ButtonAnimation::Release(const PointerEvent& data) {
    // A button switched off while the finger was down gets no click, sound or trigger.
    if (!btn->IsInteractable()) return;
    SetTrigger(BtnCommonAnimTrigger::Release);
    // A scroll view around the button has taken the finger, or the system has: nobody meant to click.
    if (!data.isClickPossible) return;
    // The button may be shown by the main camera or by the user interface's, so a hit through
    // either one counts.
    const bool isAbove = Engine::IsInside(*btn->transform, data.position, camera) ||
                         Engine::IsInside(*btn->transform, data.position, ZLKIT::GUI::Manager::CameraUI());
    if (isAbove) Click();
    // Comes after Click, so a SetOnClickSound inside the callback already decides this sound.
    PlaySound();
}

void ButtonAnimation::Click() {
    // Copies, since a callback may set another one.
    if (const auto clicked = onClick) {
        clicked();
    } else if (const auto clickedWithCallback = onClicWithkCallback) {
        // Blocks before the call, since the callee may unblock at once. What it is given holds the
        // inner button and not this component, and does nothing when that button is gone.
        btn->SetInteractable(false);
        clickedWithCallback([button = btn] {
            if (button) button->SetInteractable(true);
        });
    }
}

void ButtonAnimation::PlaySound() const {
    // A chosen id below zero counts as no choice, and the template's sound is used.
    const bool isChosen = indicateSoundType != TargetSESoundType::NO_SOUND && indicateSoundId >= 0;
    // The argument's type picks the enum, and its value is the template's sound. After
    // SetOnClickSound with SIM cue 7, the switch passes buttonSoundSim, but only its type matters:
    // cue 7 of SIM plays.
    const auto play = [&](auto fromTemplate) {
        using Cue = decltype(fromTemplate);
        if (isChosen) {
            WidgetServices::playSound(static_cast<Cue>(indicateSoundId));
        } else if (fromTemplate != Cue::CUENUM) {
            WidgetServices::playSound(fromTemplate);
        }
    };
    switch (isChosen ? indicateSoundType : targetSESound) {
        case TargetSESoundType::COMMON:
            return play(buttonSoundCommon);
        case TargetSESoundType::SIM:
            return play(buttonSoundSim);
        case TargetSESoundType::BATTLE:
            return play(buttonSoundBattle);
        case TargetSESoundType::NO_SOUND:
            break;
    }
}

void ButtonAnimation::SetTrigger(BtnCommonAnimTrigger trigger) {
    if (!anim || !anim->HasStates()) return;
    using Trigger = BtnCommonAnimTrigger;
    // A trigger still waiting from an earlier press could set off another move after this one, so
    // all are reset first. Disabled is missing here because it is a bool that EnableButton keeps.
    for (const Trigger other :
         {Trigger::Normal, Trigger::Highlight, Trigger::Highlighted, Trigger::Pressed, Trigger::Release}) {
        anim->ResetTrigger(Engine::EnumName(other));
    }
    anim->SetTrigger(Engine::EnumName(trigger));
}

}  // namespace IVKT::Scene::UI

REGISTER_COMPONENT(IVKT::Scene::UI::ButtonAnimation)

// A template that says nothing else makes the object itself the button.
REGISTER_DRESSING(IVKT::Scene::UI::ButtonAnimation, [](Engine::Component& widget, const std::string& label) {
    using Engine::Dressing;
    Engine::SceneObject& object = *widget.gameObject;
    if (!label.empty()) {
        Dressing::AddSheet(object, "#FFFDF8");
        // An object that brings its own text keeps it, and the label is not added.
        if (!object.GetComponentInChildren<Engine::Text>(true)) Dressing::AddLabel(object, label, "txt");
        Dressing::GiveSize(object, 240, 88);
    }
    Dressing::Link(widget, "btn", object);
})
