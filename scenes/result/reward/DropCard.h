#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Ivra::Http {
namespace Card {
struct CardBase;
struct CardInfo;
}  // namespace Card
namespace Result {
struct RewardItem;
}
}  // namespace Ivra::Http
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Result::Reward {

// A card that the battle has brought or made luckier, and whether that is worth a celebration.
class DropCard {
public:
    using Cards = std::vector<std::shared_ptr<Http::Card::CardInfo>>;
    using Items = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

    DropCard(std::shared_ptr<const Http::Card::CardBase> master, bool isNew, int32_t beforeLuck, int32_t afterLuck,
             const Util::IDataRepository& dataRepository);

    // The cards of a result, with what the enemies of the selected battle have left and the answer's own items.
    static std::vector<DropCard> GetDropCards(const Cards& addCards, const Items& items,
                                              const Util::IDataRepository& store);

    const std::shared_ptr<const Http::Card::CardBase> Master;
    const bool IsNew;
    const int32_t BeforeLuck;
    const int32_t AfterLuck;

    bool IsEvolveParts() const;  // a figure that only serves to evolve others
    bool IsEvolved() const;      // in its last form
    bool IsJustLuckMax() const;
    bool CanGetCardAnimatable() const { return !IsEvolveParts() && (IsNew || (IsEvolved() && IsJustLuckMax())); }

private:
    const Util::IDataRepository* dataRepository;
};

}  // namespace Ivra::Scenes::Result::Reward
