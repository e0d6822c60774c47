#pragma once

#include <cstddef>
#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Common {

// Fills a record from a master row: every field that the two have under one name, and those that are called apart.
// Numbers may stand for enumerations; apart from that the types are the same. Made once for each pair of types.
class RowCopy {
public:
    // The row's name and the record's; without the latter the row's field is left out.
    struct Renamed {
        std::string_view row;
        std::string_view record;
    };

    RowCopy(const Engine::RecordInfo& row, const Engine::RecordInfo& record, std::initializer_list<Renamed> renamed);

    void operator()(const void* row, void* record) const;

private:
    // A stretch of plain numbers, or one field with a copy of its own.
    struct Step {
        size_t from;
        size_t to;
        size_t size;
        void (*copy)(void* to, const void* from);
    };

    std::vector<Step> steps_;
};

}  // namespace Ivra::Scenes::Common
