/*
 * Keeps events, trials, towers, adventures and word collecting data, and answers which of them
 * apply now and in what order. Trials arrive as separate lists of EventInfo; their type, rarity
 * and attention window come from the event master found by event_id, so the event and quest tables
 * have to be loaded before trials are filtered or sorted. Sorting builds one key per trial from
 * the small predicates further down. Time checks use the client clock of the time manager. Most
 * null updates are ignored, but a null tower clears the current one.
 */
#include <algorithm>
#include <tuple>

#include "api/adventure/Adventure.h"
#include "api/battle/BattleEntry.h"
#include "api/card/Card.h"
#include "api/collectword/CollectWord.h"
#include "api/event/Event.h"
#include "api/home/Home.h"
#include "api/master/Card.h"
#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "api/master/Wave.h"
#include "api/tower/Tower.h"
#include "data/cards/CardData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/store/Tables.h"
#include "data/store/model/DeckData.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Util {

using Http::Event::EventInfo;
using Scenes::Common::AdventureBaseData;
using Scenes::Common::CollectWordData;
using Scenes::Common::CollectWordEventData;
using Scenes::Common::EventData;
using Scenes::Common::TowerBaseData;
using Scenes::Common::TowerData;

namespace {

// Compared with event_type of the event master. The checks below use 0 for an event that is not
// found, so no value here may be 0.
enum EventType : int32_t { Trial = 1, LibraryTrial = 7, EventTrial = 10, ExtraEncounter = 11 };

constexpr int32_t kRareBossWave = 4;

int64_t Now() { return ZLKIT::Common::Time::Manager::clientTime(); }

// Puts the trial at the end of the list, dropping an earlier entry of the same event, so an
// updated trial also changes its position. Both the trial and the list entries must be non-null.
void Replace(Records<EventInfo>& trials, const std::shared_ptr<EventInfo>& trial) {
    const auto old =
        std::ranges::find_if(trials, [&](const auto& other) { return other->event_id == trial->event_id; });
    if (old != trials.end()) trials.erase(old);
    trials.push_back(trial);
}

// Sorts by a key that costs more than a look at the record; equal ones keep their order.
template <class Key>
void SortBy(Records<EventInfo>& trials, const Key& keyOf) {
    // decltype does not evaluate its operand, so front() is not called on an empty list. Each key
    // is computed once, which saves repeated lookups and keeps a key that depends on the time from
    // changing during the sort.
    std::vector<std::pair<decltype(keyOf(*trials.front())), std::shared_ptr<EventInfo>>> keyed;
    for (const auto& trial : trials) keyed.emplace_back(keyOf(*trial), trial);
    std::ranges::stable_sort(
        keyed, {}, [](const auto& entry) -> const auto& { return entry.first; });
    std::ranges::transform(keyed, trials.begin(), [](const auto& entry) { return entry.second; });
}

// The last record with this number.
template <class Record, class Number>
std::shared_ptr<Record> FindLast(const Records<Record>& records, Number number, int32_t wanted) {
    // Walks backwards, so if a number occurs twice, the entry loaded later wins.
    for (auto record = records.rbegin(); record != records.rend(); ++record) {
        if ((*record)->master.get()->*number == wanted) return *record;
    }
    return nullptr;
}

// Puts the rows into a list in their order.
template <class Record, class Row>
int32_t LoadList(Records<Record>& list, std::vector<Row> rows) {
    list.clear();
    for (const auto& row : Share(std::move(rows))) list.push_back(std::make_shared<Record>(row));
    return static_cast<int32_t>(list.size());
}

}  // namespace

int32_t IDataRepository::UpdateEventBase(std::vector<Http::Event::EventBase> rows) {
    return Load(tables_->events, std::move(rows), &Http::Event::EventBase::event_id);
}

std::shared_ptr<EventData> IDataRepository::GetEventData(int32_t eventId) const {
    return Find(tables_->events, eventId);
}

Records<EventData> IDataRepository::GetEventDatas() const { return ValuesOf(tables_->events); }

void IDataRepository::UpdateNormalDisplayData(std::shared_ptr<Http::Event::Display> display) {
    // std::move is just a cast here: the banner id is read before the assignment takes the pointer
    // over. A newer display with the same banner id replaces the old one.
    if (display) tables_->displays[display->under_banner_id] = std::move(display);
}

Records<Http::Event::Display> IDataRepository::DisplayDatas() const {
    Records<Http::Event::Display> displays = ValuesOf(tables_->displays);
    // An end_ts of 0 or less means no end. With an end of 100, the display is returned at 99 and
    // gone at 100. Expired ones are dropped from the copy, not from the table.
    std::erase_if(displays, [](const auto& display) { return display->end_ts > 0 && display->end_ts <= Now(); });
    return displays;
}

void IDataRepository::UpdatePlayableTrialEventList(Records<EventInfo> trials) { playableTrials_ = std::move(trials); }
void IDataRepository::UpdateUnplayableTrialEventList(Records<EventInfo> trials) {
    unplayableTrials_ = std::move(trials);
}
void IDataRepository::UpdateOpenningTrialEventList(Records<EventInfo> trials) { openingTrials_ = std::move(trials); }
void IDataRepository::UpdateExtraTrialEventList(Records<EventInfo> trials) { extraTrials_ = std::move(trials); }

void IDataRepository::AddPlayableTrialEventList(const std::shared_ptr<EventInfo>& trial) {
    Replace(playableTrials_, trial);
}
void IDataRepository::AddOpenningTrialEventList(const std::shared_ptr<EventInfo>& trial) {
    Replace(openingTrials_, trial);
}
void IDataRepository::AddExtraTrialEventList(const std::shared_ptr<EventInfo>& trial) { Replace(extraTrials_, trial); }

Records<EventInfo> IDataRepository::GetPlayableTrialEventList() const {
    Records<EventInfo> trials;
    for (const auto& trial : playableTrials_) {
        const auto event = GetEventData(trial->event_id);
        // A trial whose event is unknown gets type 0 and is left out, as are library and extra
        // encounter types.
        const int32_t type = event ? event->master->event_type : 0;
        if (type == Trial || type == EventTrial) trials.push_back(trial);
    }
    return trials;
}

bool IDataRepository::CheckOpenningTrialEvent(const EventInfo& trial) const {
    return std::ranges::any_of(openingTrials_, [&](const auto& other) { return other->event_id == trial.event_id; });
}

// Joins the playable, opening and extra trials and sorts them by a tuple, where an earlier field
// outweighs all later ones.
Records<EventInfo> IDataRepository::GetSortedTrialDataList() const {
    Records<EventInfo> trials = GetPlayableTrialEventList();
    trials.insert(trials.end(), openingTrials_.begin(), openingTrials_.end());
    trials.insert(trials.end(), extraTrials_.begin(), extraTrials_.end());
    SortBy(trials, [this](const EventInfo& trial) {
        // Smaller keys come first and false sorts before true, so a negated test moves its matches
        // to the front, and a minus sign puts larger numbers first: rarity 5 gives -5 and precedes
        // -4. IsLucBressMaxTrial is not negated, so among trials equal up to there the maxed ones
        // come last. The event id settles what is left.
        return std::tuple(!IsBeginnerTrial(trial), !IsLibraryTrial(trial), !IsExtraEncountTrial(trial),
                          -IsAttentionTrial(trial), -GetTrialRarity(trial), IsLucBressMaxTrial(trial),
                          -GetTrialDifficulty(trial), -trial.event_id);
    });
    return trials;
}

Records<EventInfo> IDataRepository::GetSortedUnplayableTrialDataList() const {
    Records<EventInfo> trials = unplayableTrials_;
    SortBy(trials, [this](const EventInfo& trial) {
        // Here the first quest alone sets the difficulty, whereas GetTrialDifficulty takes the
        // highest one.
        const auto& quests = GetQuestDataListByEventId(trial.event_id);
        const int32_t difficulty = quests.empty() ? 0 : quests.front()->master->difficulty;
        // Trials that have not expired come first, then those with the earlier start, then the
        // harder ones.
        return std::tuple(IsTrialEventExpire(trial), trial.trial_start_ts, -difficulty);
    });
    return trials;
}

// Replaces the trials of one map and leaves other maps alone. Opening trials are filtered out at
// this moment, so the opening list has to be up to date before this call.
void IDataRepository::UpdateTrialDataMapId(const Records<EventInfo>& trials, int32_t map_id) {
    auto& ofMap = tables_->trialDatasMapIdDict[map_id];
    ofMap.clear();
    for (const auto& trial : trials) {
        if (trial && !CheckOpenningTrialEvent(*trial)) ofMap[trial->event_id] = trial;
    }
}

std::shared_ptr<EventInfo> IDataRepository::GetTrialData(int32_t event_id, int32_t map_id) const {
    return Find(ListOf(tables_->trialDatasMapIdDict, map_id), event_id);
}

Records<EventInfo> IDataRepository::getTrialDatasByMapId(int32_t map_id) const {
    return ValuesOf(ListOf(tables_->trialDatasMapIdDict, map_id));
}

// Gives one entry per quest in list order; equal difficulties are not merged.
std::vector<int32_t> IDataRepository::GetEventDifficulty(const EventInfo& trial) const {
    std::vector<int32_t> difficulties;
    for (const auto& quest : GetQuestDataListByEventId(trial.event_id)) {
        difficulties.push_back(quest->master->difficulty);
    }
    return difficulties;
}

bool IDataRepository::IsBeginnerTrial(const EventInfo& trial) const { return trial.is_beginner; }

bool IDataRepository::IsLibraryTrial(const EventInfo& trial) const {
    // Without the is_library flag the event is not even looked up, so the type stays 0 and the
    // result is false. The flag and a matching type are both needed.
    const auto event = trial.is_library ? GetEventData(trial.event_id) : nullptr;
    const int32_t type = event ? event->master->event_type : 0;
    return type == Trial || type == EventTrial || type == LibraryTrial;
}

bool IDataRepository::IsExtraEncountTrial(const EventInfo& trial) const {
    const auto event = GetEventData(trial.event_id);
    return event && event->master->event_type == ExtraEncounter;
}

// Returns the priority rather than a yes or no, so that sorting can rank trials whose attention
// window is open; outside the window it is 0.
int32_t IDataRepository::IsAttentionTrial(const EventInfo& trial) const {
    const auto event = GetEventData(trial.event_id);
    if (!event) return 0;
    const int64_t start = event->master->attention_start_ts, end = event->master->attention_end_ts, now = Now();
    const bool isLimited = start > 0 || end > 0;
    // A bound of 0 or less is open, and both bounds are exclusive. With start 100 and no end, the
    // trial has no priority at 100 but does at 101. If neither bound is set, isLimited keeps the
    // result at 0.
    const bool isRunning = (start <= 0 || start < now) && (end <= 0 || now < end);
    return isLimited && isRunning ? event->master->attention_priority : 0;
}

int32_t IDataRepository::GetTrialRarity(const EventInfo& trial) const {
    const auto event = GetEventData(trial.event_id);
    return event ? event->master->trial_rarity : 0;
}

int32_t IDataRepository::GetTrialDifficulty(const EventInfo& trial) const {
    int32_t difficulty = 0;
    for (const auto& info : trial.quest_list) {
        const auto quest = info ? GetQuestData(info->quest_id) : nullptr;
        // Takes the hardest quest; unknown quests are skipped, and a trial without known quests
        // gets 0.
        if (quest) difficulty = std::max(difficulty, quest->master->difficulty);
    }
    return difficulty;
}

// True when the event's card is owned in evolved form, its luck has reached the master's cap and
// its limit bonuses are complete.
bool IDataRepository::IsLucBressMaxTrial(const EventInfo& trial) const {
    const auto event = GetEventData(trial.event_id);
    const auto card = event ? GetCardDataByBaseId(event->master->card_id) : nullptr;
    if (!card || !card->individual || !card->IsEvolved() || card->individual->luk < card->BaseMaster->max_luk)
        return false;
    // Null bonuses count as complete, and so does an empty list. Levels 3 of 3 and 2 of 5 give
    // false because of the second.
    return std::ranges::all_of(card->individual->limit_bonus,
                               [](const auto& bonus) { return !bonus || bonus->level >= bonus->max_level; });
}

bool IDataRepository::IsTrialEventExpire(const EventInfo& trial) const {
    // A trial that has not started yet is not expired, even though it is not open either.
    return trial.trial_start_ts <= Now() && !trial.is_open;
}

void IDataRepository::UpdateTowerBaseData(std::shared_ptr<Http::Tower::TowerBase> tower) {
    // A null tower keeps the current base data, unlike in UpdateTowerData, where null clears the
    // tower.
    if (tower) towerBase_ = std::make_shared<TowerBaseData>(std::move(tower));
}

std::shared_ptr<TowerBaseData> IDataRepository::GetTowerBaseData(int32_t stageId) const {
    // One tower base is held at a time, so asking for another stage gives null rather than older
    // data.
    return towerBase_ && towerBase_->master->stage_id == stageId ? towerBase_ : nullptr;
}

std::shared_ptr<TowerBaseData> IDataRepository::GetTowerBaseDataById(int32_t id) const {
    return towerBase_ && towerBase_->master->id == id ? towerBase_ : nullptr;
}

void IDataRepository::UpdateTowerData(std::shared_ptr<Http::Tower::TowerInfo> tower) {
    tower_ = tower ? std::make_shared<TowerData>(tower) : nullptr;
    // The tower's quests go into the shared quest data too, so that lookups by quest id find them.
    if (tower) UpdateQuestData(tower->quest_list);
}

// Refreshes the current tower if the base id matches. True means that a tower was passed in and
// one was already held, not that it was replaced. Quests are not updated here.
bool IDataRepository::UpdateTowerDataSingle(std::shared_ptr<Http::Tower::TowerInfo> tower) {
    if (!tower || !tower_) return false;
    if (tower_->master->base_id == tower->base_id) tower_ = std::make_shared<TowerData>(std::move(tower));
    return true;
}

std::shared_ptr<TowerData> IDataRepository::GetTowerDataById(int32_t id) const {
    return tower_ && tower_->master->base_id == id ? tower_ : nullptr;
}

int32_t IDataRepository::UpdateAdventureBaseData(std::vector<Http::Adventure::AdventureBase> rows) {
    return LoadList(tables_->adventures, std::move(rows));
}

const Records<AdventureBaseData>& IDataRepository::GetAdventureBaseDataList() const { return tables_->adventures; }

std::shared_ptr<AdventureBaseData> IDataRepository::GetAdventureBaseData(int32_t eventId) const {
    const auto& adventures = tables_->adventures;
    const auto found =
        std::ranges::find_if(adventures, [&](const auto& adventure) { return adventure->master->event_id == eventId; });
    return found == adventures.end() ? nullptr : *found;
}

// Picks the first adventure running now. Both ends are exclusive, so one that starts exactly at
// the current time is not yet found.
std::shared_ptr<AdventureBaseData> IDataRepository::GetAdventureBaseData() const {
    const int64_t now = Now();
    const auto& adventures = tables_->adventures;
    const auto found = std::ranges::find_if(adventures, [&](const auto& adventure) {
        return adventure->master->start_ts < now && now < adventure->master->end_ts;
    });
    return found == adventures.end() ? nullptr : *found;
}

