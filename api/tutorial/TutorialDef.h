/*
 * Names the numbers by which tutorial calls and records speak of steps, lessons, quests and cards.
 * Two separate numberings live here: the steps of TutorialDef go with TutorialClearRequest::step
 * and User::Tutorial::step, the lessons of IngameTutorialDef with TutorialGetListRequest::id and
 * User::Tutorial::in_game_list. Both are plain int32_t, so the compiler accepts one where the
 * other is meant, although 10 means something different in each. A number has to keep its meaning,
 * since the servers read it too.
 */
#pragma once

#include <cstdint>

// Numbers of the tutorials, which the client shares with its servers.

namespace Ivra {

// The steps of the main tutorial, in the player's order, with the quests and cards that it is about.
struct TutorialDef {
    // Lies below the steps, not above them, so order alone misleads: -1 < TUTORIAL_GACHA holds for
    // a player who has finished everything. Test for a negative step before asking how far a
    // player has come.
    static constexpr int32_t TUTORIAL_COMPLETE = -1;
    // Equals the default of User::Tutorial::step, so a record that no answer has filled reads as a
    // player at the very start.
    static constexpr int32_t TUTORIAL_INIT = 0;
    static constexpr int32_t TUTORIAL_MAIN_ASSET_DL = 1;
    static constexpr int32_t TUTORIAL_CONVERSATION_1 = 2;
    static constexpr int32_t TUTORIAL_BATTLE_1_STARTED = 3;
    static constexpr int32_t TUTORIAL_EVOLVE = 4;
    static constexpr int32_t TUTORIAL_EVOLVED = 5;
    static constexpr int32_t TUTORIAL_BATTLE_2_STARTED = 6;
    static constexpr int32_t TUTORIAL_CONVERSATION_2 = 7;
    static constexpr int32_t TUTORIAL_DECK_UPDATE = 8;
    static constexpr int32_t TUTORIAL_DECK_UPDATED = 9;
    static constexpr int32_t TUTORIAL_BATTLE_3_STARTED = 10;
    static constexpr int32_t TUTORIAL_GACHA = 11;
    static constexpr int32_t TUTORIAL_CONVERSATION_3 = 12;
    static constexpr int32_t TUTORIAL_ADDITIONAL_ASSET_DL = 13;

    // The ids lie 100 apart, but the steps at which these battles start are 3, 6 and 10, so a
    // quest can't be reckoned from a step and has to be chosen case by case.
    static constexpr int32_t QUEST_ID_BATTLE_1 = 100001101;
    static constexpr int32_t QUEST_ID_BATTLE_2 = 100001201;
    static constexpr int32_t QUEST_ID_BATTLE_3 = 100001301;

    // The same number as INITIAL_CARD_URUURU below; a change to one calls for a look at the other.
    static constexpr int32_t EVOLVE_CARD_BASE_ID = 2010004;
    static constexpr int32_t TUTORIAL_GACHA_SUB_ID = 1000001;
    static constexpr int32_t TUTORIAL_COMPLETE_GACHA_ID = 2315001;

