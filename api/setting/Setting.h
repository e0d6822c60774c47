#pragma once

#include "api/base/Record.h"
#include "api/user/User.h"

// The lists of the settings menu: what the player owns, and the words he has formed.

namespace Ivra::Http::Setting {

struct GetUserItemListResponse : Response {
    std::vector<std::shared_ptr<User::Item>> items;
    RECORD(GetUserItemListResponse, items)
};

struct GetUserItemListRequest : Call<GetUserItemListRequest, GetUserItemListResponse> {
    static constexpr CallSettings call{.path = "GetUserItemList.do"};
};

struct GetUserWordListResponse : Response {
    int32_t total_released_count{};
    std::vector<std::shared_ptr<User::WordItem>> word_items;
    bool is_limit{};  // there are more words than the list holds
    RECORD(GetUserWordListResponse, total_released_count, word_items, is_limit)
};

struct GetUserWordListRequest : Call<GetUserWordListRequest, GetUserWordListResponse> {
    static constexpr CallSettings call{.path = "GetUserWordList.do"};
    std::string search_word;      // '*' for any letter
    int32_t matching_pattern{};   // where it must stand: 1 at the start of the word, 2 at its end, 3 anywhere
    std::vector<int32_t> length;  // of the words; none for any
    std::vector<int32_t> theme_no;
    FORM_FIELDS(search_word, matching_pattern, length, theme_no)
};

}  // namespace Ivra::Http::Setting
