#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "api/tutorial/TutorialDef.h"
#include "engine/base/Value.h"
#include "engine/object/Component.h"
#include "scenes/tutorial/MaskView.h"

namespace Ivra::Scenes::Tutorial {

// The one place that knows how far the player has come through the tutorials, and that starts each piece of them.
//
// The main tutorial (TutorialDef) leads new players once from the first download to their first own steps in the world.
// The server counts its steps; the client only shows what is due. In-game tutorials (IngameTutorialDef) explain single
// features when the player meets them; the server keeps the list of those that he hasn't seen.
//
// Screens ask at fixed points of their own flow. "True" means that a tutorial has taken over: the screen waits, or goes
// on when its callback comes.
//
//   if (TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_GUILD, goOn)) return;
//   goOn();
class TutorialManager : public Engine::Component {
public:
    enum TutorialStep : int32_t { StepNone = -1, Step0, Step1, Step2, Step3, Step4, Step5, Step6, Step7, Step8 };
    using Step = TutorialStep;
    using Definition = int32_t;
    using Callback = std::function<void()>;

    static TutorialManager& GetInstance();

    // The main tutorial.

    static bool IsTutorialMainComplete() { return GetInstance().CheckTutorial(TutorialDef::TUTORIAL_COMPLETE); }
    // Shows this step when it is the player's turn for it. Within one definition steps only go forward; StepNone asks
    // whether the player is there at all, as often as one likes.
    static bool CheckStartTutorialMain(int32_t tutorial_def, int32_t tutorialStep, const Callback& callback = {},
                                       const Callback& onStart = {});
    // Goes on where the player's tutorial stands, after a login or when a step has led nowhere.
    static void RestartTutorial();
    // For the hub: goes on in another screen if the tutorial does, or else calls back. A step that needs a screen which
    // this client doesn't have is reported as done.
    static void ContinueFromHub(const Callback& toWorld);

    // In-game tutorials. They wait until the main tutorial is over.

    static bool CheckInGameTutorial(int32_t id);
    // False when the lesson isn't due. Otherwise `callback` follows it, except for lessons that their screen shows by
    // itself.
    static bool CheckStartTutorial(int32_t tutorial_id, const Callback& callback = {}, const Callback& onStart = {});
    // The same for lessons of several steps.
    static bool CheckStartIngameTutorial(int32_t tutorial_id, int32_t step_id, const Callback& callback = {},
                                         const Callback& onStart = {});
    // The lesson that belongs to a quest; 0 for none that is due.
    static int32_t TutorialCheck(int32_t questId);

    // The client's own record of the first screens, which lies in the settings; see SceneStates.cpp.

    // The main tutorial goes on.
    static bool IsTutorial();
    static bool IsFreePlay();
    static int32_t GetCurrentSCENE();
    // What a tap on a quest does to the record.
    static void doTutorial();
    static void doRecommend_Dpart();
    // Darkens the screen but for a spot, at which a finger points. There is one at a time.
    static void CreateMask(const Engine::Vector3& center_pos, MaskView::Size size,
                           MaskView::FingerDerection fingerDirection);
    static void DestroyMask();

    void ChangeScene(const std::string& scene, Engine::Value arg = {});
    // Enters a scripted battle. With `isRestart`, the player's data are fetched first.
    void BattleStart(int32_t quest_id, bool isRestart);
    // Reports a step of the main tutorial as done.
    void RequestTutorialClear(int32_t tutorial_id, const Callback& callback);
    // Reports an in-game tutorial as seen.
    void RequestTutorialList(int32_t tutorialId, const Callback& callback = {});

private:
    // How far the server says that the player is; TUTORIAL_INIT before it has said so.
    int32_t MainStep() const;
    bool CheckTutorial(int32_t id) const { return MainStep() == id; }
    static void RequestBattleEntry(int32_t quest_id);
    static constexpr int32_t kParty = 1;  // the only one that a new player has; he goes with it whatever he has chosen

    // The main tutorial; see MainTutorial.cpp.
    static bool IsImpossible(int32_t tutorial_def);
    void StartStep(int32_t tutorial_def, int32_t tutorialStep);
    static void TutorialStart();
    static void TutorialEnd();
    void MainTutorialAssetDlStart(int32_t tutorialStep);
    void MainTutorialConversation1(int32_t tutorialStep);
    void MainTutorialEvolve(int32_t tutorialStep);
    void MainTutorialEvolveFinish(int32_t tutorialStep);
    void MainTutorialConversation2(int32_t tutorialStep);
    void MainTutorialDeckUpdate(int32_t tutorialStep);
    void MainTutorialDeckUpdateFinish(int32_t tutorialStep);
    void MainTutorialGacha(int32_t tutorialStep);
    void MainTutorialConversation3(int32_t tutorialStep);
    void MainTutorialAddAssetDlStart(int32_t tutorialStep);
    void GoToSortie(int32_t questId);
    void GoToBattle3() { GoToSortie(TutorialDef::QUEST_ID_BATTLE_3); }

    // In-game tutorials; see IngameTutorials.cpp.
    bool IngameTutorialMultiNameInput();
    bool TutorialGachaSub();
    bool TutorialAreaClear(const Callback& callback);
    bool IngameTutorialPanelMission(const Callback& callback);
    bool TutorialNewMapClear(int32_t id, const Callback& callback);
    bool TutorialMapClear(int32_t id, int32_t step_id);
    bool TutorialRecommenedDeckStep(int32_t stepId);

    int32_t save_main_id = StepNone;  // the definition and the step that were started last
    int32_t save_main_step = StepNone;
    std::map<int32_t, int32_t> saveIngameStepDict;  // the last step of each lesson with an order of its own

    static inline Engine::Ref<TutorialManager> instance;
    static inline Engine::Ref<MaskView> mask;
};

}  // namespace Ivra::Scenes::Tutorial
