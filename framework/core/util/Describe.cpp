/*
 * Makes readable text from runtime type information and from caught exceptions, with fixed names
 * for plain types and the demangled name for the rest.
 */
#include "framework/core/util/Describe.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace ZLKIT::Common {

std::string ShortTypeName(const std::type_info& type) {
    static const struct {
        const std::type_info& type;
        const char* name;
    } plainTypes[] = {{typeid(bool), "Boolean"}, {typeid(int32_t), "Int32"}, {typeid(int64_t), "Int64"},
                      {typeid(float), "Single"}, {typeid(double), "Double"}, {typeid(std::string), "String"}};
    for (const auto& plain : plainTypes) {
        if (plain.type == type) return plain.name;
    }
    // The buffer comes from malloc, hence the free below; on failure it is null, which free
    // accepts.
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    std::string name = readable ? readable : type.name();
    std::free(readable);
    // Only a "::" before the template arguments counts: "A::Box<B::C>" gives "Box<B::C>", not
    // "C>".
    const size_t arguments = std::min(name.find('<'), name.size());
    const size_t scope = name.rfind("::", arguments);
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

std::string ExceptionText(const std::exception_ptr& error) {
    try {
        // The pointer must not be null, since rethrowing a null one is undefined.
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
        return "something that is no exception object";
    }
}

}  // namespace ZLKIT::Common
