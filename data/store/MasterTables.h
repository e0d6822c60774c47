#pragma once

#include <cstdint>
#include <string_view>

namespace Ivra::Util {

class IDataRepository;

// Reads one table of the master data, a JSON array of rows, into the store, and answers how many entries the store has
// of it now. Http::MasterTables lists the keys, in the order in which tables are to be loaded. Another key answers 0.
// Throws ZLKIT::Common::Json::Error for anything but rows; the table is then as it was.
int32_t LoadMasterTable(IDataRepository& store, std::string_view key, std::string_view json);

}  // namespace Ivra::Util
