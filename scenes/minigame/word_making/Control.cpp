#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/base/Utf.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/common/TweetPost.h"
#include "scenes/minigame/Report.h"
#include "scenes/minigame/word_making/Scene.h"
#include "scenes/minigame/word_making/dictionary/Scene.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

using Engine::SceneObject;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

constexpr const char* kMusic = "bgm_story_01";
constexpr float kPause = 0.5f;  // between two questions

// By the length of the reading; longer words are worth more than their letters.
int32_t PointsOf(int32_t length) {
    constexpr std::array scoreBonusDictionary{0, 0, -1, -2, -1, 0, 2, 4};
    const auto place = static_cast<size_t>(length);
    return length + (place < scoreBonusDictionary.size() ? scoreBonusDictionary[place] : 0);
}

// Where the first cell of a word lies; the others follow to its right.
float PlaceOf(size_t length, size_t index) {
    constexpr std::array kFirst{-125.f, -165.f, -215.f, -255.f};  // of 4 to 7 letters
    return kFirst[std::clamp<size_t>(length, 4, 7) - 4] + 85.f * static_cast<float>(index);
}

}  // namespace

void Control::OnStart() {
    if (view_) return;
    View* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/MiniGame/WordMaking/WordMaking_Game");
    view_ = view;
    view->Setup();
    BindButtons();
    view->tutorialPanel->onPointerDown.AddListener(this, [this](Engine::PointerEvent&) { StartPlaying(); });
    leftSeconds = Own<Model>().LeftTime;
    lastBgmName = BgmPlayer::CurrentBgmName();
    BgmPlayer::Play(kMusic);
    StartRoutine(Prepare(0));
}

void Control::BindButtons() {
    View& view = *OwnView<View>();
    view.shareButton->onClick = [this] { PostTwitter(false); };
    view.dictionaryButton->onClick = [this] {
        SceneManager::AddScene("MiniGame.WordMaking.Dictionary",
                               std::make_shared<Dictionary::Argument>(resultHistoryList));
    };
    view.suspendButton->onClick = [this] { CloseGame(Transition::Suspend); };
    view.retryShareButton->onClick = [this] { ShowConfirmDialog(false); };
    view.retryButton->onClick = [this] {
        Model::ForgetResult();
        CloseGame(Transition::Retry);
    };
    view.decideButton->onClick = [this] { ShowConfirmDialog(true); };
    view.closeGameButton->onClick = [this] { CloseGame(Transition::Close); };
    view.gachaButton->onClick = [this] {
        transition = Transition::Gacha;
        IVKT::Scene::SceneBase::ChangeSceneTransition("GachaList", {}, nullptr, {}, true);
    };
}

Engine::Routine Control::Prepare(float waitTime) {
    if (!isReadyGame) {
        auto record = Recorder::LoadObject(Model::ResultRecordPath());
        if (record && record->gameId == Own<Model>().MinigameInfo->game_id) {
            Restore(*std::move(record));
            co_return;
        }
    } else if (leftSeconds <= 0 || questionCount >= Model::MAX_QUESTION_COUNT) {
        FinishGame();
        co_return;
    }
    if (waitTime > 0) co_await Engine::Seconds{waitTime};
    if (isGameFinish) co_return;
    if (!LayOutQuestion()) FinishGame();
    isReadyGame = true;
    isCheckingResult = false;
}

void Control::Restore(ResultRecord record) {
    resultRecord = std::move(record);
    totalSummonCount = addedSummonCount = resultRecord->summonCount;
    questionKanaWord = Engine::ToUtf16(resultRecord->questionKanaWord);
    blankIndexList = resultRecord->blankIndexes;
    isRetryShared = resultRecord->isRetryShared;
    isTutorial = false;
    leftSeconds = 0;
    OwnView<View>()->SetLeftTime(0);
    OwnView<View>()->tutorialPanel->gameObject->SetActive(false);
    CreateWordCharacter();
    FinishGame();
}

bool Control::LayOutQuestion() {
    ResetData();
    const int32_t level = Questions::GetStageLevel(addedSummonCount);
    const auto word = questions_.GetQuestionWord(Questions::WordLength(level));
    if (!word) return false;
    questionKanaWord = Engine::ToUtf16(word->text);
    blankIndexList = Questions::CreateBlankIndexList(questionKanaWord, Questions::BlankCount(level));
    OwnView<View>()->SetQuestionCount(++questionCount, Model::MAX_QUESTION_COUNT);
    CreateWordCharacter();
    return true;
}

