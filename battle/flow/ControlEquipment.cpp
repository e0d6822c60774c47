// The equipment's ability, which a player may use once a turn while placing cards.

#include "battle/damage/AbilityController.h"
#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
#include "battle/flow/Room.h"
#include "battle/view/BattleCutinView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleHeaderView.h"
#include "data/cards/EquipData.h"
#include "data/cards/SkillData.h"

namespace Ivra::Scenes::Battle {

void Control::OnClickEquipActivateButton() {
    const GameManager& game = Game();
    const DispTimerController* timer = game.battleUIManager->TimerController;
    if (game.isAutoPlay || (game.isMultiplay && timer && timer->RemainTime() <= 0) || !game.IsInputTerm()) return;
    const Battle::Player* player = Party().ActivePlayer();
    if (!player || !player->IsLocalPlayerMove) return;  // also before the first turn
    const int32_t target = Enemies().GetTargetIndex();
    StartRoutine(ActivateEquipAbility(target));
    Room::SyncTargetEnemy(target);
    Room::SyncActivateEquipAbility();
}

void Control::RpcSyncActivateEquipAbility() {
    if (!HasParty() || !IsDisplayEquipButton()) return;
    const Battle::Player* player = Party().ActivePlayer();
    if (Room::MaySpeakFor(player) && !player->IsLocalPlayerMove) othersMoves_.push_back({nullptr, player->TargetIndex});
}

Engine::Routine Control::ActivateEquipAbility(int32_t target) {
    const auto equip = Party().ActivePlayer()->EquipData;
    EquipEnergy& energy = Party().EquipEnergy();
    if (!equip || !energy.TryConsumeEnergy(equip->master->energy)) co_return;
    EquipActivateButton& button = *UiView().EquipActivateButton;
    button.SetEnergy(energy.NowEnergy(), false);
    button.PlayDeactivateAnimation();

    // No card can be placed meanwhile, and all members strike the same enemy, whatever one of them taps.
    Game().SetIsInputTerm(false);
    if (Game().isMultiplay) Enemies().FixTarget(target);
    PauseTimer();
    co_await view_->cutinView->ShowEquipCutin(equip);
    co_await PlayEquipAbility(equip);
    Enemies().FreeTarget();
    // When nobody is left to fight, a card that was placed now would be lost to the hand.
    if (!isAllEnemyKilled) Game().SetIsInputTerm(true);
    view_->foreView->BattleHeaderUIView->SetEnableFieldButton(true);
    ResumeTimer();
    SaveSnapshot(GetState(State::Player));
}

Engine::Routine Control::PlayEquipAbility(std::shared_ptr<Common::EquipData> equip) {
    const Engine::Ref<Battle::Player> player = Party().ActivePlayer();
    if (!player) co_return;
    if (const auto ability = equip->GetAbilityData()) {
        for (const auto& affect : ability->abilityAffect()) Game().AbilityController->EquipAbility(*affect, *player);
    } else if (const auto skill = equip->GetSkillData()) {
        std::vector<Common::SkillAffect> affects;
        for (const auto& affect : skill->skillAffect) {
            if (Common::SkillCategoryExtension::IsEnableEquipSkillCategory(affect.category)) affects.push_back(affect);
        }
        if (!affects.empty()) {
            co_await player->EquipExecRoutine(affects, Enemies().GetTargetIndex());
            co_await Enemies().BossLastKilled();
            co_await Enemies().Salvage({});
            // The turn ends at once, so the snapshot can't wait.
            if (!Enemies().IsAliveEnemies()) {
                isAllEnemyKilled = true;
                co_return;
            }
        }
    }
    co_await Engine::Seconds{1};
}

void Control::ChargeEnergy() {
    EquipEnergy& energy = Party().EquipEnergy();
    if (energy.IsMax()) return;
    energy.ChargeEnergyTurnEnd();
    UiView().EquipActivateButton->SetEnergy(energy.NowEnergy(), true);
}

}  // namespace Ivra::Scenes::Battle
