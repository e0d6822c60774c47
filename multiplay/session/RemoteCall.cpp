/*
 * Carries method calls between the members of a room as JSON text. On the way out, `Add` takes a
 * type name and a text for each argument from `TypeName` and `ToString`, and `ToText` writes the
 * finished record. On the way in, `OnRecieveGameData` reads the record, finds the receiver by
 * class name and the method in its table, and that entry fetches its arguments with `Get`, which
 * relies on `TypeName` and `FromString`. Both directions must therefore agree on names and text
 * forms. The map holds bare pointers, so a receiver has to be removed before it dies.
 */
#include "multiplay/session/RemoteCall.h"

#include <algorithm>

#include "engine/base/Parse.h"
#include "engine/reflect/Json.h"
#include "framework/net/json/Data.h"

namespace IVKT::Reflector {

using Engine::TypeInfo;
using Engine::TypeKind;

std::string Container::TypeName(const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
            return "System.Boolean";
        case TypeKind::Integer:
            // Width alone picks the name, so signed and unsigned integers of one size count as the
            // same type.
            return type.size == 8 ? "System.Int64" : type.size == 4 ? "System.Int32" : "System.Byte";
        case TypeKind::Float:
            return type.size == 8 ? "System.Double" : "System.Single";
        case TypeKind::Text:
            return "System.String";
        case TypeKind::List:
            // Built from the element's name: a list of 32-bit integers becomes "System.Int32[]".
            return TypeName(*type.element) + "[]";
        default:
            // Two empty names would match in `Get`, but `FromString` refuses these kinds, so no
            // argument comes of them.
            return "";  // nothing else travels plain
    }
}

std::string Container::ToString(const void* value, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
            return *static_cast<const bool*>(value) ? "True" : "False";
        case TypeKind::Text:
            return *static_cast<const std::string*>(value);
        case TypeKind::List: {
            // The numbers 4, 5 and 6 become "4,5,6"; an empty list becomes an empty text.
            std::string text;
            for (size_t i = 0; i < type.length(value); ++i) {
                if (i > 0) text += ',';
                text += ToString(type.item(const_cast<void*>(value), i), *type.element);
            }
            return text;
        }
        default:
            return Engine::ToJson(value, type);
    }
}

namespace {

template <class Number>
bool StoreNumber(const std::string& text, void* value) {
    const auto number = Engine::ParseNumber<Number>(text);
    // Text that is no number leaves the target untouched.
    if (number) *static_cast<Number*>(value) = *number;
    return number.has_value();
}

bool StoreBool(std::string text, bool& value) {
    // `ToString` writes "True" and "False"; lowering the ASCII letters lets any spelling of the
    // case through.
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c; });
    value = text == "true";
    return value || text == "false";
}

}  // namespace

bool Container::FromString(const std::string& text, void* value, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
            return StoreBool(text, *static_cast<bool*>(value));
        case TypeKind::Text:
            *static_cast<std::string*>(value) = text;
            return true;
        case TypeKind::Float:
            return type.size == 8 ? StoreNumber<double>(text, value) : StoreNumber<float>(text, value);
        case TypeKind::Integer:
            return type.size == 8   ? StoreNumber<int64_t>(text, value)
                   : type.size == 4 ? StoreNumber<int32_t>(text, value)
                                    : StoreNumber<uint8_t>(text, value);
        case TypeKind::List: {
            // Leaves the list as it was handed in, which in `Get` is new and empty.
            if (text.empty()) return true;
            const auto parts = Engine::Split(text, ',');
            // The elements must exist before `type.item` can point at them. If one fails to parse,
            // the list stays half filled, and `Get` discards it.
            type.resize(value, parts.size());
            for (size_t i = 0; i < parts.size(); ++i) {
                if (!FromString(std::string(parts[i]), type.item(value, i), *type.element)) return false;
            }
            return true;
        }
        default:
            return false;
    }
}

std::string JsonSerializer::ToText(const Container& call) { return Engine::ToJson(call); }

std::optional<Container> JsonSerializer::Deserialize(std::string_view text) {
    try {
        return ZLKIT::Common::Json::Data::ToObject<Container>(text);
    } catch (const ZLKIT::Common::Json::Error&) {
        return std::nullopt;
    }
}

// A second receiver of the same class takes the place of the first.
void GameDataReciever::AddEvent(Receiver& receiver) { receivers_[receiver.GetRemoteClass().name] = &receiver; }

// The name comes from a virtual method, so call this while the derived object is still whole.
void GameDataReciever::RemoveEvent(const Receiver& receiver) { receivers_.erase(receiver.GetRemoteClass().name); }

void GameDataReciever::OnRecieveGameData(const RoomRelay::WebSocket::Define::GameDataRes& received) {
    const auto call = JsonSerializer::Deserialize(received.data.textData);
    if (!call) return;
    const auto receiver = receivers_.find(call->className);
    if (receiver == receivers_.end()) return;
    const auto& methods = receiver->second->GetRemoteClass().methods;
    // An unknown method, or arguments that don't fit, end the call silently. The map isn't touched
    // after this, so the called method may itself add or remove receivers.
    if (const auto method = methods.find(call->method); method != methods.end())
        method->second(*receiver->second, *call);
}

}  // namespace IVKT::Reflector
