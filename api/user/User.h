#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

// The player's own state. Many answers bring a new UserInfo; the data store keeps the latest, and other answers replace
// or change parts of that very record. Times are milliseconds since 1970 in UTC.

namespace Ivra::Http::User {

// Stamina, which grows back by one point after the other.
struct ApInfo {
    int32_t ap{};
    int32_t ap_max{};
    int32_t ap_recover_sec{};
    int64_t ap_next_recover_ts{};  // 0: no point is on its way
    int64_t ap_full_recover_ts{};
    bool is_ap_max_up{};  // `ap_max` has just risen
    RECORD(ApInfo, ap, ap_max, ap_recover_sec, ap_next_recover_ts, ap_full_recover_ts, is_ap_max_up)

    // Adds the points that have grown back until now.
    void Recover(int64_t now) {
        const int64_t interval = int64_t{ap_recover_sec} * 1000;
        if (ap_next_recover_ts == 0 || ap_next_recover_ts > now || interval <= 0) return;
        const int64_t points = (now - ap_next_recover_ts) / interval + 1;
        ap_next_recover_ts += points * interval;
        if (ap < ap_max) ap = static_cast<int32_t>(std::min<int64_t>(ap_max, ap + points));
    }
};

// The flowers of the word tree, which the player collects.
struct SilverInfo {
    int32_t silver{};
    int32_t silver_max{};
    int32_t silver_recover_sec{};
    int64_t silver_next_recover_ts{};
    int64_t silver_full_recover_ts{};
    RECORD(SilverInfo, silver, silver_max, silver_recover_sec, silver_next_recover_ts, silver_full_recover_ts)
};

// What reopening a closed trial is paid with.
struct LibraryPointInfo {
    int32_t library_point{};
    int32_t library_point_max{};
    RECORD(LibraryPointInfo, library_point, library_point_max)
};

struct Item {
    int32_t item_id{};  // 0 in an answer: no item
    int32_t num{};
    RECORD(Item, item_id, num)
};

struct EquipItem {
    int32_t base_id{};
    bool favorite{};
    RECORD(EquipItem, base_id, favorite)
};

// A badge on a button, with a ribbon when it has a caption.
struct NoticeDetail {
    int32_t notice_num{};
    int32_t reward_num{};
    std::string caption;
    int64_t end_ts{};
    RECORD(NoticeDetail, notice_num, reward_num, caption, end_ts)
};

struct Tutorial {
    int32_t step{};                     // below 0: the main tutorial is complete
    std::vector<int32_t> in_game_list;  // the tutorials of single features that are still to be shown
    RECORD(Tutorial, step, in_game_list)
};

struct UserInfo {
    int32_t user_id{};
    std::string name;
    int32_t leader_chara_id{};
    int32_t rank{};
    std::shared_ptr<ApInfo> ap_info;
    std::shared_ptr<LibraryPointInfo> library_point_info;
    std::shared_ptr<SilverInfo> silver_info;
    int32_t exp{};  // total experience, like the next two: where this rank began and where the next one will
    int32_t now_lv_exp{};
    int32_t next_lv_exp{};
    int32_t cp{};       // the paid currency that was bought
    int32_t cp_free{};  // the paid currency that was given; not part of `cp`
    std::vector<std::shared_ptr<Item>> items;
    int32_t user_stage{};
    std::shared_ptr<NoticeDetail> gacha_notice;
    std::shared_ptr<NoticeDetail> shop_notice;
    std::shared_ptr<Tutorial> tutorial;
    int32_t emblem_id{};
    int32_t emblem_num{};
    int32_t max_luk_chara_num{};
    int32_t guild_id{};  // 0: no guild
    std::vector<std::shared_ptr<EquipItem>> equip_items;
    RECORD(UserInfo, user_id, name, leader_chara_id, rank, ap_info, library_point_info, silver_info, exp, now_lv_exp,
           next_lv_exp, cp, cp_free, items, user_stage, gacha_notice, shop_notice, tutorial, emblem_id, emblem_num,
           max_luk_chara_num, guild_id, equip_items)
};

struct Profile {
    std::string name;
    int32_t word_count{};
    int32_t rank{};
    int32_t main_card_id{};
    std::string main_card;
    int32_t favorite_word_id{};
    std::string favorite_word;
    int32_t favorite_multi_type{};
    int32_t emblem_id{};
    int32_t emblem_num{};
    RECORD(Profile, name, word_count, rank, main_card_id, main_card, favorite_word_id, favorite_word,
           favorite_multi_type, emblem_id, emblem_num)
};

// An account that moves to this device.
struct AccountData {
    std::string uuid;
    std::string account_id;
    std::string transfer_id;
    std::string oxbo_id;
    int64_t create_ts{};
    RECORD(AccountData, uuid, account_id, transfer_id, oxbo_id, create_ts)
};

// A word that the player has formed.
struct WordItem {
    int32_t word_id{};
    std::string word;
    RECORD(WordItem, word_id, word)
};

}  // namespace Ivra::Http::User
