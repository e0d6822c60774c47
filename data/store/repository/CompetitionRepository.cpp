/*
 * Holds the competitions with their times and the player's own part in them, and derives from both
 * the dialog and the background of the home screen. UpdateCompetitionEventInfo replaces the
 * player's part as a whole, while UpdateRoundInfo changes a single round in it. What the player
 * has seen lies in the settings; the number of the last checked round belongs to the competition
 * whose id is stored beside it and starts again at 0 for another.
 */
#include "data/store/repository/CompetitionRepository.h"

#include <algorithm>

#include "api/competition/Competition.h"
#include "api/master/Season.h"
#include "data/settings/PrefsManager.h"
#include "data/store/model/CompetitionData.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Util::Repository {

using Scenes::Competition::CompetitionEventInfoData;
using Scenes::Competition::CompetitionPortalData;
using Scenes::Competition::RoundStatusDef;
using Scenes::Competition::TeamColor;
using Scenes::Setting::PrefsManager;
using Keys = PrefsManager::Competition;

namespace {

// The competition to which the other settings belong.
constexpr const char* kCheckedCompetition = "CHECKED_COMPETITION";

}  // namespace

// Starts with an empty object, since the round lookups dereference `eventInfo_` without a test,
// even before the first answer.
CompetitionRepository::CompetitionRepository() : eventInfo_(std::make_shared<CompetitionEventInfoData>()) {}

int32_t CompetitionRepository::UpdateCompetitionBase(const std::vector<Http::CompetitionBase>& rows) {
    competitions_.clear();
    for (const auto& row : rows) competitions_.push_back(std::make_shared<CompetitionData>(row));
    return static_cast<int32_t>(competitions_.size());
}

std::shared_ptr<CompetitionRepository::CompetitionData> CompetitionRepository::GetAvailableCompetitionData() const {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    const auto found = std::ranges::find_if(competitions_, [&](const auto& competition) {
        // A start or an end of 0 rules a competition out. Both ends belong to the span: from 100
        // to 200, the times 100 and 200 count and 201 doesn't.
        return competition->StartTs != 0 && competition->EndTs != 0 && competition->StartTs <= now &&
               now <= competition->EndTs;
    });
    return found == competitions_.end() ? nullptr : *found;
}

std::shared_ptr<CompetitionRepository::CompetitionData> CompetitionRepository::GetAvailableCompetitionData(
    int32_t competitionId) const {
    // Goes by the id alone and doesn't ask the clock, so a competition that is over or yet to come
    // is found as well.
    const auto found = std::ranges::find_if(
        competitions_, [&](const auto& competition) { return competition->CompetitionId == competitionId; });
    return found == competitions_.end() ? nullptr : *found;
}

void CompetitionRepository::UpdateCompetitionPortalData(
    const std::shared_ptr<Http::Competition::GetCompetitionPortalResponse>& answer) {
    portal_ = answer ? std::make_shared<CompetitionPortalData>(*answer) : nullptr;
}

void CompetitionRepository::UpdateCompetitionEventInfo(
    const std::shared_ptr<Http::Competition::CompetitionEventInfo>& info) {
    // Replaced even for a null `info`, so that the pointer stays usable and the rounds of the
    // former answer are gone.
    eventInfo_ = std::make_shared<CompetitionEventInfoData>(info.get());
    // No result of another competition has been seen yet.
    if (!info || PrefsManager::GetInt(kCheckedCompetition, 0, true) == info->competition_id) return;
    PrefsManager::SetInt(kCheckedCompetition, info->competition_id);
    // Rounds are compared by number. If round 3 of the former competition stayed stored, rounds 1
    // to 3 of the new one would pass for checked.
    UpdateCheckedResult(0);
}

