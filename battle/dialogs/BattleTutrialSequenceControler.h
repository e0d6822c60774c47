#pragma once

#include <cstdint>
#include <functional>

#include "engine/object/Routine.h"

namespace Ivra::Scenes::Battle {

// Counts the steps of a tutorial battle, from its GameManager::TutorialSequence on. A player who lingers at the first
// move sees the lesson again.
class BattleTutrialSequenceControler {
public:
    explicit BattleTutrialSequenceControler(int32_t start) : sequence(start) {}

    int32_t GetSequenceIndex() const { return sequence; }
    void IncrementSequenceIndex() {
        ++sequence;
        time = 0;
    }
    std::function<void(int32_t)> PrevCallBack;

    void Update();  // once a frame

private:
    static Engine::Routine RePopup(int32_t tutorialId);

    int32_t sequence;
    float time = 0;  // since the last step or reminder
};

}  // namespace Ivra::Scenes::Battle
