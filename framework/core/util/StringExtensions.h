#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace ZLKIT::Common {

// Numbers in texts, and texts against several patterns, which are plain texts, compared byte by byte.
class StringExtensions {
public:
    using Patterns = std::vector<std::string>;

    // White space around the number is allowed.
    static int32_t ToInt(std::string_view self, int32_t defaultValue);
    static float ToFloat(std::string_view self, float defaultValue);
    static bool IsNullOrEmpty(std::string_view self) { return self.empty(); }

    static bool IsMatchAny(std::string_view self, const Patterns& patterns);
    static bool ContainsAny(std::string_view self, const Patterns& patterns);
    static bool StartsWithAny(std::string_view self, const Patterns& patterns);
    static bool EndsWithAny(std::string_view self, const Patterns& patterns);
    static bool ContainsAll(std::string_view self, const Patterns& patterns);
};

}  // namespace ZLKIT::Common
