#pragma once

#include "api/base/Record.h"

namespace Ivra::Http::Dictionary {

// A file of the word dictionary. Its words count from `start_ts` to `end_ts`.
struct DictionaryInfo {
    int32_t id{};
    std::string name;
    std::string hash;
    int32_t version{};
    std::string url;
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(DictionaryInfo, id, name, hash, version, url, start_ts, end_ts)
};

struct GetDictionaryListResponse : Response {
    // The files that the client should have. None: it keeps those that it has; an empty list: it should have no file.
    std::optional<std::vector<std::shared_ptr<DictionaryInfo>>> dictionary_list;
    RECORD(GetDictionaryListResponse, dictionary_list)
};

struct GetDictionaryListRequest : Call<GetDictionaryListRequest, GetDictionaryListResponse> {
    static constexpr CallSettings call{.path = "GetDictionaryList.do"};
};

}  // namespace Ivra::Http::Dictionary
