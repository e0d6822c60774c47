/*
 * Fills three lookup tables from downloaded rows and answers from them by id or by rank. Each
 * update empties its table first, so a record that is missing from the new rows is gone, while
 * shared pointers handed out earlier stay valid. The emblem methods turn a rank into an image name
 * and pass it on to the image loader.
 */
#include "data/store/repository/MasterRepositories.h"

#include <algorithm>
#include <ranges>

#include "api/master/Banner.h"
#include "api/master/Shop.h"
#include "api/master/Wave.h"
#include "data/cards/ItemData.h"
#include "data/cards/ShopData.h"
#include "data/cards/WaveData.h"
#include "data/resources/ImageResourceManager.h"

namespace Ivra::Util::Repository {

using Scenes::Common::CatalogData;
using Scenes::Common::FieldData;
using Scenes::Common::UserLevelTierData;

namespace {

constexpr const char* kNoEmblem = "spr_dan_base_000.png";

}  // namespace

int32_t CatalogRepository::UpdateCatalogBase(const std::vector<Http::Shop::CatalogBase>& rows) {
    catalogs_.clear();
    // With two rows of the same id the later one wins, so the count returned can be lower than the
    // number of rows.
    for (const auto& row : rows) catalogs_[row.catalog_id] = std::make_shared<CatalogData>(row);
    return static_cast<int32_t>(catalogs_.size());
}

std::shared_ptr<CatalogData> CatalogRepository::GetCatalogBase(int32_t catalog_id) const {
    return Find(catalogs_, catalog_id);
}

Records<CatalogData> CatalogRepository::GetCatalogBaseList(const std::vector<int32_t>& catalogIds) const {
    Records<CatalogData> catalogs;
    // Unknown ids are not skipped, so the result at place i belongs to the id at place i.
    for (const int32_t id : catalogIds) catalogs.push_back(GetCatalogBase(id));
    return catalogs;
}

int32_t FieldDataRepository::UpdateFieldBase(std::vector<Http::Battle::QuestFieldBase> rows) {
    fields_.clear();
    for (const auto& row : Share(std::move(rows))) fields_[row->quest_field_id] = std::make_shared<FieldData>(row);
    return static_cast<int32_t>(fields_.size());
}

std::shared_ptr<FieldData> FieldDataRepository::GetFieldData(int32_t fieldId) const { return Find(fields_, fieldId); }

int32_t UserLevelTierRepository::UpdateUserLevelTierBase(const std::vector<Http::UserLevelTierBase>& rows) {
    tiers_.clear();
    for (const auto& row : rows) tiers_.push_back(std::make_shared<UserLevelTierData>(&row));
    return static_cast<int32_t>(tiers_.size());
}

std::string UserLevelTierRepository::GetEmblemName(int32_t rank) const {
    // Searching from the back finds the highest tier reached only if the rows ascend by
    // RequireLevel. With levels 1, 10 and 20, rank 15 fails at 20 and stops at 10.
    for (const auto& tier : std::views::reverse(tiers_)) {
        if (tier->RequireLevel <= rank) return tier->EmblemImageName;
    }
    return kNoEmblem;
}

void UserLevelTierRepository::SetEmblemSprite(int32_t rank, Engine::Ref<Engine::Image> image) const {
    ImageResourceManager::LoadFromAB(GetEmblemName(rank), std::move(image));
}

void UserLevelTierRepository::SetMinRankEmblemSprite(Engine::Ref<Engine::Image> image) const {
    // This does not depend on the order of the rows. An empty table gives end(), which must be
    // tested before it is dereferenced.
    const auto lowest = std::ranges::min_element(tiers_, {}, [](const auto& tier) { return tier->RequireLevel; });
    ImageResourceManager::LoadFromAB(lowest == tiers_.end() ? kNoEmblem : (*lowest)->EmblemImageName, std::move(image));
}

}  // namespace Ivra::Util::Repository
