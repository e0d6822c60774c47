#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "tests/play/BattleStage.h"
using namespace Ivra::Scenes::Battle;
using Engine::Input;
class TmpTest : public BattleStage {
protected:
    void Steps(int n) { Until([&] { return n-- == 0; }, 100); }
    static Engine::Vector2 At(const Engine::Component& c) { return Engine::EventSystem::ScreenPoint(*c.gameObject); }
};
TEST_F(TmpTest, Look) {
    using enum Ivra::Scenes::Common::BuffCategory;
    Ivra::Util::Context::EffectQuality = Ivra::Util::Context::RecommendEffectQuality = Ivra::EffectQuality::High;
    Enter(100000101);
    ASSERT_TRUE(Until([] { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); }));
    Steps(20);
    TakePicture("a_input");
    CardManager& hand = *Game().cardManager;
    hand.GetCardView(0)->charaData->buffList.AddBuff(Atk, 20, 3);
    hand.GetCardView(0)->charaData->buffList.AddBuff(Defense, -20, 3);
    hand.GetCardView(0)->UpdateBuffVisualAll(true, true, true);
    hand.AddFriendState(0, BadStateType::Poison, 3);
    hand.AddFriendState(1, BadStateType::Curse, 2);
    hand.GetCardView(1)->charaData->SetBadState(BadStateType::Curse, 2, 0);
    hand.GetCardView(1)->ChangeKana(hand.GetCardView(1)->charaData->Kana);
    hand.GetCardView(2)->skillTrigger->SetTriggerTexts({"「か」から始まる4文字以上", "ん"}, true);
    hand.GetCardView(2)->skillTrigger->SetActiveTuneUpFrame(true, false);
    hand.GetCardView(3)->ShowValidAbility(true);
    Steps(10);
    TakePicture("b_states");
    hand.GetCardView(3)->charaData->buffList.AddBuff(BarrierBadStatus, 1, 3, 0, 0, 0, 4);
    hand.GetCardView(3)->UpdateBuffVisualAll(true, true, true);
    Steps(30);
    TakePicture("b_barrier");
    hand.PlayBarrierActiveAnim(2, "ねむり", false, true);
    hand.PlayBarrierActiveAnim(3, "ねむり", true, true);
    Steps(8);
    for (auto* im : hand.gameObject->transform->Root()->gameObject->GetComponentsInChildren<Engine::Image>(true)) {
        if (im->gameObject->name != "imgCharaState") continue;
        printf("IMG parent %s active %d\n", im->transform->Parent()->gameObject->name.c_str(), (int)im->gameObject->IsActive());
    }
    TakePicture("b_barrier2");
    Steps(60);
    TakePicture("b_barrier3");
    for (int i : {0, 1, 3, 5}) {
        Until([] { return Game().IsInputTerm(); }, 10);
        const auto c0 = At(*hand.GetCardView(0)), s0 = At(*Game().Words()[i]);
        Input::Press(c0); Steps(2); Input::Move(s0); Steps(1); Input::Release(s0); Steps(4);
        TakePicture("c_place" + std::to_string(i));
        Steps(10);
    }
}
