#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/flow/GameManager.h"
#include "engine/reflect/States.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "multiplay/session/RemoteCall.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Util {
class IDataRepository;
}
namespace Ivra::Http::Card {
struct CardBase;
}
namespace Ivra::Http::Story {
struct Scenario;
}
namespace Ivra::Scenes::Common {
class BattleData;
class BgSetData;
class EquipData;
struct ResultData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

namespace Model {
class WaveScenarioFacade;
}
class AfkWarningPopup;
class CardView;
class ContinueThinkingPopup;
class GameMultiplay;
class Player;
class Scene;
class SkillWindowView;
class View;
class Word;
struct SyncMessage;
struct SelectedCardReplicationInfo;

// Steps a battle through its states: its start, waves, turns with their phases, its end. What the fighters are and do
// belongs to the managers (see GameManager); this class says what comes when, and waits for all that plays meanwhile.
//
// Every state works in numbered steps (phaseStep_): entering it begins step 0, its _Proc starts the routine of the
// current step, and the routine names the next one; `end` leaves the state, whose _Term chooses what follows. Routines
// go through a Phase, see there.
//
// One class in several files: Control.cpp holds the scene's life and the choice of states; the other files are named
// after what they play (ControlInput.cpp, ControlAttack.cpp ...).
class Control : public IVKT::Scene::ControlBase, public IVKT::Reflector::Receiver {
    REMOTE_METHODS(Ivra::Scenes::Battle::Control, RpcDisplayStamp, RpcDisplayStampChangeTarget, RpcContinue,
                   RpcSyncActivateEquipAbility, AddLeaveEventKick)
public:
    static constexpr const char* ClassName = "Ivra.Scenes.Battle.Control";

    // The numbers are stored in the snapshots of interrupted battles.
    STATES(State, None, BattleStart, BattleRestart, WaveStart, TurnStart, TurnStartQuiz, TurnStartLive, EnemyFirst,
           Player, PlayerMultiQuiz, PlayerLive, CheckWord, CheckWordQuiz, PreAttack, PlayerAttack, PlayerAttackQuiz,
           PlayerAttackLive, EnemyAttack, GimmickInvoke, TurnEnd, TurnEndQuiz, TurnEndLive, WaveEnd, BattleEnd, Term)
    enum phaseStep : int32_t { start = 0, wait = -1, end = 1000 };
    enum class IsContinue : int32_t { None, Yes, No };

    using Attackers = std::vector<std::shared_ptr<AttackParam>>;
    using Results = std::vector<std::shared_ptr<WordCheckResult>>;
    // How often each word was formed in this battle, by its id.
    using UsedWords = std::map<int32_t, int32_t>;
    using UserInfo = RoomRelay::WebSocket::Define::UserInfo;

    static constexpr const char* DefaultBossBgmName = "bgm_battle_boss001";

    static inline int32_t ActivePlayerIdx = 0;  // whose turn it is
    static inline int32_t ActiveCount = 0;      // cards placed in this turn
    static inline int32_t waveQuizIndex = 0;    // questions asked in the wave, and in the battle
    static inline int32_t quizIndex = 0;
    static inline bool isGhost = false;       // this device may only suggest placements now
    static inline double SilentSeconds = 90;  // how long a live battle lasts that has no music

    Control();
    ~Control() override;

    std::shared_ptr<Scene> scene_;
    Engine::Ref<View> view_;
    UsedWords usedWordIdList;

    State CurrentState() const { return static_cast<State>(mode_->get()); }
    // The state that stands for a general one in the battle that is fought: quiz and live battles have their own.
    static State GetState(State state);

    // The scene's life.
    void OnInit();
    void OnStart();
    void StartControl();
    void StopControl() {}
    void OnEnd() {}
    void OnOverrideDestroyScene();
    void OnBackKey();

    // Input from the hand, the other members' devices and the turn timer.
    void OnSetCard(int32_t index);
    void OnSetCardMultiplay(const SelectedCardReplicationInfo& info);
    void OnTimeOver();
    // Turns until a player whom this device moves is active.
    static int32_t calcWaitTurn(int32_t activeIndex);
    void OnClickEquipActivateButton();
    void OnClickMenu();
    void OnClickHandsWindow();
    void OnClickStampWindow();
    void SetFooterButtonsEvent(bool soloPlay);
    void CloseAllWindows();
    void CloseMenuWindowIfOpened();

