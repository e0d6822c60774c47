/*
 * Builds the stamp models from the server's rows; UserHave and AvailablePurchase aren't in them
 * and start as false.
 */
#include "data/store/model/StampData.h"

#include "api/master/Banner.h"
#include "api/stamp/Stamp.h"

namespace Ivra::Scenes::Common {

StampData::StampData(const Http::StampBase& row) : StampId(row.stamp_id), SeName(row.se_name) {}

UserStampDeckData::UserStampDeckData(const Http::Stamp::StampDeck& deck)
    : DeckNo(deck.deck_no), StampIds(deck.stamp_ids), Type(static_cast<StampType>(deck.stamp_type)) {}

}  // namespace Ivra::Scenes::Common
