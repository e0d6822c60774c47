#include "framework/net/json/Records.h"

#include <bit>
#include <cstring>
#include <stdexcept>

namespace ZLKIT::Common::Json {

using Engine::TypeInfo;
using Engine::TypeKind;
using Field = Engine::RecordInfo::Field;

namespace {

// Looks from the place `next` on and moves it behind what it finds: members mostly come in the order of the fields.
const Field* FindField(const std::vector<Field>& fields, std::string_view key, size_t& next) {
    for (size_t i = 0; i < fields.size(); ++i, ++next) {
        if (next >= fields.size()) next = 0;
        if (fields[next].name == key) return &fields[next++];
    }
    return nullptr;
}

// Whether a value that begins with this token can fill the type.
bool Fits(const Token& token, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Record:
            return token.type == Token::Type::ObjectBegin;
        case TypeKind::List:
            return token.type == Token::Type::ArrayBegin;
        case TypeKind::Shared:
        case TypeKind::Optional:
            return token.type != Token::Type::Null && Fits(token, *type.element);
        default:
            return true;
    }
}

bool IsEnd(const Token& token) {
    return token.type == Token::Type::ObjectEnd || token.type == Token::Type::ArrayEnd ||
           token.type == Token::Type::End;
}

}  // namespace

void RecordReader::ReadMembers(void* record, const Engine::RecordInfo& info, const OtherKey& otherKey) {
    const std::vector<Field>& fields = info.Fields();
    size_t next = 0;
    for (;;) {
        const Token token = reader_.GetToken();
        if (token.type == Token::Type::ObjectEnd || token.type == Token::Type::Invalid) return;
        const bool isText = token.type == Token::Type::String;
        const std::string converted = isText ? std::string() : token.GetString();
        const std::string_view key = isText ? token.stringValue : converted;
        if (const Field* field = FindField(fields, key, next)) {
            ReadValue(field->In(record), *field->type);
        } else if (otherKey) {
            otherKey(key);
        } else {
            reader_.SkipValue();
        }
    }
}

void RecordReader::Store(const Token& token, void* value, const TypeInfo& type) {
    if (null_ == Null::IsNoValue && token.type == Token::Type::Null) return;
    if (!Fits(token, type)) {
        if (IsEnd(token)) throw Error();
        reader_.SkipRest(token);
        return;
    }
    switch (type.kind) {
        case TypeKind::Record:
            return ReadMembers(value, type.record());
        case TypeKind::Shared:
        case TypeKind::Optional:
            return Store(token, type.make(value), *type.element);
        case TypeKind::List:
            return ReadItems(value, type);
        default:
            return StoreScalar(token, value, type);
    }
}

void RecordReader::ReadItems(void* list, const TypeInfo& type) {
    size_t count = 0;
    if (!type.isFixed) type.resize(list, 0);
    for (;;) {
        const Token token = reader_.GetToken();
        if (token.type == Token::Type::ArrayEnd || token.type == Token::Type::Invalid) return;
        if (!type.isFixed) type.resize(list, count + 1);
        if (count < type.length(list)) {
            Store(token, type.item(list, count++), *type.element);
        } else {  // more than a std::array holds
            if (IsEnd(token)) throw Error();
            reader_.SkipRest(token);
        }
    }
}

void StoreScalar(const Token& token, void* value, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
            *static_cast<bool*>(value) = token.GetBool();
            return;
        case TypeKind::Integer:
        case TypeKind::Enum: {
            static_assert(std::endian::native == std::endian::little, "the low bytes come first");
            int32_t member = 0;
            const bool isNamed = type.members && token.type == Token::Type::String &&
                                 type.members().Find(std::string(token.stringValue), member);
            const int64_t number = isNamed ? member : token.GetLong();
            std::memcpy(value, &number, type.size);
            return;
        }
        case TypeKind::Float:
            if (type.size == sizeof(float)) {
                *static_cast<float*>(value) = token.Float();
            } else {
                *static_cast<double*>(value) = token.Double();
            }
            return;
        case TypeKind::Text: {
            auto& text = *static_cast<std::string*>(value);
            if (token.type == Token::Type::String) {
                text.assign(token.stringValue);
            } else {
                text = token.GetString();
            }
            return;
        }
        default:
            throw std::logic_error("a record has a field of a type that JSON doesn't fill");
    }
}

void ReadRows(std::string_view json, void* rows, const TypeInfo& type) {
    Reader reader(json);
    try {
        if (Reader(json).GetToken().type != Token::Type::ArrayBegin) throw Error("not a list of rows");
        RecordReader(reader, RecordReader::Null::IsNoValue).ReadValue(rows, type);
        if (reader.IsError) throw Error("unreadable text");
    } catch (const Error& error) {
        throw Error(std::string(error.what()) + " in line " + std::to_string(reader.Line()));
    }
}

}  // namespace ZLKIT::Common::Json
