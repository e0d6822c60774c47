/*
 * Carries a purchase from the store's answer to the last dialog, and books what was bought into
 * the player's data held by Context. BuyProduct books the goods, lists them in a dialog, asks for
 * a review after the first purchase, and only then calls back. TellLate does the booking for goods
 * that arrive outside such a purchase, and holds its dialog back until the player is at rest in
 * the home or shop scene. EvalZavuveriGacha plays the draws that came with a product.
 */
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
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/ReviewPopup.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/lottery/opening/GachaDropExecutor.h"

namespace Ivra::Scenes::Shop {

using Prizes = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
namespace Dialog = Common::Dialog;

namespace {

// Not in the middle of something else.
void DoOnceCalm(std::function<void()> deed) {
    // The deed is a parameter, not a capture: a coroutine keeps its parameters by value in its own
    // frame, whereas captures would die with this lambda when DoOnceCalm returns.
    const auto wait = [](std::function<void()> then) -> Engine::Routine {
        const auto isFree = [] {
            const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
            const bool isQuiet = scene && (scene->sceneId.name == "Home" || scene->sceneId.name == "Shop");
            return isQuiet && scene->state == ZLKIT::Scene::Base::State::Play;
        };
        // Four free checks in a row, 0.25 s apart, add up to 1. A single busy one starts the count
        // again, so a short stop between two scenes isn't enough.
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
        // Amulets are named by rarity only, with rarity 1 for those that aren't found.
        return TextTable::GetText("quest_total_drop_amulet_title" +
                                  std::to_string(amulet ? amulet->master->rarity : 1));
    }
    // A random prize is looked up by name as a character.
    const int32_t type = item.type == Prizes::PRIZE_TYPE_RANDOM ? Prizes::PRIZE_TYPE_CHARACTER : item.type;
    const std::string name = Common::RewardNameFinder().GetItemName({type, item.item_id, item.num});
    // Without a name the id stands in: item 12 reads "アイテム12".
    return name.empty() ? "アイテム" + std::to_string(item.item_id) : name;
}

// A line for each thing; stamps are only counted.
std::string ListGoods(const std::vector<std::shared_ptr<Http::Result::RewardItem>>& items) {
    std::string list;
    int32_t stamps = 0;
    bool hasPass = false;
    for (const auto& item : items) {
        if (item->type == Prizes::PRIZE_TYPE_STAMP) {
            // Counts entries and not their num, so three stamp entries give "スタンプ×3種".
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

}  // namespace

void ShopTool::BuyProduct(const CatalogPtr& catalog, Engine::Ref<Engine::SceneObject> objIndicator, Callback callback,
                          std::function<void()> refused) {
    if (objIndicator) objIndicator->SetActive(true);
    // Runs once the purchase has an outcome, and hides the indicator before anything else. A
    // refusal is shown and then runs `refused`; another error is shown and runs nothing; a success
    // without goods ends silently. Only goods lead on to `callback`.
    const auto ended = [=, callback = std::move(callback), refused = std::move(refused)](const auto& outcome) {
        if (objIndicator) objIndicator->SetActive(false);
        if (!outcome.refusal.empty()) return TellFailure(outcome.refusal, refused);
        if (outcome.code != 0) return TellFailure(TextTable::GetText("shop_bought_error"), {});
        const Goods goods = outcome.goods;
        if (!goods) return;
        // Booked before the dialog opens, so the balance is already right while the player reads
        // it.
        CallbackRequestBuy(*goods);
        ViewCompleteDialog(*catalog, goods->items, [=, gachaResults = outcome.gachaResults] {
            CallbackCompleteDialog([=] { callback(*goods, gachaResults); });
        });
    };
    IVKT::Common::InAppPurchase::SelectProduct(catalog->CatalogId, catalog->CpProductId, ended);
}

void ShopTool::TellFailure(std::string reason, std::function<void()> closed) {
    const auto goOn = [closed = std::move(closed)](int32_t) {
        if (closed) closed();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(TextTable::GetText("shop_bought_error_title"), std::move(reason), goOn,
                                           Dialog::Size::MediumLarge, Dialog::Buttons{Dialog::Button::Close()}));
}

void ShopTool::CallbackRequestBuy(const Http::Shop::ShopBuyResponse& res) {
    Util::IDataRepository& store = Context::data();
    if (store.user) {
        // These are new balances, not differences, so they overwrite the old ones.
        store.user->cp = res.cp;
        store.user->cp_free = res.cp_free;
    }
    store.UpdateUserItem(ItemDef::RAINBOW_IVRA, res.cp + res.cp_free);
    for (const auto& item : res.items) {
        // RAINBOW_IVRA was set above from the balances; adding its item entry as well would count
        // it twice. With cp 100 and cp_free 50 the total is 150, whatever the items say.
        const bool isCounted = item->type == Prizes::PRIZE_TYPE_ITEM && item->item_id != ItemDef::RAINBOW_IVRA;
        if (!isCounted || !store.user) continue;
        if (const auto owned = store.GetUserItem(item->item_id)) {
            // This adds, so booking the same response twice on the same user data would double the
            // goods. CountLate takes care not to.
            owned->num += item->num;
        } else {
            store.user->items.push_back(std::make_shared<Http::User::Item>(Http::User::Item{item->item_id, item->num}));
        }
    }
    if (!res.cards.empty()) store.UpdateUserCardDataList(res.cards);
}

void ShopTool::ViewCompleteDialog(const Common::CatalogData& catalog,
                                  const std::vector<std::shared_ptr<Http::Result::RewardItem>>& buyItemList,
                                  std::function<void()> closed) {
    const std::string bought = TextTable::GetText("shop_bought", {catalog.Name});
    // A single item is covered by the product's name; the list appears from two items on.
    const std::string message = buyItemList.size() > 1 ? bought + "\n\n" + ListGoods(buyItemList) : "\n\n" + bought;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(
            TextTable::GetText("shop_done_title"), message, [closed = std::move(closed)](int32_t) { closed(); },
            Dialog::Size::MediumLarge, true, true, -1, true, Dialog::Buttons{Dialog::Button::Close()}));
}

void ShopTool::CallbackCompleteDialog(std::function<void()> callback) {
    if (Context::IsPurchased()) return callback();
    ViewPurchaseThanks(std::move(callback));
}

void ShopTool::ViewPurchaseThanks(std::function<void()> closed) {
    // Set before the popup opens, so later purchases go straight to the callback.
    Context::SetIsPurchased(true);
    Common::ReviewPopup::CreateReviewPopUp(std::move(closed), true, true);
}

Engine::Routine ShopTool::CountLate(Goods goods) {
    std::shared_ptr<Http::User::UserInfo> counted;
    // Runs while the user data is older than the goods. Say the goods carry time 200: data from
    // 180 gets them added, data from 190 that replaces it gets them again, and data from 210
    // already holds them and ends the loop. If the data is that new from the start, nothing is
    // added.
    while (Context::data().userTime < goods->server_time) {
        if (Context::data().user != counted) {
            CallbackRequestBuy(*goods);
            // Read after the booking, and held as a shared_ptr: as long as it lives, no new user
            // object can have the same address and be taken for one already counted.
            counted = Context::data().user;
        }
        co_await Engine::NextFrame{};
    }
}

void ShopTool::TellLate(int32_t catalogId, const Goods& goods, const GachaResults& gachaResults) {
    // The cards are handed over at once, even if CountLate finds nothing left to add.
    Context::data().UpdateUserCardDataList(goods->cards);
    Util::RoutineHostObj::GetRoutineHost()->StartRoutine(CountLate(goods));
    const auto catalog = Context::data().CatalogRepository().GetCatalogBase(catalogId);
    // For an unknown catalog no dialog or draw is shown, but the goods are counted all the same.
    if (!catalog) return;
    DoOnceCalm([=] { ViewCompleteDialog(*catalog, goods->items, [=] { EvalZavuveriGacha(gachaResults); }); });
}

bool ShopTool::EvalZavuveriGacha(const GachaResults& gachaResults) {
    if (gachaResults.empty()) return false;
    std::vector<Common::ZavuveriOpenExecutor::Data> openings;
    for (const auto& draw : gachaResults) {
        const auto result = std::make_shared<Http::Gacha::GachaExecResponse>();
        result->cards = draw->cards;
        result->prizes = draw->prizes;
        result->bonuses = draw->bonuses;
        result->effect_types = draw->effect_types;
        openings.push_back({draw->item_id, result});
    }
    // Holds its own copy of the openings, since it may run long after this method has returned.
    const auto play = [openings] { std::make_shared<Common::ZavuveriOpenExecutor>(openings)->Execute("Shop"); };
    if (Battle::GameManager::Instance()) {
        // Put off until the battle is over and the scene is calm. The false tells the caller that
        // its own screen stays, so it can go on there.
        DoOnceCalm(play);
        return false;
    }
    play();
    return true;
}

}  // namespace Ivra::Scenes::Shop