    // Calls from the other members of the room, by name.
    void RpcDisplayStamp(int32_t id, int32_t hostplayerId, bool isGreeting, bool isThanks);
    void RpcDisplayStampChangeTarget(int32_t hostplayerId);
    void RpcContinue(bool isHostContinue);
    void RpcSyncActivateEquipAbility();
    void AddLeaveEventKick(const UserInfo& userInfo);

    // What happens to the room. These come at any time and leave the rest for CheckDisconnectAction, which the states
    // call where the battle can bear it.
    void AddChangeMasterEvent();
    void AddLeaveEvent(const UserInfo& userInfo);
    void AddDisconnectEvent();
    // This member leaves the room; the battle goes on alone.
    void LeaveRoom();
    // The party has been made: others can be told of it.
    static bool HasParty();
    // There is nobody to wait for.
    static bool IsRoomGone();
    // The music of a live battle has ended for all who are still there.
    static bool IsEndBgmPlayers();

    // Defeat, and what may follow it.
    void OnPlayerDead();
    void RequestRetire(bool isGuestRetire);
    void RestartGame();

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    // What a routine holds of the state that started it. Taking it makes the state wait; the steps it names later count
    // only as long as that state lasts. A routine may outlive its state (the party falls while somebody still strikes,
    // the defeated are still leaving) and must not steer the next one.
    class Phase {
    public:
        explicit Phase(Control& control) : control_(&control), entry_(control.stateEntry_) {
            control.phaseStep_ = wait;
        }
        bool IsCurrent() const { return control_ && control_->stateEntry_ == entry_; }
        void Go(int32_t step) const {
            if (IsCurrent()) control_->phaseStep_ = step;
        }
        // Leaves the state at once.
        void EndState() const {
            if (IsCurrent()) control_->EndState();
        }

    private:
        Engine::Ref<Control> control_;
        uint32_t entry_;
    };

    // Each _Init calls this first.
    void BeginState(int32_t step = start) {
        ++stateEntry_;
        phaseStep_ = step;
    }
    void EndState() {
        ++stateEntry_;
        mode_->term();
    }
    // Keeps the battle as it is now, so that it can be taken up again from here.
    void SaveSnapshot(State state);
    static void FlushSnapshot();
    // Records what follows: as it is written, or as this kind of battle has it. Quiz and live battles count on which of
    // the two each state uses.
    void SetModeDirect(State state) { mode_->set(state); }
    void SetMode(State state) { mode_->set(GetState(state)); }
    static State GetStateQuiz(State state);
    static State GetStateLive(State state);

    // The battle's start.
    void BattleStart_Init();
    void BattleStart_Proc();
    void BattleStart_Term();
    Engine::Routine ProcBattleStageLoad();
    Engine::Routine LoadField();
    void InitializeScenarioSystem();
    Engine::Routine InitializeScenarioSystemAsync();
    void UnLoadScenarioSystem();
    void ProcBattleStartSetting();
    bool IsDisplayEquipButton() const;
    Engine::Routine ProcBattleStartSync();
    void ProcBattleStartAssistSetting();
    Engine::Routine PlayScenario(std::shared_ptr<Http::Story::Scenario> scenario, std::function<void()> onFinished);
    Engine::Routine ProcBattleStart();

    // An interrupted battle goes on.
    void BattleRestart_Init();
    void BattleRestart_Proc();
    void BattleRestart_Term();
    Engine::Routine ProcBattleRestart();
    Engine::Routine ProcWaveResume();
    Engine::Routine ProcTurnResume();
    Engine::Routine ResumeStage();
    Engine::Routine ResumeEnemy();
    Engine::Routine LoadCharacter();
    Engine::Routine ResumeSetWords();
    void ResumeDungeon();
    void ResumeMission();
    void ResumeQuiz();
    void ResumeOpening();

    // Waves.
    void WaveStart_Init();
    void WaveStart_Proc();
    void WaveStart_Term();
    Engine::Routine ProcWaveStart();
    void WaveEnd_Init();
    void WaveEnd_Proc();
    void WaveEnd_Term();
    Engine::Routine ProcWaveEnd();
    bool IsWin() const;
    bool IsAsGoodAsWon() const;  // nothing is left but to count it as a victory

