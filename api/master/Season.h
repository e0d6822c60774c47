#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "api/master/Item.h"
#include "engine/reflect/Record.h"

// The two events that run over a whole season: the battle pass and the competition of two teams.
// Times are milliseconds since 1970 in UTC.

namespace Ivra::Http {

struct BattlePassRankBase {
    int32_t rank{};
    std::string name;
    std::string special_name;
    int32_t require_point{};
    std::vector<Item::Reward> normal_rewards;
    std::vector<Item::Reward> paid_rewards;
    bool advertise{};
    RECORD(BattlePassRankBase, rank, name, special_name, require_point, normal_rewards, paid_rewards, advertise)
};

// A pass whose ranks, in ascending order, reward the points earned in battle.
struct BattlePassEventBase {
    int32_t event_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    int32_t display_card_base_id{};
    std::string logo_image_name;
    std::string bgm_name;
    std::string background_image_name;
    std::string result_banner_name;
    std::vector<BattlePassRankBase> ranks;
    int32_t catalog_id{};
    RECORD(BattlePassEventBase, event_id, start_ts, end_ts, display_card_base_id, logo_image_name, bgm_name,
           background_image_name, result_banner_name, ranks, catalog_id)
};

struct CompetitionTeamBase {
    int32_t competition_id{};
    int32_t round{};
    int32_t team{};
    std::string team_name;
    std::string icon_name;
    RECORD(CompetitionTeamBase, competition_id, round, team, team_name, icon_name)
};

// A field of the competition's board, held by the team that does better in its mission.
struct CompetitionPanelBase {
    int32_t competition_id{};
    int32_t round{};
    int32_t panel{};
    std::string panel_text;
    int32_t competition_mission_type{};
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(CompetitionPanelBase, competition_id, round, panel, panel_text, competition_mission_type, start_ts, end_ts)
};

// Open from `start_ts`, counted from `aggregate_ts`, decided at `result_ts`.
struct CompetitionRoundBase {
    int32_t competition_id{};
    int32_t round{};
    std::string theme_text;
    int64_t start_ts{};
    int64_t aggregate_ts{};
    int64_t result_ts{};
    std::vector<CompetitionTeamBase> teams;
    std::vector<CompetitionPanelBase> panels;
    RECORD(CompetitionRoundBase, competition_id, round, theme_text, start_ts, aggregate_ts, result_ts, teams, panels)
};

struct CompetitionBase {
    int32_t competition_id{};
    int64_t start_ts{};
    int64_t end_ts{};
    std::vector<CompetitionRoundBase> rounds;
    RECORD(CompetitionBase, competition_id, start_ts, end_ts, rounds)
};

}  // namespace Ivra::Http
