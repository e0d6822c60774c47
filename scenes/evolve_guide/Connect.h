#pragma once

#include "scenes/common/requests/Connect.h"

namespace Ivra::Http::Card {
struct EvolveMaterialListResponse;
struct EvolveMaterialPlaceListResponse;
struct EvolveNaviResponse;
}  // namespace Ivra::Http::Card

namespace Ivra::Scenes::Map::EvolveInfoDialog {

// What the guide to evolution asks the server. What an answer tells of cards and trials is in the data store when the
// callback comes; after a refusal it comes, too, without an answer.
class Connect : public Common::Connect {
public:
    // Which of the player's cards can evolve, and what the others lack.
    static void RequestEvolveNavi(Callback<Http::Card::EvolveNaviResponse> callback);
    // What the evolution of one of his cards asks for.
    static void RequestEvolveMaterialList(int32_t baseId, Callback<Http::Card::EvolveMaterialListResponse> callback);
    // Where a card can be found.
    static void RequestEvolveMaterialPlaceList(int32_t baseId,
                                               Callback<Http::Card::EvolveMaterialPlaceListResponse> callback);
};

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog
