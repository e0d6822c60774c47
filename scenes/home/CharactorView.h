#pragma once

#include <cstdint>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Home {

// The player's leader, who stands on the home screen and speaks when he is tapped.
class CharactorView : public Engine::Component {
public:
    Engine::Ref<Engine::RawImage> charaIllust;
    Engine::Ref<Engine::Transform> bone2DRootPos;  // where the living character stands
    Engine::Ref<Engine::Image> imgCharaBase;       // the pedestal of the card's rarity
    Engine::Ref<Engine::SceneObject> objFukidashi;
    Engine::Ref<Engine::Text> txtFukidashi;
    Engine::Ref<Engine::Button> btnCharaIllust;
    Engine::Ref<Engine::Animator> anim;  // "talk" while he speaks
    RECORD(CharactorView, charaIllust, bone2DRootPos, imgCharaBase, objFukidashi, txtFukidashi, btnCharaIllust, anim)

    void SetCardData(const Common::CardData& card);
    // Puts the living character in the place of his picture, once all that belongs to him is on the device.
    void Awaken();
    void SetBone2dModelActive(bool isActive);
    // Without a text, the bubble goes.
    void SetFukidashi(const std::string& text);
    // From now on his mouth moves with the voices.
    void StartLipSync();
    void StopLipSync();

private:
    int32_t modelId_ = 0, baseId_ = 0;  // whom the player sees; the card itself may have changed since
    Engine::Ref<Common::Bone2DModel> bone2DModel;
};

}  // namespace Ivra::Scenes::Home
