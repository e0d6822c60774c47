/*
 * Keeps the state of the gacha screens in one shared object, and beside it what was picked for
 * each gacha, by its id. InitGachaData has to come first: until then UpdateGachaResultData and
 * setGachaID do nothing. The picks don't depend on that object and can be stored at any time.
 */
#include "data/store/repository/GachaRepositories.h"

#include "data/cards/GachaData.h"

namespace Ivra::Util::Repository {

void GachaDataRepository::InitGachaData(const Records<Http::Gacha::GachaTop>& gachaList) {
    // Made once and then reused, so those who hold the object see the new list, too.
    if (!GachaData) GachaData = std::make_shared<Scenes::Common::GachaData>();
    GachaData->Init(true);
    // Set after Init, so that nothing Init resets can touch the new list.
    GachaData->gachaList = gachaList;
}

void GachaDataRepository::UpdateGachaResultData(const std::shared_ptr<Http::Gacha::GachaExecResponse>& answer,
                                                bool isInitGahcaList) {
    if (answer && GachaData) GachaData->UpdatGachaData(*answer, isInitGahcaList);
}

void GachaDataRepository::setGachaID(int32_t id) {
    if (GachaData) GachaData->SelectedGachaId = id;
}

void GachaDataRepository::UpdatePickGachaCharas(int32_t gachaId, Records<Scenes::Common::CardData> charas) {
    // Replaces the former picks for this gacha instead of adding to them.
    picked_[gachaId] = std::move(charas);
}

Records<Scenes::Common::CardData> GachaDataRepository::GetPickGachaCharas(int32_t gachaId) const {
    // Uses find because operator[] would add an empty entry for an unknown id and can't be called
    // in a const method.
    const auto picked = picked_.find(gachaId);
    return picked == picked_.end() ? Records<Scenes::Common::CardData>() : picked->second;
}

void GachaDataRepository::UpdatePickGachaNormalCharas(int32_t gachaId, std::vector<int32_t> charaIds) {
    pickedNormal_[gachaId] = std::move(charaIds);
}

std::vector<int32_t> GachaDataRepository::GetPickGachaNormalCharas(int32_t gachaId) const {
    const auto picked = pickedNormal_.find(gachaId);
    // Returns a copy that the caller may change; an empty one means that nothing was stored or
    // that an empty list was.
    return picked == pickedNormal_.end() ? std::vector<int32_t>() : picked->second;
}

}  // namespace Ivra::Util::Repository
