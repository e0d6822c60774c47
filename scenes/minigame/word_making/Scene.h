#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "api/home/MiniGame.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/ui/EventTrigger.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/minigame/word_making/Letters.h"
#include "scenes/minigame/word_making/Questions.h"
#include "scenes/minigame/word_making/Recorder.h"
#include "words/facts/WordCheckResult.h"

// The scene "MiniGame.WordMaking.Game": in 80 seconds the player completes up to 15 words, and every word that the
// letters spell counts. Then he reports his points for a reward, puts the result aside, or tries again. An overlay over
// the home screen or the map; see scenes/minigame/Start.h for the way in.
namespace Ivra::Scenes::MiniGame::WordMaking::Game {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Http::Home::MinigameInfo> info, float leftTime)
        : MinigameInfo(std::move(info)), LeftTime(leftTime) {}

    std::shared_ptr<Http::Home::MinigameInfo> MinigameInfo;
    float LeftTime;  // seconds of play
};

class Model : public Dialog::Model {
public:
    static constexpr float START_TIME = 80;
    static constexpr int32_t MAX_QUESTION_COUNT = 15;
    static constexpr const char* END_EFFECT_NAME = "word_making_end_effect.prefab";

    std::shared_ptr<Http::Home::MinigameInfo> MinigameInfo;
    float LeftTime = START_TIME;

    int32_t MaxSummonCount() const { return MinigameInfo->max_count; }
    std::string GetTweetMessage(int32_t count, bool isRetry) const;

    // What all games of a run load once.
    static Util::SceneResourceContainer& Resources();

    // The game whose result still waits for its report.
    static std::filesystem::path ResultRecordPath();
    static bool IsSuspended() { return Recorder::IsExistsFile(ResultRecordPath()); }
    static int32_t LastEventGameId();  // -1 when there is none that can be read
    static void ForgetResult() { Recorder::DeleteFile(ResultRecordPath()); }
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::SceneObject> startTimerUi, endTimerUi;  // one is seen during the game, the other afterwards
    Engine::Ref<Engine::Text> leftTime, questionCount, summonCount;
    Engine::Ref<Engine::SceneObject> summonMaxIcon;
    float summonCountInterval = 0.1f;  // seconds for each point that is counted up
    Engine::Ref<Engine::Transform> wordRoot, candidateRoot, historyRoot;
    Engine::TemplateAsset wordCharacter, candidateBase, historyWord, trajectoryEffect, tapIcon;
    Engine::SpriteAsset confirmedSprite;
    Engine::Ref<Engine::SceneObject> bonusEffect;
    Engine::Ref<Engine::Text> bonusNumber;
    Engine::Ref<Engine::Animator> warningAnimator, pulse;
    Engine::Ref<Engine::EventTrigger> tutorialPanel;  // lies over all until the first touch
    Engine::Ref<Engine::SceneObject> gameOverPanel;
    Engine::Ref<Engine::Transform> endEffectRoot;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> shareButton, dictionaryButton, suspendButton, retryShareButton,
        retryButton, decideButton, closeGameButton, gachaButton;
    DERIVED_RECORD(View, Dialog::View, startTimerUi, endTimerUi, leftTime, questionCount, summonCount, summonMaxIcon,
                   summonCountInterval, wordRoot, candidateRoot, historyRoot, wordCharacter, candidateBase, historyWord,
                   trajectoryEffect, tapIcon, confirmedSprite, bonusEffect, bonusNumber, warningAnimator, pulse,
                   tutorialPanel, gameOverPanel, endEffectRoot, shareButton, dictionaryButton, suspendButton,
                   retryShareButton, retryButton, decideButton, closeGameButton, gachaButton)

    using Dialog::View::Setup;
    void Setup();
    void SetQuestionCount(int32_t asked, int32_t most);
    void SetSummonCount(int32_t count);
    void SetLeftTime(float seconds);
    void SwitchTimerUi(bool isStart);
    bool IsWarning() const { return warningAnimator->IsInState("PlayerHPWarning02"); }
    void ShowBonnusEffect(int32_t number);

    // Which buttons the end of the game offers: at first neither a retry nor the ways out, then with the retry that
    // sharing has earned, and after the report only the ways out.
    MEMBER_ENUM(DisplayType, Start, Retry, Decide)
    void SwichButton(DisplayType type);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnBack() override {}
    void OnOverrideDestroy() override;

protected:
    void OnFrame() override;

private:
    MEMBER_ENUM(Transition, Close, Suspend, Retry, Gacha)

    void BindButtons();
    // The next question, or the end.
    Engine::Routine Prepare(float waitTime);
    void Restore(ResultRecord record);
    bool LayOutQuestion();
    void ResetData();
    void CreateWordCharacter();
    void CreateCandidateCharacter(int32_t blank, const std::vector<std::string>& letters, WordCharacter& place);

    void StartPlaying();
    void OnTouchStart(int32_t blank, CandidateCharacter& touched);
    void Place(int32_t blank, CandidateCharacter& candidate);
    void CheckWord();
    Engine::Routine CheckResult(std::u16string text);
    Engine::SceneObject* ShowHistory(const WordMaster::Param& word, int32_t points);
    Engine::Routine FlyToCount(Engine::Vector3 from);

    void CalculateLeftTime();
    void CountSummonNumber();
    void FinishGame();

    ResultRecord MakeRecord() const;
    void Keep() const;  // the result, until it is reported or given up
    void CloseGame(Transition how);
    void ShowConfirmDialog(bool isDecision);
    void PostTwitter(bool isRetry);
    void RequestResult();

    Questions questions_;
    std::u16string questionKanaWord;
    std::vector<int32_t> blankIndexList;
    std::vector<Engine::Ref<WordCharacter>> wordCharacterList;
    std::map<int32_t, std::vector<Engine::Ref<CandidateCharacter>>> candidateCharacterDictionary;  // by blank
    std::optional<ResultRecord> resultRecord;  // that is being shown again
    int32_t questionCount = 0;

    std::string lastBgmName;  // that played before
    double startRealTime = 0;
    float leftSeconds = 0, timeBlinkInterval = 0, summonCountInterval = 0;
    int32_t totalSummonCount = 0, addedSummonCount = 0;  // counted up so far, and earned
    bool isReadyGame = false, isTutorial = true, isCheckingResult = false, isGameFinish = false;
    bool isDecided = false, isRetryShared = false;
    Transition transition = Transition::Close;
    std::vector<std::shared_ptr<WordMaster::Param>> resultHistoryList;  // every word that has scored
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
