#pragma once

#include <string>
#include <string_view>

#include "engine/base/Utf.h"

namespace Ivra::Scenes::Common::Charadetail {

// Begins a line at each of these marks: the texts of skills and abilities count their effects with them.
inline std::string BreakBefore(const std::string& text, std::u16string_view marks) {
    std::u16string broken;
    for (const char16_t letter : Engine::ToUtf16(text)) {
        const bool isMark = marks.find(letter) != marks.npos;
        if (isMark && !broken.empty() && broken.back() != u'\n') broken += u'\n';
        broken += letter;
    }
    return Engine::ToUtf8(broken);
}

}  // namespace Ivra::Scenes::Common::Charadetail
