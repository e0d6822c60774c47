/*
 * Declares the view of a barrier, whose animator drives the look and whose event receiver reports
 * back when the bad state's picture is due.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "battle/view/common/Common.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle::Common {

// The shield on a card that a barrier keeps from a bad state.
class BarrierEffectView : public Engine::Component {
public:
    // Also switches the label on; the text is followed by a fixed, translated ending.
    void PlayActiveAnim(const std::string& registText);
    // Leaves the label alone.
    void PlayActiveAnim();
    // The picture depends on subCategory alone, which is an index into sprBadState.
    void UpdateBarrierState(int32_t category, int32_t subCategory);
    Engine::Text* RegistText() const { return registText; }

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Animator> animator;
    // Must be set before OnCreate, which hangs its handler on it.
    Engine::Ref<IVKT::Animation::EventReceiver> animEvent;
    Engine::Ref<Engine::Text> registText;
    std::vector<Engine::SpriteAsset> sprBadState;  // by bad state
    Engine::Ref<Engine::Image> imgCharaState;

public:
    RECORD(BarrierEffectView, animator, animEvent, registText, sprBadState, imgCharaState)
};

}  // namespace Ivra::Scenes::Battle::Common
