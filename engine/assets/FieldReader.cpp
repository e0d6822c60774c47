/*
 * Turns parsed JSON into values in memory, guided by the type description of the target rather
 * than by code for each class. ReadFields matches JSON keys to the fields of a record and hands
 * each to Read, which picks a helper by kind; records, lists, maps and optional values come back
 * to Read for their parts. The helpers throw on input that does not suit, and the innermost Read
 * catches it and reports it under the dotted name of the place, so the neighbours are still read.
 * Links are passed on to onLink, which the owner has to set, like onFault, before reading.
 */
#include "engine/assets/FieldReader.h"

#include <cstring>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/assets/TemplateTree.h"
#include "engine/base/Decimal.h"
#include "engine/base/Math.h"

namespace Engine {

namespace {

// The found JSON is cut to 60 characters, so that a large block in the wrong place does not flood
// the fault's text.
std::runtime_error Expected(const char* what, const FieldReader::Json& found) {
    return std::runtime_error(std::string("expected ") + what + ", found " + found.dump().substr(0, 60));
}

// Looks through nested records too, but not into lists or maps. ReadList uses it to tell a count
// of widgets from a plain number.
bool HoldsLinks(const TypeInfo& type) {
    if (type.kind == TypeKind::Link) return true;
    if (type.kind != TypeKind::Record) return false;
    for (const RecordInfo::Field& field : type.record().Fields()) {
        if (HoldsLinks(*field.type)) return true;
    }
    return false;
}

}  // namespace

// An unknown key costs a fault and nothing more. Fields without a key in the JSON keep the value
// they had, so defaults come from whoever made the record.
void FieldReader::ReadFields(const RecordInfo& record, void* fields, const Json& from, const std::string& where) {
    for (const auto& [name, value] : from.items()) {
        const std::string place = where.empty() ? name : where + "." + name;
        const RecordInfo::Field* field = record.Find(name);
        if (field) {
            Read(*field->type, field->In(fields), value, place);
        } else {
            onFault(place, record.Name() + " has no such field");
        }
    }
}

// Because this catches, a nested Read does not throw to its caller for bad input: in a list of
// three numbers with a text in the middle, the first and third are still written and the fault
// names "[1]".
void FieldReader::Read(const TypeInfo& type, void* field, const Json& from, const std::string& where) {
    try {
        switch (type.kind) {
            case TypeKind::Bool:
                if (!from.is_boolean()) throw Expected("true or false", from);
                *static_cast<bool*>(field) = from;
                break;
            case TypeKind::Integer:
            case TypeKind::Float:
                ReadNumber(type, field, from);
                break;
            case TypeKind::Decimal: {
                // A quoted number reaches Decimal with the digits as written. A bare one has
                // already been parsed as a JSON number, and dump gives its text again.
                const auto number = Decimal::Parse(from.is_string() ? from.get<std::string>() : from.dump());
                if (!number) throw Expected("a number", from);
                *static_cast<Decimal*>(field) = *number;
                break;
            }
            case TypeKind::Text:
                if (!from.is_string()) throw Expected("a text", from);
                *static_cast<std::string*>(field) = from;
                break;
            case TypeKind::Enum:
                ReadEnum(type, field, from);
                break;
            case TypeKind::Record:
                ReadRecord(type, field, from, where);
                break;
            case TypeKind::Shared:
            case TypeKind::Optional:
                // Null empties the value. Otherwise make provides the element inside the field,
                // and Read fills it under the same name, as the wrapper has no name of its own in
                // the JSON.
                if (from.is_null()) {
                    type.clear(field);
                } else if (type.make) {
                    Read(*type.element, type.make(field), from, where);
                }
                break;
            case TypeKind::List:
                ReadList(type, field, from, where);
                break;
            case TypeKind::Map:
                ReadMap(type, field, from, where);
                break;
            case TypeKind::Link:
                onLink(type, field, from, where);
                break;
            case TypeKind::Asset:
                ReadAsset(type, field, from, where);
                break;
        }
    } catch (const std::exception& error) {
        onFault(where, error.what());
    }
}

// Float fields take whole numbers as well, while integer fields refuse 1.0, since JSON keeps it as
// a fraction.
void FieldReader::ReadNumber(const TypeInfo& type, void* field, const Json& from) {
    if (!from.is_number()) throw Expected("a number", from);
    if (type.kind == TypeKind::Float) {
        if (type.size == 4) {
            *static_cast<float*>(field) = from;
        } else {
            *static_cast<double*>(field) = from;
        }
        return;
    }
    if (!from.is_number_integer()) throw Expected("a whole number", from);
    const int64_t value = from;
    // The bits left for the value without its sign: 7 for an int8, 8 for a uint8. A value fits
    // when nothing remains above them: 200 >> 7 is 1 and is refused for an int8, -128 >> 7 is -1
    // and passes.
    const int bits = type.size * 8 - (type.isSigned ? 1 : 0);
    // From 63 bits on the test is skipped, because shifting an int64 by its full width is
    // undefined.
    const bool fits = bits >= 63 || (value >> bits) == 0 || (type.isSigned && (value >> bits) == -1);
    if (!fits || (!type.isSigned && value < 0)) throw Expected("a number that fits", from);
    // Copies the low bytes of the int64, which come first on a little-endian machine; the range
    // check above has made sure that the rest carries nothing.
    std::memcpy(field, &value, type.size);
}

// Accepts a member's name or its number. A number is taken as it stands, without a look at the
// members.
void FieldReader::ReadEnum(const TypeInfo& type, void* field, const Json& from) {
    int32_t value = 0;
    if (from.is_number_integer()) {
        value = from;
    } else if (!from.is_string() || !type.members || !type.members().Find(from.get<std::string>(), value)) {
        // The joined text is a temporary that lives until the whole throw expression is evaluated,
        // so its c_str is still valid inside Expected.
        throw Expected(type.members ? ("a member of " + type.members().Name()).c_str() : "a number", from);
    }
    // Widened with its sign first, so that -1 is also right in an enum of 8 bytes.
    const int64_t wide = value;
    std::memcpy(field, &wide, type.size);
}

// The order of the cases matters: names first, then an array for a record of one field, then an
// array by position, then a colour's text, and last a single value for the first field.
void FieldReader::ReadRecord(const TypeInfo& type, void* field, const Json& from, const std::string& where) {
    const RecordInfo& record = type.record();
    if (from.is_object()) {
        ReadFields(record, field, from, where);
    } else if (record.Fields().size() == 1 && from.is_array()) {  // what the record consists of
        // Given the record's one list, [1, 2] fills that list instead of being taken as values for
        // two fields.
        Read(*record.Fields()[0].type, record.Fields()[0].In(field), from, where);
    } else if (from.is_array()) {  // the fields' values in their order
        // Too many values are refused as a whole, before any is written; with too few, the
        // remaining fields keep what they had.
        if (from.size() > record.Fields().size()) throw Expected((record.Name() + " with fewer values").c_str(), from);
        for (size_t i = 0; i < from.size(); ++i) {
            const RecordInfo::Field& part = record.Fields()[i];
            Read(*part.type, part.In(field), from[i], where + "." + part.name);
        }
    } else if (&type == &TypeOf<Color>()) {
        // Has to come before the case of the first field alone, which would try to read "#FF0000"
        // as the number of one channel.
        if (!from.is_string() || !Color::Parse(from.get<std::string>(), *static_cast<Color*>(field))) {
            throw Expected("a colour such as \"#RRGGBB\"", from);
        }
    } else if (!from.is_null() && !record.Fields().empty()) {  // the first field alone
        Read(*record.Fields()[0].type, record.Fields()[0].In(field), from, where);
    } else {
        throw Expected(record.Name().c_str(), from);
    }
}

// Besides an array it takes a count, a colour, null or one bare value, tried in that order.
void FieldReader::ReadList(const TypeInfo& type, void* field, const Json& from, const std::string& where) {
    // A type without resize has a fixed number of places. Fewer values leave its last places as
    // they were, more are a fault.
    const auto giveLength = [&](size_t length) {
        if (type.resize) {
            type.resize(field, length);
        } else if (length > type.length(field)) {
            throw std::runtime_error("has only " + std::to_string(type.length(field)) + " places");
        }
    };
    if (from.is_array()) {
        giveLength(from.size());
        for (size_t i = 0; i < from.size(); ++i) {
            Read(*type.element, type.item(field, i), from[i], where + "[" + std::to_string(i) + "]");
        }
        return;
    }
    if (from.is_number_unsigned() && HoldsLinks(*type.element)) {  // so many widgets, which are looked for or made
        // Checked before giveLength, so that a mistyped count does not allocate a huge list.
        if (from.get<uint64_t>() > 1000) throw Expected("a smaller number", from);
        giveLength(from);
        return;
    }
    Color color;
    // A text that is no colour falls through to the single value below, where Read reports that a
    // number was expected.
    if (type.element->kind == TypeKind::Float && from.is_string() && Color::Parse(from.get<std::string>(), color)) {
        giveLength(4);
        // Relies on r being the first of four floats that lie side by side in Color.
        for (size_t i = 0; i < 4; ++i) *static_cast<float*>(type.item(field, i)) = (&color.r)[i];
        return;
    }
    // Empties a list that can be resized; a fixed one stays untouched, since 0 is never more than
    // its length.
    if (from.is_null()) return giveLength(0);
    giveLength(1);
    Read(*type.element, type.item(field, 0), from, where);
}

void FieldReader::ReadMap(const TypeInfo& type, void* field, const Json& from, const std::string& where) {
    if (!from.is_object()) throw Expected("{...}", from);
    // The places are made first and then filled by index, key before value, so the earlier
    // contents do not survive as extra entries.
    type.resize(field, from.size());
    size_t index = 0;
    for (const auto& [key, value] : from.items()) {
        type.key(field, index) = key;
        Read(*type.element, type.item(field, index), value, where + "." + key);
        ++index;
    }
}

void FieldReader::ReadAsset(const TypeInfo& type, void* field, const Json& from, const std::string& where) {
    if (from.is_null()) return;
    // A template written in place of a path becomes one of its own, with the field's name as its
    // path, so that its faults can be located.
    if (from.is_object() && &type == &TypeOf<TemplateAsset>()) {
        *static_cast<TemplateAsset*>(field) = std::make_shared<Template>(Template::Tree(from), where);
        return;
    }
    if (!from.is_string()) throw Expected("a path", from);
    type.load(field, from.get<std::string>());  // says itself what is missing
}

}  // namespace Engine
