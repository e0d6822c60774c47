/*
 * Answers two questions about the records: whether a limit bonus needs an evolved card, and which
 * figure a mutation takes.
 */
#include "data/cards/CardRecords.h"

#include <algorithm>

namespace Ivra::Scenes::Common {

bool LimitBonusData::IsLocked() const {
    return std::ranges::any_of(Datas, [](const Row& row) { return row->evolved_release_flag; });
}

int32_t MutationCardData::ModelId() const {
    constexpr int32_t FireModel = 4021104;  // those of the other elements follow
    // Element 3 gives 4021106.
    return element_ >= 1 && element_ <= 7 ? FireModel + element_ - 1 : 0;
}

}  // namespace Ivra::Scenes::Common
