#pragma once

#include "api/adventure/Adventure.h"
#include "api/base/Record.h"
#include "api/battlepass/BattlePass.h"
#include "api/card/Card.h"
#include "api/master/Item.h"
#include "api/quest/Quest.h"
#include "api/result/Result.h"
#include "api/tower/Tower.h"
#include "api/user/User.h"

// The report of a finished battle, and all that it earned.

namespace Ivra::Http::Battle {

struct BattlePassInfo {
    int32_t event_id{};
    int32_t before_point{};
    int32_t after_point{};
    int32_t todays_point{};
    int32_t todays_upper_limit{};  // -1: no limit
    std::vector<std::shared_ptr<Item::Reward>> normal_rewards;
    std::vector<std::shared_ptr<Item::Reward>> paid_rewards;
    std::vector<std::shared_ptr<BattlePass::BattlePassBonusResult>> bonus_results;
    double base_rate{};   // for the quest's difficulty
    int32_t base_word{};  // words that counted
    bool is_word_limit{};
    bool is_paid_user{};
    RECORD(BattlePassInfo, event_id, before_point, after_point, todays_point, todays_upper_limit, normal_rewards,
           paid_rewards, bonus_results, base_rate, base_word, is_word_limit, is_paid_user)
};

struct StoryAreaInfo {
    int32_t story_map_id{};
    int32_t story_area_id{};
    RECORD(StoryAreaInfo, story_map_id, story_area_id)
};

struct StoryMapInfo {
    int32_t story_map_id{};
    RECORD(StoryMapInfo, story_map_id)
};

struct BattleResultResponse : Response {
    int32_t card_add_exp{};
    std::vector<std::shared_ptr<Result::LevelUp>> card_lv;
    std::shared_ptr<Card::Deck> deck;  // the deck as it is now, with its cards
    int32_t usr_add_exp{};
    std::shared_ptr<Result::LevelUp> usr_lv;
    std::shared_ptr<User::UserInfo> usr;
    std::vector<std::shared_ptr<Result::RewardItem>> items;
    std::vector<int32_t> new_words;  // formed for the first time
    std::vector<std::shared_ptr<Result::RewardItem>> mission_items;
    std::shared_ptr<Result::RewardItem> clear_item;
    int32_t cleared_mission{};  // 1: the battle counts as cleared
    std::vector<int32_t> new_mission_clear;
    std::vector<std::shared_ptr<Card::CardInfo>> add_cards;
    std::vector<int32_t> evolve_ids;
    std::shared_ptr<Quest::QuestInfo> clear_quest;              // the quest that was fought
    std::vector<std::shared_ptr<Quest::QuestInfo>> quest_list;  // those that it opened, like the next
    std::vector<int32_t> release_quest_ids;
    std::optional<std::vector<std::shared_ptr<Quest::Area>>> area_list;  // none: the areas stay as they were
    std::vector<std::shared_ptr<StoryAreaInfo>> release_story_area_infos;
    std::shared_ptr<StoryAreaInfo> complete_story_area_info;
    std::vector<StoryMapInfo> release_story_map_infos;
    int32_t gold_ivra{};  // the word collection's bonus, and its rate
    float gold_ivra_bonus_rate{};
    int32_t add_cp{};
    std::shared_ptr<Tower::TowerInfo> tower_info;
    int32_t adventure_boss_count{};
    std::shared_ptr<Adventure::AdventureInfo> adventure_info;
    std::vector<std::string> campaigin_info;
    std::shared_ptr<Quest::Stage> update_stage_data;
    int32_t user_rank_up{};  // the rank that opened something, for the home screen
    bool is_luk_max{};
    std::vector<std::shared_ptr<BattlePassInfo>> battle_pass_infos;
    std::vector<std::shared_ptr<Item::Reward>> user_level_rewards;
    RECORD(BattleResultResponse, card_add_exp, card_lv, deck, usr_add_exp, usr_lv, usr, items, new_words, mission_items,
           clear_item, cleared_mission, new_mission_clear, add_cards, evolve_ids, clear_quest, quest_list,
           release_quest_ids, area_list, release_story_area_infos, complete_story_area_info, release_story_map_infos,
           gold_ivra, gold_ivra_bonus_rate, add_cp, tower_info, adventure_boss_count, adventure_info, campaigin_info,
           update_stage_data, user_rank_up, is_luk_max, battle_pass_infos, user_level_rewards)
};

struct BattleResultRequest : Call<BattleResultRequest, BattleResultResponse> {
    static constexpr CallSettings call{.path = "BattleResult.do", .isPost = true};
    int32_t result{};  // 1: won
    int32_t quest_id{};
    std::vector<int32_t> words;  // each once, beside how often it was formed
    std::vector<int32_t> words_count;
    std::vector<int32_t> mission_result;  // 1: fulfilled; none after a loss
    int32_t point{};
    int32_t deck_no{};  // -1 for a quest that is only a story
    bool is_multi{};
    int64_t room_id{};
    std::vector<int32_t> collect_word;  // the count of each mission of the word collection; none after a loss
    int32_t total_rooms{};              // as in BattleEntryRequest
    int32_t total_users{};
    std::vector<int32_t> found_weaks_ids;
    std::vector<int64_t> alive_user_ids;
    int64_t is_restart_time{};  // when an interrupted battle went on, 0 for a battle in one go
    int32_t smooth_play{};      // 0, or total_rooms + total_users + 1 when all players fell out of step
    std::vector<int32_t> quiz_ids;
    std::vector<int32_t> quiz_result;
    std::vector<int32_t> combo_list;
    int32_t clear_turn{};
    FORM_FIELDS(result, quest_id, words, words_count, mission_result, point, deck_no, is_multi, room_id, collect_word,
                total_rooms, total_users, found_weaks_ids, alive_user_ids, is_restart_time, smooth_play, quiz_ids,
                quiz_result, combo_list, clear_turn)
};

}  // namespace Ivra::Http::Battle