void Control::ResetData() {
    const View& view = *OwnView<View>();
    wordCharacterList.clear();
    candidateCharacterDictionary.clear();
    for (const Engine::Transform* root : {view.historyRoot.Get(), view.wordRoot.Get(), view.candidateRoot.Get()}) {
        for (const Engine::Transform* child : root->Children()) SceneObject::Destroy(child->gameObject);
    }
}

void Control::CreateWordCharacter() {
    const View& view = *OwnView<View>();
    const auto offered =
        resultRecord ? resultRecord->candidateCharacterDictionary.target() : std::map<int32_t, std::string>();
    for (size_t i = 0; i < questionKanaWord.size(); ++i) {
        auto* const place = view.wordCharacter->Instantiate<WordCharacter>(view.wordRoot);
        const Engine::Vector2 at{PlaceOf(questionKanaWord.size(), i), place->transform->AnchoredPosition().y};
        place->transform->SetAnchoredPosition(at);
        wordCharacterList.emplace_back(place);
        const auto blank = static_cast<int32_t>(i);
        if (std::ranges::find(blankIndexList, blank) == blankIndexList.end()) {
            place->SetCharacter(view.confirmedSprite, Engine::ToUtf8({&questionKanaWord[i], 1}));
            continue;
        }
        place->SetCharacter(nullptr, "");
        std::vector<std::string> letters;
        if (const auto known = offered.find(blank); known != offered.end()) {
            for (const std::string_view letter : Engine::Split(known->second, ',')) {
                if (!letter.empty()) letters.emplace_back(letter);
            }
        } else {
            for (const char16_t letter : Questions::SetCandidateCharacter(questionKanaWord, blankIndexList, blank)) {
                letters.push_back(Engine::ToUtf8({&letter, 1}));
            }
        }
        CreateCandidateCharacter(blank, letters, *place);
    }
}

void Control::CreateCandidateCharacter(int32_t blank, const std::vector<std::string>& letters, WordCharacter& place) {
    constexpr float kRaised = 25;
    const View& view = *OwnView<View>();
    SceneObject* const group = view.candidateBase->Instantiate(view.candidateRoot);
    group->transform->SetAnchoredPosition(place.transform->AnchoredPosition() + Engine::Vector2{0, kRaised});
    auto& candidates = candidateCharacterDictionary[blank];
    const size_t groupId = candidateCharacterDictionary.size() - 1;
    const auto chosen =
        resultRecord ? resultRecord->selectedCharacterDictionary.target() : std::map<int32_t, std::string>();
    const auto cells = group->GetComponentsInChildren<CandidateCharacter>();
    for (size_t i = 0; i < std::min(cells.size(), letters.size()); ++i) {
        CandidateCharacter& cell = *cells[i];
        cell.wordCharacter = &place;
        cell.SetCharacter(Questions::GetStageLevel(addedSummonCount), letters[i]);
        cell.onTouch.AddListener(this, [this, blank, &cell] { OnTouchStart(blank, cell); });
        candidates.emplace_back(&cell);
        // Fingers show how the first two blanks are filled.
        if (isTutorial && ((groupId == 0 && i == 0) || (groupId == 1 && i == 2))) {
            SceneObject* const icon = view.tapIcon->Instantiate(view.tutorialPanel->transform);
            icon->transform->SetPosition(cell.transform->ToWorldPoint({0, -40, 0}));
        }
    }
    if (!resultRecord) return;
    const auto letter = chosen.find(blank);
    for (const auto& candidate : candidates) {
        if (letter != chosen.end() && candidate->Character() == letter->second && !place.IsConfirmed()) {
            candidate->Place();
        } else {
            candidate->SetDisabled();
        }
    }
}

void Control::StartPlaying() {
    if (!isReadyGame || isGameFinish) return;
    isTutorial = false;
    OwnView<View>()->tutorialPanel->gameObject->SetActive(false);
}

