#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "api/master/Item.h"

namespace Ivra::Scenes::Common {

class AbilityData;
class SkillData;

// A thing that a deck carries into battle.
class EquipData {
public:
    explicit EquipData(std::shared_ptr<const Http::EquipItem::EquipItemBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::EquipItem::EquipItemBase> master;

    std::string GetEquipImagePath() const;
    std::string GetEquipIconPath() const;
    std::string GetTypeIconPath() const;
    std::vector<std::string> GetUseAssetPathList() const;

    std::shared_ptr<const SkillData> GetSkillData() const;  // nullptr when it has none
    std::shared_ptr<AbilityData> GetAbilityData() const;    // nullptr when it has none
    // What must be fulfilled before it works; an empty ability when nothing must.
    std::shared_ptr<AbilityData> GetConditionData() const;
    std::string GetEffectText() const;
};

// The names of the pictures.
class EquipUtil {
public:
    static std::string GetEquipImagePath(int32_t itemBaseId);
    static std::string GetEquipIconPath(int32_t itemBaseId);
    static std::string GetTypeIconPath(int32_t typeId);
};

}  // namespace Ivra::Scenes::Common