    // What is shown between the phases.
    Engine::Routine PlayBossProduct(std::shared_ptr<Common::BgSetData> bsd, std::string waveBgmName);
    static std::string GetBossBgmName(const Common::BgSetData* bsd);
    Engine::Routine CheckBattleMessage(int64_t waveId);
    Engine::Routine CheckTutorialPopup(int64_t waveId);
    Engine::Routine CheckPopup(int64_t waveId, bool isMessage);
    Engine::Routine PopupOpen(int32_t selectType, std::vector<int32_t> sawList);
    Engine::Routine CheckFieldDisplay();
    Engine::Routine CheckRaid(std::shared_ptr<Common::BattleData> battleData);

    // The turn's start and the enemies' first strike.
    void TurnStart_Init();
    void TurnStart_Proc();
    void TurnStart_Term();
    Engine::Routine ProcTurnStart();
    void PrepareEquipment();
    Engine::Routine ShowActiveHand();
    Engine::Routine BeginPlayersTurn();
    Engine::Routine TutorialTurnStart();
    void TurnStartQuiz_Init();
    void TurnStartQuiz_Proc();
    void TurnStartQuiz_Term();
    Engine::Routine ProcTurnStart_Quiz();
    void ShowWhoAnswers();
    void TurnStartLive_Init();
    void TurnStartLive_Proc();
    void TurnStartLive_Term();
    void EnemyFirst_Init();
    void EnemyFirst_Proc();
    void EnemyFirst_Term();
    static bool DoEnemiesStrikeFirst();  // someone is due in this turn
    Engine::Routine ProcEnemyFirst();

    // The player's input: one round for each card.
    void Player_Init();
    void Player_Proc();
    void Player_Term();
    Engine::Routine ProcReady();
    Engine::Routine ProcInput();
    Engine::Routine StartWaitInput(Engine::Ref<Battle::Player> player, int32_t orderIndex);
    Engine::Routine OpenOwnMultiplayTurn(Engine::Ref<Battle::Player> player);
    void ShowOthersTurn(const Battle::Player& player);
    void ShowQuizQuestion();
    Engine::Routine DrawNextCard(Engine::Ref<Battle::Player> player);
    Engine::Routine ProcFinish();
    Engine::Routine ProcWaitEffectEnd();
    void PlayerMultiQuiz_Init();
    void PlayerMultiQuiz_Proc();
    void PlayerMultiQuiz_Term();
    Engine::Routine ProcReady_Quiz();
    Engine::Routine ProcInput_Quiz();
    Engine::Routine StartWaitInputMultiQuiz();
    Engine::Routine ProcFinish_Quiz();
    void PlayerLive_Init();
    void PlayerLive_Proc();
    void PlayerLive_Term();
    bool IsInputOver();
    // A slot is free, and the turn's cards are not all placed.
    bool CanPlaceCard() const;
    int32_t OpenSlots() const;
    // Nothing was placed in this round.
    bool CheckSetCard() const;
    // The round is finished, or begins anew when the players were dealt out again before anything was placed.
    void LeaveInput(const Phase& phase);
    static bool IsPossiblePlacement(const SelectedCardReplicationInfo& info);
    void PauseTimer();
    void ResumeTimer();
    void WarnIfLeftAlone();
    void LeftAlonePenalty(int32_t leftAloneCount);
    void ResetLeftAloneCount() { _localPlayerLeftAloneCount = 0; }
    void OpenAfkPopup();
    // The others needn't wait for whoever doesn't move.
    void PutOut();
    void TutorialPlayer();
    void TutorialPlayerFingerDisp();
    // The routine of the present input round; the one before it, if it still runs, ends.
    void StartInputRoutine(Engine::Routine routine);
    // Asks for the next placement anew, after the players were dealt out again: what waits for one is stopped first.
    void RestartInput();
    // What another member does in his turn is done here in the same order; ends with his placement.
    Engine::Routine PlayOthersMoves();
    // The same in a quiz, where the others place their cards while this member places his.
    Engine::Routine PlayOthersAnswers();
    bool AreOthersMovesPlayed() const { return othersMoves_.empty() && !isOthersMovePlayed_; }
    static void PromiseAnEnd();

    // Equipment.
    // `target` is the enemy that the player aimed at when he used it.
    Engine::Routine ActivateEquipAbility(int32_t target);
    Engine::Routine PlayEquipAbility(std::shared_ptr<Common::EquipData> equip);
    void ChargeEnergy();

    // The music of a live battle.
    bool IsEndBgm();
    bool CheckEndBgm();
    Engine::Routine ProcLiveAssetLoad();

