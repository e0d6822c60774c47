#pragma once

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "widgets/HiraganaBMFont.h"

namespace Ivra {
enum class CardElement : int32_t;
namespace Scenes::Common {
class CardData;
}
}  // namespace Ivra

namespace Ivra::Scenes::Battle {

// The glow behind a card's character outside the battle, in the colour of its element. High rarities shine more. It is
// seen from the first card on. Whether the card's letter stands in it, too, is for the template to say.
class CharaAuraView : public Engine::Component {
public:
    static CharaAuraView* Create(Engine::Transform* parent);

    void Setup();
    void SetCard(const Common::CardData& card);
    void SetLetter(char16_t letter) { hiraganaBMFont->SetLetter(letter); }
    void SetAttribute(CardElement attribute);
    // A rarity that doesn't exist changes nothing.
    void SetRarity(int32_t rarity);
    // Puts all its renderers into a sorting layer: the number of a MeshOderInLayerCntrl::OderInLayerName.
    void SetLayer(int32_t layer) { SetLayerRecursively(*gameObject, layer); }

protected:
    Engine::Ref<Engine::Animator> animAttribute, animRarity;
    Engine::Ref<Common::HiraganaBMFont> hiraganaBMFont;
    Engine::Ref<Engine::SceneObject> effectRoot;

private:
    static void SetLayerRecursively(Engine::SceneObject& object, int32_t layer);

public:
    RECORD(CharaAuraView, animAttribute, animRarity, hiraganaBMFont, effectRoot)
};

}  // namespace Ivra::Scenes::Battle
