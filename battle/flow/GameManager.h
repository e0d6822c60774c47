#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "battle/flow/DungeonWordControl.h"
#include "battle/flow/TutorialActionTiming.h"
#include "framework/core/state/Singleton.h"

namespace Ivra {
enum class EffectQuality : int32_t;
enum class StageQuality : int32_t;
class WordManager;
}  // namespace Ivra
namespace Ivra::Http::Result {
struct EnemyItem;
}
namespace Ivra::Util {
class IDataRepository;
class SceneResourceContainer;
}  // namespace Ivra::Util
namespace Ivra::Scenes::Common {
class BattleData;
}

namespace Ivra::Scenes::Battle {

namespace BattleTutorial {
class BattleTutorialActionFacade;
}
class AbilityController;
class BattleField;
class BattleTutrialFinger;
class BattleTutrialSequenceControler;
class BattleUIManager;
class CardManager;
class EffectManager;
class EnemyManager;
class LiveSetData;
class PlayerManager;
class View;
class Word;
struct BattleEndReplicationInfo;
struct BattleReceivedReplicationInfo;
struct BattleStartReplicationInfo;
struct BattleSyncReplicationInfo;
struct CheckWordReplicationTargetInfo;
struct EndTurnLiveReplicationInfo;
struct EndTurnReplicationInfo;
struct EnemyReplicationTargetInfo;
struct SelectedCardReplicationInfo;
struct SelectedGhostReplicationInfo;
struct StartTurnQuizReplicationInfo;
struct StartTurnReplicationInfo;

// Where everything in a battle finds everything else: the managers, the flags and counters of the running battle, and
// the way into its controller. It lives as long as the battle scene; outside a battle `Instance` is nullptr.
//
//   if (GameManager::Instance()->playerManager->IsAlive()) ...
class GameManager : public ZLKIT::Common::Singleton<GameManager> {
public:
    struct Guts {
        int32_t rate = 0;  // percent
        int32_t count = 0;
    };

    enum class TutorialSequence : int32_t {
        Normal = 100,
        Change = 200,
        SuperSkill = 300,
        Equip = 400,
        Multi = 900,
        QuizMulti = 910,
    };

    // The points at which the members of a shared battle wait for each other.
    enum class BattleSyncIndex : int32_t {
        None = -1,
        First,
        BattleStart,
        WaveStart,
        TurnStart,
        SelectCard1,
        SelectCard2,
        SelectCard3,
        SelectCard4,
        CheckWord,
        PlayerAttack,
        PreEnemyAttack,
        EnemyAttack,
        TurnEnd,
        BattleEnd,
    };

    GameManager();
    ~GameManager() override;

    // The managers.
    Engine::Ref<View> view;
    Engine::Ref<Ivra::WordManager> wordManager;
    Engine::Ref<CardManager> cardManager;
    Engine::Ref<BattleUIManager> battleUIManager;
    Engine::Ref<PlayerManager> playerManager;
    Engine::Ref<EnemyManager> enemyManager;
    Engine::Ref<EffectManager> effectManager;
    std::unique_ptr<Battle::AbilityController> AbilityController;
    std::unique_ptr<Battle::BattleField> BattleField;
    DungeonWordControl dungeonWordControl;
    std::unique_ptr<Util::SceneResourceContainer> battleResources;  // what the battle has loaded
    Util::IDataRepository* repository = nullptr;
    std::shared_ptr<Common::BattleData> BattleData;
    std::shared_ptr<Battle::LiveSetData> liveSetData;
    static bool IsEnableWordManager();
    // The slots of the letter row, all seven of them.
    std::array<Word*, 7> Words() const;

    // What kind of battle this is.
    bool isSoloDeck = false;  // as it began; a shared battle that loses its room stays one with several decks
    bool isMultiplay = false;
    bool isMasterClient = false;
    bool isAutoPlay = false;
    bool isHint = true;
    bool IsEnableContinue = true;
    bool IsMultiplay() const { return isMultiplay; }
    // The settings keep what the battle was before, for the request that gives it up.
    void SetIsMultiplay(bool value);
    void SwitchMasterClient();
    void SwitchMasterClient(bool isMaster) { isMasterClient = isMaster; }
    void SetAuto(bool flag);

    // What the user interface has created so far; the battle's start waits for all of it.
    int32_t WordCreateCnt = 0;
    int32_t SkillTextCreateCnt = 0;
    int32_t CardCreateCnt = 0;

