#include "server/rules/Missions.h"

#include <algorithm>

#include "api/base/Game.h"
#include "server/rules/Clock.h"
#include "server/rules/Users.h"

using namespace Ivra;
using Http::Homework::HomeworkInfo;

namespace {

enum Category { Daily, Weekly, Anytime };
enum class Deed { Win, Word, Quest, Rank, KnownWord };

struct Mission {
    int32_t id;
    Category category;
    Deed deed;
    int32_t count;
    const char* caption;
    int32_t item, num;
};

constexpr Mission kMissions[] = {
    {1, Daily, Deed::Win, 1, "バトルに 勝つ", 301002, 1},
    {2, Daily, Deed::Win, 3, "バトルに 3回 勝つ", 100001, 5},
    {3, Daily, Deed::Word, 20, "ことばを 20こ つくる", 201001, 60},
    {11, Weekly, Deed::Win, 15, "バトルに 15回 勝つ", 204001, 1},
    {12, Weekly, Deed::Word, 150, "ことばを 150こ つくる", 100001, 20},
    {21, Anytime, Deed::Quest, 1, "はじめての クエストを終える", 301001, 1},
    {22, Anytime, Deed::Quest, 5, "クエストを 5つ 終える", 100001, 15},
    {23, Anytime, Deed::Quest, 12, "クエストを 12 終える", 204002, 1},
    {24, Anytime, Deed::Rank, 5, "段位5に なる", 201005, 1},
    {25, Anytime, Deed::Rank, 10, "段位10に なる", 100001, 30},
    {26, Anytime, Deed::KnownWord, 50, "ことばを 50 おぼえる", 201002, 3},
    {27, Anytime, Deed::KnownWord, 200, "ことばを 200 おぼえる", 204002, 1},
};

int64_t PeriodOf(Category category) {
    if (category == Daily) return Clock::Today();
    return category == Weekly ? Clock::WeekOf(Clock::Today()) : 0;
}

// 0 for no end.
int64_t EndOf(Category category) {
    if (category == Daily) return Clock::BeginOf(Clock::Today() + 1);
    return category == Weekly ? Clock::BeginOf(Clock::FirstDayOf(Clock::WeekOf(Clock::Today()) + 1)) : -1;
}

// As it is in the present day or week.
MissionState& StateOf(Call& call, const Player& player, const Mission& mission) {
    auto& missions = call.records.Get<MissionBook>(player.user_id).missions;
    auto state = std::ranges::find(missions, mission.id, &MissionState::mission_id);
    if (state == missions.end()) state = missions.insert(state, MissionState{mission.id});
    if (const int64_t period = PeriodOf(mission.category); state->period != period) *state = {mission.id, 0, period};
    return *state;
}

int32_t TotalOf(const Player& player, Deed deed, int32_t rank) {
    if (deed == Deed::Quest) return static_cast<int32_t>(player.cleared_quests.size());
    return deed == Deed::Rank ? rank : static_cast<int32_t>(player.words.size());
}

}  // namespace

void Missions::NoteWonBattle(Call& call, const Player& player, int64_t words) {
    for (const Mission& mission : kMissions) {
        if (mission.deed == Deed::Win) ++StateOf(call, player, mission).progress;
        if (mission.deed == Deed::Word) StateOf(call, player, mission).progress += static_cast<int32_t>(words);
    }
}

Missions::List Missions::Of(Call& call, const Player& player) {
    List list;
    const int32_t rank = Users::RankOf(player.exp);
    for (const Mission& mission : kMissions) {
        const MissionState& state = StateOf(call, player, mission);
        if (state.is_received) continue;
        const auto shown = std::make_shared<HomeworkInfo>();
        shown->mission_id = mission.id;
        shown->caption = mission.caption;
        shown->category = mission.category;
        shown->sub_category = -1;
        shown->progress = mission.category == Anytime ? TotalOf(player, mission.deed, rank) : state.progress;
        shown->reward_count = mission.count;
        shown->limit_ts = EndOf(mission.category);
        const auto item = std::make_shared<Http::Result::RewardItem>();
        item->item_id = mission.item;
        item->type = Server::Define::Game::PRIZE_TYPE_ITEM;
        item->num = item->disp_num = mission.num;
        shown->items.push_back(item);
        list.push_back(shown);
    }
    return list;
}

std::shared_ptr<Http::User::NoticeDetail> Missions::Notice(Call& call, const Player& player) {
    auto notice = std::make_shared<Http::User::NoticeDetail>();
    for (const auto& mission : Of(call, player)) {
        ++(mission->progress >= mission->reward_count ? notice->reward_num : notice->notice_num);
    }
    return notice;
}
