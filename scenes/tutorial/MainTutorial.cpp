// The steps of the main tutorial, in the player's order. Screens ask for them; each does one small thing.

#include "battle/flow/TutorialDialogArgument.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/SceneReserver.h"
#include "framework/core/scene/Manager.h"
#include "scenes/common/drama/Scene.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/deck/editor/Scene.h"
#include "scenes/growth/Arguments.h"
#include "scenes/map/entry/Model.h"
#include "scenes/tutorial/PleaseTap.h"
#include "scenes/tutorial/TutorialManager.h"
#include "scenes/tutorial/effect/Scene.h"

namespace Ivra::Scenes::Tutorial {

using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

// A plain function pointer. IsImpossible uses it to ask by name whether a scene is there.
constexpr auto Exists = &Util::SceneManagerExtension::Exists;

// The argument is shared with the scene, so it outlives this call. Without `closed` the field is
// an empty std::function; of the calls here, the first gacha lesson alone passes one.
void OpenLesson(int32_t tutorialId, int32_t step, std::function<void(int32_t)> closed = {}) {
    const auto lesson = std::make_shared<Dialog::Argument>();
    lesson->tutorial_id = tutorialId;
    lesson->step_id = step;
    lesson->closed = std::move(closed);
    SceneManager::AddScene("Tutorial.Dialog", lesson);
}

void Talk(int32_t number, TutorialManager::Callback then) {
    SceneManager::AddScene("Common.Drama", std::make_shared<Common::Drama::Argument>(number, std::move(then)));
}

// Leads to the evolution without the battle before it.
void RestartEvolve() {
    // Without cards this goes to the hub. ContinueFromHub then finds the step still at
    // TUTORIAL_EVOLVE and comes back here through RestartTutorial, this time with cards to look
    // in.
    const Util::IDataRepository& store = Context::data();
    TutorialManager& manager = TutorialManager::GetInstance();
    // After a login the hub fetches the player's cards first.
    if (!store.hasUserCards()) return manager.ChangeScene("Connection");
    // The card is reserved before the scene changes, so the choice is already made when "BringUp"
    // opens.
    BringUp::ReserveEvolution(store.GetCardDataByBaseId(TutorialDef::EVOLVE_CARD_BASE_ID));
    manager.ChangeScene("BringUp");
}

}  // namespace

// True when the scene that a step needs doesn't exist here. ContinueFromHub then reports the step
// as done, and RestartTutorial goes to the hub so that this can happen. Steps that aren't listed
// count as possible.
bool TutorialManager::IsImpossible(int32_t tutorial_def) {
    switch (tutorial_def) {
        case TutorialDef::TUTORIAL_EVOLVE:
            return !Exists("BringUp.Evolve");
        case TutorialDef::TUTORIAL_DECK_UPDATE:
            return !Exists("Common.DeckEdit");
        case TutorialDef::TUTORIAL_GACHA:
            return !Exists("GachaList");
        default:
            return false;
    }
}

// Called by CheckStartTutorialMain, which has already noted the step. Definitions without a case,
// such as the started battles, do nothing here; RestartTutorial enters those. The same holds for a
// step number that a method below doesn't know: nothing is shown, yet the asking screen still gets
// "true".
void TutorialManager::StartStep(int32_t tutorial_def, int32_t tutorialStep) {
    switch (tutorial_def) {
        case TutorialDef::TUTORIAL_COMPLETE:
            return TutorialEnd();
        case TutorialDef::TUTORIAL_MAIN_ASSET_DL:
            return MainTutorialAssetDlStart(tutorialStep);
        case TutorialDef::TUTORIAL_CONVERSATION_1:
            return MainTutorialConversation1(tutorialStep);
        case TutorialDef::TUTORIAL_EVOLVE:
            return MainTutorialEvolve(tutorialStep);
        case TutorialDef::TUTORIAL_EVOLVED:
            return MainTutorialEvolveFinish(tutorialStep);
        case TutorialDef::TUTORIAL_CONVERSATION_2:
            return MainTutorialConversation2(tutorialStep);
        case TutorialDef::TUTORIAL_DECK_UPDATE:
            return MainTutorialDeckUpdate(tutorialStep);
        case TutorialDef::TUTORIAL_DECK_UPDATED:
            return MainTutorialDeckUpdateFinish(tutorialStep);
        case TutorialDef::TUTORIAL_GACHA:
            return MainTutorialGacha(tutorialStep);
        case TutorialDef::TUTORIAL_CONVERSATION_3:
            return MainTutorialConversation3(tutorialStep);
        case TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL:
            return MainTutorialAddAssetDlStart(tutorialStep);
    }
}

// The local flag is set whatever the step is, and setting it twice does no harm. RestartTutorial
// calls this directly with Step0, past the check in CheckStartTutorialMain, so the noted step
// stays StepNone and Step0 can still be asked for.
void TutorialManager::MainTutorialAssetDlStart(int32_t tutorialStep) {
    TutorialStart();
    if (tutorialStep == Step0) ChangeScene("AssetBundle.TutorialStart");
    if (tutorialStep == Step1) ChangeScene("Connection");
}

