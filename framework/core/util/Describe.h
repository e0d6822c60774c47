#pragma once

#include <exception>
#include <string>
#include <typeinfo>

namespace ZLKIT::Common {

// Words for things whose type is only known at run time, for messages and the names of scene objects.

// The last part of the name, such as "CardData"; "String", "Int32" and so on for plain values.
std::string ShortTypeName(const std::type_info& type);
std::string ExceptionText(const std::exception_ptr& error);

}  // namespace ZLKIT::Common
