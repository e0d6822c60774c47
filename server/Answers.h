#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <string>
#include <utility>

#include "engine/reflect/Json.h"
#include "server/Game.h"

// What the parts of Game share.

constexpr int32_t kTutorialComplete = -1;
constexpr int32_t kCrystal = 100001;  // the item that a fallen party goes on for

// The battles of the tutorial, and the step at which a player is once he has entered each.
constexpr std::pair<int32_t, int32_t> kTutorialBattles[] = {{100001101, 3}, {100001201, 6}, {100001301, 10}};

// Milliseconds since 1970, as all times that clients are told.
inline int64_t Now() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// Days are counted from 1970 on. They begin at 5 o'clock in Japan; weeks begin on Monday.
constexpr int64_t kDay = 24 * 60 * 60 * 1000;
constexpr int64_t kMorning = 4 * 60 * 60 * 1000;  // how long before UTC's midnight that is
inline int64_t Today() { return (Now() + kMorning) / kDay; }
constexpr int64_t BeginOf(int64_t day) { return day * kDay - kMorning; }
constexpr int64_t WeekOf(int64_t day) { return (day + 3) / 7; }
constexpr int64_t FirstDayOf(int64_t week) { return week * 7 - 3; }

// An answer that isn't a success. Whatever the call had changed is dropped.
struct Refusal {
    int32_t code;
    std::string message;
};

// Clients take a null for the text "null" or the number 0, so what is absent is left out.
void DropNulls(Game::Json& json);

template <class Answer>
Game::Json ToAnswer(const Answer& answer) {
    Game::Json json = Game::Json::parse(Engine::ToJson(answer));
    DropNulls(json);
    return json;
}

inline bool HasCleared(const Player& player, int32_t questId) {
    return std::find(player.cleared_quests.begin(), player.cleared_quests.end(), questId) !=
           player.cleared_quests.end();
}

// What opens trials that are over.
constexpr int32_t kLibraryPointMax = 5;
inline std::shared_ptr<Ivra::Http::User::LibraryPointInfo> LibraryPointsOf(const Player& player) {
    return std::make_shared<Ivra::Http::User::LibraryPointInfo>(
        Ivra::Http::User::LibraryPointInfo{player.library_points, kLibraryPointMax});
}

// What a battle costs this player.
inline int32_t PriceOf(const Player& player, const Ivra::Http::Quest::QuestBase& quest) {
    return !HasCleared(player, quest.quest_id) && quest.first_ap > 0 ? quest.first_ap : quest.ap;
}
