#pragma once

#include <cstdint>
#include <string>

#include "engine/reflect/Record.h"

namespace Ivra::Http::Story {

// A scene of the story, found by its chapter's file and its label there.
struct Scenario {
    int32_t id{};
    std::string chapter_file_name;
    std::string name;
    bool is_read{};
    RECORD(Scenario, id, chapter_file_name, name, is_read)
};

}  // namespace Ivra::Http::Story
