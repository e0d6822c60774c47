#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace ZLKIT::Ab {

// The common CRC-32 of texts and files.
class CRC32 {
public:
    static uint32_t GetHashUint(std::string_view bytes);
    // Nothing that can be read gives 0.
    static uint32_t GetFileHashUint(const std::string& path);
    // Eight upper-case hexadecimal digits.
    static std::string GetHashString(std::string_view bytes);
};

}  // namespace ZLKIT::Ab
