#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "tests/play/BattleStage.h"

using namespace Ivra::Scenes::Battle;
using Engine::Input;

class HandTest : public BattleStage {
protected:
    void Steps(int n) { Until([&] { return n-- == 0; }, 100); }
    static Engine::Vector2 At(const Engine::Component& c) { return Engine::EventSystem::ScreenPoint(*c.gameObject); }
};

TEST_F(HandTest, Look) {
    Enter(100000101);
    ASSERT_TRUE(Until([] { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); }, 120));
    TakePicture("hand_input");
    CardManager& hand = *Game().cardManager;
    const auto card = At(*hand.GetCardView(1)), slot = At(*Game().Words()[1]);
    Input::Press(card);
    Steps(3);
    TakePicture("hand_press");
    Input::Move(card + Engine::Vector2{-60, 60});
    Steps(3);
    TakePicture("hand_drag");
    Input::Move(slot + Engine::Vector2{10, -100});
    Steps(3);
    TakePicture("hand_aim");
    Input::Release(slot + Engine::Vector2{10, -100});
    Steps(3);
    TakePicture("hand_drop");
    Steps(20);
    TakePicture("hand_placed");
    Until([] { return Game().IsInputTerm(); }, 10);
    TakePicture("hand_next");
    Steps(20);
    const auto c0 = At(*hand.GetCardView(0));
    Input::Press(c0); Steps(2); Input::Release(c0); Steps(10);
    TakePicture("hand_option");
}
