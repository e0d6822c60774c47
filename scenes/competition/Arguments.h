#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/Value.h"

// How the competition's screens are opened; see CompetitionUtil.h.
namespace Ivra::Scenes::Competition {

struct CompetitionData;
struct CompetitionPortalData;
struct CompetitionRoundInfoData;
using CompetitionPtr = std::shared_ptr<CompetitionData>;
using Closed = std::function<void(int32_t)>;

namespace InfoPortal {
struct Argument : Engine::Boxed {
    explicit Argument(CompetitionPtr competition) : competitionData(std::move(competition)) {}
    CompetitionPtr competitionData;
};
// Of both dialogs about the rounds.
struct RoundsArgument : Engine::Boxed {
    RoundsArgument(CompetitionPtr competition, std::shared_ptr<CompetitionPortalData> portal)
        : competitionData(std::move(competition)), portalData(std::move(portal)) {}
    CompetitionPtr competitionData;
    std::shared_ptr<CompetitionPortalData> portalData;
};
}  // namespace InfoPortal

namespace Introduction {
struct Argument : Engine::Boxed {
    explicit Argument(Closed callback) : callback(std::move(callback)) {}
    Closed callback;
};
}  // namespace Introduction

namespace LotteryTeam {
struct Argument : Engine::Boxed {
    Argument(int32_t competitionId, int32_t round, Closed callback)
        : competitionId(competitionId), round(round), callback(std::move(callback)) {}
    int32_t competitionId, round;
    Closed callback;
};
}  // namespace LotteryTeam

namespace Result {
struct Argument : Engine::Boxed {
    Argument(int32_t competitionId, std::shared_ptr<CompetitionRoundInfoData> roundInfo, Closed callback)
        : competitionId(competitionId), roundInfo(std::move(roundInfo)), callback(std::move(callback)) {}
    int32_t competitionId;
    std::shared_ptr<CompetitionRoundInfoData> roundInfo;
    Closed callback;
};
}  // namespace Result

}  // namespace Ivra::Scenes::Competition
