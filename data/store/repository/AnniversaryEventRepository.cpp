/*
 * Keeps the anniversary from the latest update and takes it for open while it has a web address.
 */
#include "data/store/repository/AnniversaryEventRepository.h"

#include "data/store/model/AnniversaryEventData.h"

namespace Ivra::Util::Repository {

using Scenes::Common::Anniversary::AnniversaryEventData;

void AnniversaryEventRepository::UpdateAnniversaryEventData(
    const std::shared_ptr<Http::Anniversary::AnniversaryEventInfo>& info) {
    // Each update puts a new object in place, even for a null `info`, so nothing of the former one
    // lingers.
    event_ = std::make_shared<AnniversaryEventData>(info.get());
}

bool AnniversaryEventRepository::IsOpenAnniversaryEvent() const { return event_ && !event_->WebviewURL.empty(); }

}  // namespace Ivra::Util::Repository
