#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/store/model/StampData.h"
#include "engine/reflect/Enum.h"

namespace Ivra::Util::Repository {
class UserStampDeckRepository;
}

// What the stamps' editor works on: its own copies of the player's decks, and the stamps that he can choose from.
namespace Ivra::Scenes::Common::Stamp::Edit {

// How a stamp is shown: an empty place, free to be chosen, in the deck, picked to change places, only on sale.
NAMED_ENUM(StampIconStatus, None, Active, DeckSet, Selected, NotHave)

// A place of a deck, or a stamp of the collection.
struct StampDeckDetailData {
    int32_t StampDeckIndex = -1;  // the place; -1 in the collection
    int32_t StampId = 0;
    StampIconStatus Status = StampIconStatus::None;

    std::string ImageFileName() const { return StampData::GetStampSpriteName(StampId); }
    std::string SeFileName() const;  // the cue sheet with its sound; empty for none
};

// One of the decks from which the player sends stamps.
class StampDeckData {
public:
    static constexpr int32_t MAX_DECK_NUM = 3, EMPTY_ID = 0;
    static constexpr size_t MAX_DECK_STAMP_NUM = 12;

    explicit StampDeckData(int32_t deckNo) : StampDeckNo(deckNo), StampIds(MAX_DECK_STAMP_NUM) {}

    int32_t StampDeckNo;
    UserStampDeckData::StampType StampType = UserStampDeckData::StampType::Battle;
    std::vector<int32_t> StampIds;  // by their places

    // Where the stamp is, or -1. The place of EMPTY_ID is the first empty one.
    int32_t PlaceOf(int32_t stampId) const;
    void SwitchStampData(int32_t place, int32_t other);
};

// Brings the player's stamps from the data store into the editor, and his decks back to the server.
class StampUserDataManager {
public:
    explicit StampUserDataManager(Util::Repository::UserStampDeckRepository& decks) : userStampDeckRepository_(decks) {}

    // Those that he has, and those that he could buy.
    static std::vector<StampDeckDetailData> CreateUserHaveStampList(bool isShopStampDisp);
    // All three, by their numbers. What he doesn't have is left out.
    std::vector<StampDeckData> CreateUserDeckList() const;
    bool IsEqualSaveData(const StampDeckData& deck) const;
    // The callback follows a success alone; after a refusal the player knows why.
    void SaveDeck(const std::vector<StampDeckData>& decks, std::function<void()> saveSuccess) const;

private:
    Util::Repository::UserStampDeckRepository& userStampDeckRepository_;
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit
