#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "data/util/DayWatch.h"

namespace Ivra::Http::Map {
struct MapResponse;
}

namespace Ivra::Scenes::Connection {

// The calls that bring the player's state in the world up to date. What an answer brings is in the data store when the
// callback comes. It gets false when there is none, after the player has read why; nothing comes when the game starts
// anew.
class WorldRequests {
public:
    using Answered = std::function<void(bool isThere)>;

    // With event 0 and map 0, the whole world.
    static void RequestMap(int32_t event_id, int32_t map_id, Answered answered);
    // For whoever asks in its own way.
    static void TakeOver(const Http::Map::MapResponse& answer);
    static void RequestHome(Answered answered);
    // Whether a day has begun since home was asked for: what it tells, and what it brings each day, is another now.
    static bool IsHomeOutdated() { return homeDay_ && homeDay_->IsOver(); }
    // The areas of a story map go to the map recorder.
    static void RequestStoryMap(int32_t story_map_id, Answered answered);

private:
    static inline std::optional<Util::DayWatch> homeDay_;
};

}  // namespace Ivra::Scenes::Connection
