#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "data/store/model/TrialLibraryData.h"
#include "engine/base/Value.h"

// How other screens open the overlay "Map.EventListDialog.TrialLibrary.TrialLibraryOpen": it opens a trial that is over
// once more.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen {

struct Argument : Engine::Boxed {
    explicit Argument(std::shared_ptr<TrialLibraryData> trial, std::function<void(int32_t button)> closed = {})
        : trial(std::move(trial)), closed(std::move(closed)) {}

    std::shared_ptr<TrialLibraryData> trial;
    std::function<void(int32_t button)> closed;
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen
