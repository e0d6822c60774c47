#pragma once

#include <memory>
#include <vector>

#include "api/event/Event.h"

namespace Ivra::Http::Event {
struct EventBase;
}

namespace Ivra::Scenes::Map::EventListDialog {

// Two types of events are trials.
bool IsTrial(const Http::Event::EventBase& event);

// Notes how these trials stand now. The data store knows others, too, and keeps them as they are.
void UpdateTrials(const std::vector<std::shared_ptr<Http::Event::EventInfo>>& trials);

}  // namespace Ivra::Scenes::Map::EventListDialog
