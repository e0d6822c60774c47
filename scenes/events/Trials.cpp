/*
 * Keeps the data store's lists of playable and released trials in step with a fresh set of
 * reports, and tells which event types count as trials. The lists are read once, changed locally
 * and written back after the loop, so trials that aren't reported stay in them.
 */
#include "scenes/events/Trials.h"

#include "api/base/Game.h"
#include "api/master/Event.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Map::EventListDialog {

using Server::Define::Game;

bool IsTrial(const Http::Event::EventBase& event) {
    return event.event_type == Game::EVENT_TYPE_TRIAL || event.event_type == Game::EVENT_TYPE_EVENT_TRIAL;
}

void UpdateTrials(const std::vector<std::shared_ptr<Http::Event::EventInfo>>& trials) {
    constexpr int32_t kPlayable = 0;
    Util::IDataRepository& store = Util::Context::data();
    auto playable = store.getTrialDatasByMapId(kPlayable), released = store.GetOpenningTrialEventList();
    for (const auto& trial : trials) {
        const auto isThis = [&trial](const auto& known) { return known->event_id == trial->event_id; };
        // Taking it out of both lists first keeps a trial from standing there twice. One that is
        // neither in the library nor open is thus dropped from both.
        std::erase_if(playable, isThis);
        std::erase_if(released, isThis);
        if (trial->is_library) {
            released.push_back(trial);
        } else if (trial->is_open) {
            store.AddPlayableTrialEventList(trial);
            playable.push_back(trial);
        }
        if (trial->type == Game::EVENT_TYPE_INTRUTION_TRIAL) store.AddExtraTrialEventList(trial);
    }
    store.UpdateOpenningTrialEventList(released);
    store.TrialLibraryRepository().UpdateTrialLibraryData(playable, released);
    store.UpdateTrialDataMapId(playable, kPlayable);
}

}  // namespace Ivra::Scenes::Map::EventListDialog
