#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "api/homework/Homework.h"
#include "server/Call.h"

// How far a player is with a mission, in the day or week that it is for.
struct MissionState {
    int32_t mission_id{};
    int32_t progress{};
    int64_t period{};
    bool is_received{};
    RECORD(MissionState, mission_id, progress, period, is_received)
};

struct MissionBook {
    std::vector<MissionState> missions;
    RECORD(MissionBook, missions)
};

// What players can do for a reward: today, this week, and at any time.
namespace Missions {

using List = std::vector<std::shared_ptr<Ivra::Http::Homework::HomeworkInfo>>;

// All whose reward he hasn't taken.
List Of(Call& call, const Player& player);
std::shared_ptr<Ivra::Http::User::NoticeDetail> Notice(Call& call, const Player& player);
// Something that missions ask for has been done.
enum class Deed { Win, Word, Quest, Rank, KnownWord, Pick, Draw, Page };
void Note(Call& call, const Player& player, Deed deed, int64_t count = 1);
void NoteWonBattle(Call& call, const Player& player, int64_t words);

}  // namespace Missions
