/*
 * Turns the server's competition records into plain values that the rest of the program can hold
 * and search. The master rows nest: a competition builds its rounds, and each round builds its
 * teams and panels. The player's side and the portal come from lists of pointers, whose null
 * entries are dropped on the way. Numbers become enums by a bare cast, so a value outside the
 * enumerators is kept as it is. Lookups return pointers into the owner's vectors, which stay valid
 * only while that owner lives and its vector is not changed.
 */
#include "data/store/model/CompetitionData.h"

#include <algorithm>

#include "api/competition/Competition.h"
#include "api/master/Season.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Scenes::Competition {
namespace {

// The record whose number this is, or nullptr.
template <class Record>
const Record* FindBy(const std::vector<Record>& records, int32_t Record::*number, int32_t wanted) {
    // The member pointer serves as the projection, so one search fits teams, panels and rounds
    // alike. If a number occurs twice, the first record wins.
    const auto found = std::ranges::find(records, wanted, number);
    return found == records.end() ? nullptr : &*found;
}

std::string OneLine(std::string text) {
    // Line breaks are removed without a space in their place, so "AB\r\nCD" becomes "ABCD". The
    // text is taken by value, which leaves the caller's string as it was.
    std::erase_if(text, [](char c) { return c == '\r' || c == '\n'; });
    return text;
}

// The records of an answer's list, without its gaps.
template <class Record, class Info>
std::vector<Record> RecordsOf(const std::vector<std::shared_ptr<Info>>& infos) {
    std::vector<Record> records;
    for (const auto& info : infos) {
        if (info) records.emplace_back(*info);
    }
    return records;
}

}  // namespace

// The team's number is also its colour: 0 is None, 1 Red and 2 Blue.
CompetitionTeamData::CompetitionTeamData(const Http::CompetitionTeamBase& row)
    : CompetitionId(row.competition_id),
      Round(row.round),
      Team(row.team),
      TeamName(row.team_name),
      IconName(row.icon_name),
      TeamColor(static_cast<Competition::TeamColor>(row.team)) {}

CompetitionPanelData::CompetitionPanelData(const Http::CompetitionPanelBase& row)
    : CompetitionId(row.competition_id),
      Round(row.round),
      Panel(row.panel),
      PanelText(row.panel_text),
      PanelTextOneLine(OneLine(row.panel_text)),
      MissionTypeDef(static_cast<PanelMissionTypeDef>(row.competition_mission_type)),
      StartTs(row.start_ts),
      EndTs(row.end_ts) {}

// The iterator pairs let the vectors construct each element directly from its row, which works
// although the element constructors are explicit.
CompetitionRoundData::CompetitionRoundData(const Http::CompetitionRoundBase& row)
    : CompetitionId(row.competition_id),
      Round(row.round),
      ThemeText(row.theme_text),
      StartTs(row.start_ts),
      AggregateTs(row.aggregate_ts),
      ResultTs(row.result_ts),
      Teams(row.teams.begin(), row.teams.end()),
      Panels(row.panels.begin(), row.panels.end()) {}

// Each time stamp belongs to the phase it opens: with 100, 200 and 300 as start, aggregate and
// result, 99 is NOT_OPEN, 100 AVAILABLE, 200 AGGREGATING and 300 FINISHED. The tests rely on the
// stamps being in ascending order. This goes by the client's time, so it can differ from the
// status that the server sends.
RoundStatusDef CompetitionRoundData::GetRoundStatus() const {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    if (now < StartTs) return RoundStatusDef::NOT_OPEN;
    if (now < AggregateTs) return RoundStatusDef::AVAILABLE;
    return now < ResultTs ? RoundStatusDef::AGGREGATING : RoundStatusDef::FINISHED;
}

const CompetitionTeamData* CompetitionRoundData::GetTeamData(int32_t team) const {
    return FindBy(Teams, &CompetitionTeamData::Team, team);
}

const CompetitionPanelData* CompetitionRoundData::GetPanelData(int32_t panel) const {
    return FindBy(Panels, &CompetitionPanelData::Panel, panel);
}

CompetitionData::CompetitionData(const Http::CompetitionBase& row)
    : CompetitionId(row.competition_id),
      StartTs(row.start_ts),
      EndTs(row.end_ts),
      Rounds(row.rounds.begin(), row.rounds.end()) {}

