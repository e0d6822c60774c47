#include "scenes/tutorial/EventTutorial.h"

#include <algorithm>

#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Tutorial {

void EventTutorial::Exec() {
    constexpr std::pair<int32_t, int32_t> kSteps[] = {
        {TutorialDef::TUTORIAL_DECK_UPDATED, TutorialManager::Step0},
        {TutorialDef::TUTORIAL_DECK_UPDATE, TutorialManager::Step2},
        {TutorialDef::TUTORIAL_CONVERSATION_2, TutorialManager::Step1},
        {TutorialDef::TUTORIAL_CONVERSATION_3, TutorialManager::Step1},
    };
    if (!TutorialManager::IsTutorialMainComplete()) {
        std::ranges::any_of(
            kSteps, [](const auto& step) { return TutorialManager::CheckStartTutorialMain(step.first, step.second); });
    }
    Close();
}

}  // namespace Ivra::Scenes::Tutorial
