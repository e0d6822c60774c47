/*
 * Sends the editor's two requests and hands the answer on by reference, only when there is one.
 * What a callback wants to keep it must copy.
 */
#include "scenes/stamps/editor/Connect.h"

#include "api/stamp/Stamp.h"
#include "framework/net/connect/Connect.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

using namespace Http::Stamp;

void Connect::RequestStamp(bool isRequireShopStamp, std::function<void(const GetStampListResponse&)> callback) {
    const auto answered = [callback](const auto& answer, int32_t, const std::string&) {
        if (answer) callback(*answer);
    };
    IVKT::Common::Connect::Request(GetStampListRequest::Create(isRequireShopStamp), answered, true);
}

void Connect::RequestSaveStampDeck(const std::vector<StampDeckData>& decks,
                                   std::function<void(const UpdateStampDeckResponse&)> callback) {
    const auto answered = [callback](const auto& answer, int32_t, const std::string&) {
        if (answer) callback(*answer);
    };
    // All three decks go in one request, with the first deck's StampType for the whole. at()
    // throws if the list has fewer than three, so callers must not save before the decks are
    // loaded.
    const auto request = UpdateStampDeckRequest::Create(static_cast<int32_t>(decks.at(0).StampType), decks[0].StampIds,
                                                        decks.at(1).StampIds, decks.at(2).StampIds);
    IVKT::Common::Connect::Request(request, answered, true);
}

}  // namespace Ivra::Scenes::Common::Stamp::Edit
