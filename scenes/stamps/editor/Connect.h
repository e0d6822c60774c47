#pragma once

#include <functional>
#include <vector>

#include "scenes/stamps/editor/StampDeckData.h"

namespace Ivra::Http::Stamp {
struct GetStampListResponse;
struct UpdateStampDeckResponse;
}  // namespace Ivra::Http::Stamp

namespace Ivra::Scenes::Common::Stamp::Edit {

// The calls of the stamps' editor. Their callbacks follow a success alone; after a refusal the player knows why.
class Connect {
public:
    static void RequestStamp(bool isRequireShopStamp,
                             std::function<void(const Http::Stamp::GetStampListResponse&)> callback);
    static void RequestSaveStampDeck(const std::vector<StampDeckData>& decks,
                                     std::function<void(const Http::Stamp::UpdateStampDeckResponse&)> callback);
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit
