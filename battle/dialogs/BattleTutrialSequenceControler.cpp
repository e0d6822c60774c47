#include "battle/dialogs/BattleTutrialSequenceControler.h"

#include "battle/damage/Surroundings.h"
#include "battle/flow/Reply.h"
#include "engine/frame/Time.h"

namespace Ivra::Scenes::Battle {

void BattleTutrialSequenceControler::Update() {
    constexpr float Patience = 30;
    time += Engine::Time::Delta();
    if (time <= Patience) return;
    time = 0;
    if (sequence == 101)
        Game().StartRoutine(RePopup(3));
    else if (sequence == 201)
        Game().StartRoutine(RePopup(6));
}

Engine::Routine BattleTutrialSequenceControler::RePopup(int32_t tutorialId) {
    Game().cardManager->ResetCollision(true, false);
    Game().TutorialCardDragDisableAll();
    Reply isClosed;
    Game().OpenTutorialPopup(
        tutorialId, 0, [done = isClosed.Callback()](int32_t) { done(); }, false, false);
    co_await isClosed.Wait();
}

}  // namespace Ivra::Scenes::Battle
