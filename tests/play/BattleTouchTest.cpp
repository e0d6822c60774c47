#include <algorithm>

#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/SkillWindowView.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/View.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/view/BattleEquipWindow.h"
#include "battle/view/BattleForeView.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "tests/battle/flow/Equipment.h"
#include "tests/play/BattleStage.h"

namespace Ivra::Scenes::Battle {
namespace {

class BattleTouchTest : public BattleStage {
protected:
    // What there is to see while a finger rests on something.
    template <class See>
    static void Touch(const Engine::SceneObject& what, const See& see) {
        const Engine::Vector2 point = Engine::EventSystem::ScreenPoint(what);
        Engine::Input::Press(point);
        Wait(0.2);
        see();
        Engine::Input::Release(point);
        Wait(0.2);
    }
    static void Tap(const Engine::SceneObject& what) {
        Touch(what, [] {});
    }
};

// The game places the card that he holds, as it does when a riddle's time is up; he lets go while the next one comes.
TEST_F(BattleTouchTest, NobodyStopsACardOnItsWayIntoTheHand) {
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    const CardView& card = *Game().cardManager->GetCardView(0);
    const Engine::Vector2 place = Engine::EventSystem::ScreenPoint(*card.gameObject), above{place.x, place.y + 60};
    Engine::Input::Press(place);
    Wait(0.1);
    Engine::Input::Move(above);
    Wait(0.1);
    SlotRow().OnClickWord(SlotRow().GetSmallestEmptyIndex());
    Game().OnSetCard(0);
    ASSERT_TRUE(Until([&card] { return card.IsAppearanceAnime; }, 5));
    Engine::Input::Release(above);
    EXPECT_TRUE(Until(IsOwnMove, 10));
}

// The lesson about equipment opens the hand before the first turn has begun, and a quick finger is there.
TEST_F(BattleTouchTest, EquipmentRestsBeforeTheFirstTurn) {
    TakeEquipment(3);
    BattleServices::current.isTutorialPending = [](int32_t lesson) { return lesson == 52; };
    Enter(100000101);
    const auto isOpen = [] { return GameManager::Instance() && Game().IsInputTerm(); };
    ASSERT_TRUE(Until(isOpen, 120));
    ASSERT_FALSE(Party().ActivePlayer());
    UiView().EquipActivateButton->OnClickActivateButton();
    EXPECT_TRUE(Until([] { return Party().ActivePlayer(); }, 10));
}

// Another window comes to the front while he holds a card above a slot.
TEST_F(BattleTouchTest, AFingerThatIsLostPlacesNothing) {
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    const auto words = Game().Words();
    const Word& slot = **std::ranges::find_if(words, &Word::IsEmpty);
    const CardView& card = *Game().cardManager->GetCardView(0);
    Engine::Input::Press(Engine::EventSystem::ScreenPoint(*card.gameObject));
    Wait(0.1);
    Engine::Input::Move(Engine::EventSystem::ScreenPoint(*slot.gameObject));
    Wait(0.1);
    EXPECT_TRUE(Game().cardManager->currentWord);
    Engine::Input::Cancel();
    Wait(1);
    EXPECT_TRUE(slot.IsEmpty());
    EXPECT_TRUE(IsOwnMove());
    EXPECT_FALSE(card.IsCarried());
}

// A player reads what he wants to know, gets a hint when he thinks for long, and strikes the enemy that he has chosen.
TEST_F(BattleTouchTest, TheBattleTellsAboutItselfAndObeys) {
    // None of their skills strikes more than one enemy.
    TakeParty(
        {2010003, 2010004, 2010005, 2010007, 2010009, 2010011, 2010013, 2010016, 2010020, 2010021, 2010022, 2010024});
    TakeEquipment(3);
    Enter(100000101);
    ASSERT_TRUE(Until(IsOwnMove, 120));
    const BattleForeView& fore = *Game().view->foreView;
    const auto words = Game().Words();

    const Engine::SceneObject& equipment = *UiView().EquipActivateButton->ItemIconBase();
    const int32_t energy = Party().EquipEnergy().NowEnergy();
    Tap(equipment);
    EXPECT_TRUE(fore.EquipWindow->gameObject->IsActive());
    TakePicture("touch_equipment");
    Tap(equipment);
    EXPECT_FALSE(fore.EquipWindow->gameObject->IsActive());
    EXPECT_EQ(Party().EquipEnergy().NowEnergy(), energy) << "reading doesn't use it";

    const auto isHinted = [](const Word* word) {
        return word->GhostData && word->GhostData->Mode == BalloonDispMode::Hint;
    };
    ASSERT_TRUE(Until([&] { return std::ranges::any_of(words, isHinted); }, 40));
    TakePicture("hint");

    Enemy &first = *Enemies().AliveEnemies().at(0), &second = *Enemies().AliveEnemies().at(1);
    Touch(*second.image->gameObject, [&second] {
        EXPECT_TRUE(second.UI()->IsDetailShown());
        TakePicture("touch_enemy");
    });
    EXPECT_FALSE(second.UI()->IsDetailShown());
    EXPECT_EQ(Enemies().GetTargetIndex(), second.Index());

    Word* const slot = *std::ranges::find_if(words, &Word::IsEmpty);
    Drag(*Game().cardManager->GetCardView(0)->gameObject, *slot->gameObject);
    // The next card is on its way before the first one lies, and its finger rests when the row opens again.
    Word* const next =
        *std::ranges::find_if(words, [slot](const Word* word) { return word != slot && word->IsEmpty(); });
    ASSERT_TRUE(Until([] { return !IsOwnMove(); }, 1));
    const Engine::Vector2 goal = Engine::EventSystem::ScreenPoint(*next->gameObject);
    Engine::Input::Press(Engine::EventSystem::ScreenPoint(*Game().cardManager->GetCardView(1)->gameObject));
    Wait(0.05);
    Engine::Input::Move(goal);
    ASSERT_TRUE(Until([slot] { return slot->Attacker() && IsOwnMove(); }, 5));
    Wait(0.2);
    Engine::Input::Release(goal);
    ASSERT_TRUE(Until([next] { return next->Attacker() && IsOwnMove(); }, 5));
    Wait(0.5);
    Touch(*slot->gameObject, [&fore] {
        EXPECT_TRUE(fore.SkillWindowView->gameObject->IsActive());
        TakePicture("touch_card");
    });
    EXPECT_FALSE(fore.SkillWindowView->gameObject->IsActive());

    const int64_t untouched = first.Hp().Hp();
    while (Game().TotalElapsedTurn == 1 && second.Hp().Hp() == second.Hp().MaxHp()) PlayToTheEnd(0.5);
    EXPECT_LT(second.Hp().Hp(), second.Hp().MaxHp());
    EXPECT_EQ(first.Hp().Hp(), untouched);
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
