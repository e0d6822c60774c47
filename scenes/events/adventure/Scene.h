#pragma once

#include <array>

#include "scenes/events/details/Detail.h"

namespace Ivra::Http::Adventure {
struct CharaUprate;
}
namespace Ivra::Scenes::Common {
struct AdventureBaseData;
struct AdventureData;
class CardData;
}  // namespace Ivra::Scenes::Common

// The overlay "Map.EventDetail.EventAdventureDialog": the adventure that runs now, the characters that draw its boss
// near, and how often the player has beaten him.
namespace Ivra::Scenes::Map::EventDetail::EventAdventureDialog {

// A character and his bonus.
class BonusCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Image> imgCard;
    Engine::Ref<Engine::Text> txtPercent;
    RECORD(BonusCellView, button, imgCard, txtPercent)

    void Setup(const Http::Adventure::CharaUprate& bonus);
};

class View : public DetailView {
public:
    Engine::Ref<Engine::Transform> contentBonus;
    Engine::TemplateOf<BonusCellView> bonusCell;
    Engine::Ref<Engine::SceneObject> objBoss;
    Engine::Ref<Engine::Image> imgRandomBoss;
    Engine::Ref<Engine::Text> txtBossName, txtDefeatNum;
    DERIVED_RECORD(View, DetailView, contentBonus, bonusCell, objBoss, imgRandomBoss, txtBossName, txtDefeatNum)

    static std::shared_ptr<Common::CardData> GetBossCardData(int32_t boss_enemy_id);
    void ShowBoss(const Common::AdventureBaseData& base, int32_t defeat_num);
};

class Control : public DetailControl {
public:
    void OnStart() override;
    void OnClickClose() override;

protected:
    std::string ProgressText(int32_t progress) const override;
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Map::EventDetail::EventAdventureDialog
