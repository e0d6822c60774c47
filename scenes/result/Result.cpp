/*
 * Runs what follows a battle as a chain of states. Each state's Init step either sets the next
 * state at once, when its screen has nothing to tell, or opens an overlay whose closing callback
 * moves the chain on. A win goes through the server request first, and its answer is kept in
 * response for the later steps; a defeat goes straight to the retry offer or the lottery lesson.
 * The skip button sets a flag in the model that later steps consult, and may close the open
 * overlay. Term cleans up and changes to nextScene_.
 */
#include "scenes/result/Result.h"

#include "api/battle/BattleResult.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "data/util/SceneReserver.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/Connect.h"
#include "scenes/result/amulet/Argument.h"
#include "scenes/result/retry/Scene.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Result {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Keys = Setting::PrefsManager::BattleResume;
using Util::Context;

View* View::Create(const std::string& group) {
    View* view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Result/ResultView", nullptr, group);
    view->skipButton->onClick = [view] { view->OnClickSkipButton(); };
    view->skipOnText->SetText(TextTable::GetText("result_skip_on"));
    view->skipOffText->SetText(TextTable::GetText("result_skip"));
    view->SetSkipButtonOnOff(false);
    return view;
}

void View::SetSkipButtonOnOff(bool isSkipOn) {
    skipOnObj->SetActive(isSkipOn);
    skipOffObj->SetActive(!isSkipOn);
}

// Without a handler the button keeps its look, so it can't show "on" while the model knows nothing
// of it. It never goes back to "off"; a further click closes the next screen that may be closed.
void View::OnClickSkipButton() {
    if (!onClickSkipButton) return;
    SetSkipButtonOnOff(true);
    onClickSkipButton();
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (view_) return;
    const auto& store = Context::data();
    // This path leaves without a view, so Term_Init must not touch view_.
    if (!store.selectedBattleData || !store.resultBattleData) return mode_->set(State::Term);
    view_ = View::Create("Result");
    view_->SetActiveSkipButton(model_->CanResultSkip());
    view_->onClickSkipButton = [this] { OnClickSkipButton(); };
    mode_->set(State::Request);
}

void Control::GoOn(State next) {
    if (!SceneManager::NextScene()) mode_->set(next);
}

void Control::OnClickSkipButton() {
    model_->IsResultSkipOn = true;
    // A new card has a button like this one, which lies below it.
    const auto& top = SceneManager::CurrentScene();
    // A screen opened with canBeClosed false, such as one with a rank-up, stays open after the
    // click. The flag set above then only shortens what comes after it.
    if (canCloseState || (top && top->sceneId.name == "Common.CardGet")) CloseCurrentScene();
}

void Control::CloseCurrentScene() {
    // The cast gives null when there is no current scene and when it isn't a dialog; nothing is
    // closed then.
    if (const auto dialog = std::dynamic_pointer_cast<Common::Dialog::Scene>(SceneManager::CurrentScene())) {
        dialog->CloseScene();
    }
}

bool Control::StartsLotteryLesson() {
    using Tutorial::TutorialManager;
    // The scene is looked up first, so that the tutorial isn't asked to start a lesson that this
    // client can't show.
    return Util::SceneManagerExtension::Exists("GachaList") &&
           TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_GACHA, TutorialManager::Step0);
}

void Control::Request_Init() {
    Context::data().UserWordListResponse = nullptr;
    // The server has heard of a defeat when the battle was given up; only the next try is left to offer.
    if (!model_->isWin_) {
        // When the lesson starts, no further state is set and the sequence ends here.
        if (!StartsLotteryLesson()) mode_->set(State::Retry);
        return;
    }
    // The Ref turns empty when the control is destroyed before the answer arrives, and the answer
    // is then dropped. A refusal brings no callback, so the state stays at Request while Connect
    // leads the player away.
    Connect::RequestBattleResult([self = Engine::Ref<Control>(this)](const auto& answer) {
        if (self) self->CallbackRequestBattleResult(answer);
    });
}

void Control::CallbackRequestBattleResult(std::shared_ptr<Http::Battle::BattleResultResponse> answer) {
    // Has to be stored before the sequence moves on: Exp_Init and Reward_Init dereference response
    // without a test, and are reached only through here.
    response = std::move(answer);
    GoOn(State::NewWord);
}

// The argument is built from the closing callback followed by rest, so a new screen's Argument
// needs its constructor parameters in that order. For Exp this gives Argument(closed,
// user_level_rewards).
template <class Argument, class... Rest>
void Control::Open(const char* scene, State next, bool canBeClosed, Rest... rest) {
    if (!Util::SceneManagerExtension::Exists(scene)) return mode_->set(next);
    canCloseState = canBeClosed;
    std::function<void()> closed = [self = Engine::Ref<Control>(this), next] {
        if (!self) return;
        // Cleared before GoOn, because the next state may open a screen and set the flag anew;
        // clearing it afterwards could wipe that value.
        self->canCloseState = false;
        self->GoOn(next);
    };
    SceneManager::AddScene(scene, std::make_shared<Argument>(std::move(closed), std::move(rest)...));
}