    // Waves and turns.
    int32_t WaveNum = 0;
    int32_t CurrentWave = 0;  // counted from 1
    int32_t ElapsedTurn = 0;  // of the wave
    int32_t TotalElapsedTurn = 0;
    // What comes before a turn's first card is done, and what comes before each one: burning.
    bool isTurnOpened = false;
    bool isExecutedEntryCardBadStatus = false;
    bool IsLastWave() const { return CurrentWave >= WaveNum; }
    void NextTurn();
    void NextWave();

    // Player index to the card base ids of that player's deck.
    std::map<int32_t, std::vector<int32_t>> playerDecks;
    std::vector<std::shared_ptr<Http::Result::EnemyItem>> dropItems;
    int32_t IsLocalPlayerActivatedCnt = 0;  // placements of the local player in this turn
    int32_t CreateTokenCount = 0;
    void InitFirstActivateFlg();

    // What the quest's tasks ask for.
    bool IsWin = false;
    bool IsWordLengthClear = false;
    bool IsComboCountClear = false;
    bool IsSkillCountClear = false;
    bool IsThemeClear = false;
    bool IsSpecificWordClear = false;
    bool IsUnusedHeal = true;
    bool IsNoDamage = true;
    bool IsNoContinue = true;
    bool IsNoTimeBomb = true;
    bool IsNoSpikeDamage = true;
    bool IsNoElectricDamage = true;
    int32_t BreakBlockCount = 0;
    int32_t SpecificWordCount = 0;
    int32_t ThemeCount = 0;
    void AddBreakBlockCount() { ++BreakBlockCount; }
    void AddSpecificWordCount() { ++SpecificWordCount; }
    void AddThemeCount() { ++ThemeCount; }

    // Input. While IsInputTerm, a card of the hand may be picked up and placed.
    bool IsInputTerm() const { return isInputTerm_; }
    void SetIsInputTerm(bool value);
    bool DisableDeckWindow = false;
    bool DisableSkillWindow = false;
    bool DisableBackKey = false;
    bool OpenStampWindow = false;
    bool OpenComboWindow = false;
    bool OpenMenuWindow = false;
    bool OpenDeckWindow = false;
    bool IsOpenDisconnectDialog = false;
    bool RestratCheckWordSkip = false;  // a resumed battle doesn't count its words again

    // All of an interrupted battle is there again; the player may see it.
    Engine::Routine FinishResume();

    // The way into the controller. A hand card was placed: OnSetCard(hand index).
    using delegateParamInt = std::function<void(int32_t)>;
    using delegateParamSelectedCardReplicationInfo = std::function<void(const SelectedCardReplicationInfo&)>;
    void DelegateRestartGameSet(std::function<void()> callback) { restartGame = std::move(callback); }
    void DelegateFlickMultiplaySet(delegateParamSelectedCardReplicationInfo callback);
    void DelegateFlickSet(delegateParamInt callback) { delegateFlick = std::move(callback); }
    void DelegateRestartGameExec();
    void DelegateSetCardMultiplayExec(const SelectedCardReplicationInfo& info);
    void DelegateFlickExec(int32_t index);
    void OnSetCard(int32_t index) { DelegateFlickExec(index); }
    void RestartContinue();

    // What happened to the room; the controller acts on it when the battle can bear it.
    std::function<void()> DisconnectAction;
    std::deque<std::function<void()>> LeaveActions;
    bool isDisconnectActionProcessing = false;
    bool changePlayer = false;  // a member left while all were answering a question
    bool AllPlayerSyncLost = false;

    // Reads the room and the settings and makes the party; ready when it has ended.
    Engine::Routine Setup();
    bool IsReady() const { return isReady; }
    void InitWaveNum();
    void InitQuiz();

    // How much the device is to show: the player's own choice, in a shared battle capped by what suits the device.
    bool CheckRecommendPlayerAnim() const;
    bool CheckRecommendEnemyAnim() const;
    bool CheckRecommendCutinAnim() const;
    EffectQuality CheckRecommendEffects() const;
    StageQuality CheckRecommendStage() const;

    // The letters that are given in this turn.
    const std::string& DungeonWord() const { return dungeonWordControl.WordStr; }
    void SetDungeonWord(std::string word) { dungeonWordControl.WordStr = std::move(word); }
    int32_t DungeonWordsIdx() const { return dungeonWordControl.WordsIdx; }
    int32_t WordsGroupIndex() const { return dungeonWordControl.WordsGroupIndex; }
    int32_t WordTurnCnt() const { return dungeonWordControl.WordTurnCount; }
    int32_t MosaicDungeonWordIndex() const { return dungeonWordControl.MosaicDungeonWordIndex; }
    void SetMosaicDungeonWordIndex(int32_t index) { dungeonWordControl.MosaicDungeonWordIndex = index; }
    int32_t SelectedDungeonWordsId() const { return dungeonWordControl.SelectedDungeonWordsId; }
    void SetDungeon(bool isForced);
    void ResumeDungeon();
    void UpdateDungeonWord(const std::string& word);  // and shows it on the row
    void SetQuiz(int32_t waveIndex, int32_t waveQuizIndex);

