/*
 * Shows what the player has earned, one window per event. Each routine hands a callback to its
 * window and waits for it, so the next event cannot start underneath. The item and the tower name
 * come from the store and are removed there once used, while the panel event checks no such entry
 * and opens its window whenever it runs.
 */
#include "scenes/hub/events/Rewards.h"

#include "api/result/Result.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "scenes/common/items/RewardShow.h"
#include "scenes/hub/WorldServices.h"
#include "scenes/map/productions/ClearPanels.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Connection {

using Util::Context;
using Util::IDataRepository;

Engine::Routine EventGetItem::Run() {
    const auto reward = Context::data().getGetItem();
    if (!reward) co_return;
    co_await Pause();
    Reply hasClosed;
    Common::RewardShow::Open(*reward, hasClosed.Callback());
    co_await hasClosed.Wait();
    // Removed after the window has closed: a show that is broken off keeps the item.
    Context::data().updateGetItem(nullptr);
}

Engine::Routine EventTowerClear::Run() {
    IDataRepository& store = Context::data();
    const auto progress = store.getEventProgress();
    // During an event quest the name stays stored for a later arrival.
    if (store.eventClearName.empty() || (progress && progress->isEvent())) co_return;
    co_await Pause();
    Reply hasClosed;
    Map::EventClear::View::Create()->dispStageClear(std::exchange(store.eventClearName, ""), hasClosed.Callback(),
                                                    MapElement::Event);
    co_await hasClosed.Wait();
}

Engine::Routine EventNoticePannelMissionClear::Run() {
    using Tutorial::TutorialManager;
    Reply isExplained;
    const auto explained = isExplained.Callback();
    // If no tutorial starts, nobody else would call back, so the routine answers itself and the
    // wait below ends.
    if (!TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_PANEL_MISSION, explained)) explained();
    co_await isExplained.Wait();
    Reply hasClosed;
    WorldServices::current.openPanelMissions(hasClosed.Callback());
    co_await hasClosed.Wait();
}

}  // namespace Ivra::Scenes::Connection