void Control::OnTouchStart(int32_t blank, CandidateCharacter& touched) {
    if (!isReadyGame || isGameFinish || isTutorial || isCheckingResult || touched.IsDisabled) return;
    touched.Place();
    SePlayer::Play(Sound::SIM::SE_STAMP);
    for (const auto& candidate : candidateCharacterDictionary[blank]) candidate->SetDisabled();
    CheckWord();
}

void Control::CheckWord() {
    std::string text;
    for (const auto& place : wordCharacterList) {
        if (!place->IsConfirmed()) return;
        text += place->Character();
    }
    StartRoutine(CheckResult(Engine::ToUtf16(text)));
}

Engine::Routine Control::CheckResult(std::u16string text) {
    constexpr int32_t kBonusFrom = 4;
    constexpr float kLineTime = 0.2f;
    isCheckingResult = true;
    auto found = Questions::FindWords(text);
    std::erase_if(found, [this](const WordCheckResult& word) {
        return std::ranges::none_of(blankIndexList, [&word](int32_t blank) { return word.IsInRange(blank); });
    });
    int32_t longest = 0;
    for (const WordCheckResult& word : found) {
        longest = std::max(longest, word.length);
        resultHistoryList.push_back(word.homonyms.Share(0));
    }
    View& view = *OwnView<View>();
    if (longest >= kBonusFrom) view.ShowBonnusEffect(longest);
    for (const WordCheckResult& word : found) {
        const int32_t points = PointsOf(word.length);
        const Engine::Ref<SceneObject> line(ShowHistory(word.dispWord(), points));
        SePlayer::Play(Sound::SIM::SE_TALKING);
        co_await Engine::Seconds{kLineTime};
        addedSummonCount += points;
        if (line) StartRoutine(FlyToCount(line->transform->ToWorldPoint({-110, 0, 0})));
    }
    view.bonusEffect->SetActive(false);
    StartRoutine(Prepare(kPause));
}

SceneObject* Control::ShowHistory(const WordMaster::Param& word, int32_t points) {
    constexpr size_t HISTORY_DISPLAY_COUNT = 6;
    const View& view = *OwnView<View>();
    SceneObject* const line = view.historyWord->Instantiate(view.historyRoot);
    line->GetComponentInChildren<Engine::Text>()->SetText(
        Engine::Format("+{0} {1}({2})", {points, word.text, word.displayText}));
    if (view.historyRoot->ChildCount() > HISTORY_DISPLAY_COUNT) {
        SceneObject::Destroy(view.historyRoot->Child(0)->gameObject);
    }
    return line;
}

Engine::Routine Control::FlyToCount(Engine::Vector3 from) {
    constexpr float kFlight = 0.2f;
    const Engine::Ref<View> view(OwnView<View>());
    const Engine::Ref<SceneObject> spark(view->trajectoryEffect->Instantiate(view->historyRoot->Parent()));
    for (float time = 0; time < kFlight && view && spark; time += Engine::Time::Delta()) {
        const Engine::Vector3 to = view->summonCount->transform->Position();
        spark->transform->SetPosition(from + (to - from) * (time / kFlight));
        co_await Engine::NextFrame{};
    }
    if (spark) SceneObject::Destroy(spark);
}

void Control::OnFrame() {
    Dialog::Control::OnFrame();
    if (!view_ || !view_->IsActiveSelf()) return;
    if (!isGameFinish) CalculateLeftTime();
    if (!isGameFinish) CountSummonNumber();
}

// By the real time, which goes on in the background, too.
void Control::CalculateLeftTime() {
    constexpr int32_t BLINK_START_SECONDS = 5;
    View& view = *OwnView<View>();
    const double now = Engine::Time::UnscaledNow();
    const float startTime = Own<Model>().LeftTime;
    if (isTutorial) startRealTime = now;
    leftSeconds = std::clamp(startTime - static_cast<float>(now - startRealTime), 0.f, startTime);
    view.SetLeftTime(leftSeconds);
    if (std::lround(leftSeconds) <= BLINK_START_SECONDS) {
        view.leftTime->SetColor({0.89f, 0.2f, 0.2f, 1});
        if (!view.IsWarning()) view.warningAnimator->SetTrigger("warning_level02");
        timeBlinkInterval -= Engine::Time::Delta();
        if (timeBlinkInterval <= 0) {
            timeBlinkInterval = 1;
            view.pulse->SetTrigger("pulse");
            SePlayer::Play(Sound::SIM::SE_MASHGAME_COUNTDOWN);
        }
    }
    if (!isCheckingResult && leftSeconds <= 0) FinishGame();
}