// Searches by the round's number, not by its place in the vector, so a number past the last round
// gives nullptr.
const CompetitionRoundData* CompetitionData::GetRoundData(int32_t round) const {
    return FindBy(Rounds, &CompetitionRoundData::Round, round);
}

const CompetitionTeamData* CompetitionData::GetTeamData(int32_t round, int32_t team) const {
    // An unknown round and an unknown team both end in nullptr, so the caller cannot tell them
    // apart.
    const CompetitionRoundData* data = GetRoundData(round);
    return data ? data->GetTeamData(team) : nullptr;
}

// Overwrites the object in place, so everyone who shares it sees the new state. The drawn team is
// stored as number and as colour. Both must be set together, because IsSelected() looks at the
// colour alone.
void CompetitionRoundInfoData::UpdateRoundInfoData(const Http::Competition::CompetitionRoundInfo& info) {
    Round = info.round;
    Status = static_cast<RoundStatusDef>(info.status);
    LottedTeamId = info.lotted_team_id;
    WinnerTeam = info.winner_team;
    LottedTeamColor = static_cast<TeamColor>(info.lotted_team_id);
}

// Without a record the object stays unavailable, with the invalid id and no rounds. A record with
// an empty round list still counts as available.
CompetitionEventInfoData::CompetitionEventInfoData(const Http::Competition::CompetitionEventInfo* info)
    : isAvailable_(info != nullptr) {
    if (!info) return;
    CompetitionId = info->competition_id;
    for (const auto& round : info->round_infos) {
        if (round) Rounds.push_back(std::make_shared<CompetitionRoundInfoData>(*round));
    }
}

// The bonus is divided by ten, so 15 becomes 1.5. Zero and negative values become 0.
CompetitionPanelInfoData::CompetitionPanelInfoData(const Http::Competition::CompetitionPanelInfo& info)
    : Panel(info.panel),
      TakenTeamColor(static_cast<TeamColor>(info.taken_team)),
      SituationDef(static_cast<PanelSituationDef>(info.situation)),
      StatusDef(static_cast<PanelStatusDef>(info.status)),
      AchieveCount(info.achieve_count),
      RealBonusPoint(info.bonus_point > 0 ? static_cast<float>(info.bonus_point) / 10.f : 0) {}

CompetitionPanelResultData::CompetitionPanelResultData(const Http::Competition::CompetitionPanelResult& result)
    : Panel(result.panel), TakenTeamColor(static_cast<TeamColor>(result.taken_team)) {}

CompetitionRoundResultData::CompetitionRoundResultData(const Http::Competition::CompetitionRoundResult& result)
    : Round(result.round),
      WinnerTeamColor(static_cast<TeamColor>(result.winner_team)),
      PanelResults(RecordsOf<CompetitionPanelResultData>(result.panels)) {}

CompetitionPortalData::CompetitionPortalData(const Http::Competition::GetCompetitionPortalResponse& answer)
    : Round(answer.round),
      StatusDef(static_cast<RoundStatusDef>(answer.status)),
      LottedTeamColor(static_cast<TeamColor>(answer.lotted_team_id)),
      PanelInfoDatas(RecordsOf<CompetitionPanelInfoData>(answer.panels)),
      PastRoundResultDatas(RecordsOf<CompetitionRoundResultData>(answer.past_round_result)) {}

const CompetitionPanelInfoData* CompetitionPortalData::GetPanelInfoData(int32_t panel) const {
    return FindBy(PanelInfoDatas, &CompetitionPanelInfoData::Panel, panel);
}

// Counts a panel only while it is open and not even. If Red holds three panels, one of them EVEN,
// one LITTLE_SUPERIOR and one already FINISHED, the result is 1. A HIDDEN situation is counted
// too, since only EVEN is ruled out.
int32_t CompetitionPortalData::GetAvailableTeamPanelCount(TeamColor team) const {
    return static_cast<int32_t>(std::ranges::count_if(PanelInfoDatas, [&](const auto& panel) {
        return panel.TakenTeamColor == team && panel.StatusDef == PanelStatusDef::AVAILABLE &&
               panel.SituationDef != PanelSituationDef::EVEN;
    }));
}

}  // namespace Ivra::Scenes::Competition
