// The party has fallen. The player may pay to go on, or gives the battle up.

#include "api/battle/BattleContinue.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/Arguments.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/flow/Connect.h"
#include "battle/flow/Control.h"
#include "battle/flow/Room.h"
#include "battle/hand/DeckCardWindowView.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "framework/core/scene/Manager.h"

namespace Ivra::Scenes::Battle {

void Control::OnPlayerDead() {
    Enemies().OnPlayerDead();
    Party().OnPlayerDead();
}

// Plays the defeat, waits for the others in a shared battle, then stores the result and either
// retires or offers to go on. The state may move on during the waits, so what was true at the
// start is tested again before anything is opened.
Engine::Routine Control::ProcBattleEndLose() {
    const Phase phase(*this);
    GameManager& game = Game();
    BgmPlayer::SetVolume(0, 0.5f);  // under the tune of the defeat; it returns for those who go on
    co_await view_->foreView->PlayLose();
    DestroyWordBuffEffect();
    for (Enemy* enemy : Enemies().AllEnemies()) enemy->PassGutsTurn();
    co_await Enemies().Salvage({});

    // Both are noted before disconnects are handled, so the result describes the battle as it was
    // at the defeat. The choices further down read the current isMultiplay instead.
    const bool wasMulti = game.isMultiplay;
    const std::vector<int64_t> connected = ConnectedUserIds();
    CheckDisconnectAction();
    while (game.IsOpenDisconnectDialog) co_await Engine::NextFrame{};
    co_await StartSyncWaitBattleEnd();
    while (!view_->foreView->IsWinLoseAnimEnd() || game.IsOpenDisconnectDialog) co_await Engine::NextFrame{};
    // Comes before the early return, so the music is back also for those who have already gone on.
    BgmPlayer::ResetVolume(0.5f);
    if (!phase.IsCurrent()) co_return;  // who lost the room has already paid to go on
    SePlayer::Stop();
    // A win may have been set during the waits; then there is no defeat to store and nothing to
    // offer.
    if (!game.IsWin) {
        const auto result = std::make_shared<Common::ResultData>(MakeResult());
        result->isMulti = wasMulti;
        result->alive_user_ids = connected;
        repository->resultBattleData = result;
        // Where going on is not allowed, the battle is given up at once. Otherwise a lone player
        // or the master client gets the dialog, and a guest opens none here.
        if (!game.IsEnableContinue) {
            RequestRetire(game.isMultiplay);
        } else if (!game.isMultiplay || game.isMasterClient) {
            ZLKIT::Scene::Manager::AddScene("Battle.Continue", std::make_shared<Continue::Argument>());
        }
        view_->foreView->CloseDetailWindow();
        view_->foreView->DeckView->CloseWindow();
    }
    phase.Go(end);
}

void Control::RequestRetire(bool isGuestRetire) {
    GameManager& game = Game();
    if (game.IsWin) return;
    // Room events and leave actions are silenced before the request goes out, so that somebody's
    // departure can't set them off while the answer is pending.
    Room::StopEvents();
    game.DisconnectAction = nullptr;
    game.LeaveActions.clear();
    Connect::RequestBattleRetire(
        repository->selectedBattleData->questData->master->quest_id, isGuestRetire,
        [self = Engine::Ref<Control>(this)](const auto& response, int32_t code, const std::string&) {
            // The answer may arrive after the battle scene is gone, so the reference is tested
            // before use.
            if (!self) return;
            if (Connect::IsRetired(response != nullptr, code)) {
                self->OnRetired();
            } else if (code > 0) {
                // The hub asks whether to go on with the battle or to give it up.
                self->LeaveFor("Connection", nullptr);
            }
        },
        true);
}

// The room is left only once the retirement is confirmed. The hint is marked as a recommendation
// only if the quest names cards to recommend.
void Control::OnRetired() {
    Room::Disconnect();
    auto argument = std::make_shared<Continue::Hint::Argument>();
    argument->cardIds = repository->selectedBattleData->questData->master->recommend_card_ids;
    argument->isRecommend = !argument->cardIds.empty();
    ZLKIT::Scene::Manager::AddScene("Battle.Continue.Hint", argument);
}

// Takes the battle up again with the enemies as they stand: the turn is closed, the living enemies
// get fresh turn counters and lose their barriers, and a new turn begins.
void Control::RestartGame() {
    view_->foreView->WinLoseReset();
    auto& log = repository->BattleLogRepository();
    // A turn that ended without a combo is entered as 0, and an existing entry is not doubled.
    if (!log.HasComboLog(Game().TotalElapsedTurn)) log.AddCombo(Game().TotalElapsedTurn, 0);
    ClearAdditionalAbility();
    ChargeEnergy();
    InitWord();
    isFieldCheck = true;
    FieldTurnEnd();
    TokenCardTurnEnd();
    for (Enemy* enemy : Enemies().AliveEnemies()) {
        enemy->UI()->Show(true);
        enemy->ResetRemainTurn();
        if (auto* barrier = enemy->BarrierController()) barrier->Clear({});
    }
    AdvanceActivePlayer();
    SetMode(State::TurnStart);
    Party().RestartGame();
    // Saved last, so that the snapshot holds the restored party and not the fallen one.
    SaveSnapshot(State::TurnEnd);  // it is paid
}

}  // namespace Ivra::Scenes::Battle
