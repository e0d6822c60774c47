#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/enemy/EnemyLayoutView.h"
#include "battle/view/FieldBgManger.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "framework/core/touch/Info.h"

namespace Ivra::Scenes::Common {
class BgSetData;
}

namespace Ivra::Scenes::Battle {

// One piece of the stage: an area, the sky, or the steps at an area's edge. It darkens while somebody acts before it.
class StageUnitView : public Engine::Component {
public:
    void StageLight(bool isLight);
    void StartAnimation(const std::string& key);

    RECORD(StageUnitView)
};

// A place in the ring of areas.
class BattleAreaPart : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> stagePos;
    Engine::Ref<Engine::Transform> enemyPos;
    RECORD(BattleAreaPart, stagePos, enemyPos)

    Engine::Ref<StageUnitView> stageUnitView;
    Engine::Ref<StageUnitView> step;
    Engine::Ref<EnemyLayoutView> enemyLayoutView;

    void UnLoadStageUnit();
    void UnLoadEnemyLayout();
};

// The stage behind the battle: a row of areas that moves by one with every wave, the sky over them, and the places
// where the enemies stand. A tap on an enemy makes it the target.
//
// Area n stands in place n of the ring, so three areas are there at a time: the last one, the present and the next.
class BattleStageView : public Engine::Component {
public:
    static constexpr float AREA_OFFSET = -50;
    static constexpr float AREA_LENGTH = 100;

    static inline Engine::Ref<BattleStageView> instance;
    static BattleStageView* Create(Engine::Transform* parent, const std::string& groupName);
    static void StartSkyAnimation(const std::string& key);

    Engine::Ref<Battle::FieldBgManger> FieldBgManger;

    Engine::Routine LoadStage(int32_t stageId);
    Engine::Routine LoadNextStage();
    Engine::Routine SwitchBossStage(std::shared_ptr<Common::BgSetData> bsd);
    Engine::Routine LoadStep(std::shared_ptr<Common::BgSetData> bsd);
    // Walks into the present area.
    Engine::Routine EntryStep(bool isSkip);
    void SetLighting(bool light);
    Engine::Transform* GetEnemyPos(int32_t enemyNum, int32_t order) const;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;

    std::vector<Engine::Ref<BattleAreaPart>> areaParts = std::vector<Engine::Ref<BattleAreaPart>>(3);
    Engine::Ref<Engine::Transform> transStageRoot;
    Engine::Ref<Engine::Transform> transSkyRoot;
    float stepSpeed = 1;  // of the way into the next area, in a second

public:
    RECORD(BattleStageView, FieldBgManger, areaParts, transStageRoot, transSkyRoot, stepSpeed)

private:
    using Namer = std::function<std::string(bool useDefault)>;

    BattleAreaPart& Area(int32_t index) const { return *areaParts[static_cast<size_t>(index) % areaParts.size()]; }
    // The template that the namer names, or else the one that comes with the game.
    Engine::Routine Load(Namer nameOf, Engine::TemplateAsset& unit);
    void SetStageUnit(int32_t area, const Engine::TemplateAsset& unit);
    void SetSky(const Engine::TemplateAsset& sky);
    Engine::Routine LoadUnits(std::shared_ptr<Common::BgSetData> bsd, bool isBoss, std::vector<int32_t> areas);
    void LoadEnemyLayout(int32_t area);

    static bool IsOpenOtherWindow();
    void OnTap(const ZLKIT::Touch::Info& info);
    void OnTouchStart(const ZLKIT::Touch::Info& info);
    void OnTouchEnd();

    int32_t currentAreaIdx = 0;
    bool isLowMode = false;
    Engine::Ref<StageUnitView> skyUnit;
    std::string skyName_;
    bool isStageShown_ = true;  // no field picture stands in its place
};

}  // namespace Ivra::Scenes::Battle
