#include "server/rules/Scores.h"

#include <algorithm>

#include "server/rules/Cards.h"
#include "server/rules/Presents.h"

using namespace Ivra;

namespace {

struct EventScore {
    int32_t event_id{};
    int32_t points{};
    RECORD(EventScore, event_id, points)
};
struct EventScores {
    std::vector<EventScore> events;
    RECORD(EventScores, events)

    int32_t Of(int32_t eventId) const {
        const auto score = std::ranges::find(events, eventId, &EventScore::event_id);
        return score == events.end() ? 0 : score->points;
    }
};

struct EventReward {
    int32_t event_id{};
    int32_t score{};
    std::vector<Http::Result::RewardItem> items;
    RECORD(EventReward, event_id, score, items)
};

// Somebody who isn't there, so that nobody plays alone.
struct Rival {
    int32_t event_id{};
    std::string name;
    int32_t leader_chara_id{};
    int32_t points{};
    RECORD(Rival, event_id, name, leader_chara_id, points)
};

// One place of the ranking.
struct Standing {
    int32_t points;
    int64_t user;        // 0 for a rival
    const Rival* rival;  // nullptr for a player
};

// The best first.
std::vector<Standing> StandingsOf(PlayerCall& call, int32_t eventId) {
    std::vector<Standing> standings;
    for (const Rival& rival : call.world.Table<Rival>("event_rivals")) {
        if (rival.event_id == eventId) standings.push_back({rival.points, 0, &rival});
    }
    for (const int64_t id : call.records.Numbers<EventScores>()) {
        const int32_t points = call.records.Get<EventScores>(id).Of(eventId);
        if (points > 0) standings.push_back({points, id, nullptr});
    }
    std::ranges::stable_sort(standings, std::greater(), &Standing::points);
    return standings;
}

}  // namespace

int32_t Scores::Of(PlayerCall& call, int32_t eventId) { return call.Mine<EventScores>().Of(eventId); }

void Scores::Add(PlayerCall& call, int32_t eventId, int32_t points) {
    if (points <= 0) return;
    auto& events = call.Mine<EventScores>().events;
    auto score = std::ranges::find(events, eventId, &EventScore::event_id);
    if (score == events.end()) score = events.insert(events.end(), {eventId, 0});
    Reward(call, eventId, score->points, score->points + points);
    score->points += points;
}

void Scores::Reward(PlayerCall& call, int32_t eventId, int32_t before, int32_t after) {
    for (const EventReward& reward : call.world.Table<EventReward>("event_rewards")) {
        if (reward.event_id != eventId || reward.score <= before || reward.score > after) continue;
        for (const auto& item : reward.items)
            Presents::Send(call, call.player, {item.type, item.item_id, item.num}, "まつりの ごほうび");
    }
}

std::vector<std::shared_ptr<Http::Homework::HomeworkInfo>> Scores::RewardsOf(const World& world, int32_t eventId,
                                                                             int32_t score) {
    std::vector<std::shared_ptr<Http::Homework::HomeworkInfo>> rewards;
    for (const EventReward& reward : world.Table<EventReward>("event_rewards")) {
        if (reward.event_id != eventId) continue;
        auto mission = std::make_shared<Http::Homework::HomeworkInfo>();
        mission->progress = std::min(score, reward.score);
        mission->reward_count = reward.score;
        for (const auto& item : reward.items)
            mission->items.push_back(std::make_shared<Http::Result::RewardItem>(item));
        rewards.push_back(std::move(mission));
    }
    return rewards;
}

std::vector<std::shared_ptr<Http::Ranking::User>> Scores::Ranking(PlayerCall& call, int32_t eventId) {
    std::vector<std::shared_ptr<Http::Ranking::User>> users;
    for (const auto& [points, id, rival] : StandingsOf(call, eventId)) {
        const auto& user = users.emplace_back(std::make_shared<Http::Ranking::User>());
        Player* const player = rival                       ? nullptr
                               : id == call.player.user_id ? &call.player
                                                           : &call.records.Get<Player>(id);
        user->user_id = static_cast<int32_t>(id);
        user->name = player ? player->name : rival->name;
        user->leader_chara_id = player ? Cards::FaceOf(call.world, *player) : rival->leader_chara_id;
        user->event_point = points;
        user->rank = user->ranking = static_cast<int32_t>(users.size());
    }
    return users;
}

int32_t Scores::PlaceOf(PlayerCall& call, int32_t eventId) {
    const auto standings = StandingsOf(call, eventId);
    const auto own = std::ranges::find(standings, call.player.user_id, &Standing::user);
    return own == standings.end() ? 0 : static_cast<int32_t>(own - standings.begin()) + 1;
}
