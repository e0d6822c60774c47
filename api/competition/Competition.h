#pragma once

#include "api/base/Record.h"

// The competition of two teams. Teams are numbered 1 (red) and 2 (blue); 0 is none. `status` of rounds and panels: 0
// not open, 1 open, 2 being counted, 3 over.

namespace Ivra::Http::Competition {

// The player's part in a round.
struct CompetitionRoundInfo {
    int32_t round{};
    int32_t status{};
    int32_t lotted_team_id{};  // the team into which the player was drawn
    int32_t winner_team{};
    RECORD(CompetitionRoundInfo, round, status, lotted_team_id, winner_team)
};

struct CompetitionEventInfo {
    int32_t competition_id{};
    std::vector<std::shared_ptr<CompetitionRoundInfo>> round_infos;
    RECORD(CompetitionEventInfo, competition_id, round_infos)
};

// A panel of the board as it stands. `situation`: 0 even, 1 and 2 how clearly its team leads, 3 hidden.
struct CompetitionPanelInfo {
    int32_t panel{};
    int32_t taken_team{};
    int32_t situation{};
    int32_t status{};
    int32_t achieve_count{};
    int32_t bonus_point{};  // in tenths
    RECORD(CompetitionPanelInfo, panel, taken_team, situation, status, achieve_count, bonus_point)
};

struct CompetitionPanelResult {
    int32_t panel{};
    int32_t taken_team{};
    RECORD(CompetitionPanelResult, panel, taken_team)
};

struct CompetitionRoundResult {
    int32_t round{};
    int32_t winner_team{};
    std::vector<std::shared_ptr<CompetitionPanelResult>> panels;
    RECORD(CompetitionRoundResult, round, winner_team, panels)
};

struct GetCompetitionPortalResponse : Response {
    int32_t round{};  // the one that runs, like everything but the last
    int32_t lotted_team_id{};
    std::vector<std::shared_ptr<CompetitionPanelInfo>> panels;
    int32_t status{};
    std::vector<std::shared_ptr<CompetitionRoundResult>> past_round_result;
    RECORD(GetCompetitionPortalResponse, round, lotted_team_id, panels, status, past_round_result)
};

struct GetCompetitionPortalRequest : Call<GetCompetitionPortalRequest, GetCompetitionPortalResponse> {
    static constexpr CallSettings call{.path = "GetCompetitionPortal.do"};
    int32_t competition_id{};
    FORM_FIELDS(competition_id)
};

struct LotteryCompetitionTeamResponse : Response {
    std::shared_ptr<CompetitionRoundInfo> round_info;
    RECORD(LotteryCompetitionTeamResponse, round_info)
};

// Draws the player into a team for a round.
struct LotteryCompetitionTeamRequest : Call<LotteryCompetitionTeamRequest, LotteryCompetitionTeamResponse> {
    static constexpr CallSettings call{.path = "LotteryCompetitionTeam.do"};
    int32_t competition_id{};
    int32_t round{};
    FORM_FIELDS(competition_id, round)
};

}  // namespace Ivra::Http::Competition
