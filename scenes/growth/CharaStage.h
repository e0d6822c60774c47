#pragma once

#include <cstdint>
#include <functional>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::BringUp {

// Where a card's character stands in the screens of growth: on the pedestal of its rarity. What isn't on the device yet
// is downloaded first, for all forms of the card, since the next screen may show another one.
class CharaStage : public Engine::Component {
public:
    Engine::OptionalRef<Engine::Image> imgGrare;
    Engine::Ref<Engine::Transform> imgSelectChara;
    RECORD(CharaStage, imgGrare, imgSelectChara)

    // `shown` comes in any case, with or without a picture, unless another character is asked for in the meantime.
    // Whoever stands here already stays, and doesn't blink.
    void Show(const Common::CardData& card, int32_t modelId, std::function<void()> shown = {});
    void ShowPedestal(int32_t rarity);
    // Without its pedestal, too: nobody stands here.
    void Clear();
    void Hide();
    Common::Bone2DModel* Model() const { return model_; }

private:
    Engine::Ref<Common::Bone2DModel> model_;
    int32_t request_ = 0;
};

}  // namespace Ivra::Scenes::BringUp
