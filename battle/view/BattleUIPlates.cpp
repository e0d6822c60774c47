// The enemies' plates: each place of a wave has one for ordinary enemies and one for bosses.

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/view/BattleUIView.h"
#include "data/cards/BattleData.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr float kPlateHeight = 207.6f;

}  // namespace

void BattleUIView::InitEnemyUI() {
    std::vector<EnemyUI*> all;
    for (const EnemyUIType type : {EnemyUIType::Enemy, EnemyUIType::BossEnemy}) {
        for (auto& plate : enemyUIArray[static_cast<size_t>(type)]) {
            plate =
                (type == EnemyUIType::Enemy ? enemyUIPrefab : enemyBossUIPrefab).Instantiate(backGroundUI_->enemyUIGo);
            plate->Init();
            plate->gameObject->SetActive(false);
            all.push_back(plate);
        }
    }
    enemyUIs = enemyUIArray.front();
    enemyUIConditionManager->Initialize(all);
}

EnemyUI* BattleUIView::GetEnemyUI(int32_t enemyIndex) const {
    return enemyIndex >= 0 && enemyIndex < PlaceNum ? enemyUIs[enemyIndex].Get() : nullptr;
}

float BattleUIView::GetEnemyUIPositionX(int32_t enemyIndex) const {
    const int32_t enemies = Enemies().EnemyNum();
    if (enemies == 2 && enemyIndex < 2) return enemyIndex == 0 ? -141.5f : 141.5f;
    return enemies == 3 && enemyIndex < 3 ? static_cast<float>(enemyIndex - 1) * 216.3f : 0;
}

EnemyUI* BattleUIView::ChangeEnemyUI(int32_t enemyIndex, EnemyUIType type) {
    auto& plate = enemyUIs[enemyIndex];
    const bool wasShown = plate && plate->gameObject->IsActiveSelf();
    if (wasShown) plate->gameObject->SetActive(false);
    plate = enemyUIArray[static_cast<size_t>(type)][enemyIndex];
    if (wasShown) plate->gameObject->SetActive(true);
    return plate;
}

void BattleUIView::ResetEnemyUI(int32_t enemyIndex) {
    EnemyUI& plate = *enemyUIs[enemyIndex];
    plate.gameObject->SetActive(true);
    SetEnemyUIHPBar(enemyIndex, 1);
    plate.InitializeHpGuard(*Enemies().GetEnemyByIndex(enemyIndex));
    plate.transform->SetLocalPosition({GetEnemyUIPositionX(enemyIndex), kPlateHeight, 0});
    SetEnemyUIIconSprite(enemyIndex);
    plate.EnemyUICondition().Init();
}

void BattleUIView::SetEnemyUIActive(int32_t enemyIndex, bool active) {
    EnemyUI& plate = *enemyUIs[enemyIndex];
    plate.RootCanvas()->SetEnabled(active);
    if (Game().BattleData->IsLive()) plate.UiRoot()->SetActive(false);
}

void BattleUIView::SetEnemyUIHPBar(int32_t enemyIndex, float ratio) {
    enemyUIs[enemyIndex]->RootCanvas()->SetEnabled(true);
    enemyUIs[enemyIndex]->SetHPBar(ratio);
}

void BattleUIView::SetActiveEnemyUiHpBarGuard(int32_t enemyIndex, bool active) {
    enemyUIs[enemyIndex]->SetActiveHpGuard(active);
}

void BattleUIView::SetEnemyUIIconSprite(int32_t enemyIndex) {
    const Enemy* enemy = Enemies().GetEnemyByIndex(enemyIndex);
    if (!enemy) return;
    enemyUIs[enemyIndex]->SetElementSprite(enemy->Element().Value());
    enemyUIs[enemyIndex]->SetDetailRaceSprite(enemy->Race());
}

void BattleUIView::SetEnemyUINameText(int32_t enemyIndex, const std::string& text) {
    enemyUIs[enemyIndex]->SetNameText(text);
}

void BattleUIView::MovePlate(int32_t enemyIndex, const BattleLayer& layer) {
    if (EnemyUI* plate = GetEnemyUI(enemyIndex)) plate->transform->SetParent(layer.enemyUIGo, true);
}

void BattleUIView::StartUIAnim(int32_t enemyIndex, const std::string& triggerName) {
    enemyUIs[enemyIndex]->StartUIAnim(triggerName);
}
void BattleUIView::AddEnemyState(int32_t enemyIndex, BadStateType type, int32_t level) {
    enemyUIs[enemyIndex]->StateView()->AddState(type, level);
}
void BattleUIView::RemoveEnemyState(int32_t enemyIndex, BadStateType type) {
    enemyUIs[enemyIndex]->StateView()->RemoveState(type);
}
void BattleUIView::RemoveEnemyStateAll(int32_t enemyIndex) { enemyUIs[enemyIndex]->StateView()->RemoveStateAll(); }

}  // namespace Ivra::Scenes::Battle
