/*
 * Picks the data store for the card classes and logs faults of the master data, where a missing
 * row goes through ReportMissing to ReportFault and a repeated text is dropped.
 */
#include "data/cards/Store.h"

#include <unordered_set>

#include "data/cards/AbilityData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Log.h"
#include "words/dictionary/WordDictionaryManager.h"  // the context owns one

namespace Ivra::Scenes::Common {

Util::IDataRepository& StoreOr(Util::IDataRepository* given) { return given ? *given : Util::Context::data(); }

void ReportFault(const std::string& text) {
    static std::unordered_set<std::string> reported;
    if (reported.insert(text).second) Engine::Log::Fault(text);
}

void ReportMissing(const char* table, int64_t id) {
    if (id > 0) ReportFault("The master data has no row " + std::to_string(id) + " in \"" + table + "\"");
}

std::shared_ptr<AbilityData> AbilityOf(Util::IDataRepository& store, int32_t abilityId) {
    auto ability = store.GetAbilityData(abilityId);
    // An unknown id is told by the id of the returned ability, not by a null pointer, so Expect
    // doesn't fit here.
    if (ability->id != abilityId) ReportMissing("abilities", abilityId);
    return ability;
}

}  // namespace Ivra::Scenes::Common
