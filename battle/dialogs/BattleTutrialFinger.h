#pragma once

#include <array>
#include <cstdint>

#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// The hand that shows a player the next move: it carries a card to a slot again and again, or taps on something.
class BattleTutrialFinger : public Engine::Component {
public:
    static BattleTutrialFinger* Create(Engine::Transform* parent, int32_t handIndex, int32_t wordIndex);
    static BattleTutrialFinger* CreateTap(Engine::Transform* parent, int32_t handIndex);
    static BattleTutrialFinger* CreateChange(Engine::Transform* parent, int32_t optionIndex);
    void Delete() { Engine::SceneObject::Destroy(gameObject); }

protected:
    void OnFrame() override;

    enum SpriteText { Catch, Release };
    Engine::Ref<Engine::SceneObject> fingerObj;
    Engine::Ref<Engine::SceneObject> tapObj;
    Engine::Ref<Engine::Image> imgText;
    std::array<Engine::SpriteAsset, 2> sprText;  // by SpriteText
    Engine::Ref<Engine::SceneObject> fingerLocusObj;

public:
    RECORD(BattleTutrialFinger, fingerObj, tapObj, imgText, sprText, fingerLocusObj)

private:
    static BattleTutrialFinger* Make(Engine::Transform* parent, bool isTap, Engine::Vector2 place);

    Engine::Vector2 start_, end_;
    float time = 0;
    bool isTap = false;
};

}  // namespace Ivra::Scenes::Battle
