#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/store/Records.h"
#include "engine/object/Object.h"

namespace Engine {
class Image;
}
namespace Ivra::Http {
struct UserLevelTierBase;
namespace Battle {
struct QuestFieldBase;
}
namespace Shop {
struct CatalogBase;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
struct CatalogData;
struct FieldData;
struct UserLevelTierData;
}  // namespace Ivra::Scenes::Common

// Master tables that single features look things up in.

namespace Ivra::Util::Repository {

// What the shop can sell.
class CatalogRepository {
public:
    int32_t UpdateCatalogBase(const std::vector<Http::Shop::CatalogBase>& rows);
    std::shared_ptr<Scenes::Common::CatalogData> GetCatalogBase(int32_t catalog_id) const;
    // One for each id; nullptr for those that aren't known.
    Records<Scenes::Common::CatalogData> GetCatalogBaseList(const std::vector<int32_t>& catalogIds) const;

private:
    Table<Scenes::Common::CatalogData> catalogs_;
};

// The fields that can lie over a battle.
class FieldDataRepository {
public:
    int32_t UpdateFieldBase(std::vector<Http::Battle::QuestFieldBase> rows);
    std::shared_ptr<Scenes::Common::FieldData> GetFieldData(int32_t fieldId) const;

private:
    Table<Scenes::Common::FieldData> fields_;
};

// The emblems that players wear from their ranks on.
class UserLevelTierRepository {
public:
    int32_t UpdateUserLevelTierBase(const std::vector<Http::UserLevelTierBase>& rows);
    std::string GetEmblemName(int32_t rank) const;
    void SetEmblemSprite(int32_t rank, Engine::Ref<Engine::Image> image) const;
    void SetMinRankEmblemSprite(Engine::Ref<Engine::Image> image) const;

private:
    Records<Scenes::Common::UserLevelTierData> tiers_;  // in the order of the rows
};

}  // namespace Ivra::Util::Repository
