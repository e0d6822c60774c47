#include "scenes/shop/ShopTool.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/master/ItemDef.h"
#include "api/user/User.h"
#include "battle/flow/GameManager.h"
#include "data/cards/CardRecords.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/ProductInfo.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/ReviewPopup.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/lottery/opening/GachaDropExecutor.h"

namespace Ivra::Scenes::Shop {

using Prizes = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
namespace Dialog = Common::Dialog;

namespace {

// Not in the middle of something else.
void DoOnceCalm(std::function<void()> deed) {
    const auto wait = [](std::function<void()> then) -> Engine::Routine {
        const auto isFree = [] {
            const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
            const bool isQuiet = scene && (scene->sceneId.name == "Home" || scene->sceneId.name == "Shop");
            return isQuiet && scene->state == ZLKIT::Scene::Base::State::Play;
        };
        for (float calm = 0; calm < 1;) {
            co_await Engine::Seconds{0.25f};
            calm = isFree() ? calm + 0.25f : 0;
        }
        then();
    };
    Util::RoutineHostObj::GetRoutineHost()->StartRoutine(wait(std::move(deed)));
}

std::string GoodsName(const Http::Result::RewardItem& item) {
    if (item.type == Prizes::PRIZE_TYPE_AMULET) {
        const auto amulet = Context::data().GetAmuletData(item.item_id);
        return TextTable::GetText("quest_total_drop_amulet_title" +
                                  std::to_string(amulet ? amulet->master->rarity : 1));
    }
    const int32_t type = item.type == Prizes::PRIZE_TYPE_RANDOM ? Prizes::PRIZE_TYPE_CHARACTER : item.type;
    return Common::RewardNameFinder().GetItemName({type, item.item_id, item.num});
}

// A line for each thing; stamps are only counted.
std::string ListGoods(const std::vector<std::shared_ptr<Http::Result::RewardItem>>& items) {
    std::string list;
    int32_t stamps = 0;
    bool hasPass = false;
    for (const auto& item : items) {
        if (item->type == Prizes::PRIZE_TYPE_STAMP) {
            ++stamps;
        } else if (item->type == Prizes::PRIZE_TYPE_BATTLEPASS_TICKET) {
            hasPass = true;
        } else {
            list += GoodsName(*item) + "×" + std::to_string(item->num) + "\n";
        }
    }
    if (stamps > 0) list += "スタンプ×" + std::to_string(stamps) + "種\n";
    if (hasPass)
        list += TextTable::GetText("shop_bought_battlepass") + "\n\n" +
                TextTable::GetText("shop_bought_battlepass_present_box");
    return list;
}

void Report(const Common::CatalogData& catalog) {
    using Events = EventTracking::TrackName;
    using EventTracking::Wrapper;
    if (catalog.PrizePackId == 0) {
        Wrapper::Track(Events::BOUGHT_CP);
    } else {
        Wrapper::Track(Events::BOUGHT_PACK, "カタログID", std::to_string(catalog.CatalogId));
    }
    const auto product = Context::data().GetCPProductInfo(catalog.CpProductId);
    if (product)
        ZLKIT::Attribution::Manager::RegisterEvent_Purchase(product->product_id, product->currency_code,
                                                            product->amount, 1);
}

void TellProblem(const ShopTool::Outcome& outcome, std::function<void()> closed) {
    constexpr int32_t kMonthlyLimit = 203;
    const bool isPending = outcome.kind == ShopTool::Outcome::Kind::Pending;
    std::string message = TextTable::GetText(isPending                       ? "shop_pending"
                                             : outcome.code == kMonthlyLimit ? "shop_limit_error"
                                                                             : "shop_bought_error");
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Dialog::Argument>(
                             TextTable::GetText(isPending ? "shop_pending_title" : "shop_bought_error_title"),
                             std::move(message), [closed = std::move(closed)](int32_t) { closed(); },
                             Dialog::Size::MediumLarge, Dialog::Buttons{Dialog::Button::Close()}));
}

}  // namespace