// The clouds over the world open, and the mascot tells what the matter is.
void TutorialManager::MainTutorialConversation1(int32_t tutorialStep) {
    if (tutorialStep == Step0) {
        // Step0 sets what follows the effect, and Step1 starts the animation. On closing, the
        // effect's object is destroyed first, then comes talk 1, and the talk's callback enters
        // the first battle. `false` means that the map isn't fetched beforehand.
        Effect::View::Create()->onCloseEvent = [this] {
            Engine::SceneObject::Destroy(Effect::View::GetInstance()->gameObject);
            Talk(1, [this] { BattleStart(TutorialDef::QUEST_ID_BATTLE_1, false); });
        };
    }
    if (tutorialStep == Step1) Effect::View::Create()->StartAnimation();
}

// The lesson comes first, then one button after the other. LeaveOnly takes the former guide away
// itself, so no step has to clean up after the one before.
void TutorialManager::MainTutorialEvolve(int32_t tutorialStep) {
    if (tutorialStep == Step0) OpenLesson(TutorialDef::TUTORIAL_EVOLVE, 0);
    if (tutorialStep == Step1) PleaseTap::LeaveOnly("btnNext");
    if (tutorialStep == Step2) PleaseTap::LeaveOnly("btnEvolve");
}

void TutorialManager::MainTutorialEvolveFinish(int32_t tutorialStep) {
    if (tutorialStep == Step0) ChangeScene("Connection");
    // Opens the entry screen for the second battle; Step2 then leaves the player its entry button.
    if (tutorialStep == Step1) GoToSortie(TutorialDef::QUEST_ID_BATTLE_2);
    if (tutorialStep == Step2) PleaseTap::LeaveOnly("entrySingle/btnEntry");
}

void TutorialManager::MainTutorialConversation2(int32_t tutorialStep) {
    if (tutorialStep == Step0) ChangeScene("Connection");
    if (tutorialStep != Step1) return;
    // The step is reported from the talk's callback, not when the talk opens. A player who quits
    // halfway therefore still has this step on the server and will be shown the talk again.
    Talk(2,
         [this] { RequestTutorialClear(TutorialDef::TUTORIAL_CONVERSATION_2, [this] { ChangeScene("Connection"); }); });
}

// Step3 has no case: asked for, it counts as started but shows nothing. Step0 and Step8 both open
// the entry of the third battle, before and after the visit to the deck editor.
void TutorialManager::MainTutorialDeckUpdate(int32_t tutorialStep) {
    switch (tutorialStep) {
        case Step0:
            return GoToBattle3();
        case Step1:
            return OpenLesson(TutorialDef::TUTORIAL_DECK_UPDATE, 0);
        case Step2:
            return PleaseTap::LeaveOnly("btnDeckEditor");
        case Step4:
            return OpenLesson(TutorialDef::TUTORIAL_DECK_UPDATE, 1);
        // For Step5 and Step6 the deck editor's view is asked for the icon, where the other steps
        // name a button by a fixed path.
        case Step5:
            return PleaseTap::LeaveOnly(Common::DeckEdit::View::Open()->DeckIcon(1));
        case Step6:
            return PleaseTap::LeaveOnly(Common::DeckEdit::View::Open()->FreeIcon());
        case Step7:
            return PleaseTap::LeaveOnly("btnUpdate");
        case Step8:
            return GoToBattle3();
    }
}

// The deck is already updated on the server here, so the lesson is left out: the entry of the
// third battle opens and its button is pointed at.
void TutorialManager::MainTutorialDeckUpdateFinish(int32_t tutorialStep) {
    if (tutorialStep == Step0) GoToBattle3();
    if (tutorialStep == Step1) PleaseTap::LeaveOnly("entrySingle/btnEntry");
}

void TutorialManager::MainTutorialGacha(int32_t tutorialStep) {
    if (tutorialStep == Step0) ChangeScene("GachaList");
    if (tutorialStep == Step1) {
        // The guide is laid when the lesson closes, so the two don't compete for the player's eye.
        // It needs no step number of its own, and the number that the dialog hands over isn't
        // used.
        OpenLesson(TutorialDef::TUTORIAL_GACHA, 0, [](int32_t) { PleaseTap::LeaveOnly("lottery0"); });
    }
    if (tutorialStep == Step2) PleaseTap::LeaveOnly("btnGachaSp");
    if (tutorialStep == Step3) PleaseTap::LeaveOnly("btnExecute");
}

void TutorialManager::MainTutorialConversation3(int32_t tutorialStep) {
    // Step0 does nothing here, unlike in the second conversation, which uses it to go to the hub.
    if (tutorialStep != Step1) return;
    Talk(3, [this] {
        RequestTutorialClear(TutorialDef::TUTORIAL_CONVERSATION_3, [this] { ChangeScene("AssetBundle.TutorialEnd"); });
    });
}

