#include "battle/enemy/EnemyUI.h"

#include <algorithm>

#include "battle/enemy/Enemy.h"
#include "battle/flow/GameManager.h"
#include "data/cards/AbilityType.h"
#include "data/cards/BattleData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

using Util::ImageResourceManager;
using Util::ItemUtil;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr float kScreenWidth = 624;  // without its edges
constexpr float kRoomForLabel = 200;
constexpr float kLeastBar = 0.03f;  // of an enemy that still stands

// Nothing gets through.
bool IsFullDefense(int32_t fixDefVal) { return fixDefVal >= 999999; }

std::string GetFixDefValStr(int32_t fixDefVal) {
    if (fixDefVal < 1) return {};
    return IsFullDefense(fixDefVal) ? TextTable::GetText("battle_enemy_hp_guard_full")
                                    : TextTable::GetText("battle_enemy_hp_guard", {fixDefVal});
}

}  // namespace

void EnemyUI::HpGuard::Init(bool active, const std::string& txt) const {
    guardObj->SetActive(active);
    guardTxt->SetText(txt);
}

void EnemyUI::Init() {
    targetChangeGo->SetActive(GameManager::Instance()->IsMultiplay());
    targetMarkerGo->SetActive(false);
    HideDetail();
    stateView = charaStatePrefab.Instantiate(charaStateRoot->transform);
    IsConditionUpdated = false;
    barWidth_ = objHpBar->transform->Size().x;
    detailWidth_ = detailRoot->transform->Size().x;
}

void EnemyUI::SetHPBar(float ratio) { enemyHpBarImage->SetFillAmount(ratio > 0 ? std::max(ratio, kLeastBar) : ratio); }

void EnemyUI::SetElementSprite(int32_t element) {
    ImageResourceManager::LoadFromAB(ItemUtil::GetElementIconPath(element), enemyElementImage);
}

void EnemyUI::SetDetailRaceSprite(int32_t race) {
    ImageResourceManager::LoadFromAB(ItemUtil::GetRaceIconPath(race, ItemUtil::IconSize::SMALL), detailRaceIcon);
}

void EnemyUI::Show(bool isShow) {
    objHpBar->SetActive(isShow);
    hpBarGuardRoot->SetActive(isShow);
    enemyUICondition->gameObject->SetActive(isShow);
}

void EnemyUI::FitBar(float room) {
    Engine::Transform& bar = *objHpBar->transform;
    bar.SetSize({std::min(barWidth_, room), bar.Size().y});
}

void EnemyUI::FitDetail(float room) {
    Engine::Transform& window = *detailRoot->transform;
    window.SetSize({std::min(detailWidth_, room), window.Size().y});
    detailWeakLabel->SetActive(room >= kRoomForLabel);
}

void EnemyUI::InitializeHpGuard(const Enemy& enemy) {
    const int32_t guard = enemy.Master().fix_def;
    const bool isFull = IsFullDefense(guard);
    const std::string text = GetFixDefValStr(guard);
    SetActiveHpGuard(guard > 0);
    hpBarFullGuard.Init(isFull, text);
    hpBarGuard.Init(guard > 0 && !isFull, text);
}

void EnemyUI::SetEnemyDetail(const Enemy& enemy, const std::string& message) {
    ImageResourceManager::LoadFromAB(ItemUtil::GetWeakIconPath(), detailWeakIcon);
    detailNameTxt->SetText(enemy.Name());
    weakMessage = message;
    UpdateWeaksDisp(enemy);
}

void EnemyUI::UpdateWeaksDisp(const Enemy& enemy) {
    detailMessageTxt->SetText(weakMessage.empty() ? "なし" : IsDisplayWeakPoint(enemy) ? weakMessage : "???");
    IsConditionUpdated = true;
}

// The weak point shows itself, or the player has found it before.
bool EnemyUI::IsDisplayWeakPoint(const Enemy& enemy) const {
    using Common::AbilityType;
    if (enemy.Data()->SeekAvailableAbility(AbilityType::ExtraKotobaBoostOnE) ||
        enemy.Data()->SeekAvailableAbility(AbilityType::ExtraKotobaBoostSpecialE)) {
        return true;
    }
    const auto& found = GameManager::Instance()->BattleData->FoundWeaksIds;
    return std::find(found.begin(), found.end(), enemy.Master().card_id) != found.end();
}

// Beside the plate, as far as the screen allows.
void EnemyUI::ShowDetail() {
    if (!IsConditionUpdated) return;
    Engine::Transform& window = *detailRoot->transform;
    const float edge = (kScreenWidth - window.Size().x) / 2, here = transform->LocalPosition().x;
    window.SetAnchoredPosition({std::clamp(here, -edge, edge) - here, window.AnchoredPosition().y});
    transform->SetAsLastSibling();  // before its neighbours' plates
    detailRoot->SetActive(true);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyUI)
