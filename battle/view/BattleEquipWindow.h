#pragma once

#include <memory>

#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class AbilityData;
class EquipData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

// Tells about a piece of equipment.
class BattleEquipWindow : public Engine::Component {
public:
    void OpenWindow(const std::shared_ptr<Common::EquipData>& equipData);
    void CloseWindow() { gameObject->SetActive(false); }

protected:
    Engine::Ref<Engine::Text> txtEquipName, txtEquipDetail, txtEquipPoint;
    Engine::Ref<Engine::Image> imgAbilityIcon, imgEquip;

public:
    RECORD(BattleEquipWindow, txtEquipName, txtEquipDetail, txtEquipPoint, imgAbilityIcon, imgEquip)
};

// Tells about the field that lies over the battle.
class BattleFieldWindow : public Engine::Component {
public:
    void OpenWindow(const std::shared_ptr<Common::AbilityData>& fieldAbilityData, int32_t remainTurn);
    void CloseWindow() { gameObject->SetActive(false); }

protected:
    Engine::Ref<Engine::Text> title, fieldDetailText, fieldRemainTurnTitle, fieldRemainTurnText;

public:
    RECORD(BattleFieldWindow, title, fieldDetailText, fieldRemainTurnTitle, fieldRemainTurnText)
};

}  // namespace Ivra::Scenes::Battle
