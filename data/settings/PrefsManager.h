#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Setting {

// The typed way to the device's settings, and the table of their keys. A default may be stored as it is read: then the
// key exists from there on, and later readers with other defaults see the stored value.
//
// It neither deletes keys nor writes to disk. Whoever needs a value to survive an abrupt end calls Settings::Flush.
class PrefsManager {
public:
    // Booleans are stored as 1 and 0; any other number is true, too.
    static bool GetBool(std::string_view key, bool defaultflg, bool setKey = false);
    static void SetBool(std::string_view key, bool flg);
    static int32_t GetInt(std::string_view key, int32_t defaultValue, bool setKey = false);
    static void SetInt(std::string_view key, int32_t value);
    static float GetFloat(std::string_view key, float defaultValue, bool setKey = false);
    static void SetFloat(std::string_view key, float value);
    static std::string GetString(std::string_view key, std::string_view defaultValue, bool setKey = false);
    // Leaves the stored text as it is when the new one is empty; ClearString stores that, too.
    static void SetString(std::string_view key, std::string_view value);
    static void ClearString(std::string_view key, std::string_view defaultValue = "");

    // Lists of whole numbers or records. Nothing when there is none, or none of this type.
    template <class T>
    static std::optional<std::vector<T>> GetList(std::string_view key) {
        std::vector<T> list;
        if (!ReadList(key, &list, Engine::TypeOf<std::vector<T>>())) return std::nullopt;
        return list;
    }
    template <class T>
    static void SetList(std::string_view key, const std::vector<T>& value) {
        ClearString(key, Serialize(&value, Engine::TypeOf<std::vector<T>>()));
    }

    // Options and what the performance check found.
    struct OptionPrefs {
        static constexpr const char* VOLUME_BGM = "VOLUME_BGM";  // volumes from 0 to 1
        static constexpr float DEFAULT_VOLUME_BGM = 1;
        static constexpr const char* VOLUME_SE = "VOLUME_SE";
        static constexpr float DEFAULT_VOLUME_SE = 1;
        static constexpr const char* VOLUME_VOICE = "VOLUME_VOICE";
        static constexpr float DEFAULT_VOLUME_VOICE = 1;
        static constexpr const char* PUSH_STAMINA = "PUSH_STAMINA";  // a notification when stamina is full
        static constexpr bool DEFAULT_PUSH_STAMINA = true;
        static constexpr const char* PUSH_KOTONOKI = "PUSH_KOTONOKI";  // the same for the word tree
        static constexpr bool DEFAULT_PUSH_KOTONOKI = true;
        static constexpr const char* PUSH_GAME = "PUSH_GAME";
        static constexpr bool DEFAULT_PUSH_GAME = true;
        static constexpr const char* PUSH_SCHEDULE = "PUSH_SCHEDULE";  // JSON: notifications of trials to come
        static constexpr const char* DEFAULT_PUSH_SCHEDULE = "";
        static constexpr const char* REVIEW = "REVIEW";  // the store review may still be asked for
        static constexpr bool DEFAULT_REVIEW = true;
        static constexpr const char* HINT = "HINT";
        static constexpr bool DEFAULT_HINT = true;
        static constexpr const char* BTLMSG = "BTLMSG";  // story messages are shown again
        static constexpr bool DEFAULT_BTLMSG = true;
        static constexpr const char* QUEST_CONFORM = "QUEST_CONFORM";  // ask before a quest starts
        static constexpr bool DEFAULT_QUEST_CONFORM = false;
        static constexpr const char* DEFEAT_RETRY = "DEFEAT_RETRY";
        static constexpr bool DEFAULT_DEFEAT_RETRY = false;
        static constexpr const char* CHAT_STAMP = "CHAT_STAMP";  // show the stamps of others
        static constexpr bool DEFAULT_CHAT_STAMP = true;
        static constexpr const char* HANDLIST_ICON = "HANDLIST_ICON";
        static constexpr bool DEFAULT_HANDLIST_ICON = false;
        static constexpr const char* BRINGUP_POWERUP_SKIP = "BRINGUP_POWERUP_SKIP";
        static constexpr bool DEFAULT_BRINGUP_POWERUP_SKIP = false;
        static constexpr const char* VIB_MULTI_TURN_START = "VIB_MULTI_TURN_START";
        static constexpr bool DEFAULT_VIB_MULTI_TURN_START = true;
        static constexpr const char* VIB_MULTI_ROOM_JOIN = "VIB_MULTI_ROOM_JOIN";
        static constexpr bool DEFAULT_VIB_ROOM_JOIN = true;
        static constexpr const char* PERFOMANCE_SCORE = "PERFOMANCE_SCORE";
        static constexpr int32_t DEFAULT_PERFOMANCE_SCORE = 20;
        static constexpr const char* FLG_HIGHEST_QUALITY = "HIGHEST_QUALITY_FLG";
        static constexpr bool DEFAULT_FLG_HIGHEST_QUALITY = true;
        static constexpr const char* RESOLUTION_LEVEL = "RESOLUTION_LEVEL";  // an Ivra::ResolutionLevel
        static constexpr int32_t DEFAULT_RESOLUTION_LEVEL = 0;
        static constexpr const char* EFFECT_QUALITY = "EFFECT_QUALITY";  // an Ivra::EffectQuality
        static constexpr int32_t DEFAULT_EFFECT_QUALITY = 1;
        static constexpr const char* STAGE_QUALITY = "STAGE_QUALITY";  // an Ivra::StageQuality
        static constexpr int32_t DEFAULT_STAGE_QUALITY = -1;
        static constexpr const char* ENEMY_ANIM_OPTION = "ENEMY_ANIM_OPTION";
        static constexpr bool DEFAULT_ENEMY_ANIM = true;
        static constexpr const char* PLAYER_ANIM_OPTION = "PLAYER_ANIM_OPTION";
        static constexpr bool DEFAULT_PLAYER_ANIM = false;
        static constexpr const char* CUTIN_ANIM_OPTION = "CUTIN_ANIM_OPTION";
        static constexpr bool DEFAULT_CUTIN_ANIM = false;
        static constexpr const char* MAP_EFFECTS_OPTION = "MAP_EFFECTS_OPTION";
        static constexpr bool DEFAULT_MAP_EFFECTS = true;
        // What the performance check recommends for the options above. The spelling is that of stored settings.
        static constexpr const char* RECOMMEND_ENEMY_ANIM_OPTION = "RECOMMNED_ENEMY_ANIM_OPTION";
        static constexpr const char* RECOMMEND_PLAYER_ANIM_OPTION = "RECOMMNED_PLAYER_ANIM_OPTION";
        static constexpr const char* RECOMMEND_CUTIN_ANIM_OPTION = "RECOMMEND_CUTIN_ANIM_OPTION";
        static constexpr const char* RECOMMEND_EFFECT_QUALITY = "RECOMMNED_EFFECT_QUALITY";
        static constexpr const char* RECOMMEND_STAGE_QUALITY = "RECOMMNED_STAGE_QUALITY";
    };

