#pragma once

#include <cstdint>
#include <string>

#include "framework/core/state/Singleton.h"

// What players do, told to those who make the game. Nothing leaves the machine unless the client's settings name a
// server that takes it (`Collector` in content/templates/start.json).
namespace EventTracking {

enum class EventType { FirstLoginBonus, HomeWorkReceive, PresentReceive };

// What the server of the reports knows the events by.
struct TrackName {
    static constexpr const char* TUTORIAL_10_GACHA = "初回_【完了】チュートリアル10連しょうかん";
    static constexpr const char* GACHA_EXEC = "しょうかん_【完了】しょうかん実施";
    static constexpr const char* BOUGHT_CP = "おみせ_【完了】虹のWordling購入";
    static constexpr const char* BOUGHT_PACK = "おみせ_【完了】虹のWordling以外";
    static constexpr const char* QUEST_CLEAR_STORY = "ストーリー＆クエスト_【完了】クエストプレイ";
    static constexpr const char* QUEST_CLEAR_TOWER = "夢幻の塔_【完了】プレイ";
    static constexpr const char* QUEST_CLEAR_ADVENT = "降臨_【完了】プレイ";
    static constexpr const char* QUEST_CLEAR_ADVENT_ADVANCED = "上級降臨クエスト_【完了】プレイ";
    static constexpr const char* BRINGUP_POWER_UP = "へんせい_【完了】強化";
    static constexpr const char* BRINGUP_EVOLVE = "へんせい_【完了】進化";
    static constexpr const char* BRINGUP_KOEDAMA_UP = "へんせい_【完了】HP・ATK　超化";
    static constexpr const char* MULTI_ROOM_GUEST = "ストーリー＆クエスト_【完了】マルチ_ルームに参加";
    static constexpr const char* MULTI_ROOM_OWNER = "ストーリー＆クエスト_【完了】マルチ_ルームを作成";
    static constexpr const char* PANEL_TUTORIAL_CLEAR_FIRST = "初心者ぱねる_【完了】クリア（1枚目）";
    static constexpr const char* PANEL_TUTORIAL_CLEAR_SECOND = "初心者ぱねる_【完了】クリア（2枚目）";
    static constexpr const char* PANEL_TUTORIAL_CLEAR_THIRD = "初心者ぱねる_【完了】クリア（3枚目）";
    static constexpr const char* EXCHANGE_EXEC = "交換所_【完了】交換する";
    static constexpr const char* USER_LEVEL_REWARD_LIST = "段位到達報酬一覧_開く";
    static constexpr const char* FIRST_LOGIN_BONUS = "初回_【完了】ログボ受け取り";
    static constexpr const char* HOMEWORK_RECEIVE = "初回_【完了】宿題報酬受け取り";
    static constexpr const char* PRESENT_RECEIVE = "初回_【完了】プレゼント受け取り";
    // Once on a device.
    static constexpr const char* FIRST_LOGIN_BONUS_2 = "初回_【完了】ログボ受け取り_修正版";
    static constexpr const char* HOMEWORK_RECEIVE_2 = "初回_【完了】宿題報酬受け取り_修正版";
    static constexpr const char* PRESENT_RECEIVE_2 = "初回_【完了】プレゼント受け取り_修正版";
    static constexpr const char* HOME_TOP = "トリガー用_【表示】ホームTOP";
    static constexpr const char* MAIN_MAP_TOP = "トリガー用_【表示】ストーリ＆大陸クエストTOP";
    static constexpr const char* ADV_MAP_TOP = "トリガー用_【表示】〇〇のぼうけんTOP";
    static constexpr const char* AMULET_TOP = "トリガー用_【表示】zoruzuvTOP";
    static constexpr const char* DECK_EDIT_TOP = "トリガー用_【表示】編成TOP";
    static constexpr const char* EVENT_LIST_TOP = "トリガー用_【表示】降臨TOP";
};

struct ProfileName {
    static constexpr const char* PUSH_ENABLE = "プッシュ通知許諾状態";
    static constexpr const char* OS = "OS";
    static constexpr const char* CONTROL_GROUP_FLAG = "コントロールグループフラグ";
    static constexpr const char* USER_RANK = "段位";
    static constexpr const char* VERSION = "Ver";
};

// The place to which all of it goes.
class Collector : public ZLKIT::Common::Singleton<Collector> {
public:
    std::string server;  // nobody is told anything while this is empty
    RECORD(Collector, server)
};

class Wrapper {
public:
    static void Track(const std::string& eventName);
    static void Track(const std::string& eventName, const std::string& propertyName, const std::string& propertyValue);
    // Only once the main tutorial is over.
    static void TrackWithoutTutorial(const std::string& eventName);
    // Once on this device.
    static void TrackFirstTimeOnly(EventType eventType);
    // What stays true of the player.
    static void SetUserProfile(const std::string& key, const std::string& value);
};

}  // namespace EventTracking

namespace ZLKIT::Attribution {

// The few events by which installations are counted. They go where the others go.
class Manager {
public:
    static void RegisterEvent_TutorialComplete();
    static void RegisterEvent_Purchase(const std::string& productId, const std::string& currency, double revenue,
                                       int32_t quantity);
};

}  // namespace ZLKIT::Attribution
