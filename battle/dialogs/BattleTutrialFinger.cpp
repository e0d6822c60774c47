#include "battle/dialogs/BattleTutrialFinger.h"

#include <cmath>

#include "battle/damage/Surroundings.h"
#include "engine/assets/Resources.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "words/logic/WordManager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleTutrialFinger)
VIEW_TEMPLATE("Prefabs/Battle/tutorial_finger", Ivra::Scenes::Battle::BattleTutrialFinger)

namespace Ivra::Scenes::Battle {

namespace {

// Places on the battle's canvas.
constexpr float EndY = 60;
constexpr float HandX[] = {-230, -75, 75, 230};
constexpr float OddOptionX[] = {0, -117, 117, -234, 234};
constexpr float EvenOptionX[] = {-58.5f, 58.5f, -175.5f, 175.5f};

float SlotX(int32_t wordIndex) {
    switch (Game().wordManager->wordLength) {
        case 6:
            return wordIndex < 6 ? -220.f + 90 * wordIndex : 0;
        case 7:
            return -255.f + 85 * wordIndex;
        default:
            return 0;
    }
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
    BattleTutrialFinger* finger = Make(parent, false, {HandX[handIndex], -350});
    finger->end_ = {SlotX(wordIndex), EndY};
    return finger;
}

BattleTutrialFinger* BattleTutrialFinger::CreateTap(Engine::Transform* parent, int32_t handIndex) {
    return Make(parent, true, {HandX[handIndex], -362});
}

BattleTutrialFinger* BattleTutrialFinger::CreateChange(Engine::Transform* parent, int32_t optionIndex,
                                                       int32_t optionCount) {
    return Make(parent, true, {(optionCount % 2 ? OddOptionX : EvenOptionX)[optionIndex], -220});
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
