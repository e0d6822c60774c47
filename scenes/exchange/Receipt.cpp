#include "scenes/exchange/Receipt.h"

#include "api/exchange/ExchangeCalls.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/MissionNotices.h"

namespace Ivra::Scenes::Map::Exchange {

void TakeOver(const Http::Exchange::ExchangeExecResponse& answer) {
    EventTracking::Wrapper::Track(EventTracking::TrackName::EXCHANGE_EXEC);
    Util::IDataRepository& store = Util::Context::data();
    store.UpdateUser(answer.user);
    for (const auto& card : answer.cards) store.UpdateUserCardData(card, true);
    if (!answer.cards.empty()) Util::IvraCommon::SetCollectionData();
    if (answer.notice_present_box) store.presentNotice = answer.notice_present_box;
    if (answer.notice_evolve_box) store.evoNaviNotice = answer.notice_evolve_box;
    TakeMissionNotices(answer);
    if (MainMenuView* const menu = MainMenuView::GetInstance()) menu->mapMenu().SetupMenuBadge();
}

}  // namespace Ivra::Scenes::Map::Exchange
