#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

#include "data/store/model/TrialLibraryData.h"
#include "engine/base/Value.h"

// How other screens open the library of trials.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

enum class TabStatus : int32_t { SCHEDULE_LIST, LIBRARY };

// The overlay "Map.EventListDialog.TrialLibrary": when trials come back, and which of them the player can reopen.
struct Argument : Engine::Boxed {
    explicit Argument(TabStatus type, std::function<void(int32_t)> closed = {})
        : type_(type), closed(std::move(closed)) {}

    TabStatus type_;  // the page that is shown first
    std::function<void(int32_t)> closed;
};

// The overlay "Map.EventListDialog.TrialLibrary.TrialLibraryOpen": one trial that is closed, and what it costs to open
// it for a while. From there the player goes on to the trials.
namespace TrialLibraryOpen {

struct Argument : Engine::Boxed {
    explicit Argument(std::shared_ptr<TrialLibraryData> trial, std::function<void(int32_t)> closed = {})
        : trial_library_data(std::move(trial)), closed(std::move(closed)) {}

    std::shared_ptr<TrialLibraryData> trial_library_data;  // only its event is looked at
    std::function<void(int32_t)> closed;
};

}  // namespace TrialLibraryOpen

// The overlay "Map.EventListDialog.TrialLibrary.TrialPointAppear": which trials are new in the library.
namespace TrialPointAppear {

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void(int32_t)> callback) : callback(std::move(callback)) {}

    std::function<void(int32_t)> callback;
};

}  // namespace TrialPointAppear
}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
