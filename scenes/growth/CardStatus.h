#pragma once

#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "widgets/KanaFramePart.h"

namespace Ivra::Scenes::BringUp {

// What a card is called and how far it has come: level, luck, and the points for its limit bonuses. A value that has
// reached the end of the card's form is green; where no card can get further, a mark shines in its place.
class CardStatus : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtCharaNumber, txtCharaName;
    std::vector<Engine::Ref<Engine::Image>> imgRarities;  // stars, one for each rarity
    Engine::Ref<Common::KanaFramePart> kanaframe;
    Engine::Ref<Engine::Text> txtLv, txtLvMax;
    Engine::Ref<Engine::Animator> animLvFull;
    Engine::Ref<Engine::Text> txtLuck, txtLuckMax, txtLuckPlus;
    Engine::Ref<Engine::Animator> animLuckFull;
    Engine::Ref<Engine::SceneObject> rootLB;
    Engine::Ref<Engine::Text> txtLB;
    RECORD(CardStatus, txtCharaNumber, txtCharaName, imgRarities, kanaframe, txtLv, txtLvMax, animLvFull, txtLuck,
           txtLuckMax, txtLuckPlus, animLuckFull, rootLB, txtLB)

    // Without a card, nothing is shown.
    void SetCardStatus(const std::shared_ptr<Common::CardData>& card);

private:
    void ShowLevel(const Common::CardData& card);
    void ShowLuck(const Common::CardData& card);
};

}  // namespace Ivra::Scenes::BringUp
