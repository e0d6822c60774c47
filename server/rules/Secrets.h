#pragma once

#include <cstddef>
#include <string>

// Names and keys that nobody can guess.
namespace Secrets {

// So many random bytes, in hexadecimal digits.
std::string Make(size_t bytes);

}  // namespace Secrets
