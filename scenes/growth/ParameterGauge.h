#pragma once

#include <cstdint>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::BringUp {

// A card's hit points or its attack: the number, and a gauge with the value, its boost, and what is to come on top. All
// cards' gauges are drawn to one scale, the longest being that of the card that can get strongest.
class ParameterGauge : public Engine::Component {
public:
    enum class Kind : int32_t { Hp, Atk };

    Engine::Ref<Engine::Text> txtValue, txtAdd;
    Engine::Ref<Engine::Transform> frame;                    // the images fill it from its left end
    Engine::Ref<Engine::Image> imgGain, imgBoost, imgValue;  // each lies above the one before
    RECORD(ParameterGauge, txtValue, txtAdd, frame, imgGain, imgBoost, imgValue)

    void Show(const Common::CardData& card, Kind kind, int32_t gain = 0);

private:
    float fullWidth_ = 0;
};

}  // namespace Ivra::Scenes::BringUp
