#pragma once

#include <cstdint>
#include <functional>

#include "battle/hand/HitAreas.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/effects/ColorEffects.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle {

// The picture of a card that is thrown onto the letter row. Whoever shows one hears when it reaches a slot.
class ProjectedCardView : public Engine::Component {
public:
    std::function<void(Engine::Collider&)> onTriggerEnter, onTriggerExit;
    std::function<void(int32_t id)> onAnimEvent;
    Engine::Ref<Engine::RawImage> rawImage;

    void SetAlpha(float alpha);
    void SetDark();
    void SetLight();

protected:
    void OnCreate() override;
    void OnFrame() override;

    Engine::Ref<UiEffect::GradientColor> gradientColor;
    Engine::Ref<Engine::RawImage> rawImageFlash;
    Engine::Ref<Engine::Animator> effectAnim;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::Animator> pjAnimCtrl;
    Engine::Ref<Engine::BoxCollider> hitArea;

public:
    RECORD(ProjectedCardView, gradientColor, rawImage, rawImageFlash, effectAnim, eventReceiver, pjAnimCtrl, hitArea)

private:
    void OnAnimEvent(int32_t id);

    HitAreas slots_;
};

}  // namespace Ivra::Scenes::Battle
