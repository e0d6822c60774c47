#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/store/Records.h"

namespace Ivra::Http {
struct CompetitionBase;
namespace Competition {
struct CompetitionEventInfo;
struct CompetitionRoundInfo;
struct GetCompetitionPortalResponse;
}  // namespace Competition
}  // namespace Ivra::Http
namespace Ivra::Scenes::Competition {
struct CompetitionData;
struct CompetitionEventInfoData;
struct CompetitionPortalData;
struct CompetitionRoundInfoData;
}  // namespace Ivra::Scenes::Competition

namespace Ivra::Util::Repository {

// The competitions of two teams, and what the player has seen of them.
class CompetitionRepository {
public:
    using CompetitionData = Scenes::Competition::CompetitionData;
    using RoundInfo = Scenes::Competition::CompetitionRoundInfoData;

    CompetitionRepository();

    int32_t UpdateCompetitionBase(const std::vector<Http::CompetitionBase>& rows);
    const Records<CompetitionData>& GetCompetitionDataList() const { return competitions_; }
    std::shared_ptr<CompetitionData> GetAvailableCompetitionData() const;  // the one that runs now
    std::shared_ptr<CompetitionData> GetAvailableCompetitionData(int32_t competitionId) const;

    void UpdateCompetitionPortalData(const std::shared_ptr<Http::Competition::GetCompetitionPortalResponse>& answer);
    const std::shared_ptr<Scenes::Competition::CompetitionPortalData>& GetPortalData() const { return portal_; }

    // The player's part, as the home screen's answer tells it; never nullptr.
    void UpdateCompetitionEventInfo(const std::shared_ptr<Http::Competition::CompetitionEventInfo>& info);
    const std::shared_ptr<Scenes::Competition::CompetitionEventInfoData>& GetHomeCompetitionData() const {
        return eventInfo_;
    }
    void UpdateRoundInfo(const Http::Competition::CompetitionRoundInfo& info);
    std::shared_ptr<RoundInfo> GetAvailableRoundInfo() const;
    std::shared_ptr<RoundInfo> GetLatestFinishRound() const;
    bool IsTeamSelected() const;  // also when no round is open

    // These lie in the settings.
    bool IsCheckedIntroduction() const;
    void UpdateIntroduction(bool isChecked);
    bool IsCheckedResult() const;  // of the latest round that is over; there is nothing to check without a team
    void UpdateCheckedResult(int32_t roundNum);

    // Whether the home screen has to show something of it: the introduction, a result or the draw of the team.
    bool IsShowCompetitionDialog() const;
    bool IsAvailableCompetitionBG() const { return GetAvailableCompetitionData() != nullptr; }
    std::string GetAvailableCompetitionBG() const;  // in the colour of the player's team

private:
    Records<CompetitionData> competitions_;
    std::shared_ptr<Scenes::Competition::CompetitionPortalData> portal_;
    std::shared_ptr<Scenes::Competition::CompetitionEventInfoData> eventInfo_;
};

}  // namespace Ivra::Util::Repository
