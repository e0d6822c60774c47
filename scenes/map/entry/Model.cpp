#include "scenes/map/entry/Model.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/quest/QuestInfo.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"

namespace Ivra::Scenes::Map::Quest::Entry {

namespace {

constexpr int32_t kQuizType = 6;

}  // namespace

Argument::Argument(std::shared_ptr<Common::QuestSelect> questSelect, EntryCallback callback)
    : questSelect(std::move(questSelect)), callback(std::move(callback)) {}

Argument::Argument(std::shared_ptr<Common::QuestData> questData, EntryCallback callback)
    : questSelect(std::make_shared<Common::QuestSelect>()), questData(questData), callback(std::move(callback)) {
    questSelect->SetQuestData(std::move(questData));
}

void Model::Initialize(const Argument& argument, Util::IDataRepository& repository) {
    quest_select = argument.questSelect;
    questData = argument.questData;
    callback = argument.callback;
    _repository = &repository;
}

std::shared_ptr<Common::QuestData> Model::QuestData() const {
    return quest_select ? quest_select->GetQuestData() : questData;
}

int32_t Model::QuestId() const {
    const auto quest = QuestData();
    return quest ? quest->master->quest_id : 0;
}

bool Model::IsStoryOnlyQuest() const {
    const auto quest = QuestData();
    return quest && quest->master->type == Common::QuestData::StoryOnlyType;
}

bool Model::IsQuizQuest() const {
    const auto quest = QuestData();
    return quest && quest->master->type == kQuizType;
}

std::shared_ptr<Common::EventData> Model::EventData() const {
    const auto quest = QuestData();
    return quest ? _repository->GetEventData(quest->master->event_id) : nullptr;
}

bool Model::IsAmuletQuest() const {
    const auto event = EventData();
    return event && event->master->event_type == Server::Define::Game::EVENT_TYPE_AMULET_QUEST;
}

bool Model::IsPrimaryQuest() const {
    const auto quest = QuestData();
    return quest && quest->master->difficulty < 3 &&
           std::ranges::find(PrimaryMapIds, static_cast<MapElement>(quest->master->map_id)) != PrimaryMapIds.end();
}

bool Model::IsWeakLeaderAbility(const Common::CharaData* leader) const {
    if (IsPrimaryQuest() || IsAmuletQuest()) return false;
    if (!leader || !leader->leaderAbility) return true;
    int32_t atkUp = 0, hpUp = 0;
    for (const auto& affect : leader->leaderAbility->abilityAffect()) {
        atkUp += affect->atkUp;
        hpUp += affect->hpUp;
    }
    return atkUp <= MinLeaderAtkUp && hpUp <= MinLeaderHpUp;
}

bool Model::IsAvailableDeck(const Common::DeckData* deck) const {
    return deck &&
           std::ranges::all_of(deck->cards, [this](const auto& card) { return !card || IsAvailableCard(*card); });
}

bool Model::IsAvailableCard(const Common::CardData&) const { return true; }

int32_t Model::FirstClearRewardId() const {
    const auto quest = QuestData();
    const bool isToCome = quest && quest->individual && !quest->individual->is_clear;
    return isToCome ? quest->master->first_clear_reward_id : 0;
}

std::shared_ptr<Common::AbilityData> Model::FieldAbilityData() const {
    const auto quest = QuestData();
    const auto field = quest ? _repository->FieldDataRepository().GetFieldData(quest->master->quest_field_id) : nullptr;
    return field ? _repository->GetAbilityData(field->master->ability_id) : nullptr;
}

}  // namespace Ivra::Scenes::Map::Quest::Entry
