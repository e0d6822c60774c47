#pragma once

#include "battle/row/GhostData.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra {
class Kana;
}

namespace Ivra::Scenes::Battle {

// How a card that hovers over a slot is seen: half transparent, with a balloon that says why it is there.
class WordGhost : public Engine::Component {
public:
    void Show(const Common::CharaData& card, const Kana& kana, BalloonDispMode mode);
    void Hide();
    bool IsShown() const { return btlGhostFukidashi_->IsActiveSelf(); }

protected:
    void OnCreate() override { Hide(); }

    Engine::Ref<Engine::Image> ghostIcon_;
    Engine::Ref<Engine::Text> ghostKanaText_;
    Engine::Ref<Engine::Image> ghostKanaFrameSprite_;
    Engine::Ref<Engine::SceneObject> btlGhostFukidashi_;
    Engine::Ref<Engine::SceneObject> recommendImg;
    Engine::Ref<Engine::SceneObject> hintImg;

public:
    RECORD(WordGhost, ghostIcon_, ghostKanaFrameSprite_, ghostKanaText_, btlGhostFukidashi_, recommendImg, hintImg)
};

}  // namespace Ivra::Scenes::Battle
