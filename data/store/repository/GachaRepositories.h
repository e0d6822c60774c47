#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "data/store/Records.h"

namespace Ivra::Http {
namespace Gacha {
struct GachaExecResponse;
struct GachaTop;
}  // namespace Gacha
namespace MultiGacha {
struct MultiGachaResumeInfo;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
class CardData;
class GachaData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Util::Repository {

// The lotteries, and the characters that the player wants of them.
class GachaDataRepository {
public:
    std::shared_ptr<Scenes::Common::GachaData> GachaData;  // nullptr until InitGachaData
    std::string PickUpCharasHash;

    // Forgets the last draw and takes over what is on offer.
    void InitGachaData(const Records<Http::Gacha::GachaTop>& gachaList);
    void UpdateGachaResultData(const std::shared_ptr<Http::Gacha::GachaExecResponse>& answer, bool isInitGahcaList);
    void setGachaID(int32_t id);

    void UpdatePickGachaCharas(int32_t gachaId, Records<Scenes::Common::CardData> charas);
    Records<Scenes::Common::CardData> GetPickGachaCharas(int32_t gachaId) const;
    void UpdatePickGachaNormalCharas(int32_t gachaId, std::vector<int32_t> charaIds);
    std::vector<int32_t> GetPickGachaNormalCharas(int32_t gachaId) const;

private:
    std::map<int32_t, Records<Scenes::Common::CardData>> picked_;
    std::map<int32_t, std::vector<int32_t>> pickedNormal_;
};

// A lottery with other players that the player left before its end.
class MultiGachaRepository {
public:
    using ResumeInfo = std::shared_ptr<Http::MultiGacha::MultiGachaResumeInfo>;

    void UpdateMultiGachaResumeInfo(ResumeInfo info) { info_ = std::move(info); }
    const ResumeInfo& GetResumeInfoData() const { return info_; }
    bool IsResumeMultiGachaData() const { return info_ != nullptr; }

private:
    ResumeInfo info_;
};

}  // namespace Ivra::Util::Repository
