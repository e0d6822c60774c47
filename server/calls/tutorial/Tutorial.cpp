#include <algorithm>

#include "api/tutorial/Tutorial.h"
#include "api/tutorial/TutorialDef.h"
#include "server/rules/Tutorials.h"

// The steps of the main tutorial, and the lessons about single features.

using namespace Ivra;
using Lesson = IngameTutorialDef;

namespace {

// What is explained to a player who has the main tutorial behind him.
constexpr int32_t kLessons[] = {
    Lesson::INGAME_TUTORIAL_MULTI_NAME_INPUT,
    Lesson::INGAME_TUTORIAL_MULTI_BATTLE,
    Lesson::INGAME_TUTORIAL_DECK_SELECT,
    Lesson::INGAME_TUTORIAL_LEVEL_UP,
    Lesson::INGAME_TUTORIAL_LUCK,
    Lesson::INGAME_TUTORIAL_HOMEWORK,
    Lesson::INGAME_TUTORIAL_MULTI_PLAY,
    Lesson::INGAME_TUTORIAL_EVENT_INIT,
    Lesson::INGAME_TUTORIAL_EVOLVE_NAVI,
    Lesson::INGAME_TUTORIAL_IVRA_GACHA,
    Lesson::INGAME_TUTORIAL_DARK_1_1_START,
    Lesson::INGAME_TUTORIAL_ANY_1_1_CLEAR,
    Lesson::INGAME_TUTORIAL_MULTI_MAKE_ROOM,
    Lesson::INGAME_TUTORIAL_MULTI_HOST_WAIT,
    Lesson::INGAME_TUTORIAL_MULTI_GUEST_WAIT,
    Lesson::INGAME_TUTORIAL_FIRE_1_15_CLEAR,
    Lesson::INGAME_TUTORIAL_WATER_1_15_CLEAR,
    Lesson::INGAME_TUTORIAL_WOOD_1_15_CLEAR,
    Lesson::INGAME_TUTORIAL_LIGHT_1_15_CLEAR,
    Lesson::INGAME_TUTORIAL_DARK_1_15_CLEAR,
    Lesson::INGAME_TUTORIAL_LIMITBONUS,
    Lesson::INGAME_TUTORIAL_FIRST,
    Lesson::INGAME_TUTORIAL_PANEL_MISSION,
    Lesson::INGAME_TUTORIAL_RESULT_AMULET,
    Lesson::INGAME_TUTORIAL_GUILD,
    Lesson::INGAME_TUTORIAL_DARK_1_6,
    Lesson::INGAME_TUTORIAL_STORY_MAP_OPEN,
    Lesson::INGAME_TUTORIAL_LEGEND_UNISON,
    Lesson::INGAME_TUTORIAL_BATTLE_PASS_DETAIL,
    Lesson::INGAME_TUTORIAL_BATTLE_PASS_PAID,
    Lesson::INGAME_TUTORIAL_METAMORPHOSIS,
    Lesson::INGAME_TUTORIAL_MULTI_QUIZ,
    Lesson::INGAME_TUTORIAL_EQUIP,
    Lesson::INGAME_TUTORIAL_EQUIP_BATTLE,
    Lesson::INGAME_TUTORIAL_FIELD_SKILL,
};

Json TutorialClear(PlayerCall& call) {
    Player& player = call.player;
    if (player.tutorial_step == TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL &&
        call.form.Number("step") == player.tutorial_step) {
        player.tutorial_step = TutorialDef::TUTORIAL_COMPLETE;
        player.lessons.assign(std::begin(kLessons), std::end(kLessons));
    } else {
        Tutorials::Pass(player, static_cast<int32_t>(call.form.Number("step")));
    }
    Http::Tutorial::TutorialClearResponse answer;
    answer.next_step = player.tutorial_step;
    return ToAnswer(answer);
}
ANSWER("TutorialClear.do", TutorialClear)

Json TutorialGetList(PlayerCall& call) {
    std::erase(call.player.lessons, call.form.Number("id"));
    Http::Tutorial::TutorialGetListResponse answer;
    answer.tutorial = Tutorials::Describe(call.player);
    return ToAnswer(answer);
}
ANSWER("TutorialGetList.do", TutorialGetList)

}  // namespace