void ShopTool::BuyProduct(const CatalogPtr& catalog, Engine::Ref<Engine::SceneObject> objIndicator, Callback callback) {
    if (objIndicator) objIndicator->SetActive(true);
    IVKT::Common::InAppPurchase::SelectProduct(catalog->CatalogId, catalog->CpProductId,
                                               [=, callback = std::move(callback)](const Outcome& outcome) {
                                                   if (objIndicator) objIndicator->SetActive(false);
                                                   OnEnd(catalog, outcome, callback);
                                               });
}

void ShopTool::OnEnd(const CatalogPtr& catalog, const Outcome& outcome, const Callback& callback) {
    const auto end = [callback, outcome] {
        if (callback) callback(outcome);
    };
    if (outcome.kind == Outcome::Kind::Aborted) return end();
    if (outcome.kind != Outcome::Kind::Delivered) return TellProblem(outcome, end);
    if (!outcome.goods) return end();
    Report(*catalog);
    TakeOver(*outcome.goods);
    ViewCompleteDialog(*catalog, outcome, [end] {
        if (Context::IsPurchased()) return end();
        ViewPurchaseThanks(end);
    });
}

void ShopTool::TakeOver(const Http::Shop::ShopBuyResponse& goods) {
    Util::IDataRepository& store = Context::data();
    if (store.user) {
        store.user->cp = goods.cp;
        store.user->cp_free = goods.cp_free;
    }
    store.UpdateUserItem(ItemDef::RAINBOW_IVRA, goods.cp + goods.cp_free);
    for (const auto& item : goods.items) {
        const bool isCounted = item->type == Prizes::PRIZE_TYPE_ITEM && item->item_id != ItemDef::RAINBOW_IVRA;
        if (!isCounted || !store.user) continue;
        if (const auto owned = store.GetUserItem(item->item_id)) {
            owned->num += item->num;
        } else {
            store.user->items.push_back(std::make_shared<Http::User::Item>(Http::User::Item{item->item_id, item->num}));
        }
    }
    if (!goods.cards.empty()) store.UpdateUserCardDataList(goods.cards);
}

void ShopTool::ViewCompleteDialog(const Common::CatalogData& catalog, const Outcome& outcome,
                                  std::function<void()> closed) {
    const auto& items = outcome.goods->items;
    const std::string bought = TextTable::GetText("shop_bought", {catalog.Name});
    const std::string message = items.size() > 1 ? bought + "\n\n" + ListGoods(items) : "\n\n" + bought;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(
            TextTable::GetText("shop_done_title"), message, [closed = std::move(closed)](int32_t) { closed(); },
            Dialog::Size::MediumLarge, true, true, -1, true, Dialog::Buttons{Dialog::Button::Close()}));
}

void ShopTool::ViewPurchaseThanks(std::function<void()> closed) {
    Context::SetIsPurchased(true);
    Common::ReviewPopup::CreateReviewPopUp(std::move(closed), true, true);
}

void ShopTool::TellLate(int32_t catalogId, const Outcome& outcome) {
    TakeOver(*outcome.goods);
    const auto catalog = Context::data().CatalogRepository().GetCatalogBase(catalogId);
    if (!catalog) return;
    DoOnceCalm([catalog, outcome] { ViewCompleteDialog(*catalog, outcome, [] {}); });
}

bool ShopTool::EvalZavuveriGacha(const Outcome& outcome) {
    if (outcome.draws.empty()) return false;
    std::vector<Common::ZavuveriOpenExecutor::Data> openings;
    for (const auto& draw : outcome.draws) {
        const auto result = std::make_shared<Http::Gacha::GachaExecResponse>();
        result->cards = draw->cards;
        result->prizes = draw->prizes;
        result->bonuses = draw->bonuses;
        result->effect_types = draw->effect_types;
        openings.push_back({draw->item_id, result});
    }
    const auto play = [openings] { std::make_shared<Common::ZavuveriOpenExecutor>(openings)->Execute("Shop"); };
    if (Battle::GameManager::Instance()) {
        DoOnceCalm(play);
        return false;
    }
    play();
    return true;
}

}  // namespace Ivra::Scenes::Shop
