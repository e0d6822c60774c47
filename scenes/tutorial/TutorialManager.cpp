/*
 * Gates the steps of the main tutorial, reports them to the server and leads into its battles. The
 * step in the user's data decides what may start, and an accepted report moves it on. Scene
 * changes pass through ChangeScene. A battle passes from BattleStart through the download of its
 * assets to RequestBattleEntry, which opens it or returns to the hub.
 */
#include "scenes/tutorial/TutorialManager.h"

#include "api/tutorial/Tutorial.h"
#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/requests/BattleAssets.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/hub/WorldRequests.h"

namespace Ivra::Scenes::Tutorial {

using Util::Context;
using Util::IDataRepository;

TutorialManager& TutorialManager::GetInstance() {
    if (!instance) instance = Engine::SceneObject::Create("TutorialManager")->AddComponent<TutorialManager>();
    return *instance;
}

int32_t TutorialManager::MainStep() const {
    const auto& user = Context::data().user;
    // User or tutorial data may not have arrived yet, so both are tested before the step is read.
    return user && user->tutorial ? user->tutorial->step : TutorialDef::TUTORIAL_INIT;
}

bool TutorialManager::CheckStartTutorialMain(int32_t tutorial_def, int32_t tutorialStep, const Callback& callback,
                                             const Callback& onStart) {
    TutorialManager& manager = GetInstance();
    if (!manager.CheckTutorial(tutorial_def)) return false;
    // After Step2 of a definition, Step1 and Step2 are refused and Step3 passes. A different
    // definition starts afresh.
    const bool isBehind = tutorial_def == manager.save_main_id && tutorialStep <= manager.save_main_step;
    if (tutorialStep >= 0 && isBehind) return false;
    // Noted before the step runs, so a screen that asks for the same step meanwhile is refused.
    manager.save_main_id = tutorial_def;
    manager.save_main_step = tutorialStep;
    if (onStart) onStart();
    manager.StartStep(tutorial_def, tutorialStep);
    if (callback) callback();
    return true;
}

void TutorialManager::ChangeScene(const std::string& scene, Engine::Value arg) {
    Common::CommonServices::current.closeMenus();
    // The change waits one frame, so the name and the argument are captured by copy.
    StartRoutine(Context::DelayFrame(
        1, [scene, arg] { IVKT::Scene::SceneBase::ChangeSceneTransition(scene, arg, nullptr, {}, true); }));
}

void TutorialManager::RequestTutorialClear(int32_t tutorial_id, const Callback& callback) {
    const auto answered = [callback](const auto& answer, int32_t code, const std::string&) {
        if (answer) {
            // Stored before the callback, because callbacks such as ContinueFromHub read the new
            // step. Without an answer and with a code of 0 or less, neither the callback nor a
            // restart follows.
            if (const auto& user = Context::data().user; user && user->tutorial)
                user->tutorial->step = answer->next_step;
            if (callback) callback();
        } else if (code > 0) {
            RestartTutorial();
        }
    };
    IVKT::Common::Connect::Request(Http::Tutorial::TutorialClearRequest::Create(tutorial_id), answered, true);
}

void TutorialManager::RequestTutorialList(int32_t tutorialId, const Callback& callback) {
    const auto answered = [callback](const auto& answer, int32_t, const std::string&) {
        const auto& user = Context::data().user;
        if (answer && answer->tutorial && user) user->tutorial = answer->tutorial;
        // Called after a failure too, so the player isn't held up by a lost report; the old list
        // then remains.
        if (callback) callback();
    };
    IVKT::Common::Connect::Request(Http::Tutorial::TutorialGetListRequest::Create(tutorialId), answered, true);
}

void TutorialManager::BattleStart(int32_t quest_id, bool isRestart) {
    Common::CommonServices::current.closeMenus();
    // The quest, party and battle data are in the store before the download begins, and entry is
    // requested from its callback. On a restart all this waits for the map, and a failed fetch
    // leads to the hub.
    const auto enter = [quest_id] {
        IDataRepository& store = Context::data();
        const auto quest = store.GetQuestData(quest_id);
        store.SetSelectedDeckNo(kParty);
        store.selectedBattleData = std::make_shared<Common::BattleData>(quest);
        Util::SceneResourceContainer::DownloadNotExistAsset(Common::BattleAssets(*quest),
                                                            [quest_id] { RequestBattleEntry(quest_id); });
    };
    if (!isRestart) return enter();
    Connection::WorldRequests::RequestMap(
        0, 0, [enter](bool isThere) { isThere ? enter() : GetInstance().ChangeScene("Connection"); });
}

void TutorialManager::RequestBattleEntry(int32_t quest_id) {
    // The player knows why it was refused. From the hub, the tutorial tries again.
    Common::Connect::RequestBattleEntry({.quest_id = quest_id, .deck_no = kParty},
                                        [](const auto& answer, int32_t code, const auto&) {
                                            // With neither an answer nor a positive code, the
                                            // player stays where he is.
                                            if (answer) {
                                                GetInstance().ChangeScene("Battle");
                                            } else if (code > 0) {
                                                GetInstance().ChangeScene("Connection");
                                            }
                                        });
}

}  // namespace Ivra::Scenes::Tutorial