    // Scripted battles that teach the game.
    bool IsTutorial = false;
    bool IsUpdateEnable = false;
    std::unique_ptr<BattleTutrialSequenceControler> BattleTutorialSequence;
    std::unique_ptr<BattleTutorial::BattleTutorialActionFacade> BattleTutorialAction;
    Engine::Ref<BattleTutrialFinger> finger;
    // The script of such a battle, or nullptr. Lessons that pop up in other battles set IsTutorial, too, but have none.
    BattleTutorial::BattleTutorialActionFacade* TutorialScript() const {
        return IsTutorial ? BattleTutorialAction.get() : nullptr;
    }
    // Lets the script act; without one nothing happens.
    using TutorialTiming = BattleTutorial::TutorialActionTiming;
    void StartTutorialAction(TutorialTiming timing);
    Engine::Routine StartTutorialActionAsync(TutorialTiming timing);
    void OpenTutorialPopup(int32_t tutorialId, int32_t stepId, std::function<void(int32_t)> callback, bool isIngame,
                           bool isComplete);
    void SaveTutorialCallback(std::function<void(int32_t)> callback);
    // Shows the hand that points out the next move, and leaves only that move possible.
    void CreateTutorialFinger(int32_t handIndex, int32_t wordIndex, bool isChange, bool isTap);
    void DeleteTutorialFinger();
    void TutorialCardDragEnable(int32_t handIndex);
    void TutorialCardDragDisableAll();
    void TutorialCardDragEnableAll();
    void TutorialWordEnable(int32_t wordIndex);
    void TutorialWordDisableAll();
    void TutorialWordEnableAll();
    void TutorialKanaOptionDragEnable(int32_t optionIndex);
    void TutorialKanaOptionDragEnableAll();
    void TutorialHighlightDisableAll();

    // Throws new dice. In a shared battle only the host does; the others get the seed from him.
    static void ThrowDice(bool isBattleStart);
    // The records that keep the members of a shared battle in step: the host makes them, the others adopt them.
    BattleSyncReplicationInfo CreateBattleSyncReplicationInfo(int32_t syncIndex);
    BattleSyncReplicationInfo CreateFirstBattleReplicationInfo();
    BattleStartReplicationInfo CreateBattleStartReplicationInfo();
    StartTurnReplicationInfo CreateStartTurnReplicationInfo();
    StartTurnQuizReplicationInfo CreateStartTurnQuizReplicationInfo();
    CheckWordReplicationTargetInfo CreateCheckWordReplicationInfo(int32_t targetIndex, int32_t syncIndex);
    EnemyReplicationTargetInfo CreateTargetReplicationInfo(int32_t targetIndex, int32_t syncIndex);
    EndTurnReplicationInfo CreateEndTurnReplicationInfo();
    EndTurnLiveReplicationInfo CreateEndTurnLiveReplicationInfo(bool isEndBgm);
    BattleEndReplicationInfo CreateEndBattleReplicationInfo();
    BattleReceivedReplicationInfo CreateRecieveBattleReplicationInfo(int32_t syncIndex, bool isSyncLost);
    void SetReplicationInfo(const BattleStartReplicationInfo& info);
    void SetStartTurnReplicationInfo(const StartTurnReplicationInfo& info);
    void SetStartTurnQuizReplicationInfo(const StartTurnQuizReplicationInfo& info);
    // Another member has placed a card, or holds one over a slot.
    void SetSelectedCardReplicationInfo(const SelectedCardReplicationInfo& info) { DelegateSetCardMultiplayExec(info); }
    void SetSelectedGhostReplicationInfo(const SelectedGhostReplicationInfo& info);

protected:
    void OnSingletonAwake() override;
    void OnSingletonDestroy() override;
    void OnFrame() override;

private:
    void ChooseTutorial();

    std::function<void()> restartGame;
    delegateParamSelectedCardReplicationInfo delegateSetCardMultiplay;
    delegateParamInt delegateFlick;
    bool isReady = false;
    bool isInputTerm_ = false;
};

}  // namespace Ivra::Scenes::Battle
