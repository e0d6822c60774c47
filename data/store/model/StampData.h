#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Ivra::Http {
struct StampBase;
namespace Stamp {
struct StampDeck;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Common {

// A picture, maybe with a sound, that players send to each other. It never changes: the repository puts a new one in
// its place.
class StampData {
public:
    explicit StampData(const Http::StampBase& row);

    bool UserHave = false;
    bool AvailablePurchase = false;  // the shop sells it now
    int32_t StampId;
    std::string SeName;  // the cue sheet with the sound; empty for none

    bool HasSe() const { return !SeName.empty(); }
    static std::string GetStampSpriteName(int32_t stampId) { return "spr_stamp_" + std::to_string(stampId) + ".png"; }
    static std::string GetStampSpriteNameLarge(int32_t stampId) {
        return "spr_stamp_" + std::to_string(stampId) + "_l.png";
    }
};

// The stamps that the player has at hand.
struct UserStampDeckData {
    enum class StampType : int32_t { Battle = 1, Lobby };

    explicit UserStampDeckData(const Http::Stamp::StampDeck& deck);

    int32_t DeckNo;
    std::vector<int32_t> StampIds;  // 0 in an empty place
    StampType Type;
};

}  // namespace Ivra::Scenes::Common
