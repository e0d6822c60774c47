/*
 * Shows a card's element and rarity through flags of two animators, and its letter through a font.
 * Setup leaves the effect switched off until SetCard brings the first card. Apart from that, a
 * walk through the object and its children moves their renderers into another sorting layer.
 */
#include "widgets/CharaAuraView.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CardElement.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/effects/SortingControls.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {

CharaAuraView* CharaAuraView::Create(Engine::Transform* parent) {
    auto* view = ZLKIT::GUI::Manager::Create<CharaAuraView>("Prefabs/_Common/CharaColor", parent, "Battle");
    if (view) view->Setup();
    return view;
}

void CharaAuraView::Setup() {
    SetAttribute(CardElement::None);
    effectRoot->SetActive(false);
}

void CharaAuraView::SetCard(const Common::CardData& card) {
    effectRoot->SetActive(true);
    const Http::Card::CardBase& row = *card.master();
    SetLetter(row.base_word);
    SetRarity(row.rarity);
    SetAttribute(static_cast<CardElement>(row.element));
}

void CharaAuraView::SetAttribute(CardElement attribute) {
    // The names have to stand in the order of CardElement from Fire on, since the loop pairs them
    // by counting up. It writes all seven flags, which also clears that of the element before.
    constexpr const char* kNames[] = {"Fire", "Water", "Wood", "Light", "Dark", "Mei", "Heaven"};
    auto element = CardElement::Fire;
    for (const char* name : kNames) {
        animAttribute->SetBool(name, element == attribute);
        element = static_cast<CardElement>(static_cast<int32_t>(element) + 1);
    }
}

void CharaAuraView::SetRarity(int32_t rarity) {
    if (rarity < 1 || rarity > 6) return;
    // Rarities 1 to 3 clear both flags, 4 sets the first one, 5 and 6 set both.
    animRarity->SetBool("RarityHigh", rarity >= 4);
    animRarity->SetBool("RaritySuper", rarity >= 5);
}

void CharaAuraView::SetLayerRecursively(Engine::SceneObject& object, int32_t layer) {
    constexpr int32_t kOrder = 10;
    if (auto* sorting = object.GetComponent<MeshOderInLayerCntrl>()) {
        sorting->SetLayer(layer);
        sorting->_SortLayerValue = kOrder;
    }
    if (auto* particles = object.GetComponent<Engine::ParticleSystem>()) {
        const char* name = Engine::EnumName(static_cast<MeshOderInLayerCntrl::OderInLayerName>(layer));
        // A layer number without a name leaves the particles where they are.
        if (name) particles->sortingLayer = name;
    }
    for (Engine::Transform* child : object.transform->Children()) SetLayerRecursively(*child->gameObject, layer);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::CharaAuraView)
VIEW_TEMPLATE("Prefabs/_Common/CharaColor", Ivra::Scenes::Battle::CharaAuraView)
