#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>

#include "data/cards/MapElement.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common {
class AbilityData;
class CardData;
class CharaData;
class DeckData;
class QuestData;
struct EventData;
struct QuestSelect;
}  // namespace Ivra::Scenes::Common
namespace Ivra::Util {
class IDataRepository;
}

// The sortie, the overlay "Map.Quest.Entry": the last dialog before a battle. It shows the quest, what it can bring and
// the party, and sends the player off alone or with others. Whoever opens it has made the chosen quest's BattleData the
// data store's `selectedBattleData`.
namespace Ivra::Scenes::Map::Quest::Entry {

// Told when the sortie has gone: whether the battle was entered.
using EntryCallback = std::function<void(bool isEntry)>;

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::QuestSelect> questSelect, EntryCallback callback = {});
    Argument(std::shared_ptr<Common::QuestData> questData, EntryCallback callback = {});

    std::shared_ptr<Common::QuestSelect> questSelect;
    std::shared_ptr<Common::QuestData> questData;
    EntryCallback callback;
};

// What the sortie asks about its quest.
class Model : public Common::Dialog::Model {
public:
    // The maps of the main story.
    static constexpr std::array PrimaryMapIds = {MapElement::Tree,    MapElement::NewFire,  MapElement::NewWater,
                                                 MapElement::NewWood, MapElement::NewLight, MapElement::NewDark};
    // A leader who gives no more than this is a weak one, in percent.
    static constexpr int32_t MinLeaderAtkUp = 0;
    static constexpr int32_t MinLeaderHpUp = 40;

    void Initialize(const Argument& argument, Util::IDataRepository& repository);

    std::shared_ptr<Common::QuestSelect> quest_select;
    EntryCallback callback;

    std::shared_ptr<Common::QuestData> QuestData() const;
    int32_t QuestId() const;  // 0 without a quest
    bool IsStoryOnlyQuest() const;
    bool IsQuizQuest() const;
    std::shared_ptr<Common::EventData> EventData() const;
    bool IsAmuletQuest() const;
    bool IsPrimaryQuest() const;
    // On the quests where the leader matters.
    bool IsWeakLeaderAbility(const Common::CharaData* leader) const;
    bool IsAvailableDeck(const Common::DeckData* deck) const;
    bool IsAvailableCard(const Common::CardData& card) const;
    int32_t FirstClearRewardId() const;  // 0 when there is none any more
    // What the ground on which the quest is fought does; nullptr when it does nothing.
    std::shared_ptr<Common::AbilityData> FieldAbilityData() const;

private:
    std::shared_ptr<Common::QuestData> questData;
    Util::IDataRepository* _repository = nullptr;
};

}  // namespace Ivra::Scenes::Map::Quest::Entry
