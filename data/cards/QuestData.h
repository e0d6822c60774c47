#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "data/cards/MapElement.h"

namespace Ivra::Http {
namespace Adventure {
struct AdventureInfo;
}
namespace Event {
struct EventInfo;
}
namespace Quest {
struct QuestInfo;
struct Stage;
}  // namespace Quest
namespace Tower {
struct TowerBase;
struct TowerInfo;
}  // namespace Tower
}  // namespace Ivra::Http

namespace Ivra::Scenes::Common {

// A quest: its master row and how far the player has come with it.
class QuestData {
public:
    // Whose bonus the badge at a quest's cost announces.
    enum class BADGE_TYPE : int32_t { NONE, BOTH, SOLO, MULTI };
    static constexpr int32_t LiveType = 5;
    static constexpr int32_t StoryOnlyType = 7;

    QuestData(std::shared_ptr<Http::Quest::QuestInfo> info, std::shared_ptr<const Http::Quest::QuestBase> row)
        : individual(std::move(info)), master(std::move(row)) {}

    std::shared_ptr<Http::Quest::QuestInfo> individual;  // nullptr until the server has sent it
    const std::shared_ptr<const Http::Quest::QuestBase> master;
    void UpdateIndividual(std::shared_ptr<Http::Quest::QuestInfo> info) { individual = std::move(info); }

    // How it may be played: alone, with others, with others only when they are near.
    bool IsApprovalSoloPlay() const { return master->play_condition.solo; }
    bool IsApprovalMultiPlay() const { return master->play_condition.multi_free || master->play_condition.multi_gps; }
    bool IsOnlySoloPlay() const { return IsApprovalSoloPlay() && !IsApprovalMultiPlay(); }
    bool IsOnlyMultiPlay() const { return !IsApprovalSoloPlay() && IsApprovalMultiPlay(); }
    bool IsOnlyGpsOnMulti() const { return master->play_condition.multi_gps && !master->play_condition.multi_free; }
    bool IsSpecialLive() const { return master && master->type == LiveType; }
};

// A stage of a map with the player's state.
class StageData {
public:
    StageData(std::shared_ptr<Http::Quest::Stage> stage, std::shared_ptr<const Http::Quest::StageBase> row)
        : master(std::move(row)), individual(std::move(stage)) {}

    const std::shared_ptr<const Http::Quest::StageBase> master;
    std::shared_ptr<Http::Quest::Stage> individual;
    void UpdateIndividual(std::shared_ptr<Http::Quest::Stage> stage) { individual = std::move(stage); }
};

struct QuestRewardData {
    explicit QuestRewardData(std::shared_ptr<const Http::Quest::QuestRewardBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Quest::QuestRewardBase> master;
};

struct EventData {
    explicit EventData(std::shared_ptr<const Http::Event::EventBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Event::EventBase> master;
};

// Adventures and towers: what they are, and the player's state in them.
struct AdventureBaseData {
    explicit AdventureBaseData(std::shared_ptr<const Http::Adventure::AdventureBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Adventure::AdventureBase> master;
};
struct AdventureData {
    explicit AdventureData(std::shared_ptr<Http::Adventure::AdventureInfo> info) : master(std::move(info)) {}

    const std::shared_ptr<Http::Adventure::AdventureInfo> master;
};
struct TowerBaseData {
    explicit TowerBaseData(std::shared_ptr<Http::Tower::TowerBase> base) : master(std::move(base)) {}

    const std::shared_ptr<Http::Tower::TowerBase> master;
};
struct TowerData {
    explicit TowerData(std::shared_ptr<Http::Tower::TowerInfo> info) : master(std::move(info)) {}

    const std::shared_ptr<Http::Tower::TowerInfo> master;
};

// What the player picked on the map or in a list. Ids are -1 where there is none.
struct QuestSelect {
    int32_t eventID = -1;
    MapElement mapID = MapElement::None;
    int32_t stageID = -1;
    int32_t questId = -1;
    int32_t index = 0;  // the place in the list
    std::shared_ptr<StageData> stage_data;
    std::shared_ptr<QuestData> quest_data;
    std::shared_ptr<Http::Event::EventInfo> trial_data;
    bool isTower = false;
    bool isSkipQuest = false;

    const std::shared_ptr<StageData>& GetStageData() const { return stage_data; }
    void SetStageData(std::shared_ptr<StageData> stage) { stage_data = std::move(stage); }
    const std::shared_ptr<QuestData>& GetQuestData() const { return quest_data; }
    void SetQuestData(std::shared_ptr<QuestData> quest) { quest_data = std::move(quest); }
    const std::shared_ptr<Http::Event::EventInfo>& GetTrialData() const { return trial_data; }
    void SetTrialData(std::shared_ptr<Http::Event::EventInfo> trial) { trial_data = std::move(trial); }
    bool HasQuest() const { return quest_data != nullptr; }
    bool HasEvent() const { return trial_data != nullptr; }
};

}  // namespace Ivra::Scenes::Common
