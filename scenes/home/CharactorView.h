#pragma once

#include <memory>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Home {

// The player's leader, who stands on the home screen and speaks when he is tapped.
class CharactorView : public Engine::Component {
public:
    Engine::Ref<Engine::RawImage> charaIllust;
    Engine::Ref<Engine::Image> imgCharaBase;  // the pedestal of the card's rarity
    Engine::Ref<Engine::SceneObject> objFukidashi;
    Engine::Ref<Engine::Text> txtFukidashi;
    Engine::Ref<Engine::Button> btnCharaIllust;
    Engine::Ref<Engine::Animator> anim;  // "breathe", and "talk" for as long as he speaks
    RECORD(CharactorView, charaIllust, imgCharaBase, objFukidashi, txtFukidashi, btnCharaIllust, anim)

    void SetCardData(std::shared_ptr<Common::CardData> card);
    // Without a text, the bubble goes.
    void SetFukidashi(const std::string& text);
    void StartLipSync() { anim->Play("talk"); }
    void StopLipSync();

private:
    std::shared_ptr<Common::CardData> card_data;
};

}  // namespace Ivra::Scenes::Home
