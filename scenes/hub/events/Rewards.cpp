#include "scenes/hub/events/Rewards.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/result/Result.h"
#include "data/cards/CardData.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "scenes/hub/WorldMap.h"
#include "scenes/hub/WorldServices.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Connection {

using Util::Context;
using Util::IDataRepository;

namespace {

void Show(const std::shared_ptr<Http::Result::RewardItem>& reward, const WorldServices::Done& closed) {
    constexpr int32_t kRandomCard = 5;
    const IDataRepository& store = Context::data();
    const WorldServices& services = WorldServices::current;
    const bool isRandom = reward->type == kRandomCard;
    if (const auto item = store.GetItemData(reward->item_id)) {
        item->num = reward->num;
        services.showItem(item, nullptr, isRandom, closed);
    } else if (Util::IvraCommon::isEvolvePartsChara(reward->item_id)) {
        services.showItem(nullptr, reward, isRandom, closed);
    } else {
        const auto card = store.GetCardDataByBaseId(reward->item_id);
        if (!card) return closed();
        const int32_t luck = card->individual ? card->individual->luk : reward->num;
        services.showCard(card, reward->is_new, std::max(luck - reward->num, 0), luck, closed);
    }
}

}  // namespace

Engine::Routine EventGetItem::Run() {
    const auto reward = Context::data().getGetItem();
    if (!reward) co_return;
    co_await Engine::Seconds{kPause};
    Reply hasClosed;
    Show(reward, hasClosed.Callback());
    co_await hasClosed.Wait();
    Context::data().updateGetItem(nullptr);
}

Engine::Routine EventTowerClear::Run() {
    IDataRepository& store = Context::data();
    const auto progress = store.getEventProgress();
    if (store.eventClearName.empty() || (progress && progress->isEvent)) co_return;
    Reply hasClosed;
    const std::string tower = std::exchange(store.eventClearName, "");
    WorldMap::Current().PlayEventClear(tower, MapElement::Event, hasClosed.Callback());
    co_await hasClosed.Wait();
}

Engine::Routine EventNoticePannelMissionClear::Run() {
    using Tutorial::TutorialManager;
    Reply isExplained;
    const auto explained = isExplained.Callback();
    if (!TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_PANEL_MISSION, explained)) explained();
    co_await isExplained.Wait();
    Reply hasClosed;
    WorldServices::current.openPanelMissions(hasClosed.Callback());
    co_await hasClosed.Wait();
}

}  // namespace Ivra::Scenes::Connection
