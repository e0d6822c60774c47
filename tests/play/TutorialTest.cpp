#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "scenes/deck/editor/Scene.h"
#include "tests/play/Ear.h"
#include "tests/play/StrayFinger.h"
#include "tests/play/TutorialRoad.h"

class TutorialTest : public TutorialRoad {
protected:
    // Until the second download, everything that is shown has to have come with the first one. Sources are asked in
    // their order, so this one hears only of what nobody has.
    static int ExpectAllTemplates() {
        return Engine::Resources::AddSource([](const std::string& file) -> std::optional<std::string> {
            if (file.starts_with("templates/")) ADD_FAILURE() << file << " is made up";
            return std::nullopt;
        });
    }
    // How many windows lie between a player and his home.
    int CloseWindows() {
        int windows = 0;
        while (windows < 30 && Until([] { return SceneName() != "Home"; }, 3)) {
            const std::string window = SceneName();
            Wait(1);
            TakePicture("welcome_" + std::to_string(++windows));
            const auto isLeft = [&window] { return SceneName() != window; };
            for (int taps = 0; taps < 20 && !isLeft(); ++taps) {
                for (const char* button : {"closeBtn", "cancelBtn", "btnClose", "btn_m_brown", "closeButton"}) {
                    if (Engine::EventSystem::Tap(button).empty()) break;
                }
                Until(isLeft, 0.5);
            }
        }
        return windows;
    }
    // What the screen asks for now, however he has come there.
    static void GoOn() {
        if (SceneName() == "Battle" && IsOwnMove()) return MoveAsShown();
        if (SceneName() == "Common.DeckEdit") {
            const Engine::SceneObject* const card = Ivra::Scenes::Common::DeckEdit::View::Open()->FreeIcon();
            if (card) Drag(*card, *card);
        }
        for (const char* button : {"btnVoiceAttension", "btnUpdate", "btnDeckEditor", "objDeckIconFrameList1",
                                   "btnEntry", "btnExecute", "btnGachaSp", "lottery0", "btnEvolve", "btnNextScene",
                                   "btnNext", "_button", "closeBtn", "btnClose", "btn_m_blue", "btn_m_brown"}) {
            if (Engine::EventSystem::Tap(button).empty()) return;
        }
    }
};

TEST_F(TutorialTest, LeadsANewPlayerIntoTheGame) {
    const Ear ear;
    StartClient();
    GoToTheFirstLesson();
    const int source = ExpectAllTemplates();
    FightAsShown();

    // A card can evolve. Whoever leaves before it has comes back to it.
    TapUntil("Tutorial.Dialog", {"btnNext", "closeBtn", "btnClose"});
    Play("wait 1\ngone PleaseTap\npicture evolve_lesson.png");
    TapUntil("Result.BringUp", {"btnNext", "closeBtn", "btnClose"});
    Play("wait 1\npicture evolve_1.png");
    TapUntil("BringUp.Evolve", {"btnNext", "closeBtn"});
    Play("wait 1\npicture evolve_2.png");
    Return();
    Play(R"(scene BringUp.Evolve
            wait 1
            tap btnEvolve
            scene BringUp.EvolveEffect
            wait 5
            picture evolve_3.png)");
    TapUntil("Battle", {"closeBtn", "btnEntry"});

    // Whoever leaves in the middle of a battle comes back to its beginning, with the only party that he has.
    Ivra::Util::Context::data().SelectUserDeck(2);
    Return();
    Play("scene Tutorial.Dialog");
    GoFromTheSecondBattleToTheFirstDraw();

    // Whoever leaves in the middle of the draw has his cards, and goes on with what follows.
    const size_t cards = Ivra::Util::Context::data().GetUserCardData().size();
    EXPECT_EQ(cards, 23u) << "ten whom he didn't have";
    ShowBanners();
    ShowCompetition();
    ShowBoard();
    Return();
    Play("scene Common.Drama");
    EXPECT_EQ(Ivra::Util::Context::data().GetUserCardData().size(), cards);
    Engine::Resources::RemoveSource(source);
    GoHomeFromTheLastTalk();
    EXPECT_LE(CloseWindows(), 3);
    Play("picture t20.png\ntap btnNormal\nwait 1\nsee 0/button");
    ear.ExpectPleasure("tutorial");
    EXPECT_TRUE(ear.HasHeard("Ivrakun_st_0001")) << "the mascot's first words";
}

// It goes on by itself, so there is no button to tap; but the player has to know.
TEST_F(TutorialTest, TheFirstDownloadTellsWhyItWaits) {
    StartClient();
    Play("scene TitleSafety\ntap btnStart\nscene Title\ntap btnTermsOfServiceAgree");
    ASSERT_TRUE(Until([] { return SceneName() == "AssetBundle.Downloader"; }, 60));
    CutServerOff();
    Play("see objProgress/txtProgressTitle サーバーにつながるのを待っています");
    BringServerBack();
    Play("scene Common.Dialog");
}

// Somebody else's finger is on the screen, too. SEED lets others stray than the usual ones.
class StrayTutorialTest : public TutorialTest, public testing::WithParamInterface<int> {};

TEST_P(StrayTutorialTest, GoesOnWhateverIsTouched) {
    constexpr int kWaits = 4000;  // some 600 are usual
    StartClient();
    GoToTheFirstLesson();
    StrayFinger::Come(Wish("SEED", 0) + GetParam());
    const auto isHome = [] { return SceneName() == "Home"; };
    for (int waits = 0; waits < kWaits && !isHome(); ++waits) {
        GoOn();
        Until(isHome, 0.5);
    }
    EXPECT_EQ(SceneName(), "Home");
}

INSTANTIATE_TEST_SUITE_P(Fingers, StrayTutorialTest, testing::Range(1, 4));
