#pragma once

#include "battle/row/DispKanaOptionController.h"
#include "battle/row/DispWordController.h"
#include "battle/view/DispTimerController.h"

namespace Ivra::Scenes::Battle {

// Where the battle finds the parts of its screen that players handle, and who is acting.
class BattleUIManager : public Engine::Component {
public:
    Engine::Ref<Player> ActivePlayer;
    Engine::Ref<DispKanaOptionController> KanaOption;
    Engine::Ref<DispTimerController> TimerController;
    DispWordController* Word() const { return wordController; }

protected:
    Engine::Ref<DispWordController> wordController;

public:
    RECORD(BattleUIManager, KanaOption, wordController, TimerController)
};

}  // namespace Ivra::Scenes::Battle
