#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "battle/view/BattleStageView.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {
class CardView;
}

namespace Ivra::Scenes::PerformanceCheck {

// What the device is measured with: the battle's own stage, sky and cards, three enemies who move, and a skill's
// effect.
class BattleStageView : public Engine::Component {
public:
    static constexpr float AREA_OFFSET = Battle::BattleStageView::AREA_OFFSET;
    static constexpr float AREA_LENGTH = Battle::BattleStageView::AREA_LENGTH;

    static inline Engine::Ref<BattleStageView> instance;
    static BattleStageView* Create(Engine::Transform* parent, const std::string& groupName);
    // The bundles that it shows.
    static std::vector<std::string> AssetNames();

    void LoadStage(int32_t stageId);
    void DisplayEnemies();
    void CreateHands(const std::vector<Engine::Ref<Engine::Transform>>& anchors);
    // Plays it once. `onEnd` follows also when there is no such effect.
    Engine::SceneObject* LoadEffect(const std::string& name, std::function<void()> onEnd);

protected:
    void OnFrame() override;

    std::vector<Engine::Ref<Battle::BattleAreaPart>> areaParts = std::vector<Engine::Ref<Battle::BattleAreaPart>>(3);
    Engine::Ref<Engine::Transform> transStageRoot;
    Engine::Ref<Engine::Transform> transSkyRoot;
    Engine::Ref<Engine::RawImage> charaIllust0;
    Engine::Ref<Engine::RawImage> charaIllust1;
    Engine::Ref<Engine::RawImage> charaIllust2;

public:
    RECORD(BattleStageView, areaParts, transStageRoot, transSkyRoot, charaIllust0, charaIllust1, charaIllust2)

private:
    Engine::Routine LoadUnits(int32_t stageId);
    void LoadStageUnit(int32_t index, const Engine::TemplateAsset& unit);
    void LoadSkyUnit(const Engine::TemplateAsset& sky);

    Engine::Ref<Battle::StageUnitView> skyUnit;
    std::vector<Engine::Ref<Battle::CardView>> cardViews;
    int32_t currentAreaIdx = 0;
};

}  // namespace Ivra::Scenes::PerformanceCheck