void CompetitionRepository::UpdateRoundInfo(const Http::Competition::CompetitionRoundInfo& info) {
    const auto& rounds = eventInfo_->Rounds;
    const auto round = std::ranges::find_if(rounds, [&](const auto& known) { return known->Round == info.round; });
    // The round is changed in place, so those who already hold it see the new state. A round that
    // the last event info didn't have is ignored.
    if (round != rounds.end()) (*round)->UpdateRoundInfoData(info);
}

std::shared_ptr<CompetitionRepository::RoundInfo> CompetitionRepository::GetAvailableRoundInfo() const {
    const auto& rounds = eventInfo_->Rounds;
    const auto round =
        std::ranges::find_if(rounds, [](const auto& info) { return info->Status == RoundStatusDef::AVAILABLE; });
    return round == rounds.end() ? nullptr : *round;
}

std::shared_ptr<CompetitionRepository::RoundInfo> CompetitionRepository::GetLatestFinishRound() const {
    std::shared_ptr<RoundInfo> latest;
    for (const auto& round : eventInfo_->Rounds) {
        // Takes the highest number among the finished rounds and doesn't rely on the order of the
        // list.
        if (round->Status == RoundStatusDef::FINISHED && (!latest || round->Round > latest->Round)) latest = round;
    }
    return latest;
}

bool CompetitionRepository::IsTeamSelected() const {
    const auto round = GetAvailableRoundInfo();
    // True means that there is no draw to show now: no round is open, the team is known, or the
    // draw was put off. That last flag is static, so it holds for all rounds at once.
    return !round || round->IsSelected() || RoundInfo::isDrawPutOff;
}

bool CompetitionRepository::IsCheckedIntroduction() const {
    return PrefsManager::GetBool(Keys::CHECKED_INTRODUCTION, false, true);
}

void CompetitionRepository::UpdateIntroduction(bool isChecked) {
    PrefsManager::SetBool(Keys::CHECKED_INTRODUCTION, isChecked);
}

bool CompetitionRepository::IsCheckedResult() const {
    const auto round = GetLatestFinishRound();
    // The stored number covers the earlier rounds, too. With 2 stored, round 2 is checked; once
    // round 3 is finished, its result is due.
    return !round || !round->IsSelected() || PrefsManager::GetInt(Keys::CHECKED_RESULT, 0, true) >= round->Round;
}

void CompetitionRepository::UpdateCheckedResult(int32_t roundNum) {
    PrefsManager::SetInt(Keys::CHECKED_RESULT, roundNum);
}

bool CompetitionRepository::IsShowCompetitionDialog() const {
    // Both sources have to agree: a competition must run by the clock, and the player's own info
    // must be available. Otherwise the marks in the settings don't matter.
    if (!GetAvailableCompetitionData() || !eventInfo_->IsAvailable()) return false;
    return !IsCheckedIntroduction() || !IsTeamSelected() || !IsCheckedResult();
}

std::string CompetitionRepository::GetAvailableCompetitionBG() const {
    constexpr const char* kNeutral = "bg_home_002.png";
    const auto competition = GetAvailableCompetitionData();
    if (!competition) return kNeutral;
    // The competition's own rounds tell which one is running. One whose result is still being
    // aggregated counts as well, so the team's colour stays until that is done.
    const auto running = std::ranges::find_if(competition->Rounds, [](const auto& round) {
        const RoundStatusDef status = round.GetRoundStatus();
        return status == RoundStatusDef::AVAILABLE || status == RoundStatusDef::AGGREGATING;
    });
    if (running == competition->Rounds.end()) return kNeutral;
    // The colour comes from the player's info, matched by the round's number. If the round is
    // missing there or has neither colour, the neutral picture stays.
    for (const auto& round : eventInfo_->Rounds) {
        if (round->Round != running->Round) continue;
        if (round->LottedTeamColor == TeamColor::Red) return "bg_home_003.png";
        if (round->LottedTeamColor == TeamColor::Blue) return "bg_home_004.png";
        break;
    }
    return kNeutral;
}

}  // namespace Ivra::Util::Repository
