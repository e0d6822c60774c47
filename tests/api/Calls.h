#pragma once

#include <limits>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "framework/net/http/Request.h"

// All calls of the web API, for CallsTest.cpp. They are listed in several files, because each takes a while to compile.

using MakeRequest = std::shared_ptr<ZLKIT::Http::Request> (*)();

inline std::vector<MakeRequest>& AllCalls() {
    static std::vector<MakeRequest> calls;
    return calls;
}

// Fills a field with what only its own type can hold.
template <class Field>
void Fill(Field& field) {
    if constexpr (std::is_same_v<Field, bool>) {
        field = true;
    } else if constexpr (std::is_same_v<Field, double>) {
        field = 35.6895014;
    } else if constexpr (std::is_integral_v<Field>) {
        field = std::numeric_limits<Field>::min();
    } else if constexpr (std::is_same_v<Field, std::string>) {
        field = "text";
    } else {
        field = {std::numeric_limits<typename Field::value_type>::min(), 7};
    }
}

template <class Request>
std::shared_ptr<ZLKIT::Http::Request> MakeFilled() {
    const auto request = Request::Create();
    if constexpr (requires { request->WithFormFields([](auto&...) {}); }) {
        request->WithFormFields([](auto&... fields) { (Fill(fields), ...); });
    }
    return request;
}

template <class... Requests>
struct ListCalls {
    ListCalls() { (AllCalls().push_back(MakeFilled<Requests>), ...); }
};
