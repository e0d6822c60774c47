/*
 * Turns the values of a request into form fields on its connection. AddFields walks the described
 * fields in order, Add opens up lists, and TextOf writes each single value as text.
 */
#include "framework/net/http/Call.h"

#include <stdexcept>

#include "framework/net/json/Convert.h"

namespace ZLKIT::Http {

using Engine::TypeInfo;
using Engine::TypeKind;

namespace {

std::string TextOf(const void* value, const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Text:
            return *static_cast<const std::string*>(value);
        case TypeKind::Bool:
            return *static_cast<const bool*>(value) ? "True" : "False";
        case TypeKind::Integer:
            // An integer of another size, like a float that is no double, leaves the switch and
            // ends at the throw, so nothing is sent in a guessed form.
            if (type.size == sizeof(int32_t)) return std::to_string(*static_cast<const int32_t*>(value));
            if (type.size == sizeof(int64_t)) return std::to_string(*static_cast<const int64_t*>(value));
            break;
        case TypeKind::Float:
            if (type.size == sizeof(double)) return Common::Json::ToText(*static_cast<const double*>(value));
            break;
        default:
            break;
    }
    throw std::logic_error("a request has a field of a type that forms don't send");
}

void Add(Connection& connection, const std::string& name, void* value, const TypeInfo& type) {
    if (type.kind == TypeKind::List) {
        // Elements share the list's name: ids with 3 and 5 gives ids=3&ids=5. An empty list leaves
        // no trace in the form.
        for (size_t i = 0; i < type.length(value); ++i) Add(connection, name, type.item(value, i), *type.element);
    } else {
        connection.AddField(name, TextOf(value, type));
    }
}

}  // namespace

void AddFields(Connection& connection, void* request, const Engine::RecordInfo& info) {
    for (const Engine::RecordInfo::Field& field : info.Fields()) {
        Add(connection, field.name, field.In(request), *field.type);
    }
}

}  // namespace ZLKIT::Http
