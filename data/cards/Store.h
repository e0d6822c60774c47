#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

class AbilityData;

// The store that was given, or else the application's.
Util::IDataRepository& StoreOr(Util::IDataRepository* given);

// Says once in the log that the master data names a row that it doesn't have. Ids below 1 name none.
void ReportMissing(const char* table, int64_t id);

// Says a fault of the master data once.
void ReportFault(const std::string& text);

// The ability of this id, made for the caller; without effects when the store doesn't know it.
std::shared_ptr<AbilityData> AbilityOf(Util::IDataRepository& store, int32_t abilityId);

// Behind the names of the files that hold objects, as the list of bundles has them.
inline constexpr const char* TemplateExtension = ".prefab";

// The row, after saying so when it is missing.
template <class Row>
Row Expect(Row row, const char* table, int64_t id) {
    if (!row) ReportMissing(table, id);
    return row;
}

}  // namespace Ivra::Scenes::Common
