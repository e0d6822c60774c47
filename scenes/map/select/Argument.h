#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"

// How other screens open the lists of quests. Each of these leads on to the sortie by itself.

// The overlay "Map.Quest.Select": the trials and quests of one stage.
namespace Ivra::Scenes::Map::Quest::Select {

using MAP_STATUS = Util::IDataRepository::MAP_STATUS;

struct Argument : Engine::Boxed {
    using Callback = std::function<void(const std::shared_ptr<Common::QuestSelect>&)>;

    Argument(MAP_STATUS mapStatus, std::shared_ptr<Common::QuestSelect> quest_select, Callback callback = {},
             std::function<void()> onClickHelp = {})
        : mapStatus(mapStatus),
          quest_select(std::move(quest_select)),
          onClickHelp(std::move(onClickHelp)),
          callback(std::move(callback)) {}

    MAP_STATUS mapStatus;                               // what the home screen opens again after a battle
    std::shared_ptr<Common::QuestSelect> quest_select;  // the stage's id; for a trial's list, its stage and trial
    std::function<void()> onClickHelp;                  // without it there is no such button
    Callback callback;                                  // kept, but never called
};

}  // namespace Ivra::Scenes::Map::Quest::Select

// The overlay "Map.Quest.SelectEvent": the quests of one trial.
namespace Ivra::Scenes::Map::Quest::SelectEvent {

using Select::Argument;

}  // namespace Ivra::Scenes::Map::Quest::SelectEvent

// The overlay "Map.Quest.SelectTower": the floors of the tower that are open to the player.
namespace Ivra::Scenes::Map::Quest::SelectTower {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::TowerBaseData> tower_base, std::shared_ptr<Common::TowerData> tower_data,
             Select::Argument::Callback callback = {})
        : tower_base(std::move(tower_base)), tower_data(std::move(tower_data)), callback(std::move(callback)) {}

    std::shared_ptr<Common::TowerBaseData> tower_base;
    std::shared_ptr<Common::TowerData> tower_data;  // nullptr: no floors are shown
    Select::Argument::Callback callback;            // kept, but never called
};

}  // namespace Ivra::Scenes::Map::Quest::SelectTower