void Control::CountSummonNumber() {
    View& view = *OwnView<View>();
    if (totalSummonCount >= Own<Model>().MaxSummonCount()) return FinishGame();
    if (totalSummonCount == addedSummonCount) return;
    summonCountInterval += Engine::Time::Delta();
    if (summonCountInterval <= view.summonCountInterval) return;
    summonCountInterval = 0;
    view.SetSummonCount(++totalSummonCount);
    SePlayer::Play(Sound::SIM::SE_GACHA_SHOOTINGSTAR);
}

void Control::FinishGame() {
    if (std::exchange(isGameFinish, true)) return;
    View& view = *OwnView<View>();
    totalSummonCount = std::min(addedSummonCount, Own<Model>().MaxSummonCount());  // all that was earned counts
    view.SetSummonCount(totalSummonCount);
    view.summonMaxIcon->SetActive(totalSummonCount >= Own<Model>().MaxSummonCount());
    view.SwitchTimerUi(false);
    view.warningAnimator->SetTrigger("warning_wait");
    if (const auto effect = Model::Resources().GetLodeadObject(Model::END_EFFECT_NAME)) {
        effect->Instantiate(view.endEffectRoot);
    }
    view.SwichButton(isRetryShared ? View::DisplayType::Retry : View::DisplayType::Start);
    view.gameOverPanel->SetActive(true);
    SePlayer::Play(Sound::SIM::SE_MASHGAME_END);
    Keep();
}

ResultRecord Control::MakeRecord() const {
    std::map<int32_t, std::string> selected, offered;
    for (const auto& [blank, candidates] : candidateCharacterDictionary) {
        for (const auto& candidate : candidates) {
            offered[blank] += candidate->Character() + ",";
            if (candidate->IsPlaced()) selected[blank] = candidate->Character();
        }
    }
    return {.gameId = Own<Model>().MinigameInfo->game_id,
            .summonCount = totalSummonCount,
            .questionKanaWord = Engine::ToUtf8(questionKanaWord),
            .blankIndexes = blankIndexList,
            .selectedCharacterDictionary = SerializableDictionary(selected),
            .candidateCharacterDictionary = SerializableDictionary(offered),
            .isRetryShared = isRetryShared};
}

void Control::Keep() const { Recorder::SaveObject(Model::ResultRecordPath(), MakeRecord()); }

void Control::CloseGame(Transition how) {
    transition = how;
    view_->Close(0);
}

void Control::ShowConfirmDialog(bool isDecision) {
    const auto closed = [self = Engine::Ref<Control>(this), isDecision](bool isAgreed) {
        if (!self || !isAgreed) return;
        isDecision ? self->RequestResult() : self->PostTwitter(true);
    };
    Report::Confirm(isDecision, *Own<Model>().MinigameInfo, closed);
}

void Control::PostTwitter(bool isRetry) {
    isRetryShared = true;
    Common::TweetPost::Post(Own<Model>().GetTweetMessage(totalSummonCount, isRetry));
    if (isDecided) return;
    OwnView<View>()->SwichButton(View::DisplayType::Retry);
    Keep();
}

void Control::RequestResult() {
    const auto accepted = [self = Engine::Ref<Control>(this)](int32_t num) {
        if (!self || !self->view_) return;
        self->isDecided = true;
        self->OwnView<View>()->SetSummonCount(num);
        self->OwnView<View>()->SwichButton(View::DisplayType::Decide);
    };
    Report::Send(*Own<Model>().MinigameInfo, totalSummonCount, accepted);
}

void Control::OnOverrideDestroy() {
    Dialog::Control::OnOverrideDestroy();
    if (!lastBgmName.empty()) BgmPlayer::Play(lastBgmName);
    if (transition != Transition::Retry) return Model::Resources().Clear();
    const Model& model = Own<Model>();
    SceneManager::AddScene("MiniGame.WordMaking.Game", std::make_shared<Argument>(model.MinigameInfo, model.LeftTime));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().MinigameInfo = argument->MinigameInfo;
    Own<Model>().LeftTime = argument->LeftTime;
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game

REGISTER_SCENE(Ivra::Scenes::MiniGame::WordMaking::Game)
