#pragma once

// How the calls of the game's web API and the master rows are written. Every record is its list of fields: the fields'
// names are the keys on the wire, letter for letter, and nothing else is written for a record.
//
//     namespace Ivra::Http::Exchange {
//
//     // One item that an exchange gives or takes.
//     struct ExchangeItem {
//         int32_t item_id{};
//         int32_t num{};
//         bool is_new{};
//         RECORD(ExchangeItem, item_id, num, is_new)
//     };
//
//     struct ExchangeExecResponse : Response {
//         std::vector<std::shared_ptr<ExchangeItem>> received_list;
//         std::shared_ptr<User::UserInfo> user;  // the player's new status
//         RECORD(ExchangeExecResponse, received_list, user)
//     };
//
//     struct ExchangeExecRequest : Call<ExchangeExecRequest, ExchangeExecResponse> {
//         static constexpr CallSettings call{.path = "ExchangeExec.do"};
//         int32_t exchange_shop_id{};
//         std::vector<int32_t> use_luck_nums;  // one form field for each element
//         FORM_FIELDS(exchange_shop_id, use_luck_nums)
//     };
//
//     }  // namespace Ivra::Http::Exchange
//
// Creating a request sends it, with all fields in the order of their declaration or with none:
//
//     auto request = ExchangeExecRequest::Create(shopId, luckNums);
//
// An answer without keys of its own is `struct SellResponse : Response {};`, a request without fields has no
// FORM_FIELDS. What differs from the usual settings stands in `call`: .server, .key, .timeout, .isPost (see
// CallSettings).
//
// Requests send int32_t, int64_t, bool, double, std::string and lists of whole numbers. Answers and rows also read
// char16_t, float and enumerations, and
//   std::shared_ptr<Item>               a nested record; nullptr when the answer has none
//   std::vector<std::shared_ptr<Item>>  records that others keep or change; nulls in the answer are left out
//   std::vector<Item>                   records that only their owner reads, as in master rows
//   std::vector<int32_t>, <int64_t>, <std::string>
//   std::optional<...>                  around a list, only where absent and empty mean different things; around a text
//                                       that must not become "null" when the answer has null there
//
// An answer with a field `std::string json_response` (not named in RECORD) keeps its whole text there, and
// ReadAnswer<ThatResponse>(text) makes it anew from a stored text. A master row is a plain record like ExchangeItem;
// Json::ReadRows reads a whole table of them.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"
#include "framework/net/http/Call.h"

namespace Ivra::Http {

using ZLKIT::Http::Call;
using ZLKIT::Http::CallSettings;
using ZLKIT::Http::ReadAnswer;
using ZLKIT::Http::RequestKey;
using ZLKIT::Http::Response;

}  // namespace Ivra::Http
