#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/reflect/Record.h"
#include "framework/net/http/Request.h"
#include "framework/net/http/Response.h"

namespace ZLKIT::Http {

// What seals the fields of a call: the account id, the key that every client is built with, or nothing (they go plain).
enum class RequestKey { Account, BuiltIn, None };

// How a call is sent. Most differ only in their path.
struct CallSettings {
    const char* path;  // below the server's address
    const char* server = "sim";
    RequestKey key = RequestKey::Account;
    float timeout = 10;  // seconds
    bool isPost = false;
};

// The base of every call's request: it makes, sends and reads the call from what the request declares. The model of a
// call stands in api/base/Record.h.
template <class Self, class Answer>
class Call : public Request {
public:
    using ResponseType = Answer;

    // Sends the call with these values for its form fields, in their order; or with none, leaving the fields as
    // declared.
    template <class... Values>
    static std::shared_ptr<Self> Create(Values&&... values) {
        auto request = std::make_shared<Self>();
        if constexpr (sizeof...(Values) > 0) {
            request->WithFormFields([&](auto&... fields) {
                static_assert(sizeof...(fields) == sizeof...(values), "Create takes all fields of the call, or none");
                (Set(fields, std::forward<Values>(values)), ...);
            });
        }
        request->Setting(Self::call);
        return request;
    }

protected:
    void SetupField(Connection&) override {}

    std::shared_ptr<Response> Parse(const std::string& text) override {
        auto answer = ReadAnswer<Answer>(text);
        ResCode = answer->res_code;
        ErrMsg = answer->msg;
        return answer;
    }

private:
    template <class Field, class Value>
    static void Set(Field& field, Value&& value) {
        using Given = std::remove_cvref_t<Value>;
        if constexpr (std::is_arithmetic_v<Field> && std::is_arithmetic_v<Given>) {
            static_assert(std::is_same_v<Field, bool> == std::is_same_v<Given, bool> && sizeof(Given) <= sizeof(Field),
                          "this value doesn't fit its field: is the order that of the fields?");
        }
        field = std::forward<Value>(value);
    }
};

// Writes the fields of a request into the form, in their order. A list sends one field for each of its elements.
void AddFields(Connection& connection, void* request, const Engine::RecordInfo& fields);

}  // namespace ZLKIT::Http

// FORM_FIELDS(quest_id, deck_no) stands at the end of a request and names the fields that it sends, in the order of
// their declaration.
#define FORM_FIELDS(...)                                                                                       \
public:                                                                                                        \
    template <class Taker>                                                                                     \
    void WithFormFields(const Taker& taker) {                                                                  \
        taker(__VA_ARGS__);                                                                                    \
    }                                                                                                          \
                                                                                                               \
protected:                                                                                                     \
    void SetupField(::ZLKIT::Http::Connection& connection) override {                                          \
        static const ::Engine::RecordInfo fields("", ::Engine::ListFields(this, #__VA_ARGS__, {__VA_ARGS__})); \
        ::ZLKIT::Http::AddFields(connection, this, fields);                                                    \
    }
