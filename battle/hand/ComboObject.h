#pragma once

#include <cstdint>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle {

// The counter that grows with every word of a turn, with what the combo is worth as a rate of two digits.
class ComboObject : public Engine::Component {
public:
    Engine::Ref<Engine::Image> count;
    Engine::Ref<Engine::Image> rateOnes;
    Engine::Ref<Engine::Image> rateDecimal;
    Engine::Ref<Engine::Animator> comboAnim;
    bool isPlayEnd = false;

    // `num` words after the first one, and its two digits: SetCount(12, 1, 2) shows "13" and "2.2".
    void SetCount(int32_t num, int32_t ones, int32_t dec);

protected:
    void OnFirstFrame() override;

    std::vector<Engine::SpriteAsset> numSprites;  // from 2 on
    std::vector<Engine::SpriteAsset> rateOnesSprites;
    std::vector<Engine::SpriteAsset> rateDecimalSprites;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;

public:
    RECORD(ComboObject, count, rateOnes, rateDecimal, numSprites, rateOnesSprites, rateDecimalSprites, comboAnim,
           eventReceiver)

private:
    void OnAnimEvent(int32_t id);
};

}  // namespace Ivra::Scenes::Battle
