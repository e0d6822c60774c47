#pragma once

#include <cstdint>
#include <vector>

#include "scenes/common/requests/Connect.h"

namespace Ivra::Http::Gacha {
struct AllSelectGachaCandidateResponse;
struct AllSelectGachaSaveResponse;
struct GachaExecResponse;
struct GachaLineUpResponse;
struct GachaResponse;
struct SelectGachaCandidateResponse;
struct SelectGachaSaveResponse;
}  // namespace Ivra::Http::Gacha

namespace Ivra::Scenes::GachaList {

// The calls of the lotteries. What an answer tells about the player and his lotteries is in the data store when the
// callback comes. After a refusal the callback gets no answer.
class Connect : public Common::Connect {
public:
    static void RequestGachaTop(Callback<Http::Gacha::GachaResponse> callback, bool retry);
    // Draws. `id` is that of the single or the multiple draw, `multi` 1 for several free draws, `cardIdList` whom the
    // player has picked. With `isInitGahcaList`, the store forgets what is on offer.
    static void RequestGachaExe(int32_t id, int32_t multi, std::vector<int32_t> cardIdList, bool isInitGahcaList,
                                CallbackWithCode<Http::Gacha::GachaExecResponse> callback, bool retry, bool noCmnDlg);
    // All that a lottery can bring, with its chances.
    static void RequestGachaLineUp(int32_t gachaId, Callback<Http::Gacha::GachaLineUpResponse> callback);

    // Lotteries with picks are named by their group here. Ids of cards are those of their families.
    static void RequestSelectGachaCandidate(int32_t gachaId,
                                            Callback<Http::Gacha::SelectGachaCandidateResponse> callback);
    static void RequestSelectGachaSave(int32_t gachaId, std::vector<int32_t> cardIdList,
                                       Callback<Http::Gacha::SelectGachaSaveResponse> callback);
    static void RequestAllSelectGachaCandidate(int32_t gachaId,
                                               Callback<Http::Gacha::AllSelectGachaCandidateResponse> callback);
    static void RequestAllSelectGachaSave(int32_t gachaId, std::vector<int32_t> cardIdList,
                                          Callback<Http::Gacha::AllSelectGachaSaveResponse> callback);
};

}  // namespace Ivra::Scenes::GachaList
