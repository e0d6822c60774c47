/*
 * Builds the list of closed trials that the library shows, and decides when its badges appear. The
 * ids to show are collected first; UpdateTrialLibraryData then joins them with the events, their
 * cards and the two lists of trials it is given. The list is a snapshot: ids added later show up
 * only after the next update. The two repositories reach each other through the store, as the
 * badge needs a flag from one and the notifications from the other.
 */
#include "data/store/repository/TrialRepositories.h"

#include <algorithm>
#include <map>
#include <utility>

#include "api/event/Event.h"
#include "api/master/Card.h"
#include "api/master/Event.h"
#include "api/user/User.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/TrialLibraryData.h"

namespace Ivra::Util::Repository {

using Http::Event::EventInfo;

namespace {

constexpr int32_t kLeadsToElement = 7;  // the event type of the trials that stand before their element's others

std::shared_ptr<EventInfo> FindTrial(const Records<EventInfo>& trials, int32_t eventId) {
    const auto found =
        std::ranges::find_if(trials, [&](const auto& trial) { return trial && trial->event_id == eventId; });
    return found == trials.end() ? nullptr : *found;
}

}  // namespace

bool TrialEventRepository::IsShowTrialLibraryNotificationBadge() const {
    return store_.TrialLibraryRepository().TrialLibraryUpdateBadgeStatus && !NotificationEventList.empty();
}

bool TrialEventRepository::IsLimitedEventId(int32_t eventId) const {
    return std::ranges::find(LimitedEventIdList, eventId) != LimitedEventIdList.end();
}

void TrialLibraryDataRepository::AddLibraryTrialDisplay(int32_t trialId) {
    // Keeps each id once, in the order of arrival, which later decides the order within a group.
    if (std::ranges::find(displayIds_, trialId) == displayIds_.end()) displayIds_.push_back(trialId);
}

void TrialLibraryDataRepository::UpdateTrialLibraryData(const Records<EventInfo>& playable,
                                                        const Records<EventInfo>& opening) {
    library_.clear();
    std::map<int32_t, std::shared_ptr<TrialLibraryData>> leading;             // by element
    std::map<std::pair<int32_t, int32_t>, Records<TrialLibraryData>> groups;  // by element and rarity
    // Groups are sorted by element, then rarity, so the first key from {element, 0} on tells
    // whether the element has one. If only {2, 3} exists, asking for 2 finds it, and asking for 1
    // finds it too but fails the comparison of elements. This needs rarities of 0 or more.
    const auto hasGroup = [&](int32_t element) {
        const auto group = groups.lower_bound({element, 0});
        return group != groups.end() && group->first.first == element;
    };

    for (const int32_t eventId : displayIds_) {
        const auto event = store_.GetEventData(eventId);
        const auto card = event ? store_.GetCardDataByBaseId(event->master->card_id) : nullptr;
        // An event without a known card has no element to sort by and is left out.
        if (!card || !card->master()) continue;
        const int32_t element = card->master()->element;

        auto entry = std::make_shared<TrialLibraryData>();
        entry->eventData = event;
        entry->trialData = FindTrial(playable, eventId);
        // The playable trials take precedence. An event found in neither list is still shown, with
        // trialData null.
        if (!entry->trialData) entry->trialData = FindTrial(opening, eventId);

        const bool leads = event->master->event_type == kLeadsToElement && !hasGroup(element);
        // One trial leads for each element, and only if it comes before the element's grouped ones
        // in displayIds_. When emplace finds the place taken, the trial goes into its group like
        // the others.
        if (leads && leading.emplace(element, entry).second) continue;
        groups[{element, card->master()->rarity}].push_back(entry);
    }
    // All leading trials come first, by ascending element, and then the groups by element and
    // rarity.
    for (const auto& [element, entry] : leading) library_.push_back(entry);
    for (const auto& [group, entries] : groups) library_.insert(library_.end(), entries.begin(), entries.end());
}

bool TrialLibraryDataRepository::IsShowTrialLibraryBadge() const {
    if (store_.TrialEventRepository().IsShowTrialLibraryNotificationBadge()) return true;
    const auto points = store_.user ? store_.user->library_point_info : nullptr;
    return TrialPointUpdateBadgeStatus && points && points->library_point >= points->library_point_max;
}

}  // namespace Ivra::Util::Repository
