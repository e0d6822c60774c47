// The words that the row spells now: counted, shown, and given to those who placed their letters.

#include <algorithm>

#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/flow/Control.h"
#include "battle/gimmick/GimmickRemover.h"
#include "battle/gimmick/MosaicGimmickController.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleForeView.h"
#include "data/context/ScreenServices.h"
#include "framework/ui/text/Manager.h"
#include "widgets/InfoScrollView.h"
#include "words/facts/WordCheckResult.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

void Control::CheckWord_Init() {
    SaveSnapshot(State::CheckWord);
    BeginState();
    SlotRow().ClearGhosts();
    view_->foreView->CloseDetailWindow();
    checkResult.clear();
    RemoveMosaicGimmicks();
}

void Control::RemoveMosaicGimmicks() {
    for (Enemy* enemy : Enemies().AllEnemies()) {
        GimmickRemover::RemoveGimmick<MosaicGimmickController>(enemy->GimmickControllers);
    }
}

void Control::CheckWord_Proc() {
    if (phaseStep_ == 1) StartRoutine(ProcShowCombo());
    if (phaseStep_ != start) return;

    GameManager& game = Game();
    Game().StartTutorialAction(GameManager::TutorialTiming::WordCheck);
    checkResult = game.wordManager->CheckText(game.wordManager->Text());
    ClearThemeHits(checkResult);
    Party().SetWordResult(checkResult);
    Enemies().OnCheckWord(checkResult);
    phaseStep_ = 1;
}

void Control::ClearThemeHits(const Results& results) {
    for (const auto& result : results) {
        for (WordMaster::Param* homonym : result->homonyms) homonym->isThemeHit = false;
    }
}

void Control::AnnounceTargetChange() {
    if (!Game().isMultiplay) return;
    Common::InfoScrollView::Instance()->SetText(ZLKIT::Text::Manager::GetText("battle_multi_change_target_notice"));
    if (!Party().ActivePlayer()->IsLocalPlayer) Enemies().EnableChangeTarget = false;
}

void Control::CheckWord_Term() {
    Util::ScreenServices::current.stopIndicator(true);
    SetModeDirect(Party().IsAlive() ? State::PreAttack : State::TurnEnd);
}

Engine::Routine Control::ProcShowCombo() {
    const Phase phase(*this);
    GameManager& game = Game();
    EnemyManager& enemies = Enemies();
    AnnounceTargetChange();
    while (!game.cardManager->AppearanceAnimeEnd()) co_await Engine::NextFrame{};
    co_await StartShowCombo();
    enemies.EnableChangeTarget = false;
    co_await StartSyncCheckWord();

    UiView().OnClickPlayerInfo(Party().ActivePlayer()->orderIndex, false, true, true);
    enemies.DecideTargetMarker();
    CountUsedWords(checkResult);
    phase.EndState();
}

Engine::Routine Control::StartShowCombo() {
    co_await view_->foreView->ComboView->Open([this] {
        if (!TryChargeEnergyComboBonus()) return;
        UiView().EquipActivateButton->SetEnergy(Party().EquipEnergy().NowEnergy(), true);
    });
    co_await Engine::NextFrame{};
}

bool Control::TryChargeEnergyComboBonus() {
    PlayerManager& party = Party();
    if (!party.IsAlive() || party.EquipEnergy().IsMax() || party.ComboCount <= 0) return false;
    party.EquipEnergy().ChargeEnergyComboBonus(party.ComboCount);
    return true;
}

void Control::CountUsedWords(const Results& results) {
    for (const auto& result : results) {
        int32_t count = 1;
        if (result->dispIndex >= 0) {
            // The word that is shown also counts for those that share its reading and met a theme.
            const auto& homonyms = result->homonyms;
            count = 0;
            for (size_t i = 0; i < homonyms.size(); ++i) {
                count += homonyms[i].isThemeHit || static_cast<int32_t>(i) == result->dispIndex;
            }
        }
        if (count > 0) usedWordIdList[result->dispWord().id] += count;
    }
}

}  // namespace Ivra::Scenes::Battle
