#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Http {
namespace StoryMap {
struct AreaDetail;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
struct QuestSelect;
}  // namespace Ivra::Scenes::Common
namespace Ivra::Scenes::Competition {
struct CompetitionRoundInfoData;
}

namespace Ivra::Scenes::Connection {

// What the hub, its arrival events and the tutorials need of the world's screens. Those fill in their part at start.
// Whatever has no screen yet is passed over: its callback comes at once.
struct WorldServices {
    using Done = std::function<void()>;

    // The argument of the scene "Map": maps of the world, or else the areas of a story map.
    using AreaList = std::vector<std::shared_ptr<Http::StoryMap::AreaDetail>>;
    std::function<Engine::Value(std::optional<std::vector<int32_t>> maps, std::optional<AreaList> storyAreas)>
        makeMapArgument = [](const auto&, const auto&) { return Engine::Value(); };

    // The scene "Map.Mission.Pannel" with the panel for beginners.
    std::function<void(Done closed)> openPanelMissions = [](const auto& closed) { closed(); };

    // Ivra::Scenes::Competition::CompetitionUtil. What was shown is noted here.
    struct Competition {
        std::function<void(Done loaded)> load = [](const auto& loaded) { loaded(); };
        std::function<void(Done closed)> showIntroduction = [](const auto& closed) { closed(); };
        std::function<void(std::shared_ptr<Scenes::Competition::CompetitionRoundInfoData> round, Done closed)>
            showResult = [](const auto&, const auto& closed) { closed(); };
        std::function<void(int32_t round, Done closed)> showTeamDraw = [](int32_t, const auto& closed) { closed(); };
        std::function<void()> openPortal = [] {};
    } competition;

    // The scene "Map.EventListDialog" with the trials, and its window of trial cycles. Each tells whether it has
    // opened.
    using Opened = std::function<void(bool isOpen)>;
    std::function<void(Opened opened)> openTrials = [](const auto& opened) { opened(false); };
    std::function<void(Opened opened)> openTrialCycles = [](const auto& opened) { opened(false); };

    static WorldServices current;
};

}  // namespace Ivra::Scenes::Connection
