#include "scenes/evolve_guide/Connect.h"

#include "api/card/EvolveNavi.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"
#include "scenes/events/Trials.h"

namespace Ivra::Scenes::Map::EvolveInfoDialog {

using Util::Context;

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
                                       if (answer) EventListDialog::UpdateTrials(answer->event_list);
                                       callback(answer);
                                   });
}

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog
