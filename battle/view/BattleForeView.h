#pragma once

#include <cstdint>
#include <string>

#include "battle/dialogs/SkillWindowView.h"
#include "battle/hand/DeckCardWindowView.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleEquipWindow.h"
#include "battle/view/BattleHeaderView.h"
#include "battle/view/BattleMenuButtonView.h"
#include "engine/object/OptionalRef.h"

namespace Ivra::Scenes::Battle {

// What lies before everything else on the battle's screen: header, menu, combo display, the windows that tell about
// things, and the animation at the end.
class BattleForeView : public Engine::Component {
public:
    Engine::Ref<BattleHeaderView> BattleHeaderUIView;
    Engine::Ref<BattleComboView> ComboView;
    Engine::Ref<BattleMenuButtonView> MenuBtnView;
    Engine::Ref<Battle::SkillWindowView> SkillWindowView;
    Engine::Ref<BattleEquipWindow> EquipWindow;
    Engine::Ref<BattleFieldWindow> FieldWindow;
    Engine::Ref<DeckCardWindowView> DeckView;
    // Announces the members' answers to a shared quiz.
    Engine::OptionalRef<Engine::Animator> QuizAnswerOpen;

    Engine::Routine SetupAsync();
    // Others are still busy; the turn's time stands still.
    void ActiveWaiting(bool activeFlag);
    bool IsWaiting() const { return waitingRootGo->IsActive(); }
    void CloseDetailWindow();
    static void ShowTargetChangeStamp();

    Engine::Routine PlayWin();
    Engine::Routine PlayLose() { return PlayWinLose("lose_"); }
    bool IsWinLoseAnimEnd() const { return isWinLoseAnimEnd; }
    void WinLoseReset();

protected:
    Engine::Ref<Engine::SceneObject> waitingRootGo;
    Engine::Ref<Engine::Transform> winLoseCanvasGo;

public:
    RECORD(BattleForeView, BattleHeaderUIView, ComboView, MenuBtnView, SkillWindowView, EquipWindow, FieldWindow,
           DeckView, QuizAnswerOpen, waitingRootGo, winLoseCanvasGo)

private:
    static bool IsDispMenuBtnCheck();
    Engine::Routine PlayWinLose(std::string prefix);
    void OnAnimationEvent(int32_t id);

    Engine::Ref<Engine::SceneObject> winLoseGobj;
    bool isWinLoseAnimEnd = false;
};

}  // namespace Ivra::Scenes::Battle
