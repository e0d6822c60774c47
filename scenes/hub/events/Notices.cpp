/*
 * Serves what other screens have left in the shared context for the player's arrival. Each routine
 * first looks for its request and ends at once if there is none. Where a dialog opens, its close
 * callback goes to a Reply, and waiting on that keeps the event open until the player is done.
 * Notices, the quest choice and the stage to look at are taken out of the context, so they are not
 * served twice.
 */
#include "scenes/hub/events/Notices.h"

#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/BattlePassAdData.h"
#include "framework/core/scene/Manager.h"
#include "scenes/hub/WorldMap.h"
#include "scenes/hub/WorldServices.h"
#include "scenes/map/entry/Model.h"
#include "scenes/shell/update_info/Argument.h"

namespace Ivra::Scenes::Connection {

using Util::Context;

Engine::Routine EventOpenDialog::Run() {
    // The slot is emptied before the dialog opens, so a notice stored meanwhile survives for the
    // next round.
    while (const auto notice = std::exchange(Context::data().UpdateInfoDialogArgument, nullptr)) {
        Reply hasClosed;
        // The dialog gets a copy with its own close callback. The original keeps the sender's
        // callback, which runs after the wait.
        const auto dialog = std::make_shared<Map::UpdateInfoDialog::Argument>(*notice);
        dialog->callbackCloseDialog = hasClosed.Callback();
        ZLKIT::Scene::Manager::AddScene("Map.UpdateInfoDialog", dialog);
        co_await hasClosed.Wait();
        if (notice->callbackCloseDialog) notice->callbackCloseDialog();
    }
}

Engine::Routine EventOpenQuestListDialog::Run() {
    const auto& progress = Context::data().GetQuestProgress();
    const auto select = progress ? progress->getOpenQuestSelect() : nullptr;
    if (!select) co_return;
    progress->setOpenQuestSelect(nullptr);  // while it is open, the player may choose where to go next
    Reply hasClosed;
    ZLKIT::Scene::Manager::AddScene(
        "Map.Quest.Entry",
        std::make_shared<Map::Quest::Entry::Argument>(select, [closed = hasClosed.Callback()](bool) { closed(); }));
    co_await hasClosed.Wait();
}

Engine::Routine EventLookStage::Run() {
    const auto& progress = Context::data().GetQuestProgress();
    if (!progress || !progress->getLookStage()) co_return;
    WorldMap::Current().LookAt(progress->getLookStage());
    progress->setLookStage(nullptr);
}

Engine::Routine EventBattlePassAD::Run() {
    auto& passes = Context::data().BattlePassRepository();
    const auto offer = passes.GetCurrentBattlePassAdData();
    if (!offer) co_return;
    co_await Pause();
    Reply hasClosed;
    passes.ShowPremiumPassAdvertiseDialog(offer->EventId, false,
                                          [closed = hasClosed.Callback()](int32_t) { closed(); });
    co_await hasClosed.Wait();
}

}  // namespace Ivra::Scenes::Connection
