#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Ivra::Http {
struct CompetitionBase;
struct CompetitionPanelBase;
struct CompetitionRoundBase;
struct CompetitionTeamBase;
namespace Competition {
struct CompetitionEventInfo;
struct CompetitionPanelInfo;
struct CompetitionPanelResult;
struct CompetitionRoundInfo;
struct CompetitionRoundResult;
struct GetCompetitionPortalResponse;
}  // namespace Competition
}  // namespace Ivra::Http

// The competition of two teams, red and blue, for the panels of a board. It runs in rounds, for each of which the
// player is drawn into a team. The server counts and decides.

namespace Ivra::Scenes::Competition {

enum class RoundStatusDef : int32_t { NONE = -1, NOT_OPEN, AVAILABLE, AGGREGATING, FINISHED };
enum class PanelStatusDef : int32_t { NONE = -1, NOT_OPEN, AVAILABLE, AGGREGATING, FINISHED };
enum class PanelSituationDef : int32_t { NONE = -1, EVEN, LITTLE_SUPERIOR, SUPERIOR, HIDDEN };
enum class PanelMissionTypeDef : int32_t {
    NONE = -1,
    QUEST = 1,
    DIFFICULTY,
    WORD_LENGHT,
    TOTAL_COMBO_COUNT,
    QUEST_TURN,
    COMBO_COUNT_OVER,
    LIMITED_RARITY,
};
enum class TeamColor : int32_t { None, Red, Blue };  // a team's number

struct CompetitionDef {
    static constexpr int32_t INVALID_COMPETITION_ID = -1;
};

// The master data.

struct CompetitionTeamData {
    explicit CompetitionTeamData(const Http::CompetitionTeamBase& row);

    int32_t CompetitionId;
    int32_t Round;
    int32_t Team;
    std::string TeamName;
    std::string IconName;
    Competition::TeamColor TeamColor;
};

struct CompetitionPanelData {
    explicit CompetitionPanelData(const Http::CompetitionPanelBase& row);

    int32_t CompetitionId;
    int32_t Round;
    int32_t Panel;
    std::string PanelText;
    std::string PanelTextOneLine;
    PanelMissionTypeDef MissionTypeDef;
    int64_t StartTs;
    int64_t EndTs;
};

struct CompetitionRoundData {
    explicit CompetitionRoundData(const Http::CompetitionRoundBase& row);

    int32_t CompetitionId;
    int32_t Round;
    std::string ThemeText;
    int64_t StartTs;
    int64_t AggregateTs;  // from here on the points are counted
    int64_t ResultTs;
    std::vector<CompetitionTeamData> Teams;
    std::vector<CompetitionPanelData> Panels;

    RoundStatusDef GetRoundStatus() const;  // now
    const CompetitionTeamData* GetTeamData(int32_t team) const;
    const CompetitionPanelData* GetPanelData(int32_t panel) const;
};

struct CompetitionData {
    static constexpr int32_t MinRound = 1;

    explicit CompetitionData(const Http::CompetitionBase& row);

    int32_t CompetitionId;
    int64_t StartTs;
    int64_t EndTs;
    std::vector<CompetitionRoundData> Rounds;

    int32_t MaxRound() const { return static_cast<int32_t>(Rounds.size()); }
    const CompetitionRoundData* GetRoundData(int32_t round) const;
    const CompetitionRoundData* GetNextRoundData(int32_t round) const { return GetRoundData(round + 1); }
    const CompetitionTeamData* GetTeamData(int32_t round, int32_t team) const;
};

// The player's part in it.

struct CompetitionRoundInfoData {
    explicit CompetitionRoundInfoData(const Http::Competition::CompetitionRoundInfo& info) {
        UpdateRoundInfoData(info);
    }
    void UpdateRoundInfoData(const Http::Competition::CompetitionRoundInfo& info);

    int32_t Round{};
    RoundStatusDef Status{};  // as the server says
    int32_t LottedTeamId{};   // 0 until the player is drawn into a team
    int32_t WinnerTeam{};
    TeamColor LottedTeamColor{};

    bool IsSelected() const { return LottedTeamColor != TeamColor::None; }

    // The draw has failed. The player isn't asked again before the next start.
    static inline bool isDrawPutOff = false;
};

struct CompetitionEventInfoData {
    explicit CompetitionEventInfoData(const Http::Competition::CompetitionEventInfo* info = nullptr);

    int32_t CompetitionId = CompetitionDef::INVALID_COMPETITION_ID;
    std::vector<std::shared_ptr<CompetitionRoundInfoData>> Rounds;

    bool IsAvailable() const { return isAvailable_; }

private:
    bool isAvailable_ = false;
};

// The board of the round that runs, and the rounds before it.

struct CompetitionPanelInfoData {
    explicit CompetitionPanelInfoData(const Http::Competition::CompetitionPanelInfo& info);

    int32_t Panel;
    TeamColor TakenTeamColor;
    PanelSituationDef SituationDef;
    PanelStatusDef StatusDef;
    int32_t AchieveCount;
    float RealBonusPoint;
};

struct CompetitionPanelResultData {
    explicit CompetitionPanelResultData(const Http::Competition::CompetitionPanelResult& result);

    int32_t Panel;
    TeamColor TakenTeamColor;
};

struct CompetitionRoundResultData {
    explicit CompetitionRoundResultData(const Http::Competition::CompetitionRoundResult& result);

    int32_t Round;
    TeamColor WinnerTeamColor;
    std::vector<CompetitionPanelResultData> PanelResults;
};

struct CompetitionPortalData {
    explicit CompetitionPortalData(const Http::Competition::GetCompetitionPortalResponse& answer);

    int32_t Round;
    RoundStatusDef StatusDef;
    TeamColor LottedTeamColor;
    std::vector<CompetitionPanelInfoData> PanelInfoDatas;
    std::vector<CompetitionRoundResultData> PastRoundResultDatas;

    const CompetitionPanelInfoData* GetPanelInfoData(int32_t panel) const;
    // The panels that a team holds now.
    int32_t GetAvailableTeamPanelCount(TeamColor team) const;
};

}  // namespace Ivra::Scenes::Competition
