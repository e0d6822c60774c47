#include "battle/dialogs/BattleTutrialFinger.h"

#include <cmath>

#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/row/DispKanaOptionController.h"
#include "battle/row/KanaOptionFrame.h"
#include "engine/assets/Resources.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleTutrialFinger)
VIEW_TEMPLATE("Prefabs/Battle/tutorial_finger", Ivra::Scenes::Battle::BattleTutrialFinger)

namespace Ivra::Scenes::Battle {

namespace {

// Where the middle of a thing shows on the canvas.
Engine::Vector2 PlaceOf(const Engine::Component& thing, const Engine::Transform& canvas) {
    const Engine::Transform& transform = *thing.transform;
    const Engine::Vector3 place = canvas.ToLocalPoint(transform.ToWorldPoint(transform.GetRect().Centre()));
    return {place.x, place.y};
}

Engine::Vector2 PlaceOfCard(int32_t handIndex, const Engine::Transform& canvas) {
    const CardView* const card = Game().cardManager->GetCardView(handIndex);
    return card ? PlaceOf(*card, canvas) : Engine::Vector2();
}

}  // namespace

BattleTutrialFinger* BattleTutrialFinger::Make(Engine::Transform* parent, bool isTap, Engine::Vector2 place) {
    auto* finger = ZLKIT::GUI::Manager::Create<BattleTutrialFinger>("Prefabs/Battle/tutorial_finger", parent, "Battle");
    finger->isTap = isTap;
    finger->start_ = place;
    Engine::SceneObject* hand = isTap ? finger->tapObj : finger->fingerObj;
    hand->transform->SetLocalPosition({place.x, place.y, 0});
    finger->tapObj->SetActive(isTap);
    finger->fingerObj->SetActive(!isTap);
    return finger;
}

BattleTutrialFinger* BattleTutrialFinger::Create(Engine::Transform* parent, int32_t handIndex, int32_t wordIndex) {
    BattleTutrialFinger* finger = Make(parent, false, PlaceOfCard(handIndex, *parent));
    finger->end_ = PlaceOf(*Game().Words()[wordIndex], *parent);
    return finger;
}

BattleTutrialFinger* BattleTutrialFinger::CreateTap(Engine::Transform* parent, int32_t handIndex) {
    return Make(parent, true, PlaceOfCard(handIndex, *parent));
}

BattleTutrialFinger* BattleTutrialFinger::CreateChange(Engine::Transform* parent, int32_t optionIndex) {
    const auto& options = Game().battleUIManager->KanaOption->optionObjs();
    return Make(parent, true, PlaceOf(*options[optionIndex], *parent));
}

void BattleTutrialFinger::OnFrame() {
    if (isTap) return;
    constexpr float Pause = 1;
    const Engine::Vector2 way = end_ - start_;
    const float duration = std::hypot(way.x, way.y) / std::abs(way.y);
    if (time < duration) {
        const Engine::Vector2 place = start_ + way * (time / duration);
        fingerObj->transform->SetLocalPosition({place.x, place.y, 0});
        fingerLocusObj->SetActive(true);
    } else if (time > duration + Pause) {
        time = 0;
        imgText->SetSprite(sprText[Catch]);
    } else {
        imgText->SetSprite(sprText[Release]);
        fingerLocusObj->SetActive(false);
    }
    time += Engine::Time::Delta();
}

}  // namespace Ivra::Scenes::Battle