void Control::NewWord_Init() {
    if (model_->IsSkipNewWord()) return mode_->set(State::Collect);
    Open<NewWord::Argument>("Result.NewWord", State::Collect, true);
}

void Control::Collect_Init() {
    if (model_->IsSkipCollect()) return mode_->set(State::BattlePass);
    Open<Collect::Argument>("Result.Collect", State::BattlePass, true);
}

void Control::BattlePass_Init() {
    if (model_->IsSkilpBattlePass()) return mode_->set(State::Mission);
    // The skip test above has made sure that resultInfos isn't empty, which both
    // CanCloseBattlePass and front() rely on.
    Open<BattlePass::Argument>("Result.BattlePass", State::Mission, model_->CanCloseBattlePass(),
                               Context::data().resultBattleData->resultInfos.front());
}

void Control::Mission_Init() {
    if (!model_->HasNewMission()) return mode_->set(State::Exp);
    Open<Mission::Argument>("Result.Mission", State::Exp, true);
}

void Control::Exp_Init() {
    if (model_->IsSkipExp()) return mode_->set(State::Reward);
    Open<Exp::Argument>("Result.Exp", State::Reward, model_->CanCloseExp(), response->user_level_rewards);
}

void Control::Reward_Init() {
    if (model_->IsSkipReward(response->add_cards, response->items)) return mode_->set(State::Amulet);
    Open<Reward::Argument>("Result.Reward", State::Amulet, model_->CanCloseReward(response->add_cards, response->items),
                           response);
}

void Control::Amulet_Init() {
    // The steps from here on don't consult the skip flag, so the button goes.
    view_->SetActiveSkipButton(false);
    // A waiting amulet choice comes before everything else: the scene is left for it at once, and
    // neither Evolve nor Retry runs here.
    if (const auto choice = Amulet::Argument::OfStored();
        choice && Util::SceneManagerExtension::Exists("Result.Amulet")) {
        nextScene_ = "Result.Amulet";
        nextArg = choice;
        return mode_->set(State::Term);
    }
    // A value of 0 goes on to Evolve; 1 or more leaves for the default nextScene_ with the map set
    // to TOP.
    if (Context::data().SaveUserRank_Open < 1) return mode_->set(State::Evolve);
    Context::data().SaveMapStatus = Util::IDataRepository::MAP_STATUS::TOP;
    mode_->set(State::Term);
}

void Control::Evolve_Init() {
    const size_t count = Model::Evolvable(Context::data()).size();
    // One card ready opens "Result.BringUp", two or more open the list. For none the name is
    // chosen too, but the test of count below keeps it from being used.
    const char* const scene = count == 1 ? "Result.BringUp" : "Result.BringUp.List";
    if (count == 0 || !Util::SceneManagerExtension::Exists(scene)) {
        if (!StartsLotteryLesson()) mode_->set(State::Retry);
        return;
    }
    SceneManager::AddScene(scene,
                           std::make_shared<BringUp::Argument>([self = Engine::Ref<Control>(this)](bool select_evolve) {
                               if (self) self->CallbackResultEvolve(select_evolve);
                           }));
}

// Choosing to evolve changes the destination and leaves without a retry offer; otherwise
// nextScene_ stays as it was.
void Control::CallbackResultEvolve(bool select_evolve) {
    if (select_evolve) nextScene_ = "BringUp";
    GoOn(select_evolve ? State::Term : State::Retry);
}

void Control::Retry_Init() {
    const Common::BattleData& battle = *Context::data().selectedBattleData;
    // The extra quest counts only after a win, so after a defeat it doesn't stand in the way of a
    // retry.
    const bool isIntruderNext = battle.extraEncountQuestId > 0 && model_->isWin_;
    view_->SetActiveSkipButton(false);
    if (battle.IsStoryOnly() || isIntruderNext || !model_->CheckRetryEnabled()) return mode_->set(State::Term);
    Retry::Offer(*this, [this] { mode_->set(State::Term); });
}

void Control::Term_Init() {
    // The stored amulet data must outlive this scene when "Result.Amulet" comes next, since that
    // scene deletes it itself. For other destinations the battle's leftovers go here.
    if (nextScene_ != "Result.Amulet") {
        Engine::Settings::Delete(Keys::RESULT_AMULET_DATA);
        Util::IvraCommon::DeleteBattlePrefs();
    }
    IVKT::Scene::SceneBase::ChangeSceneTransition(nextScene_, nextArg, nullptr, {}, true);
    mode_->set(State::None);
}

// Must run before the states do, as they read the outcome and the store through the model.
void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    model_->isWin_ = argument->isWin_;
    model_->repository_ = &Context::data();
}

}  // namespace Ivra::Scenes::Result

// The template path is the one that View::Create asks for; change both together.
REGISTER_COMPONENT(Ivra::Scenes::Result::View)
VIEW_TEMPLATE("Prefabs/Result/ResultView", Ivra::Scenes::Result::View)
REGISTER_SCENE(Ivra::Scenes::Result)
