/*
 * Holds the steps that the dialogs over a battle share: shutting its windows, giving it up,
 * showing advice and moving on. It keeps no state of its own, but works on the `GameManager` and
 * the selected battle. Giving up is asynchronous, so what follows it belongs in the `retired`
 * callback and not after the call.
 */
#include "scenes/battle_dialogs/BattleDialog.h"

#include <utility>

#include "battle/damage/Surroundings.h"
#include "battle/dialogs/Arguments.h"
#include "battle/flow/Connect.h"
#include "battle/flow/ResultArgument.h"
#include "battle/flow/Room.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

void BattleDialog::CloseWindows() {
    GameManager& game = Game();
    // Without a view there is nothing to close, but the flags are set all the same.
    if (game.view && game.view->foreView) game.view->foreView->CloseDetailWindow();
    game.DisableSkillWindow = game.DisableDeckWindow = true;
}

void BattleDialog::AllowWindows() { Game().DisableSkillWindow = Game().DisableDeckWindow = false; }

// Whoever loses his room while the server is asked has nothing more to decide about it, unless he stays.
void BattleDialog::Retire(bool isMulti, std::function<void()> retired) {
    const int32_t quest = Util::Context::data().selectedBattleData->questData->master->quest_id;
    // The old value is kept, so that the answer restores it instead of simply clearing the flag.
    const bool wasProcessing = std::exchange(Game().isDisconnectActionProcessing, true);
    const auto answered = [retired = std::move(retired), wasProcessing](const auto& answer, int32_t code,
                                                                        const std::string&) {
        // Looked up anew, as the battle may have ended before the answer came; `retired` isn't
        // called then.
        GameManager* game = GameManager::Instance();
        if (!game) return;
        game->isDisconnectActionProcessing = wasProcessing;
        if (!Connect::IsRetired(answer != nullptr, code)) return;
        // Events and disconnect actions go first, so that leaving on purpose doesn't set them off.
        // `retired` runs before the room is disconnected because it may still have to send
        // something to the others.
        Room::StopEvents();
        game->DisconnectAction = nullptr;
        game->LeaveActions.clear();
        retired();
        Room::Disconnect();
    };
    Connect::RequestBattleRetire(quest, isMulti, answered, true);
}

void BattleDialog::OpenHint() {
    const auto argument = std::make_shared<Continue::Hint::Argument>();
    argument->cardIds = Util::Context::data().selectedBattleData->questData->master->recommend_card_ids;
    argument->isRecommend = !argument->cardIds.empty();
    ZLKIT::Scene::Manager::AddScene("Battle.Continue.Hint", argument);
}

void BattleDialog::Leave(Scene& dialog) {
    const GameManager& game = Game();
    // Multiplay goes to the hub even when `DefeatRetry` is set.
    if (!Util::Context::DefeatRetry || game.IsMultiplay()) return dialog.OnNextScene("Connection", nullptr);
    dialog.OnNextScene("Result", std::make_shared<Result::Argument>(game.IsWin));
}

}  // namespace Ivra::Scenes::Battle
