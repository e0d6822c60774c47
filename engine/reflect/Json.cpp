#include "engine/reflect/Json.h"

#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/base/Decimal.h"
#include "engine/base/Utf.h"

namespace Engine {

namespace {

template <class T>
void AddNumber(std::string& json, T number) {
    char text[24];
    json.append(text, std::to_chars(text, text + sizeof text, number).ptr);
}

// Always with a point and never with an exponent: the framework's reader tells whole numbers from others by the point.
template <class T>
void AddFloat(std::string& json, const void* value) {
    const T number = *static_cast<const T*>(value);
    if (!std::isfinite(number)) {
        json += "null";
        return;
    }
    char text[352];
    const char* end = std::to_chars(text, text + sizeof text, number, std::chars_format::fixed).ptr;
    json.append(text, end - text);
    if (!std::memchr(text, '.', end - text)) json += ".0";
}

void AddInteger(std::string& json, const void* value, const TypeInfo& type) {
    uint64_t bits = 0;
    std::memcpy(&bits, value, type.size);  // little-endian, as all that is stored
    if (!type.isSigned) return AddNumber(json, bits);
    const int unused = 64 - type.size * 8;
    AddNumber(json, static_cast<int64_t>(bits << unused) >> unused);
}

void AddText(std::string& json, const std::string& text) {
    if (!IsValidUtf8(text)) return AddText(json, ToUtf8(ToUtf16(text)));
    json += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                json += "\\\"";
                break;
            case '\\':
                json += "\\\\";
                break;
            case '\n':
                json += "\\n";
                break;
            case '\r':
                json += "\\r";
                break;
            case '\t':
                json += "\\t";
                break;
            default:
                if (static_cast<uint8_t>(c) >= 0x20) {
                    json += c;
                } else {
                    json += "\\u00";
                    json += "01"[c >> 4];
                    json += "0123456789abcdef"[c & 15];
                }
        }
    }
    json += '"';
}

void Add(std::string& json, const void* value, const TypeInfo& type);

void AddRecord(std::string& json, const void* record, const RecordInfo& info) {
    char before = '{';
    for (const RecordInfo::Field& field : info.Fields()) {
        json += before;
        AddText(json, field.name);
        json += ':';
        Add(json, field.In(record), *field.type);
        before = ',';
    }
    json += before == '{' ? "{}" : "}";
}

void AddItems(std::string& json, const void* list, const TypeInfo& type) {
    const bool isMap = type.kind == TypeKind::Map;
    void* items = const_cast<void*>(list);  // the table hands out items for writing, too
    json += isMap ? '{' : '[';
    for (size_t i = 0; i < type.length(list); ++i) {
        if (i > 0) json += ',';
        if (isMap) {
            AddText(json, type.key(items, i));
            json += ':';
        }
        Add(json, type.item(items, i), *type.element);
    }
    json += isMap ? '}' : ']';
}

void Add(std::string& json, const void* value, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
            json += *static_cast<const bool*>(value) ? "true" : "false";
            return;
        case TypeKind::Integer:
        case TypeKind::Enum:
            return AddInteger(json, value, type);
        case TypeKind::Float:
            return type.size == sizeof(float) ? AddFloat<float>(json, value) : AddFloat<double>(json, value);
        case TypeKind::Decimal:
            json += static_cast<const Decimal*>(value)->ToString();
            return;
        case TypeKind::Text:
            return AddText(json, *static_cast<const std::string*>(value));
        case TypeKind::Record:
            return AddRecord(json, value, type.record());
        case TypeKind::List:
        case TypeKind::Map:
            return AddItems(json, value, type);
        case TypeKind::Shared:
        case TypeKind::Optional:
            if (const void* held = type.get(const_cast<void*>(value))) return Add(json, held, *type.element);
            [[fallthrough]];
        case TypeKind::Link:
        case TypeKind::Asset:
            json += "null";
            return;
    }
}

}  // namespace

std::string ToJson(const void* value, const TypeInfo& type) {
    std::string json;
    Add(json, value, type);
    return json;
}

}  // namespace Engine