    // The words of the turn.
    void CheckWord_Init();
    void CheckWord_Proc();
    void CheckWord_Term();
    Engine::Routine ProcShowCombo();
    Engine::Routine StartShowCombo();
    bool TryChargeEnergyComboBonus();
    static void ClearThemeHits(const Results& results);
    // In a shared battle only the active player may still choose the target.
    void AnnounceTargetChange();
    void CountUsedWords(const Results& results);
    void RemoveMosaicGimmicks();
    void CheckWordQuiz_Init();
    void CheckWordQuiz_Proc();
    void CheckWordQuiz_Term();
    Engine::Routine ProcShowComboQuiz();
    bool IsWordBattle() const;
    std::string TypedAnswer() const;
    Engine::Routine DiscloseAnswers();
    Engine::Routine ShowCorrectEffect(bool isCorrect);

    // The party's attacks.
    void PreAttack_Init();
    void PreAttack_Proc();
    void PreAttack_Term();
    Engine::Routine ProcCheckIrregular();
    Engine::Routine ProcCheckGimmick();
    void PlayerAttack_Init();
    void PlayerAttack_Proc();
    void PlayerAttack_Term();
    void ProcPlayerAttackReady();
    // Both lists of attackers; bad states may change the element of a card's skills.
    void SortAttackerList(bool changesElements);
    Engine::Routine ProcPlayerAttack();
    Engine::Routine StartPlayerAttack();
    void ShowNormalAttack(int32_t slot);
    Engine::Routine WaitForFall(int32_t target);
    // The last step of all attack states: the defeated leave, then the state ends.
    void FinishPlayerAttack(bool restoresIcons);
    Engine::Routine StartPlayEffects();
    static bool CanPlayAttackEffect(const AttackParam& attacker, bool isMetamorphose);
    static bool IsHealAction(const AttackParam& attacker);
    std::shared_ptr<const Http::Card::CardBase> GetMetamorphoseCardBase(const AttackParam& attacker) const;
    static bool CanMetamorphose(const AttackParam& attacker);
    void ActivateMetamorphose(AttackParam& attacker, std::shared_ptr<const Http::Card::CardBase> cardBase);
    void PlayerAttackQuiz_Init();
    void PlayerAttackQuiz_Proc();
    void PlayerAttackQuiz_Term();
    Engine::Routine ProcPlayerAttack_Quiz();
    void PlayerAttackLive_Init();
    void PlayerAttackLive_Proc();
    void PlayerAttackLive_Term();

    // The enemies' turn and what they laid on the slots.
    void EnemyAttack_Init();
    void EnemyAttack_Proc();
    void EnemyAttack_Term();
    Engine::Routine ProcEnemyAttack();
    void GimmickInvoke_Init();
    void GimmickInvoke_Proc();
    void GimmickInvoke_Term();
    Engine::Routine ProcGimmickInvoke();

    // The turn's end.
    void TurnEnd_Init();
    void TurnEnd_Proc();
    void TurnEnd_Term();
    Engine::Routine ProcTurnEnd();
    Engine::Routine PlayerTurnEnd();
    Engine::Routine EndTurnOfBothSides(bool isQuiz);
    void EnemyTurnEnd();
    void TurnEndQuiz_Init();
    void TurnEndQuiz_Proc();
    void TurnEndQuiz_Term();
    Engine::Routine ProcTurnEnd_Quiz();
    Engine::Routine PlayerTurnEnd_Quiz();
    void TurnEndLive_Init();
    void TurnEndLive_Proc();
    void TurnEndLive_Term();
    Engine::Routine ProcTurnEnd_Live();
    void ClearAttackers();
    void AdvanceActivePlayer();
    void ReleaseUnusedAssets();
    void JudgeBossTurns();
    void InitWord();
    void DestroyWordBuffEffect();
    static void DestroyWordBuffEffect(Word* word);
    void PassingHandBuffAffect(bool isQuiz);
    void TokenCardTurnEnd();
    void FieldTurnEnd();
    void ClearAdditionalAbility();

    // The battle's end.
    void BattleEnd_Init();
    void BattleEnd_Proc();
    void BattleEnd_Term();
    Engine::Routine ProcBattleEnd();
    Engine::Routine ProcBattleEndWin();
    Engine::Routine ProcBattleEndLose();
    void BattleMissionClearCheck();
    void BattleEnd(std::shared_ptr<Common::BattleData> battleData);
    void LeaveFor(const std::string& sceneId, Engine::Value argument);
    std::vector<int64_t> ConnectedUserIds() const;
    // How the battle ended, for the screens after it; a victory is also kept on the device.
    Common::ResultData MakeResult() const;
    void StoreResult(const Common::ResultData& result);
    void GuestContinue(bool isHostContinue);
    void OnRetired();

