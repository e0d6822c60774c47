#pragma once

#include "api/base/Record.h"

// The stamps that players send to each other, and the decks from which they pick them.

namespace Ivra::Http::Stamp {

struct StampDeck {
    int32_t stamp_type{};
    int32_t deck_no{};
    std::vector<int32_t> stamp_ids;
    RECORD(StampDeck, stamp_type, deck_no, stamp_ids)
};

struct GetStampListResponse : Response {
    std::vector<int32_t> stamp_ids;  // those that the player has
    std::vector<int32_t> shop_stamp_ids;
    std::vector<std::shared_ptr<StampDeck>> stamp_decks;
    RECORD(GetStampListResponse, stamp_ids, shop_stamp_ids, stamp_decks)
};

struct GetStampListRequest : Call<GetStampListRequest, GetStampListResponse> {
    static constexpr CallSettings call{.path = "GetStampList.do"};
    bool require_shop_stamp_ids{};
    FORM_FIELDS(require_shop_stamp_ids)
};

struct UpdateStampDeckResponse : Response {
    std::vector<std::shared_ptr<StampDeck>> stamp_decks;
    RECORD(UpdateStampDeckResponse, stamp_decks)
};

struct UpdateStampDeckRequest : Call<UpdateStampDeckRequest, UpdateStampDeckResponse> {
    static constexpr CallSettings call{.path = "UpdateStampDeck.do"};
    int32_t stamp_type{};
    std::vector<int32_t> deck1_stamp_ids;
    std::vector<int32_t> deck2_stamp_ids;
    std::vector<int32_t> deck3_stamp_ids;
    FORM_FIELDS(stamp_type, deck1_stamp_ids, deck2_stamp_ids, deck3_stamp_ids)
};

}  // namespace Ivra::Http::Stamp
