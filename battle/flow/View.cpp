#include "battle/flow/View.h"

#include "battle/dialogs/QuizCorrectEffectView.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/view/BattleCutinView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleUIView.h"
#include "battle/view/BattleWaveView.h"
#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "widgets/InfoScrollView.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::View)
VIEW_TEMPLATE("Prefabs/Battle/BattleView", Ivra::Scenes::Battle::View)

namespace Ivra::Scenes::Battle {

using ZLKIT::GUI::Manager;

void View::Create(const char* path, void (View::*created)(Engine::SceneObject*)) {
    StartRoutine(Manager::CreateAsync(
        [self = Engine::Ref<View>(this), created](Engine::SceneObject* made) {
            if (self && made) (self->*created)(made);
        },
        path, gameCanvas->transform, "Battle"));
}

void View::SetupSubView() {
    Util::Context::ApplySafeArea(StretchPanel->transform);
    Create("Prefabs/Battle/view_UI", &View::CallbackViewUI);
}

void View::CallbackViewUI(Engine::SceneObject* made) {
    uiView = made->GetComponent<BattleUIView>();
    uiView->StartRoutine(uiView->SetupAsync());
    GameManager& game = *GameManager::Instance();
    game.StartRoutine(game.Setup());

    const Common::BattleData& battle = *game.BattleData;
    const bool hasAssistCard = game.isMultiplay && !battle.IsQuiz();
    CardManager::HandCardNum = hasAssistCard ? CardManager::MultiHands : CardManager::SingleHands;
    if (game.isMultiplay) {
        Common::InfoScrollView::Instance()->SetText(ZLKIT::Text::Manager::GetText("battle_multi_recommendsetting"));
    }
    objStoryOnlyWall->SetActive(battle.IsStoryOnly());
    Create("Prefabs/Battle/view_Fore", &View::CallbackViewForce);
}

void View::CallbackViewForce(Engine::SceneObject* made) {
    foreView = made->GetComponent<BattleForeView>();
    foreView->StartRoutine(foreView->SetupAsync());
    stampWindowView = Manager::Create<Stamp::StampWindowView>(stampWidowPrefab, foreView->transform, "Battle");
    if (GameManager::Instance()->BattleData->IsQuiz()) {
        quizCorrectEffectView = Manager::Create<QuizCorrectEffectView>("Prefabs/Battle/Quiz/quiz_correct_effect",
                                                                       gameCanvas->transform, "Battle");
        quizCorrectEffectView->CreateQuizEffect();
    }
    Create("Prefabs/Battle/view_Cutin", &View::CallbackViewCutin);
}

void View::CallbackViewCutin(Engine::SceneObject* made) {
    cutinView = made->GetComponent<BattleCutinView>();
    cutinView->StartRoutine(cutinView->SetupAsync());
    Create("Prefabs/Battle/view_Wave", &View::CallbackViewWave);
}

void View::CallbackViewWave(Engine::SceneObject* made) {
    waveView = made->GetComponent<BattleWaveView>();
    waveView->StartRoutine(waveView->SetupAsync());
}

}  // namespace Ivra::Scenes::Battle