    struct Map {
        static constexpr const char* STAGE_EVENT_MAP_ID = "StageEventMapID";  // the adventure map entered last
        static constexpr int32_t DEFAULT_EVENT_MAP_ID = 0;
        static constexpr const char* MAP_TOP_TOWER = "MAP_TOP_TOWER";
        static constexpr const char* MAP_TOP_BRING_UP = "MAP_TOP_BRING_UP";
        static constexpr const char* MAP_TOP_ADVENTURE = "MAP_TOP_ADVENTURE";
        static constexpr const char* MAP_TOP_AMULET = "MAP_TOP_AMULET";
        static constexpr const char* MAP_OPEN_SESAME = "MAP_OPEN_SESAME";
    };

    struct Home {
        // Hashes of the lists as the player saw them last: another one shows the "new" badge.
        static constexpr const char* EVENT_LIST = "HOME_EVENT_LIST";
        static constexpr const char* AMULET = "HOME_AMULET";
        static constexpr const char* TRIAL = "HOME_TRIAL";
        static constexpr const char* USER_LEVEL_REWARD_DIALOG = "HOME_USERLEVEL_REWARD_DIALOG";  // bool, default true
        static constexpr const char* LAST_SELECTED_MAP_ID = "LAST_SELECTED_MAP_ID";              // default -1
        static constexpr const char* RELEASE_STORY_IDS = "RELEASE_STORY_IDS";  // a list of StoryMapInfo
        static constexpr const char* PLAYED_SECOND_MODE = "PLAYED_SECOND_MODE";
    };

    // Where the dialog of trials was left.
    struct EventCycle {
        static constexpr const char* CYCLE_IDX = "EV_CYCLE_CYCLE_IDX";
        static constexpr const char* TRIAL_IDX = "EV_CYCLE_TRIAL_IDX";
        static constexpr const char* EXISTING_CYCLE_ID = "EV_CYCLE_EXISTING_CYCLE_ID";  // a list of numbers
    };