void TutorialManager::MainTutorialAddAssetDlStart(int32_t tutorialStep) {
    if (tutorialStep != Step0) return;
    // Progress and map status are reset before the request goes out, so they stay reset even if
    // the server refuses.
    Common::QuestProgress::deleteProgress();
    Context::data().SaveMapStatus = Util::IDataRepository::MAP_STATUS::TOP;
    // The local record ends only once the server has accepted. With an error code above 0,
    // RequestTutorialClear calls RestartTutorial instead; the step is still
    // TUTORIAL_ADDITIONAL_ASSET_DL, so the player returns to "AssetBundle.TutorialEnd" and this
    // step can run again.
    RequestTutorialClear(TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL, [this] {
        ZLKIT::Attribution::Manager::RegisterEvent_TutorialComplete();
        TutorialEnd();
        ChangeScene("Connection");
    });
}

// Lays the quest, the party and the battle data ready, then adds the entry screen on top of the
// present one instead of changing the scene.
void TutorialManager::GoToSortie(int32_t questId) {
    Util::IDataRepository& store = Context::data();
    const auto select = std::make_shared<Common::QuestSelect>();
    select->SetQuestData(store.GetQuestData(questId));
    store.SetSelectedDeckNo(kParty);
    // Built from what `select` holds, so SetQuestData has to come first.
    store.selectedBattleData = std::make_shared<Common::BattleData>(select->GetQuestData());
    SceneManager::AddScene("Map.Quest.Entry", std::make_shared<Map::Quest::Entry::Argument>(select));
}

void TutorialManager::ContinueFromHub(const Callback& toWorld) {
    TutorialManager& manager = GetInstance();
    const int32_t step = manager.MainStep();
    // Calls itself again after the answer, which has by then moved MainStep on. If "GachaList" is
    // missing, TUTORIAL_GACHA is reported, next_step is stored, and the new step is judged in the
    // same way. `toWorld` is captured by copy because the caller's reference may be gone when the
    // answer comes.
    if (IsImpossible(step)) return manager.RequestTutorialClear(step, [toWorld] { ContinueFromHub(toWorld); });
    // These steps lead away from the hub. For the others, a finished tutorial included, `toWorld`
    // is called without a test, so it must hold a function.
    switch (step) {
        case TutorialDef::TUTORIAL_MAIN_ASSET_DL:
        case TutorialDef::TUTORIAL_BATTLE_1_STARTED:
        case TutorialDef::TUTORIAL_EVOLVE:
        case TutorialDef::TUTORIAL_BATTLE_2_STARTED:
        case TutorialDef::TUTORIAL_BATTLE_3_STARTED:
        case TutorialDef::TUTORIAL_GACHA:
        case TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL:
            return RestartTutorial();
        default:
            return toWorld();
    }
}

void TutorialManager::RestartTutorial() {
    TutorialManager& manager = GetInstance();
    // Lets the steps of the current definition be shown again: CheckStartTutorialMain refuses
    // steps up to the noted one, and Step0 (0) isn't up to StepNone (-1).
    manager.save_main_step = StepNone;
    const int32_t step = manager.MainStep();
    if (IsImpossible(step)) return manager.ChangeScene("Connection");
    switch (step) {
        case TutorialDef::TUTORIAL_COMPLETE:
            // Changes no scene; it just brings the client's own record into line with the server.
            return manager.TutorialEnd();
        case TutorialDef::TUTORIAL_MAIN_ASSET_DL:
            return manager.MainTutorialAssetDlStart(Step0);
        case TutorialDef::TUTORIAL_BATTLE_1_STARTED:
            // `true` makes BattleStart fetch the map first, since after a login the quest data may
            // not be there yet.
            return manager.BattleStart(TutorialDef::QUEST_ID_BATTLE_1, true);
        case TutorialDef::TUTORIAL_EVOLVE:
            return RestartEvolve();
        case TutorialDef::TUTORIAL_BATTLE_2_STARTED:
            return manager.BattleStart(TutorialDef::QUEST_ID_BATTLE_2, true);
        case TutorialDef::TUTORIAL_BATTLE_3_STARTED:
            return manager.BattleStart(TutorialDef::QUEST_ID_BATTLE_3, true);
        case TutorialDef::TUTORIAL_GACHA:
            return manager.ChangeScene("GachaList");
        case TutorialDef::TUTORIAL_CONVERSATION_3:
            Common::QuestProgress::SetPrefsCloudOpen(true);
            return manager.ChangeScene("Connection");
        case TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL:
            return manager.ChangeScene("AssetBundle.TutorialEnd");
        default:
            return manager.ChangeScene("Connection");
    }
}

}  // namespace Ivra::Scenes::Tutorial
