#include "api/tutorial/TutorialDef.h"
#include "tests/play/Road.h"

using Lesson = Ivra::IngameTutorialDef;

// Features explain themselves to whoever meets them first, and only then.
class LessonTest : public Road {
protected:
    LessonTest() : Road(Tutorial::IsOver) {}
};

TEST_F(LessonTest, RoomsExplainThemselvesOnce) {
    ArriveAtHome();
    ChangePlayer([](Call&, Player& player) { player.lessons = {Lesson::INGAME_TUTORIAL_MULTI_PLAY}; });
    ComeHomeAgain();
    Play(R"(scene Home
            open Map.Quest.Multi.Join
            scene Tutorial.Dialog
            wait 1
            picture lesson_rooms.png)");
    TapUntil("Map.Quest.Multi.Join", {"btnClose", "closeBtn", "btn_m_brown", "btnNext"});
    Play(R"(wait 1.5
            back
            scene Home
            wait 0.5
            open Map.Quest.Multi.Join
            wait 1
            scene Map.Quest.Multi.Join)");
}

// Whoever makes a room is asked for his name first: others will read it.
TEST_F(LessonTest, BeforeTheFirstRoomComesTheName) {
    ArriveAtHome();
    ChangePlayer([](Call&, Player& player) {
        player.lessons = {Lesson::INGAME_TUTORIAL_MULTI_NAME_INPUT, Lesson::INGAME_TUTORIAL_MULTI_MAKE_ROOM};
    });
    ComeHomeAgain();
    Play(R"(scene Home
            open Map.Quest.Multi
            scene Map.Profile
            wait 1
            picture lesson_name.png
            back
            scene Map.Quest.Multi
            wait 0.5
            picture lesson_create.png
            back
            scene Home
            wait 0.5
            open Map.Quest.Multi
            wait 1
            scene Map.Quest.Multi
            picture lesson_over.png)");
}