// Waves of other types are active without further checks. A rare boss wave needs its rates, the
// adventure's progress and its base data; if one is missing, it is inactive.
bool IDataRepository::AdventureBossActive(const Scenes::Common::QuestData& questData,
                                          const Scenes::Common::WaveData& waveData) const {
    if (waveData.master->wave_type != kRareBossWave) return true;
    const int32_t eventId = questData.master->event_id;
    const auto rates = adventureBossRepository_.GetAdventureBossRateBase(questData.master->quest_id);
    const auto adventure = adventureDataRepository_.GetAdventureData(eventId);
    if (!rates || !adventure || !GetAdventureBaseData(eventId)) return false;

    const Http::Adventure::AdventureInfo& info = *adventure->master;
    // Whatever form the card has.
    const auto isBoosting = [&](const std::shared_ptr<Scenes::Common::CardData>& card) {
        return card && card->master() && std::ranges::any_of(info.chara_uprate_list, [&](const auto& chara) {
                   const auto lure = chara ? GetCardBase(chara->card_base_id) : nullptr;
                   // Compares families, so a deck card with base id 2020001 matches a listed
                   // 2010001 if both belong to family 2010001.
                   return lure && lure->evolve_base_id == card->Family();
               });
    };
    bool isBoosted = info.guerrilla_is_open;
    // The deck is fetched only if it can still change the outcome: not when the guerrilla is open,
    // and not when no card is listed.
    if (!isBoosted && !info.chara_uprate_list.empty()) {
        const auto deck = selectedUserDeck();
        isBoosted = deck && std::ranges::any_of(deck->cards, isBoosting);
    }
    // Boosted or not and cleared or not select one of four fields. The function returns bool, so a
    // nonzero value counts as active.
    if (isBoosted) return info.is_clear ? rates->cleared_boss_appear_boosted : rates->uncleared_boss_appear_boosted;
    return info.is_clear ? rates->cleared_boss_appear : rates->uncleared_boss_appear;
}

int32_t IDataRepository::UpdateCollectWordEventData(const Records<Http::CollectWord::CollectWordInfo>& events) {
    tables_->collectWordEvents.clear();
    for (const auto& event : events) {
        // Null events are skipped, so the returned count can be lower than the number passed in.
        if (event) tables_->collectWordEvents.push_back(std::make_shared<CollectWordEventData>(event));
    }
    return static_cast<int32_t>(tables_->collectWordEvents.size());
}

const Records<CollectWordEventData>& IDataRepository::GetCollectWordEventData() const {
    return tables_->collectWordEvents;
}

std::shared_ptr<CollectWordEventData> IDataRepository::GetCollectWordEventData(int32_t collectId) const {
    // If an id occurs twice, the last entry wins, while GetAdventureBaseData returns the first
    // match.
    return FindLast(tables_->collectWordEvents, &Http::CollectWord::CollectWordInfo::base_id, collectId);
}

int32_t IDataRepository::UpdateCollectWordData(std::vector<Http::CollectWord::CollectWordBase> rows) {
    return LoadList(tables_->collectWords, std::move(rows));
}

const Records<CollectWordData>& IDataRepository::GetCollectWordData() const { return tables_->collectWords; }

std::shared_ptr<CollectWordData> IDataRepository::GetCollectWordData(int32_t collectId) const {
    return FindLast(tables_->collectWords, &Http::CollectWord::CollectWordBase::id, collectId);
}

int32_t IDataRepository::UpdateCollectWordMissionData(std::vector<Http::CollectWord::CollectWordMissionBase> rows) {
    return LoadList(tables_->collectWordMissions, std::move(rows));
}

const Records<Scenes::Common::CollectWordMissionData>& IDataRepository::GetCollectWordMissionData() const {
    return tables_->collectWordMissions;
}

bool IDataRepository::CheckFunctionFlag(int32_t type) const {
    // One flag of this type with a status above 0 is enough, even if another flag of the same type
    // is at 0.
    return std::ranges::any_of(AvailableFunctionList,
                               [&](const auto& flag) { return flag && flag->type == type && flag->status > 0; });
}

}  // namespace Ivra::Util
