#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/TrialLibraryData.h"
#include "engine/base/Value.h"

// How other screens open those of events and trials.

// The overlay "Map.Quest.SelectEvent": the quests of one event or trial.
namespace Ivra::Scenes::Map::Quest::SelectEvent {

struct Argument : Engine::Boxed {
    using MAP_STATUS = Util::IDataRepository::MAP_STATUS;

    Argument(MAP_STATUS status, std::shared_ptr<Common::QuestSelect> quest,
             std::function<void(const std::shared_ptr<Common::QuestSelect>& chosen)> callback = {},
             std::function<void()> help = {})
        : status(status), quest(std::move(quest)), callback(std::move(callback)), help(std::move(help)) {}

    MAP_STATUS status;
    std::shared_ptr<Common::QuestSelect> quest;  // which event
    std::function<void(const std::shared_ptr<Common::QuestSelect>& chosen)> callback;
    std::function<void()> help;
};

}  // namespace Ivra::Scenes::Map::Quest::SelectEvent

// The overlay "Map.EventListDialog.TrialLibrary.TrialLibraryOpen": opens a trial that is over once more.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen {

struct Argument : Engine::Boxed {
    explicit Argument(std::shared_ptr<TrialLibraryData> trial, std::function<void(int32_t button)> closed = {})
        : trial(std::move(trial)), closed(std::move(closed)) {}

    std::shared_ptr<TrialLibraryData> trial;
    std::function<void(int32_t button)> closed;
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen
