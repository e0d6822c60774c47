#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http {

// What words can be about: skills, enemies, missions and bonuses ask for themes by number.
struct ThemeBase {
    int32_t theme_id{};
    std::string theme;
    int64_t start_ts{};
    int64_t end_ts{};
    RECORD(ThemeBase, theme_id, theme, start_ts, end_ts)
};

namespace Word {

// A correction of the word dictionary, or an addition to it. `theme` and `theme_no` have the same length.
struct WordBase {
    int32_t uniq_id{};
    std::string word;
    std::string display_text;
    int32_t frequency{};
    int32_t length{};
    std::vector<std::string> theme;
    std::vector<int32_t> theme_no;
    int32_t is_disable{};
    RECORD(WordBase, uniq_id, word, display_text, frequency, length, theme, theme_no, is_disable)
};

}  // namespace Word

}  // namespace Ivra::Http
