#pragma once

#include <string>

#include "engine/reflect/Record.h"

namespace Engine {

std::string ToJson(const void* value, const TypeInfo& type);

// The JSON text of a record, or of anything that a record may hold. What is absent becomes null, an enumeration its
// number. Links and assets belong to a running scene: they become null, too.
template <class T>
std::string ToJson(const T& value) {
    return ToJson(&value, TypeOf<T>());
}

}  // namespace Engine
