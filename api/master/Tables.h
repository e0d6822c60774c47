#pragma once

#include <vector>

namespace Engine {
class RecordInfo;
}

namespace Ivra::Http {

// One table of the master data: the key under which it is delivered, and the fields of its rows.
struct MasterTable {
    const char* key;
    const Engine::RecordInfo& (*row)();
};

// All tables, in the order in which they are loaded.
const std::vector<MasterTable>& MasterTables();

}  // namespace Ivra::Http
