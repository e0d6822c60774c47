/*
 * Pairs each developer call with the type of its answer. A request holds its path under dbg/ and
 * the fields it sends, and Call ties it to its response. Only the purchase answers with data of
 * its own; the other responses add nothing to Response, so they have no RECORD.
 */
#pragma once

#include "api/base/Record.h"
#include "api/gacha/Gacha.h"

// What only the game server of developers answers.

namespace Ivra::Http::Dbg {

struct DbgCardAddResponse : Response {};

struct DbgCardAddRequest : Call<DbgCardAddRequest, DbgCardAddResponse> {
    // Set to POST, as is DbgCardList; the other calls here leave `isPost` at its default.
    static constexpr CallSettings call{.path = "dbg/DbgCardAdd.do", .isPost = true};
    int32_t id{};
    // A list, so one call can name several cards, while `id` is a single number.
    std::vector<int32_t> card_id;
    bool without_dbg{};
    FORM_FIELDS(id, card_id, without_dbg)
};

struct DbgCardListResponse : Response {};

struct DbgCardListRequest : Call<DbgCardListRequest, DbgCardListResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgCardList.do", .isPost = true};
    std::string cmd;
    FORM_FIELDS(cmd)
};

struct DbgIapPurchaseResponse : Response {
    // A list, so one purchase can report several gacha results, or none when it is empty.
    std::vector<std::shared_ptr<Gacha::GachaResult>> gacha_result;
    RECORD(DbgIapPurchaseResponse, gacha_result)
};

// Acts as if the player had bought a product.
struct DbgIapPurchaseRequest : Call<DbgIapPurchaseRequest, DbgIapPurchaseResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgIapPurchase.do"};
    int32_t platform{};
    int32_t store{};
    std::string product_id;
    FORM_FIELDS(platform, store, product_id)
};

struct DbgItemEditResponse : Response {};

struct DbgItemEditRequest : Call<DbgItemEditRequest, DbgItemEditResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgItemEdit.do"};
    int32_t item_id{};
    int32_t num{};
    FORM_FIELDS(item_id, num)
};

struct DbgQuestAddResponse : Response {};

struct DbgQuestAddRequest : Call<DbgQuestAddRequest, DbgQuestAddResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgQuestAdd.do"};
    int32_t id{};
    // A number, not a bool like `without_dbg`, so it can carry values beyond 0 and 1.
    int32_t is_clear{};
    FORM_FIELDS(id, is_clear)
};

struct DbgTutorialResponse : Response {};

struct DbgTutorialRequest : Call<DbgTutorialRequest, DbgTutorialResponse> {
    static constexpr CallSettings call{.path = "dbg/DbgTutorial.do"};
    int32_t step{};
    std::string cmd;
    FORM_FIELDS(step, cmd)
};

}  // namespace Ivra::Http::Dbg
