#include "engine/base/Files.h"
#include "engine/base/Utf.h"
#include "engine/object/SceneObject.h"
#include "scenes/minigame/tapping/Control.h"
#include "scenes/minigame/word_making/Scene.h"
#include "server/rules/Clock.h"
#include "tests/play/Road.h"
#include "words/logic/WordLogic.h"

using namespace Ivra::Scenes::MiniGame;
using Engine::SceneObject;

// A player blows up a paper balloon and plays the game of the day.
class MiniGameTest : public Road {
protected:
    static constexpr int32_t kBalloon = 207001, kBell = 201001;

    MiniGameTest() : Road(Tutorial::IsOver) {}

    enum class Game { Hundred, Words };  // by turns
    void ArriveWithBalloons(int32_t count, Game game) {
        while ((Clock::Today() % 2 == 0) != (game == Game::Words)) Clock::Pass(Clock::kDay);
        ArriveAtHome();
        ComeBack([count](Player& player) { player.items.push_back({kBalloon, count}); });
    }
    void OpenWordGame() {
        Play(R"(tap btnMinigame
                scene MiniGame.Info
                wait 0.5
                picture minigame_info.png
                tap btnStart
                scene Common.PopupItemUseCommon
                wait 0.5
                picture minigame_pay.png
                tap btnExecute
                scene MiniGame.WordMaking.Game
                wait 1
                picture minigame_start.png
                tap tutorialPanel
                wait 0.2)");
    }
    // Chooses those letters that make the most of the word.
    static void FillWord() {
        using namespace WordMaking::Game;
        std::vector<std::vector<CandidateCharacter*>> offers;
        std::u16string word;
        std::vector<size_t> blanks;
        for (const Engine::Transform* place : SceneObject::Find("wordRoot")->transform->Children()) {
            const auto* const letter = place->gameObject->GetComponent<WordCharacter>();
            if (!letter->IsConfirmed()) blanks.push_back(word.size());
            word += letter->IsConfirmed() ? Engine::ToUtf16(letter->Character())[0] : u' ';
        }
        for (const Engine::Transform* group : SceneObject::Find("candidateRoot")->transform->Children()) {
            offers.push_back(group->gameObject->GetComponentsInChildren<CandidateCharacter>());
        }
        ASSERT_EQ(offers.size(), blanks.size());
        int32_t best = -1;
        size_t choice = 0;
        for (size_t way = 0; way < 1u << 2 * blanks.size(); ++way) {
            for (size_t i = 0; i < blanks.size(); ++i) {
                word[blanks[i]] = Engine::ToUtf16(offers[i][way >> 2 * i & 3]->Character())[0];
            }
            int32_t length = 0;
            for (const auto& found : Questions::FindWords(word)) length += found.length * found.length;
            if (length > best) best = length, choice = way;
        }
        Engine::PointerEvent touch;
        for (size_t i = 0; i < blanks.size(); ++i) offers[i][choice >> 2 * i & 3]->OnPointerDown(touch);
    }
    static void TapLitButton() {
        const SceneObject* const board = SceneObject::Find("board");
        ASSERT_TRUE(board);
        for (const auto* button : board->GetComponentsInChildren<Tapping::MashingButton>()) {
            if (!button->IsLit()) continue;
            ASSERT_EQ(Engine::EventSystem::Tap(button->gameObject->name), "");
            break;
        }
        for (int32_t frame = 0; frame < 3; ++frame) PlayScript::StepFrame();
    }
    // The answer to his report gets lost, and he gives up for now. Later he is told what he has got.
    void ReportAndComeBackLater(const std::string& decide) {
        Server().Fail("MiniGameResult.do", "empty");
        Play((decide + R"(
            scene Common.Dialog
            wait 0.5
            picture minigame_decide.png
            tap btn_m_blue
            scene Common.DialogError
            wait 0.5)")
                 .c_str());
        Server().Fail("MiniGameResult.do", "");
        ComeBack([](Player&) {});
        Play(R"(tap btnMinigame
            scene Result.Mission.Item
            wait 0.5
            picture minigame_reward.png
            tap closeBtn
            scene Home
            wait 0.5)");
    }
    static int32_t Points() {
        return std::stoi(SceneObject::Find("summonCount")->GetComponent<Engine::Text>()->GetText());
    }
    // With good words, but without hurry.
    void PlayWordGame(int32_t words) {
        for (int32_t i = 0; i < words; ++i) {
            FillWord();
            Play("wait 1");
            Play(("picture minigame_word" + std::to_string(i) + ".png").c_str());
            Play("wait 3");
        }
    }
};