    struct Sort {
        static constexpr const char* SortType = "SortType";
        static constexpr int32_t DEFAULT_SORT_TYPE = 3;
        static constexpr const char* IS_ASC = "ASC";
        static constexpr bool DEFAULT_IS_ASC = false;
    };

    // The choices of the card filter, all false by default. Elements, rarities and peoples are stored under the names
    // of their members here; their values are those of the cards.
    struct Filter {
        static constexpr const char* OPTION_GIMMICK_FULL_MATCHING = "OPTION_GIMMICK_FULL_MATHCHING";
        static constexpr const char* OPTION_RELEASED_ABILITY_KANA_ONLY = "OPTION_RELEASED_ABILITY_KANA_ONLY";
        static constexpr const char* OPTION_SUB_ELEMENT = "OPTION_SUB_ELEMENT";
        static constexpr const char* OPTION_LIMIT_BONUS = "OPTION_LIMIT_BONUS";
        static constexpr const char* OPTION_VALIDATE_IN_BATTLE = "OPTION_VALIDATE_IN_BATTLE";
        static constexpr const char* OPTION_NOT_POSSESION = "OTHER_NOT_POSSESSION";
        MEMBER_ENUM(Element, FIRE = 1, WATER, WOOD, LIGHT, DARK, MEI, HEAVEN)
        MEMBER_ENUM(Rarity, N_HN = 1, R = 3, SR, SSR, UR)
        MEMBER_ENUM(Species, GOD = 1, DEVIL, HERO, DRAGON, BEAST, ASTRAL, MATERIAL)
    };

    struct Title {
        static constexpr const char* FLAG_PERFORMANCE_CHECKED = "FLG_PERFORMANCE_CHECKED_2_1_0";
        static constexpr bool DEFAULT_FLG_PERFORMANCE_CHECKED = false;
        // Whether the player wants voices; missing until the player has chosen (read as a number with default -1).
        static constexpr const char* FLG_VOICE_DOWNLOADED = "FLG_VOICE_DOWNLOADED";
        static constexpr bool DEFAULT_FLG_VOICE_DOWNLOADED = true;
    };

    // The search of the player's word dictionary.
    struct WordDictionary {
        static constexpr const char* SEARCH_WORD = "SEARCH_WORD";
        static constexpr const char* DEFAULT_SEARCH_WORD = "";
        static constexpr const char* MATCHING_PATTERN = "MATCHING_PATTERN";
        static constexpr int32_t DEFAULT_MATCHING_PATTERN = 3;
        static constexpr const char* WORD_LENGTH = "WORD_LENGTH";  // a list of numbers
    };

    // What an interrupted battle goes on from. IvraCommon::DeleteBattlePrefs deletes all but the amulet's result.
    struct BattleResume {
        static constexpr const char* BATTLE_RESUME_VERSION = "BattleInfoVersion";  // of the client that stored the rest
        static constexpr const char* ENTRY_DATA = "EntryData";                     // encrypted
        static constexpr const char* QUEST_ID = "QuestId";
        static constexpr const char* MULTI_BATTLE = "MultiBattle";
        static constexpr const char* RESUME_DATA = "ResumeData";  // encrypted
        static constexpr const char* RESULT_DATA = "ResultData";  // JSON, until the server has it
        static constexpr const char* RESULT_AMULET_DATA = "ResultAmuletData";
        static constexpr const char* LOG_COMBO_LIST = "LogComboList";  // numbers, parted by commas
    };

    // Whether the analytics event of a player's first time was sent.
    struct Tracking {
        static constexpr const char* FIRST_LOGIN_BONUS = "RPR_FIRST_LOGIN_BONUS";
        static constexpr const char* HOMEWORK_RECEIVE = "RPR_HOMEWORK_RECEIVE";
        static constexpr const char* PRESENT_RECEIVE = "RPR_PRESENT_RECEIVE";
    };

    struct Competition {
        static constexpr const char* CHECKED_INTRODUCTION = "CHECKED_INTRODUCTION";
        static constexpr const char* CHECKED_RESULT = "CHECKED_RESULT";  // the round whose result was seen last
    };

    static constexpr const char* UPDATE_INFODIALOG_FLG = "UPDATE_INFODIALOG_FLG";  // the client's version follows
    static constexpr const char* FAVORITE_CHARA_UPDATE = "FAVORITE_CHARA_UPDATE";

private:
    static bool ReadList(std::string_view key, void* list, const Engine::TypeInfo& type);
    static std::string Serialize(const void* list, const Engine::TypeInfo& type);
    static bool Deserialize(std::string_view text, void* list, const Engine::TypeInfo& type);
};

}  // namespace Ivra::Scenes::Setting