    // What happened to the room and has to wait for a good moment.
    void CheckDisconnectAction();
    void QueueEarlyRoomEvents();
    void LeaveEvent(const UserInfo& userInfo);
    void DisconnectEvent();
    void ChangeMover();
    void DestroyTurnTimer();
    void GiveUpWithHost();
    void RetireAfter(const Engine::Ref<ContinueThinkingPopup>& popup);
    void AskToGoOnAlone();
    void GoOnAlone();
    void HideAllQuizAnswerStateBlockWord();

    // Where the members of a shared battle wait for each other. Alone, all of them end at once.
    Engine::Routine StartSync(GameManager::BattleSyncIndex point, std::function<SyncMessage()> describe,
                              float hostDelay = 0);
    Engine::Routine StartSyncFirst();
    Engine::Routine StartSyncPlayer();
    Engine::Routine StartSyncTurn();
    Engine::Routine StartSyncTurn_Quiz();
    Engine::Routine StartSyncCard(GameManager::BattleSyncIndex point);
    Engine::Routine StartSyncSelectCard();
    Engine::Routine StartSyncSelectCardMultiQuiz();
    Engine::Routine StartSyncCheckWord();
    Engine::Routine StartSyncPreEnemyAttack();
    Engine::Routine StartSyncEnemyAttack();
    Engine::Routine StartSyncWaitTurnEnd();
    Engine::Routine StartSyncWaitTurnEnd_Live();
    Engine::Routine StartSyncWaitBattleEnd();
    Engine::Routine WaitOnSetCardMultiplay(std::shared_ptr<SelectedCardReplicationInfo> info);
    Engine::Routine UpdateBattleRoomInfo();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Util::IDataRepository* repository = nullptr;
    bool isBoot_ = true;
    bool isSet_ = false;  // the views are there and wired
    int32_t phaseStep_ = start;
    uint32_t stateEntry_ = 0;        // counts the entries of states, see Phase
    State nextState_ = State::None;  // what follows BattleStart and BattleRestart
    int32_t RestartWave = 0;         // of the snapshot; 0 for a fresh battle

    int32_t waveIndex_ = 0;  // counted from 0

    Attackers setPlayerList;     // the cards placed in this turn, by their place in the hand
    Attackers attackPlayerList;  // the same in the order in which they attack
    Results checkResult;
    Results checkResultQuiz;

    int32_t turnPlaces_ = 4;  // slots that were free when the turn's input began
    // What he has done that was not done here yet: a placement, or, without one, the use of his equipment against the
    // target.
    struct OthersMove {
        std::shared_ptr<SelectedCardReplicationInfo> placement;
        int32_t target = -1;
    };
    std::deque<OthersMove> othersMoves_;
    bool isOthersMovePlayed_ = false;
    bool isAllEnemyKilled = false;           // by equipment, while cards were being placed
    bool hasBgmPlayed_ = false;              // the music of a live battle
    double silentSince_ = -1;                // when it was first missed
    bool isFieldCheck = false;               // the next turn brings the shown field in line with the real one
    int32_t _localPlayerLeftAloneCount = 0;  // turns in a row in which the player let the time run out
    bool isAfkPopupOpened = false;
    Engine::Ref<AfkWarningPopup> afkPopup_;
    bool isPutOut_ = false;  // he has lost the room by it
    Engine::RoutineHandle inputRoutine_;
    bool isWaitingForMembers_ = false;  // in a shared quiz: this one has answered, others haven't
    bool haveMembersMet_ = false;       // after all have answered
    bool isWaitingForCard_ = false;     // the input routine waits for a placement

    Engine::Ref<GameMultiplay> sync_;
    bool isDisconnectActionChecking = false;
    // What happened to the room before there was a party.
    std::vector<std::shared_ptr<UserInfo>> leaveUserInfo;
    bool isRoomLostEarly = false;
    IsContinue isContinue = IsContinue::None;  // the host's decision after a defeat
    Engine::Ref<ContinueThinkingPopup> continueThinkingPopup;
    bool isPopupDisp = false;

    Engine::Ref<SkillWindowView> charaDetail;
    std::unique_ptr<Model::WaveScenarioFacade> _waveScenarioFacade;  // nullptr in battles without a story
};

}  // namespace Ivra::Scenes::Battle
