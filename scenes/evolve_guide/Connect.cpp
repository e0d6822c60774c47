#include "scenes/evolve_guide/Connect.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/card/EvolveNavi.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"

namespace Ivra::Scenes::Map::EvolveInfoDialog {

using Util::Context;

namespace {

// Only these trials: the tables have many others.
void UpdateTrials(const std::vector<std::shared_ptr<Http::Event::EventInfo>>& trials) {
    constexpr int32_t kPlayable = 0;
    Util::IDataRepository& store = Context::data();
    auto playable = store.getTrialDatasByMapId(kPlayable);
    for (const auto& trial : trials) {
        std::erase_if(playable, [&trial](const auto& known) { return known->event_id == trial->event_id; });
        if (trial->is_library) {
            store.AddOpenningTrialEventList(trial);
        } else if (trial->is_open) {
            store.AddPlayableTrialEventList(trial);
            playable.push_back(trial);
        }
        if (trial->type == Server::Define::Game::EVENT_TYPE_INTRUTION_TRIAL) store.AddExtraTrialEventList(trial);
    }
    store.TrialLibraryRepository().UpdateTrialLibraryData(store.GetPlayableTrialEventList(),
                                                          store.GetOpenningTrialEventList());
    store.UpdateTrialDataMapId(playable, kPlayable);
}

}  // namespace

void Connect::RequestEvolveNavi(Callback<Http::Card::EvolveNaviResponse> callback) {
    IVKT::Common::Connect::Request(Http::Card::EvolveNaviRequest::Create(),
                                   [callback = std::move(callback)](const auto& answer, int32_t, const auto&) {
                                       if (answer)
                                           Context::data().UpdateEvolveNaviCards(answer->evolve_cards,
                                                                                 answer->evolve_less_cards);
                                       callback(answer);
                                   });
}

void Connect::RequestEvolveMaterialList(int32_t baseId, Callback<Http::Card::EvolveMaterialListResponse> callback) {
    IVKT::Common::Connect::Request(
        Http::Card::EvolveMaterialListRequest::Create(baseId),
        [callback = std::move(callback)](const auto& answer, int32_t, const auto&) { callback(answer); });
}

void Connect::RequestEvolveMaterialPlaceList(int32_t baseId,
                                             Callback<Http::Card::EvolveMaterialPlaceListResponse> callback) {
    IVKT::Common::Connect::Request(Http::Card::EvolveMaterialPlaceListRequest::Create(baseId),
                                   [callback = std::move(callback)](const auto& answer, int32_t, const auto&) {
                                       if (answer) UpdateTrials(answer->event_list);
                                       callback(answer);
                                   });
}

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog
