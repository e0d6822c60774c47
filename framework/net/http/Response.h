#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Value.h"
#include "engine/reflect/Record.h"

namespace ZLKIT::Common::Json {
class Reader;
}

namespace ZLKIT::Http {

// The base of every answer: the keys that all answers carry. Derived answers add the fields of their call. They are
// shared: the data store keeps the very records that an answer brought.
struct Response : Engine::Boxed {
    int32_t res_code{};  // 0 is success; see ResCode.h
    std::string msg;
    float client_wait{};    // seconds to wait before the next call
    int64_t server_time{};  // milliseconds since 1970; 0 when the server didn't say
    bool chat_enable{};

    // Reads the value of one of the keys above and passes over that of any other.
    void __parseResponse(std::string_view key, Common::Json::Reader& reader);
};

void ReadAnswer(std::string_view text, Response& answer, void* record, const Engine::RecordInfo* fields);

// Makes an answer from its text. Throws Json::Error when the text isn't an answer: no JSON object, cut off, unreadable
// somewhere, or with a result code that is no number. An answer with a field `json_response` also keeps the text.
template <class Answer>
std::shared_ptr<Answer> ReadAnswer(const std::string& text) {
    auto answer = std::make_shared<Answer>();
    if constexpr (requires { answer->json_response; }) answer->json_response = text;
    const Engine::RecordInfo* fields = nullptr;
    if constexpr (Engine::HasFields<Answer>) fields = &Answer::Fields();
    ReadAnswer(text, *answer, answer.get(), fields);
    return answer;
}

}  // namespace ZLKIT::Http
