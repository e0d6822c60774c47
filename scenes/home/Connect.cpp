#include "scenes/home/Connect.h"

#include "api/battlepass/BattlePass.h"
#include "api/event/Event.h"
#include "api/eventportal/EventPortal.h"
#include "api/home/HomeCalls.h"
#include "api/master/Event.h"
#include "api/quest/Quest.h"
#include "api/storymap/StoryMap.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"

namespace Ivra::Scenes::Home {

using Util::Context;
using Util::IDataRepository;
using Trials = std::vector<std::shared_ptr<Http::Event::EventInfo>>;

namespace {

// Hands on an answer; a refusal ends here.
template <class Call, class TakeOver>
void Ask(const std::shared_ptr<Call>& call, TakeOver takeOver, Connect::Done failed = {}) {
    IVKT::Common::Connect::Request(
        call,
        [takeOver](const auto& answer, int32_t, const std::string&) {
            if (answer) takeOver(*answer);
        },
        true, false, true, std::move(failed));
}

// The world's data are fresh again.
void NoteRefreshed() { Context::data().requestInformation.erase(IDataRepository::REQUEST::MAP_REQUEST); }

// Every trial is in one of the lists; some are rare guests, too.
void TakeOverTrials(IDataRepository& store, const Http::Home::GetTrialEventDataResponse& answer) {
    constexpr int32_t kRareGuest = 11;
    Trials playable, unplayable, library, extra;
    for (const auto& trial : answer.trial_list) {
        (trial->is_library ? library : trial->is_open ? playable : unplayable).push_back(trial);
        const auto event = store.GetEventData(trial->event_id);
        if (event && event->master->event_type == kRareGuest) extra.push_back(trial);
    }
    store.UpdatePlayableTrialEventList(playable);
    store.UpdateUnplayableTrialEventList(unplayable);
    store.UpdateOpenningTrialEventList(library);
    store.UpdateExtraTrialEventList(extra);
    store.TrialLibraryRepository().UpdateTrialLibraryData(playable, library);
    store.UpdateTrialDataMapId(playable, 0);
    store.PanelProgress = static_cast<IDataRepository::PANEL_PROGRESS>(answer.panel_progress);
    store.TrialCycleIds = answer.trial_cycle_ids;
}

}  // namespace

void Connect::RequestGetQuestData(int32_t eventType, Done callback) {
    Ask(Http::Home::GetQuestDataRequest::Create(eventType), [eventType, callback](const auto& answer) {
        const auto stage = std::make_shared<Http::Quest::Stage>();
        stage->is_open = true;
        stage->map_id = IDataRepository::GetMapIdByEventType(eventType);
        stage->stage_id = IDataRepository::GetStageIdByEventType(eventType);
        stage->event_list = answer.event_list;
        Context::data().UpdateStageData(stage);
        NoteRefreshed();
        callback();
    });
}

void Connect::RequestGetEventPortalListData(Answered<Http::EventPortal::GetEventPortalListResponse> callback) {
    Ask(Http::EventPortal::GetEventPortalListRequest::Create(), [callback](const auto& answer) {
        NoteRefreshed();
        callback(answer);
    });
}

void Connect::RequestGetTrialEventData(int32_t eventType, int32_t eventPortalId, Done callback, Done failed) {
    Ask(
        Http::Home::GetTrialEventDataRequest::Create(eventType, eventPortalId),
        [callback](const auto& answer) {
            TakeOverTrials(Context::data(), answer);
            NoteRefreshed();
            callback();
        },
        std::move(failed));
}

void Connect::RequestGetTowerData(Done callback) {
    Ask(Http::Home::GetTowerDataRequest::Create(), [callback](const auto& answer) {
        Context::data().UpdateTowerBaseData(answer.towerBase);
        Context::data().UpdateTowerData(answer.tower);
        NoteRefreshed();
        callback();
    });
}

void Connect::RequestGetBattlePassDetail(int32_t eventId, Done callback) {
    IVKT::Common::Connect::Request(Http::BattlePass::GetBattlePassDetailRequest::Create(eventId),
                                   [callback](const auto& answer, int32_t, const std::string&) {
                                       if (!answer) return;
                                       Context::data().BattlePassRepository().UpdateBattlePassDetail(answer);
                                       callback();
                                   });
}

void Connect::RequestGetStoryMapList(Answered<Http::StoryMap::GetStoryMapListResponse> callback) {
    Ask(Http::StoryMap::GetStoryMapListRequest::Create(), std::move(callback));
}

}  // namespace Ivra::Scenes::Home
