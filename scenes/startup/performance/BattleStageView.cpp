/*
 * Builds and animates a small battle scene out of battle prefabs, to give the device something to
 * draw. The caller first fetches the bundles from AssetNames, then calls LoadStage,
 * DisplayEnemies, CreateHands and LoadEffect. The stage and the enemy pictures load in coroutines
 * and may appear some frames later. Three area parts are reused as a ring along the z axis, and
 * OnFrame turns their distance into a scale on each frame.
 */
#include "scenes/startup/performance/BattleStageView.h"

#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/view/EffectEventReceiver.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "widgets/Bone2DSnapshot.h"

namespace Ivra::Scenes::PerformanceCheck {

using Battle::Game;
using ZLKIT::GUI::Manager;

namespace {

constexpr const char* kGroup = "Battle";
constexpr const char* kStage = "stagetreeboss.prefab";
constexpr const char* kSky = "stagetreebosssky.prefab";
constexpr int32_t kEnemies[] = {3000021, 3000022, 3000023};
constexpr int32_t kCards[] = {2010010, 2010011, 2010012, 2010013};

// Turns an id into its bundle name, for example 3000021 into "3000021.png". AssetNames and
// DisplayEnemies both use it, so the name fetched and the name loaded agree.
std::string FigureOf(int32_t id) { return std::to_string(id) + ".png"; }

}  // namespace

BattleStageView* BattleStageView::Create(Engine::Transform* parent, const std::string& groupName) {
    // The static reference follows the newest view; an earlier one is replaced here but not
    // destroyed.
    instance = Manager::Create<BattleStageView>("Prefabs/PerformanceCheck/BattleStage", parent, groupName);
    return instance;
}

// Gives nine names: three enemies, four cards, the stage and the sky. Anything added to the
// constants above must be added here too, or it is not fetched before the stage is built.
std::vector<std::string> BattleStageView::AssetNames() {
    std::vector<std::string> names;
    for (const int32_t id : kEnemies) names.push_back(FigureOf(id));
    for (const int32_t id : kCards) names.push_back(FigureOf(id));
    names.insert(names.end(), {kStage, kSky});
    return names;
}

void BattleStageView::LoadStage(int32_t stageId) {
    currentAreaIdx = stageId;
    Engine::Vector3 root = transStageRoot->LocalPosition();
    // Stage 1 leaves the root at z = 0, as 1 - 1 = 0.
    root.z = AREA_LENGTH * static_cast<float>((stageId == 1 ? 1 : 0) - stageId);
    transStageRoot->SetLocalPosition(root);
    StartRoutine(LoadUnits(stageId));
}

Engine::Routine BattleStageView::LoadUnits(int32_t stageId) {
    Util::SceneResourceContainer& resources = *Game().battleResources;
    // The stage has to be loaded before GetLodeadObject is asked for it. The sky is awaited after
    // the areas are filled, so the stage can show up first.
    co_await resources.LoadAbObject(kStage, {});
    // Fills the area before the stage, its own and the one after it: stage 1 gives the indexes 0,
    // 1 and 2. `stageId` must be at least 1, because LoadStageUnit converts the index to an
    // unsigned number.
    for (int32_t index = stageId - 1; index <= stageId + 1; ++index)
        LoadStageUnit(index, resources.GetLodeadObject(kStage));
    co_await resources.LoadAbObject(kSky, {});
    LoadSkyUnit(resources.GetLodeadObject(kSky));
}

void BattleStageView::LoadStageUnit(int32_t index, const Engine::TemplateAsset& unit) {
    // The modulo picks the part to reuse: with three parts, index 3 takes part 0 again. Its old
    // unit is unloaded first, and if `unit` is empty the part is still moved but stays without
    // one.
    Battle::BattleAreaPart& area = *areaParts[static_cast<size_t>(index) % areaParts.size()];
    area.UnLoadStageUnit();
    if (unit) area.stageUnitView = Manager::Create<Battle::StageUnitView>(unit, area.stagePos, kGroup);
    Engine::Vector3 place = area.transform->LocalPosition();
    // Uses the index before the modulo, so a reused part moves on along the axis instead of
    // returning to its first place.
    place.z = AREA_OFFSET + AREA_LENGTH * static_cast<float>(index);
    area.transform->SetLocalPosition(place);
}

void BattleStageView::LoadSkyUnit(const Engine::TemplateAsset& sky) {
    // Without a new sky the old one is kept.
    if (!sky) return;
    if (skyUnit) Engine::SceneObject::Destroy(skyUnit->gameObject);
    skyUnit = Manager::Create<Battle::StageUnitView>(sky, transSkyRoot, kGroup);
}

void BattleStageView::DisplayEnemies() {
    const Engine::Ref<Engine::RawImage> places[] = {charaIllust0, charaIllust1, charaIllust2};
    for (size_t i = 0; i < std::size(places); ++i) {
        // Each picture has a coroutine of its own, so they can arrive in any order. `places` and
        // kEnemies are matched by position and must have the same length.
        StartRoutine(Util::ImageResourceManager::LoadTextureFromAB(places[i], FigureOf(kEnemies[i])));
    }
}

void BattleStageView::CreateHands(const std::vector<Engine::Ref<Engine::Transform>>& anchors) {
    for (size_t i = 0; i < anchors.size(); ++i) {
        auto* card = Manager::Create<Battle::CardView>("Prefabs/Battle/Card", anchors[i], kGroup);
        if (!card) continue;
        card->handIndex = static_cast<int32_t>(i);
        card->kanaFrame->gameObject->SetActive(false);  // there is no letter
        // The index in the hand also selects the studio, so it is set first.
        card->studio = Common::Bone2DSnapshot::GetStudioByIndex(card->handIndex);
        // The modulo lets cards repeat when there are more anchors than ids: a fifth anchor, at
        // index 4, would get the first id again.
        card->UpdateCharaModelFromPerformanceCheck(kCards[i % std::size(kCards)]);
        cardViews.emplace_back(card);
    }
}

Engine::SceneObject* BattleStageView::LoadEffect(const std::string& name, std::function<void()> onEnd) {
    Engine::SceneObject* effect = Game().battleResources->InstantiateLoadObject(name, transform);
    // Covers two cases at once: no effect was made, or it has no receiver to report its end. In
    // both `onEnd` runs before this method returns, so callers must be ready for it during the
    // call.
    auto* events = effect ? effect->GetComponentInChildren<Battle::EffectEventReceiver>() : nullptr;
    if (events) {
        events->onEnd = [onEnd = std::move(onEnd)](Battle::EffectEventReceiver*) { onEnd(); };
    } else {
        onEnd();
    }
    return effect;
}

// As in a battle, what is farther away is smaller.
void BattleStageView::OnFrame() {
    for (Battle::BattleAreaPart* area : areaParts) {
        const float distance = area->transform->LocalPosition().z + transStageRoot->LocalPosition().z - AREA_OFFSET;
        // The scale is 1 at distance 0, 1/2 at one AREA_LENGTH and 1/3 at two. For stage 1 these
        // are the areas with index 0, 1 and 2. AREA_OFFSET is taken off above because
        // LoadStageUnit added it.
        const float scale = AREA_LENGTH / (AREA_LENGTH + distance);
        area->transform->SetLocalScale({scale, scale, 1});
    }
    for (const auto& card : cardViews) {
        // Set again on every frame, so a scale given to the image elsewhere does not last.
        if (card) card->charaImage->transform->SetLocalScale({1, 1, 1});
    }
}

}  // namespace Ivra::Scenes::PerformanceCheck

REGISTER_COMPONENT(Ivra::Scenes::PerformanceCheck::BattleStageView)
VIEW_TEMPLATE("Prefabs/PerformanceCheck/BattleStage", Ivra::Scenes::PerformanceCheck::BattleStageView)
