#pragma once

#include "engine/input/Physics.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra {
class Kana;
}

namespace Ivra::Scenes::Battle {

// One of the letters that a card may take.
class KanaOptionFrame : public Engine::Component {
public:
    void Show(const Kana& kana, int32_t rarity, int32_t cardElement, bool isSelected);
    Engine::SceneObject* TutorialEffect() const { return tutorialEffect_; }
    Engine::BoxCollider* HitArea() const { return hitArea_; }

protected:
    Engine::Ref<Engine::Image> frameImage_;
    Engine::Ref<Engine::Text> kanaText_;
    Engine::OptionalRef<Engine::SceneObject> tutorialEffect_;
    Engine::Ref<Engine::SceneObject> select_;  // the card has this letter now
    Engine::Ref<Engine::BoxCollider> hitArea_;

public:
    RECORD(KanaOptionFrame, frameImage_, kanaText_, tutorialEffect_, select_, hitArea_)
};

}  // namespace Ivra::Scenes::Battle