    // The cards that a new player may own.
    static constexpr int32_t INITIAL_CARD_KUZEN_ZETSUKO = 2010001;
    // The order is not that of the ids. Together they fill 2010001 to 2010025 and 2010036 to
    // 2010040, and 2020004 stands apart, so a single range check can't replace the list.
    static constexpr int32_t INITIAL_CARD_HATTARIN = 2010002;
    static constexpr int32_t INITIAL_CARD_YURU_IVRA = 2010003;
    static constexpr int32_t INITIAL_CARD_TSUMANNE = 2010005;
    static constexpr int32_t INITIAL_CARD_YOSHI_YOSHI = 2010006;
    static constexpr int32_t INITIAL_CARD_GYOGYO = 2010007;
    static constexpr int32_t INITIAL_CARD_IYOIYO = 2010008;
    static constexpr int32_t INITIAL_CARD_SHIME_SHIME = 2010009;
    static constexpr int32_t INITIAL_CARD_NDANDA = 2010010;
    static constexpr int32_t INITIAL_CARD_GAKKARI = 2010012;
    static constexpr int32_t INITIAL_CARD_GOUTSUKUBARI = 2010021;
    static constexpr int32_t INITIAL_CARD_TABEN = 2010023;
    static constexpr int32_t INITIAL_CARD_URUURU = 2010004;
    static constexpr int32_t INITIAL_CARD_URUURU_REV = 2020004;
    static constexpr int32_t INITIAL_CARD_SAKAN = 2010024;
    static constexpr int32_t INITIAL_CARD_TOMARANAI = 2010039;
    static constexpr int32_t INITIAL_CARD_YOYUU = 2010020;
    static constexpr int32_t INITIAL_CARD_KICCHIRI = 2010011;
    static constexpr int32_t INITIAL_CARD_HARAPEKO = 2010013;
    static constexpr int32_t INITIAL_CARD_TSUKKOMI = 2010014;
    static constexpr int32_t INITIAL_CARD_KOSOKKU = 2010015;
    static constexpr int32_t INITIAL_CARD_IPPAI_IPPAI = 2010016;
    static constexpr int32_t INITIAL_CARD_UKIUKI = 2010017;
    static constexpr int32_t INITIAL_CARD_SHARARA = 2010018;
    static constexpr int32_t INITIAL_CARD_NTATATA = 2010019;
    static constexpr int32_t INITIAL_CARD_TOUTOTSU = 2010022;
    static constexpr int32_t INITIAL_CARD_YAKKAI = 2010025;
    static constexpr int32_t INITIAL_CARD_YAMENAI = 2010036;
    static constexpr int32_t INITIAL_CARD_KODAWARANAI = 2010037;
    static constexpr int32_t INITIAL_CARD_KUJIKENAI = 2010038;
    static constexpr int32_t INITIAL_CARD_TACHIDOMARANAI = 2010040;
};

// The lessons on single features, which a player gets when he meets them first.
struct IngameTutorialDef {
    // Equals the default of TutorialGetListRequest::id, so a request whose id was left unset names
    // no lesson.
    static constexpr int32_t INGAME_TUTORIAL_NONE = 0;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_NAME_INPUT = 1;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_BATTLE = 2;
    static constexpr int32_t INGAME_TUTORIAL_DECK_SELECT = 3;
    static constexpr int32_t INGAME_TUTORIAL_LEVEL_UP = 4;
    // 5 is left out here, as are 18 to 22 and 35 further down, so a loop over the numbers meets
    // values without a name.
    static constexpr int32_t INGAME_TUTORIAL_LUCK = 6;
    static constexpr int32_t INGAME_TUTORIAL_HOMEWORK = 7;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_PLAY = 8;
    static constexpr int32_t INGAME_TUTORIAL_EVENT_INIT = 9;
    static constexpr int32_t INGAME_TUTORIAL_EVOLVE_NAVI = 10;
    static constexpr int32_t INGAME_TUTORIAL_IVRA_GACHA = 11;
    // 12 to 16 and 28 to 32 go through fire, water, wood, light and dark in the same order, 16
    // apart: wood is 14 here and 30 there. Reordering one run breaks that distance.
    static constexpr int32_t INGAME_TUTORIAL_FIRE_1_1_START = 12;
    static constexpr int32_t INGAME_TUTORIAL_WATER_1_1_START = 13;
    static constexpr int32_t INGAME_TUTORIAL_WOOD_1_1_START = 14;
    static constexpr int32_t INGAME_TUTORIAL_LIGHT_1_1_START = 15;
    static constexpr int32_t INGAME_TUTORIAL_DARK_1_1_START = 16;
    static constexpr int32_t INGAME_TUTORIAL_ANY_1_1_CLEAR = 17;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_DESCRIPTION = 23;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_MAKE_ROOM = 24;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_HOST_WAIT = 25;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_GUEST_WAIT = 26;
    static constexpr int32_t INGAME_TUTORIAL_PASSWORD = 27;
    static constexpr int32_t INGAME_TUTORIAL_FIRE_1_15_CLEAR = 28;
    static constexpr int32_t INGAME_TUTORIAL_WATER_1_15_CLEAR = 29;
    static constexpr int32_t INGAME_TUTORIAL_WOOD_1_15_CLEAR = 30;
    static constexpr int32_t INGAME_TUTORIAL_LIGHT_1_15_CLEAR = 31;
    static constexpr int32_t INGAME_TUTORIAL_DARK_1_15_CLEAR = 32;
    static constexpr int32_t INGAME_TUTORIAL_LIMITBONUS = 33;
    static constexpr int32_t INGAME_TUTORIAL_FIRST = 34;
    static constexpr int32_t INGAME_TUTORIAL_PANEL_MISSION = 36;
    static constexpr int32_t INGAME_TUTORIAL_RESULT_AMULET = 37;
    static constexpr int32_t INGAME_TUTORIAL_GUILD = 38;
    static constexpr int32_t INGAME_TUTORIAL_IKUSEI = 39;
    static constexpr int32_t INGAME_TUTORIAL_BOUKEN = 40;
    static constexpr int32_t INGAME_TUTORIAL_TOWER = 41;
    static constexpr int32_t INGAME_TUTORIAL_AMULET = 42;
    static constexpr int32_t INGAME_TUTORIAL_DARK_1_6 = 43;
    static constexpr int32_t INGAME_TUTORIAL_FIRE_1_15_CLEAR_2 = 44;
    static constexpr int32_t INGAME_TUTORIAL_STORY_MAP_OPEN = 45;
    static constexpr int32_t INGAME_TUTORIAL_LEGEND_UNISON = 46;
    static constexpr int32_t INGAME_TUTORIAL_BATTLE_PASS_DETAIL = 47;
    static constexpr int32_t INGAME_TUTORIAL_BATTLE_PASS_PAID = 48;
    static constexpr int32_t INGAME_TUTORIAL_METAMORPHOSIS = 49;
    static constexpr int32_t INGAME_TUTORIAL_MULTI_QUIZ = 50;
    static constexpr int32_t INGAME_TUTORIAL_EQUIP = 51;
    static constexpr int32_t INGAME_TUTORIAL_EQUIP_BATTLE = 52;
    static constexpr int32_t INGAME_TUTORIAL_FIELD_SKILL = 53;
    // One past the highest lesson, 53, and no lesson itself. A new one at the end takes 54 and
    // moves this to 55. Because of the gaps it isn't the number of lessons.
    static constexpr int32_t INGAME_TUTORIAL_MAX = 54;
};

}  // namespace Ivra
