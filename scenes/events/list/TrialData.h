#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Ivra::Http::Event {
struct EventInfo;
}

namespace Ivra::Scenes::Map::EventListDialog {

// In the order in which the list has them. Trials without a category follow the others before them.
enum class CategoryType : int32_t { None, Attention, Beginner, Rarity5, Rarity4, Playable, Unplayable, Max };

// A row of the list of trials: a trial, or the title above those of a category.
struct TrialData {
    std::shared_ptr<Http::Event::EventInfo> eventData;  // nullptr in a title
    CategoryType categoryType{};

    bool HasQuest() const;
    std::string CategoryTitle() const;
};

}  // namespace Ivra::Scenes::Map::EventListDialog
