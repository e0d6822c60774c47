#include "battle/view/BattleForeView.h"

#include "battle/damage/Surroundings.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/BattleServices.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

Routine BattleForeView::SetupAsync() {
    BattleHeaderUIView->Setup();
    SkillWindowView->Setup();
    EquipWindow->CloseWindow();
    FieldWindow->CloseWindow();
    DeckView->Setup();
    ActiveWaiting(false);
    MenuBtnView->DispMenuButton(IsDispMenuBtnCheck());
    const bool hasStamps = Game().isMultiplay || Game().BattleData->IsLive();
    MenuBtnView->MultiRoot->SetActive(hasStamps);
    if (hasStamps) MenuBtnView->StampWindowOffTxt->SetText(ZLKIT::Text::Manager::GetText("battle_stamp"));
    co_return;
}

bool BattleForeView::IsDispMenuBtnCheck() { return BattleServices::current.isMenuOffered(); }

void BattleForeView::ActiveWaiting(bool activeFlag) {
    const BattleUIManager* ui = Game().battleUIManager;
    if (ui && ui->TimerController) ui->TimerController->PauseTimer(activeFlag);
    waitingRootGo->SetActive(activeFlag);
}

void BattleForeView::CloseDetailWindow() {
    SkillWindowView->CloseWindow();
    EquipWindow->CloseWindow();
    FieldWindow->CloseWindow();
}

void BattleForeView::ShowTargetChangeStamp() {
    if (Stamp::StampWindowView* stamps = Game().view->stampWindowView) stamps->DisplayStampWhenChangeTarget();
}

// The end of the battle.

Routine BattleForeView::PlayWin() {
    const auto& battle = *Game().BattleData;
    return PlayWinLose(battle.IsQuiz() && battle.QuizType == QuizQuestType::Normal ? "fin_" : "win_");
}

Routine BattleForeView::PlayWinLose(std::string prefix) {
    isWinLoseAnimEnd = false;
    Util::SceneResourceContainer& resources = *Game().battleResources;
    const auto bgSet = Game().repository->GetBgSetData();
    Engine::TemplateAsset animation;
    for (const std::string& name : {bgSet ? bgSet->master->boss_effect : std::string(), std::string("default")}) {
        if (name.empty() || animation) continue;
        co_await resources.LoadAbObject(prefix + name + ".prefab", {});
        animation = resources.GetLodeadObject(prefix + name + ".prefab");
    }
    if (!animation) animation = Engine::Resources::LoadTemplate("Prefabs/Battle/" + prefix + "default");
    winLoseGobj = animation ? ZLKIT::GUI::Manager::Create(animation, winLoseCanvasGo) : nullptr;
    auto* receiver = winLoseGobj ? winLoseGobj->GetComponentInChildren<IVKT::Animation::EventReceiver>() : nullptr;
    if (receiver) {
        receiver->onEvent = [this](int32_t id) { OnAnimationEvent(id); };
    } else {
        isWinLoseAnimEnd = true;
    }
}

void BattleForeView::OnAnimationEvent(int32_t id) {
    if (id == 2 || id == (Game().isMultiplay ? 1 : 0)) isWinLoseAnimEnd = true;
}

void BattleForeView::WinLoseReset() {
    Engine::SceneObject::Destroy(winLoseGobj);
    winLoseGobj = nullptr;
    isWinLoseAnimEnd = false;
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleForeView)
VIEW_TEMPLATE("Prefabs/Battle/view_Fore", Ivra::Scenes::Battle::BattleForeView)
