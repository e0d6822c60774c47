#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Ivra::Http {
namespace Card {
struct CardInfo;
}
namespace Gacha {
struct GachaExecResponse;
struct GachaItem;
struct GachaTop;
struct Resource;
}  // namespace Gacha
namespace Result {
struct RewardItem;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Common {

// The lotteries on offer, and what the last draw brought.
class GachaData {
public:
    using GachaTop = Http::Gacha::GachaTop;
    template <class T>
    using Records = std::vector<std::shared_ptr<T>>;

    static constexpr int32_t INIT_SELECTED_ID = -1;

    int32_t SelectedGachaId = INIT_SELECTED_ID;  // for the next draw
    Records<GachaTop> gachaList;
    Records<Http::Card::CardInfo> cards;
    Records<Http::Gacha::GachaItem> prizes;
    Records<Http::Result::RewardItem> bonuses;
    std::vector<int32_t> effectTypes;
    std::string bannerName;  // of the free lottery that is offered next

    void Init(bool isInitGahcaList);
    // A draw replaces what the last one brought. A choice in a room is added to it.
    void UpdatGachaData(const Http::Gacha::GachaExecResponse& answer, bool isInitGahcaList);
    void UpdateGachaData(std::shared_ptr<Http::Card::CardInfo> acquired_card,
                         const Records<Http::Gacha::GachaItem>& newPrizes,
                         const Records<Http::Result::RewardItem>& newBonuses);
    int32_t GetTotalPrizeType(int32_t type) const;
    Records<Http::Gacha::GachaItem> GetPrizeItem(int32_t type) const;

    // What one draw of a lottery costs, or several at once.
    static std::string GetName(const GachaTop& gacha, bool isSingle);
    static int32_t GetNum(const GachaTop& gacha, bool isSingle);
    static int32_t GetCount(const GachaTop& gacha, bool isSingle);
    static int32_t GetType(const GachaTop& gacha, bool isSingle);
    // What the player has of it, what would be left, and for how many draws it is enough.
    static int32_t GetOwnItem(const GachaTop& gacha, bool isSingle);
    static int32_t GetUseAfter(const GachaTop& gacha, bool isSingle);
    static int32_t GetSummonCount(const GachaTop& gacha, bool isSingle);
    static bool IsExistGachaID(const GachaTop* gacha, int32_t id);

    std::shared_ptr<GachaTop> GetFreeGacha() const;  // nullptr when there is none
    int32_t GetFreeSummonCount() const;

private:
    static const Http::Gacha::Resource* Cost(const GachaTop& gacha, bool isSingle);
};

}  // namespace Ivra::Scenes::Common
