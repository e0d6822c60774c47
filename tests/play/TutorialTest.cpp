#include "data/store/IDataRepository.h"
#include "tests/play/Ear.h"
#include "tests/play/TutorialRoad.h"

class TutorialTest : public TutorialRoad {};

TEST_F(TutorialTest, LeadsANewPlayerIntoTheGame) {
    const Ear ear;
    StartClient();
    GoToTheFirstLesson();
    FightAsShown();

    // A card can evolve. Whoever leaves before it has comes back to it.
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

    // Whoever leaves in the middle of a battle comes back to its beginning.
    Return();
    Play("scene Tutorial.Dialog");
    GoFromTheSecondBattleToTheFirstDraw();

    // Whoever leaves in the middle of the draw has his cards, and goes on with what follows.
    const size_t cards = Ivra::Util::Context::data().GetUserCardData().size();
    EXPECT_GT(cards, 13u);
    Return();
    Play("scene Common.Drama");
    EXPECT_EQ(Ivra::Util::Context::data().GetUserCardData().size(), cards);
    GoHomeFromTheLastTalk();
    Play("wait 1\npicture t20.png");
    ear.ExpectPleasure("tutorial");
    EXPECT_TRUE(ear.HasHeard("Ivrakun_st_0001")) << "the mascot's first words";
}
