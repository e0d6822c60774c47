#include "battle/flow/GameManager.h"

#include <algorithm>

#include "assets/sound/SePlayer.h"
#include "battle/damage/AbilityController.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/Player.h"
#include "battle/dialogs/BattleTutorialActionFacade.h"
#include "battle/dialogs/BattleTutrialSequenceControler.h"
#include "battle/dialogs/QuizUtil.h"
#include "battle/enemy/EnemyManager.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/BattleSnapshot.h"
#include "battle/flow/Control.h"
#include "battle/flow/Room.h"
#include "battle/flow/View.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerManager.h"
#include "battle/row/DispWordController.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleHeaderView.h"
#include "battle/view/BattleUIManager.h"
#include "battle/view/BattleUIView.h"
#include "battle/view/EffectManager.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "words/logic/WordManager.h"
#include "words/logic/WordPrediction.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::GameManager)
REGISTER_COMPONENT(Ivra::WordManager)
REGISTER_COMPONENT(Ivra::WordPrediction)

namespace Ivra::Scenes::Battle {

namespace {

using Options = Util::Context;
using Setting::PrefsManager;

constexpr const char* PlainPattern = "**う*い*い";
constexpr const char* IsMultiKey = "is_multi";

}  // namespace

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

void GameManager::OnSingletonAwake() {
    Util::BattleResumeData::describeBattle = &BattleSnapshot::Describe;
    repository = &Util::Context::data();
    InitWaveNum();
    battleResources = std::make_unique<Util::SceneResourceContainer>();
    // The managers stand beside this one in the battle view's template.
    view = gameObject->GetComponentInParent<View>();
    const Engine::SceneObject& top = view ? *view->gameObject : *gameObject;
    wordManager = top.GetComponentInChildren<Ivra::WordManager>();
    Common::CharaData::battleWords = wordManager;
    playerManager = top.GetComponentInChildren<PlayerManager>();
    enemyManager = top.GetComponentInChildren<EnemyManager>();
    effectManager = top.GetComponentInChildren<EffectManager>();
}

void GameManager::OnSingletonDestroy() { Util::BattleResumeData::describeBattle = nullptr; }

bool GameManager::IsEnableWordManager() { return Instance() && Instance()->wordManager; }

std::array<Word*, 7> GameManager::Words() const {
    std::array<Word*, 7> words;
    std::ranges::transform(wordManager->words(), words.begin(),
                           [](const Engine::Ref<LetterSlot>& slot) { return static_cast<Word*>(slot.Get()); });
    return words;
}

void GameManager::OnFrame() {
    if (IsTutorial && IsUpdateEnable && BattleTutorialSequence) BattleTutorialSequence->Update();
}

Engine::Routine GameManager::Setup() {
    AbilityController = std::make_unique<Battle::AbilityController>();
    isReady = false;
    BattleField = std::make_unique<Battle::BattleField>(*repository);

    isMultiplay = Room::IsMultiplay();
    PrefsManager::SetBool(IsMultiKey, isMultiplay);
    isSoloDeck = !isMultiplay;
    SwitchMasterClient();
    isHint = PrefsManager::GetBool(PrefsManager::OptionPrefs::HINT, true, true);

    InitWaveNum();
    if (BattleData && BattleData->IsQuiz()) InitQuiz();
    while (!wordManager || !cardManager || !wordManager->IsReady() || !cardManager->IsReady()) {
        co_await Engine::NextFrame{};
    }
    playerManager->Initialize();
    ChooseTutorial();
    isReady = true;
}

void GameManager::InitWaveNum() {
    BattleData = repository->selectedBattleData;
    WaveNum = BattleData ? static_cast<int32_t>(BattleData->waveDatas().size()) : 0;
}

void GameManager::InitQuiz() {
    isHint = false;
    BattleData->quizData->Reset();
    for (int32_t wave = 0; wave < WaveNum; ++wave) {
        if (const auto* quizzes = Quiz::QuizUtil::GetWaveQuizzes(wave)) {
            BattleData->quizData->QuizTotalNum += static_cast<int32_t>(quizzes->size());
        }
    }
}

void GameManager::ChooseTutorial() {
    const BattleServices& services = BattleServices::current;
    const bool isQuiz = BattleData && BattleData->IsQuiz();
    const bool isLive = BattleData && BattleData->IsLive();
    const auto carriesEquipment = [this] {
        return std::ranges::any_of(playerManager->Players(),
                                   [](const Player* player) { return player->EquipData != nullptr; });
    };

    TutorialSequence sequence;
    if (services.isMainTutorialAt(3))
        sequence = TutorialSequence::Normal;
    else if (services.isMainTutorialAt(6))
        sequence = TutorialSequence::Change;
    else if (services.isMainTutorialAt(10))
        sequence = TutorialSequence::SuperSkill;
    else if (!isQuiz && !isLive && !isMultiplay && carriesEquipment() && services.isTutorialPending(52)) {
        sequence = TutorialSequence::Equip;
    } else if (isQuiz && isMultiplay && services.isTutorialPending(50))
        sequence = TutorialSequence::QuizMulti;
    else if (!isQuiz && isMultiplay && services.isTutorialPending(2))
        sequence = TutorialSequence::Multi;
    else {
        IsTutorial = IsUpdateEnable = false;
        return;
    }

    IsTutorial = IsUpdateEnable = true;
    const auto index = static_cast<int32_t>(sequence);
    BattleTutorialSequence = std::make_unique<BattleTutrialSequenceControler>(index);
    BattleTutorialAction = std::make_unique<BattleTutorial::BattleTutorialActionFacade>();
    if (sequence <= TutorialSequence::SuperSkill) BattleTutorialAction->Initialize(index);
}

void GameManager::StartTutorialAction(TutorialTiming timing) {
    if (auto* script = TutorialScript()) script->StartAction(timing);
}

Engine::Routine GameManager::StartTutorialActionAsync(TutorialTiming timing) {
    if (auto* script = TutorialScript()) co_await script->StartActionAsync(timing);
}

void GameManager::SetIsMultiplay(bool value) {
    PrefsManager::SetBool(IsMultiKey, isMultiplay);
    isMultiplay = value;
}

void GameManager::SwitchMasterClient() { isMasterClient = Room::IsMasterClient(); }

void GameManager::SetAuto(bool flag) {
    isAutoPlay = flag;
    if (flag) wordManager->wordPredict()->StartPrediction();
}

void GameManager::SetIsInputTerm(bool value) {
    isInputTerm_ = value;
    if (!BattleData || !BattleData->IsQuiz() || BattleData->QuizType != QuizQuestType::Normal) return;
    view->uiView->EnableQuizResetButton(value && Control::ActiveCount > 0 && !isAutoPlay);
}

void GameManager::NextTurn() {
    InitFirstActivateFlg();
    ++ElapsedTurn;
    ++TotalElapsedTurn;
    isTurnOpened = isExecutedEntryCardBadStatus = false;
    enemyManager->NextTurn();
}

void GameManager::NextWave() {
    ++CurrentWave;
    dungeonWordControl.WordsGroupIndex = 0;
    dungeonWordControl.WordTurnCount = 0;
    InitFirstActivateFlg();
    view->foreView->BattleHeaderUIView->UpdateWaveCount();
}

Engine::Routine GameManager::FinishResume() {
    const Util::ScreenServices& screens = Util::ScreenServices::current;
    screens.stopIndicator(true);
    BattleServices::current.setLoadingDisplay(false);
    screens.startIndicator(false);
    co_await Engine::Seconds{1};
    SePlayer::ResetVolume(0);
    screens.stopIndicator(true);
    repository->resumeData().FinishResume();
    cardManager->ResetDragArea();
    InitFirstActivateFlg();
    RestratCheckWordSkip = false;
}

void GameManager::InitFirstActivateFlg() {
    IsLocalPlayerActivatedCnt = 0;
    for (Player* player : playerManager->Players()) player->isFirstActivate = false;
}

void GameManager::DelegateFlickMultiplaySet(delegateParamSelectedCardReplicationInfo callback) {
    delegateSetCardMultiplay = std::move(callback);
}
void GameManager::DelegateRestartGameExec() {
    if (restartGame) restartGame();
}
void GameManager::DelegateSetCardMultiplayExec(const SelectedCardReplicationInfo& info) {
    if (delegateSetCardMultiplay) delegateSetCardMultiplay(info);
}
void GameManager::DelegateFlickExec(int32_t index) {
    if (delegateFlick) delegateFlick(index);
}

void GameManager::RestartContinue() {
    IsNoContinue = DisableSkillWindow = DisableDeckWindow = false;
    if (isMultiplay) cardManager->AssistCardEnable(false);
    DelegateRestartGameExec();
}

bool GameManager::CheckRecommendPlayerAnim() const {
    return Options::PlayerAnimation && (isSoloDeck || Options::RecommendPlayerAnimation);
}
bool GameManager::CheckRecommendEnemyAnim() const {
    return Options::EnemyAnimation && (isSoloDeck || Options::RecommendEnemyAnimation);
}
bool GameManager::CheckRecommendCutinAnim() const {
    return Options::CutinAnimation && (isSoloDeck || Options::RecommendCutinAnimation);
}
EffectQuality GameManager::CheckRecommendEffects() const {
    return isSoloDeck ? Options::EffectQuality : std::min(Options::EffectQuality, Options::RecommendEffectQuality);
}
StageQuality GameManager::CheckRecommendStage() const {
    return isSoloDeck ? Options::StageQuality : std::min(Options::StageQuality, Options::RecommendStageQuality);
}

void GameManager::SetDungeon(bool isForced) {
    if (isMultiplay && !isMasterClient && !isForced) return;
    if (!repository->resumeData().data.dungeonWord.empty()) {
        ResumeDungeon();
    } else if (BattleData && WaveNum >= CurrentWave && CurrentWave > 0 &&
               !enemyManager->GetQuestionText(DungeonWord(), DungeonWordsIdx())) {
        const Common::WaveData& wave = *BattleData->waveDatas()[CurrentWave - 1];
        dungeonWordControl.SetDungeon(&wave, wordManager->words(),
                                      repository->GetDungeonWords(wave.master->dungeon_words_id));
    }
    if (DungeonWord().empty()) SetDungeonWord(PlainPattern);
}

void GameManager::ResumeDungeon() { dungeonWordControl.ResumeDungeon(repository->resumeData().data); }

void GameManager::UpdateDungeonWord(const std::string& word) {
    SetDungeonWord(word);
    battleUIManager->Word()->SetDungeonWord(true);
}

void GameManager::SetQuiz(int32_t waveIndex, int32_t waveQuizIndex) {
    using Quiz::QuizUtil;
    constexpr size_t Places = 4;

    if (isMultiplay && !isMasterClient) return;
    BattleData->quizData->SetCurrentQuiz(QuizUtil::GetQuiz(waveIndex, waveQuizIndex));
    std::u16string pattern = Engine::ToUtf16(BattleData->quizData->CurrentQuizAnswer());
    auto players = QuizUtil::LotteryWordInputPlace(QuizUtil::GetInputRequiredPlayerIndices(), Places);
    // The row has no fewer slots than places. Those that a short answer leaves over are closed.
    if (pattern.empty()) pattern.assign(Places, u'*');
    const size_t length = pattern.size();
    if (length < Places) pattern.resize(Places, DispWordController::ClosedSlot);
    std::vector<int32_t> positions;
    while (positions.size() < std::min(length, Places)) {
        const int32_t position = Util::Random::Range(0, static_cast<int32_t>(length));
        if (std::ranges::find(positions, position) == positions.end()) positions.push_back(position);
    }
    // The letter's place names the member who has to fill it.
    for (const int32_t position : positions) {
        pattern[position] = static_cast<char16_t>(std::to_string(players.front())[0]);
        players.pop();
    }
    SetDungeonWord(Engine::ToUtf8(pattern));
}

}  // namespace Ivra::Scenes::Battle
