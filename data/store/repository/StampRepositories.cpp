/*
 * Keeps the table of stamps with the player's marks on them, and the decks he has put together.
 * Marks change by exchanging a record for an altered copy, since the records are shared as const.
 * The first request ties both repositories together: it runs only while no deck is known, writes
 * the answer into both, and then has the stamp cache reloaded.
 */
#include "data/store/repository/StampRepositories.h"

#include <algorithm>

#include "api/master/Banner.h"
#include "api/stamp/Stamp.h"
#include "data/context/Context.h"
#include "data/resources/StampCache.h"
#include "data/store/IDataRepository.h"

using Ivra::Scenes::Common::StampData;

int32_t StampDataRepository::UpdateStampBase(const std::vector<Ivra::Http::StampBase>& rows) {
    // The new table is built aside because GetStampData still has to find the old records, which
    // carry the marks. Clearing stamps_ first would lose them.
    decltype(stamps_) stamps;
    for (const auto& row : rows) {
        const Stamp known = GetStampData(row.stamp_id);
        // A stamp that the rows no longer contain drops out here, and of two rows with the same id
        // the first one counts.
        stamps.emplace(row.stamp_id, known ? known : std::make_shared<const StampData>(row));
    }
    stamps_ = std::move(stamps);
    return static_cast<int32_t>(stamps_.size());
}

StampDataRepository::Stamp StampDataRepository::GetStampData(int32_t stamp_id) const {
    return Ivra::Util::Find(stamps_, stamp_id);
}

std::vector<StampDataRepository::Stamp> StampDataRepository::GetAllStampList() const {
    std::vector<Stamp> all;
    for (const auto& [id, stamp] : stamps_) all.push_back(stamp);
    return all;
}

std::vector<StampDataRepository::Stamp> StampDataRepository::GetUserHasStampList() const {
    std::vector<Stamp> stamps = GetAllStampList();
    std::erase_if(stamps, [](const Stamp& stamp) { return !stamp->UserHave; });
    return stamps;
}

std::vector<StampDataRepository::Stamp> StampDataRepository::GetAvailablePurchaseStampList() const {
    std::vector<Stamp> stamps = GetAllStampList();
    std::erase_if(stamps, [](const Stamp& stamp) { return !stamp->AvailablePurchase; });
    return stamps;
}

bool StampDataRepository::UpdateUserHasStampData(const std::vector<int32_t>& stampIds) {
    bool isChanged = false;
    for (const int32_t id : stampIds) {
        const auto stamp = stamps_.find(id);
        // Unknown ids are passed over, and a stamp that the player already has does not count as a
        // change.
        if (stamp == stamps_.end() || stamp->second->UserHave) continue;
        auto acquired = std::make_shared<StampData>(*stamp->second);
        acquired->UserHave = true;
        stamp->second = std::move(acquired);
        isChanged = true;
    }
    return isChanged;
}

bool StampDataRepository::UpdateAvailablePurchaseStampData(const std::vector<int32_t>& stampIds) {
    bool isChanged = false;
    // The loop runs over the stamps and not over the ids, because those that aren't listed must
    // lose their mark. If 1 and 2 were on sale and the list is 2 and 3, then 1 is cleared, 3 is
    // set and 2 keeps its record. An empty list clears all.
    for (auto& [id, stamp] : stamps_) {
        const bool canPurchase = std::ranges::find(stampIds, id) != stampIds.end();
        if (stamp->AvailablePurchase == canPurchase) continue;
        auto offered = std::make_shared<StampData>(*stamp);
        offered->AvailablePurchase = canPurchase;
        stamp = std::move(offered);
        isChanged = true;
    }
    return isChanged;
}

void StampDataRepository::RequestFirstStampData(std::function<void()> callback) {
    using Ivra::Util::Context;
    // Calling an empty std::function throws, so it is replaced by one that does nothing.
    if (!callback) callback = [] {};
    // With a deck at hand nothing is requested, and the callback runs before this method returns.
    if (!Context::data().UserStampDeckRepository().IsUserStampDeckEmpty()) return callback();
    // The callback is captured by value, as the answer may come after this method has returned.
    requestStamp([callback](const Ivra::Http::Stamp::GetStampListResponse* answer) {
        if (answer) {
            auto& store = Context::data();
            store.StampRepository().UpdateUserHasStampData(answer->stamp_ids);
            store.StampRepository().UpdateAvailablePurchaseStampData(answer->shop_stamp_ids);
            store.UserStampDeckRepository().Update(answer->stamp_decks);
        }
        // Reached after a failure too, so that the caller isn't left waiting; the store then stays
        // as it was.
        Ivra::Util::Stamp::StampCache::GetInstance().ReloadUserStampCache(callback);
    });
}

namespace Ivra::Util::Repository {

void UserStampDeckRepository::Update(const Records<Http::Stamp::StampDeck>& decks) {
    for (const auto& deck : decks) {
        // A deck is replaced as a whole under its number, and null entries are ignored.
        if (deck) decks_[deck->deck_no] = std::make_shared<Scenes::Common::UserStampDeckData>(*deck);
    }
}

Records<Scenes::Common::UserStampDeckData> UserStampDeckRepository::GetAll() const {
    Records<Scenes::Common::UserStampDeckData> all;
    for (const auto& [deckNo, deck] : decks_) all.push_back(deck);
    return all;
}

std::vector<int32_t> UserStampDeckRepository::LoadDeckAllStampIds() const {
    std::vector<int32_t> all;
    // A stamp that lies in several decks appears several times in the result.
    for (const auto& [deckNo, deck] : decks_)
        std::ranges::copy_if(deck->StampIds, std::back_inserter(all), [](int32_t id) { return id > 0; });
    return all;
}

std::shared_ptr<Scenes::Common::UserStampDeckData> UserStampDeckRepository::GetDeck(int32_t deckNo) const {
    return Find(decks_, deckNo);
}

}  // namespace Ivra::Util::Repository
