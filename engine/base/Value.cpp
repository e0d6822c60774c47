#include "engine/base/Value.h"

#include <cxxabi.h>

#include <cstdlib>
#include <typeinfo>

namespace Engine {

std::string Value::TypeName() const {
    if (!held_) return "nothing";
    char* readable = abi::__cxa_demangle(typeid(*held_).name(), nullptr, nullptr, nullptr);
    std::string name = readable ? readable : typeid(*held_).name();
    std::free(readable);
    return name;
}

}  // namespace Engine