TEST_F(MiniGameTest, AWordGameIsPutAsideAndReportedOnce) {
    ArriveWithBalloons(2, Game::Words);
    const int32_t bells = Owned(kBell);
    OpenWordGame();
    PlayWordGame(8);
    Play(R"(wait 47
            picture minigame_hurry.png
            tap dictionaryButton
            scene MiniGame.WordMaking.Dictionary
            wait 0.5
            picture minigame_words.png
            tap _detailButton
            wait 0.5
            picture minigame_detail.png
            tap _closeBtn
            wait 0.3
            tap closeDictionaryButton
            scene MiniGame.WordMaking.Game
            wait 0.5
            picture minigame_over.png
            back
            wait 0.5
            tap suspendButton
            scene Home
            wait 1
            picture minigame_home.png)");
    const int32_t points =
        WordMaking::Game::Recorder::LoadObject(WordMaking::Game::Model::ResultRecordPath())->summonCount;
    EXPECT_GT(points, 40);

    // The client is closed, and the result is still there.
    ComeBack([](Player&) {});
    EXPECT_EQ(Owned(kBalloon), 2);
    Play(R"(tap btnMinigame
            scene MiniGame.WordMaking.Game
            wait 1
            picture minigame_again.png)");
    EXPECT_EQ(Points(), points);

    ReportAndComeBackLater("tap decideButton");
    EXPECT_EQ(Owned(kBell), bells + points);
    EXPECT_EQ(Owned(kBalloon), 1);
    EXPECT_FALSE(WordMaking::Game::Model::IsSuspended());

    // The other balloon is good for another game.
    OpenWordGame();
    PlayWordGame(1);
    Play(R"(wait 40
            wait 40
            tap decideButton
            scene Common.Dialog
            wait 0.5
            tap btn_m_blue
            scene Result.Mission.Item
            wait 0.5
            tap closeBtn
            scene MiniGame.WordMaking.Game
            wait 0.5
            picture minigame_done.png
            tap closeGameButton
            scene Home)");
    const int32_t bellsNow = Owned(kBell);
    EXPECT_GT(bellsNow, bells + points);
    ComeBack([](Player&) {});
    EXPECT_EQ(Owned(kBell), bellsNow);
    EXPECT_EQ(Owned(kBalloon), 0);
}

TEST_F(MiniGameTest, AHundredTapsEndTheGame) {
    ArriveWithBalloons(1, Game::Hundred);
    const int32_t bells = Owned(kBell);
    // Whoever goes back as soon as he has pressed Start is home again.
    Play(R"(tap btnMinigame
            scene MiniGame.Info
            wait 0.5
            tap btnStart
            wait 0.05
            back
            scene Home
            wait 1
            tap btnMinigame
            scene MiniGame.Info
            wait 0.5
            picture hundred_info.png
            tap btnStart
            scene Common.PopupItemUseCommon
            wait 0.5
            tap btnExecute
            scene MiniGame.Hundred.Game
            wait 3
            picture hundred_start.png)");
    Play("see txtTimer 18");  // the clock waits for the first tap
    for (int32_t taps = 0; taps < 100; ++taps) {
        TapLitButton();
        if (taps == 60) Play("picture hundred_taps.png");
    }
    Play(R"(wait 1
            picture hundred_over.png
            see txtCounter 100
            see txtRankTitle 百の名人)");
    ReportAndComeBackLater("tap btnDecide");
    EXPECT_EQ(Owned(kBalloon), 0);
    EXPECT_EQ(Owned(kBell), bells + 100);
}

// No button leads to this one yet.
TEST_F(MiniGameTest, MashingCountsTwiceAtTheEnd) {
    ArriveAtHome();
    auto info = std::make_shared<Ivra::Http::Home::MinigameInfo>();
    info->max_count = 999;
    const auto& rules = Tapping::kMash;
    ZLKIT::Scene::Manager::AddScene(rules.scene, std::make_shared<Tapping::Argument>(info, rules.playTime));
    Play("scene MiniGame.Mash.Game\nwait 1\npicture mash_start.png");
    TapLitButton();
    Play("see txtCounter 1\nwait 16.5");
    TapLitButton();
    Play("see txtCounter 3\npicture mash_double.png\nwait 9\nsee txtCounter 3\npicture mash_over.png");
}

TEST_F(MiniGameTest, ADamagedResultCountsAsNone) {
    using namespace WordMaking::Game;
    StartClient();
    const auto path = Model::ResultRecordPath();
    const ResultRecord record{.gameId = 7, .summonCount = 42, .questionKanaWord = "さくらんぼ", .blankIndexes = {2, 0}};
    Recorder::SaveObject(path, record);
    ASSERT_TRUE(Recorder::LoadObject(path));
    EXPECT_EQ(Recorder::LoadObject(path)->questionKanaWord, record.questionKanaWord);
    EXPECT_EQ(Questions::CreateBlankIndexList(u"さくらんぼ", 2), record.blankIndexes);
    std::string bytes = *Engine::Files::ReadWhole(path);
    bytes[20] ^= 1;
    Engine::Files::WriteWhole(path, bytes);
    EXPECT_TRUE(Model::IsSuspended());
    EXPECT_EQ(Model::LastEventGameId(), -1);
}
