#include <algorithm>

#include "api/tutorial/Tutorial.h"
#include "api/tutorial/TutorialDef.h"
#include "server/Answers.h"

// How players come through the tutorials. Battles, too, move the main one on; see EnterTutorialBattle.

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

}  // namespace

// A client that asks for the map has downloaded what the tutorial needs.
void Game::EnterWorld(Player& player) {
    if (player.tutorial_step == TutorialDef::TUTORIAL_MAIN_ASSET_DL) ++player.tutorial_step;
}

Game::Json Game::TutorialClear(const Form& form, Player& player) {
    if (form.Number("step") == player.tutorial_step) {
        if (player.tutorial_step == TutorialDef::TUTORIAL_ADDITIONAL_ASSET_DL) {
            player.tutorial_step = TutorialDef::TUTORIAL_COMPLETE;
            player.lessons.assign(std::begin(kLessons), std::end(kLessons));
        } else if (player.tutorial_step >= 0) {
            ++player.tutorial_step;
        }
    }
    Http::Tutorial::TutorialClearResponse answer;
    answer.next_step = player.tutorial_step;
    return ToAnswer(answer);
}

Game::Json Game::TutorialGetList(const Form& form, Player& player) {
    std::erase(player.lessons, form.Number("id"));
    Http::Tutorial::TutorialGetListResponse answer;
    answer.tutorial = UserOf(player)->tutorial;
    return ToAnswer(answer);
}
