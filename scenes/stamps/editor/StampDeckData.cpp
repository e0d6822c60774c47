/*
 * Turns the stored stamps and decks into the copies that the editor works on, and sends them back.
 * A deck is a list of ids by place, with EMPTY_ID where there is none. The lists are made from the
 * repositories at the time of the call, so these must be up to date first. The stored decks change
 * only once the server has accepted a save.
 */
#include "scenes/stamps/editor/StampDeckData.h"

#include <algorithm>

#include "api/stamp/Stamp.h"
#include "data/context/Context.h"
#include "data/resources/StampCache.h"
#include "data/store/IDataRepository.h"
#include "scenes/stamps/editor/Connect.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

using Util::Context;

std::string StampDeckDetailData::SeFileName() const {
    const auto stamp = Context::data().StampRepository().GetStampData(StampId);
    return stamp ? stamp->SeName : "";
}

// Gives the first match or -1. Asked for EMPTY_ID, it finds the first free place, as the editor
// does to add a stamp.
int32_t StampDeckData::PlaceOf(int32_t stampId) const {
    const auto found = std::ranges::find(StampIds, stampId);
    return found == StampIds.end() ? -1 : static_cast<int32_t>(found - StampIds.begin());
}

void StampDeckData::SwitchStampData(int32_t place, int32_t other) {
    std::swap(StampIds.at(static_cast<size_t>(place)), StampIds.at(static_cast<size_t>(other)));
}

std::vector<StampDeckDetailData> StampUserDataManager::CreateUserHaveStampList(bool isShopStampDisp) {
    std::vector<StampDeckDetailData> list;
    for (const auto& stamp : Context::data().StampRepository().GetAllStampList()) {
        // Having a stamp comes before its being for sale, so one that is both is listed once, as
        // the player's own.
        if (stamp->UserHave) {
            list.push_back({.StampId = stamp->StampId, .Status = StampIconStatus::Active});
        } else if (stamp->AvailablePurchase && isShopStampDisp) {
            list.push_back({.StampId = stamp->StampId, .Status = StampIconStatus::NotHave});
        }
    }
    std::ranges::stable_sort(list, {}, &StampDeckDetailData::StampId);
    return list;
}

std::vector<StampDeckData> StampUserDataManager::CreateUserDeckList() const {
    std::vector<StampDeckData> decks;
    // Decks are numbered from 1 here, while the editor's index counts from 0: deck 1 is decks_[0].
    for (int32_t deckNo = 1; deckNo <= StampDeckData::MAX_DECK_NUM; ++deckNo) {
        StampDeckData& deck = decks.emplace_back(deckNo);
        const auto stored = userStampDeckRepository_.GetDeck(deckNo);
        // A deck that was never stored stays as its constructor made it, so the list has its full
        // length in any case.
        if (!stored) continue;
        deck.StampType = stored->Type;
        deck.StampIds = stored->StampIds;
        // Fills up a short list and never cuts a long one. The added places hold 0 until the loop
        // below, which puts EMPTY_ID for whatever isn't a stamp that the player has.
        deck.StampIds.resize(std::max(deck.StampIds.size(), StampDeckData::MAX_DECK_STAMP_NUM));
        for (int32_t& id : deck.StampIds) {
            const auto stamp = Context::data().StampRepository().GetStampData(id);
            if (!stamp || !stamp->UserHave) id = StampDeckData::EMPTY_ID;
        }
    }
    return decks;
}

bool StampUserDataManager::IsEqualSaveData(const StampDeckData& deck) const {
    const auto stored = userStampDeckRepository_.GetDeck(deck.StampDeckNo);
    // The order counts, so two swapped stamps are a change. A deck that isn't stored is never
    // equal, even when it is empty.
    return stored && stored->StampIds == deck.StampIds;
}

void StampUserDataManager::SaveDeck(const std::vector<StampDeckData>& decks, std::function<void()> saveSuccess) const {
    // Captures the repository and not this manager, which the editor makes as a temporary that is
    // gone before the answer comes.
    Connect::RequestSaveStampDeck(decks, [&stored = userStampDeckRepository_, saveSuccess](const auto& answer) {
        stored.Update(answer.stamp_decks);
        // The decks are stored first, and saveSuccess is handed to the reload instead of being
        // called here.
        Util::Stamp::StampCache::GetInstance().ReloadUserStampCache(saveSuccess);
    });
}

}  // namespace Ivra::Scenes::Common::Stamp::Edit
