#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/net/json/Convert.h"

namespace ZLKIT::Common::Json {

// One token of a JSON text, with the conversions that answers rely on: the server may send a number as a text and the
// other way round. The conversions of brackets and of the text's end throw Error.
class Token {
public:
    enum class Type : int32_t {
        Invalid,
        ObjectBegin,
        ObjectEnd,
        ArrayBegin,
        ArrayEnd,
        Floating,
        Integer,
        String,
        Boolean,
        Null,
        End,
    };

    Type type = Type::Invalid;
    bool boolValue = false;
    double doubleValue = 0;
    int64_t longValue = 0;
    std::string_view stringValue;  // lies in the reader: holds until its next token

    bool GetBool() const;
    int64_t GetLong() const;
    double GetDouble() const;
    std::string GetString() const;

    bool Bool() const { return GetBool(); }
    int64_t Long() const { return GetLong(); }
    int32_t Int() const { return static_cast<int32_t>(GetLong()); }
    int16_t Short() const { return static_cast<int16_t>(GetLong()); }
    int8_t Sbyte() const { return static_cast<int8_t>(GetLong()); }
    uint32_t Uint() const { return static_cast<uint32_t>(GetLong()); }
    uint16_t Ushort() const { return static_cast<uint16_t>(GetLong()); }
    uint8_t Byte() const { return static_cast<uint8_t>(GetLong()); }
    char16_t Char() const { return static_cast<char16_t>(GetLong()); }
    double Double() const { return GetDouble(); }
    float Float() const { return static_cast<float>(GetDouble()); }
    std::string String() const { return GetString(); }
};

// Walks a JSON text once and hands out one token at a time. It is lenient: commas and colons count as white space (so a
// member is its key, then its value), comments are passed over, and 'x' is a number.
//
// What can't be read gives Invalid, and may give it for ever: every loop over tokens must end there.
class Reader {
public:
    // `text` is UTF-8 and must outlive the reader. A byte-order mark is passed over.
    explicit Reader(std::string_view text);

    // Throws Error for a number or \u escape whose digits make none.
    Token GetToken();
    // Passes over the next value with all that it holds, without storing any of it.
    void SkipValue();
    // The same for a value whose first token was already taken.
    void SkipRest(const Token& first);

    // Steps past a comma or colon when one is next, and tells which; 0 otherwise. For callers that insist on them.
    char TakeSeparator();

    // Set by the first thing that couldn't be read, and never cleared by the reader.
    bool IsError = false;
    // The line on which the reader stands, counted from 1.
    int Line() const;

private:
    template <bool isKept>
    void Read(Token& token);
    bool SkipComment();
    void ReadNumber(Token& token);
    void ReadWord(Token& token);
    template <bool isKept>
    void ReadString(Token& token);
    void ReadCharacter(Token& token);
    template <bool isKept>
    bool ReadEscape();
    bool ReadUnit(uint32_t& unit);
    void Fail(Token& token);

    const char* const start_;
    const char* const end_;
    const char* p_;
    std::string buffer_;  // the characters of a text with escapes
};

}  // namespace ZLKIT::Common::Json
