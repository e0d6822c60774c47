#pragma once

#include <string>
#include <string_view>

namespace Ivra::Scenes::MiniGame {

// The small games' texts have placeholders of their own: "<item>", "{renda}".
inline std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
        text.replace(at, from.size(), to);
    }
    return text;
}

}  // namespace Ivra::Scenes::MiniGame
