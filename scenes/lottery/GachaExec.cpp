/*
 * Takes a draw from the question to the player through the request and the download to the scene
 * that shows the prizes. One shared, constant Draw travels through each step and keeps the
 * lottery, the picks and the callbacks alive between them. Lotteries with is_skip wait a moment
 * before the request and then get a prize list on top of the screen, while the others change to
 * the summoning scene. Scene changes go through Leave, which waits for the dialogs to close and
 * does nothing once the asking screen is gone.
 */
#include "scenes/lottery/GachaExec.h"

#include <utility>

#include "api/base/Game.h"
#include "api/gacha/GachaCalls.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/lottery/Argument.h"
#include "scenes/lottery/Connect.h"
#include "scenes/lottery/DrawButton.h"
#include "scenes/lottery/GachaUtil.h"
#include "scenes/lottery/result/ThingLists.h"
#include "scenes/lottery/summon/Argument.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::GachaList {

using Kind = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using SceneManager = ZLKIT::Scene::Manager;
using Util::RoutineHostObj;

// The chosen price is dereferenced unchecked, so a single draw needs `item` and a multiple one
// `multi_item`. DrawButtons shows a button only where that price exists.
void GachaExec::ConfirmGachaExec(Draw plan) {
    const DrawPtr draw = std::make_shared<const Draw>(std::move(plan));
    const Http::Gacha::GachaTop& lottery = *draw->lottery;
    const Http::Gacha::Resource& cost = draw->isSingle ? *lottery.item : *lottery.multi_item;
    const int32_t count = Common::GachaData::GetCount(lottery, draw->isSingle);
    const std::string name = Common::GachaData::GetName(lottery, draw->isSingle);

    Common::PopupItemUseCommon::Use use{.txtUseNum = cost.num,
                                        .itemDef = cost.item_id,
                                        .itemIconPath = Util::ItemUtil::GetItemImagePath(cost.item_id),
                                        .executeCancel = draw->cancelled};
    const auto ask = [&use](const std::string& title, const std::string& message, const std::string& button) {
        use.txtTitle = title;
        use.txtConfirm = message;
        use.txtBtnExecute = TextTable::GetText(button);
    };
    if (!DrawButton::CanPay(cost)) {
        // Only one currency is for sale.
        const bool isForSale = cost.type == Kind::GACHA_POINT_TYPE_CP;
        // The same three endings serve both cases: a shortage of the currency that is for sale
        // leads to the shop, any other to "Connection".
        const std::string texts = isForSale ? "gacha_errdialog.gacha" : "gacha_errdialog.free";
        ask(TextTable::GetText(texts + ".title"), TextTable::GetText(texts + ".msg"), texts + ".ok");
        use.execute = [draw, isForSale] { Leave(draw, isForSale ? "Shop" : "Connection", {}); };
    } else {
        std::string message = TextTable::GetText("gacha_dialog.msg", {name, cost.num, count});
        if (cost.num <= 0) message = TextTable::GetText("gacha_free_dialog_msg", {count});
        // The later message wins: a free draw replaces the text with the price, and picks replace
        // both. The title still goes by the price alone.
        if (!draw->picks.empty()) message = TextTable::GetText("gacha_confirm_select_shoukan", {count});
        ask(TextTable::GetText(cost.num > 0 ? "gacha_dialog.title" : "gacha_free_dialog_title", {name}), message,
            "gacha_dialog.ok");
        // The lambda holds the shared draw, because this method has long returned when the player
        // answers.
        use.execute = [draw] { RequestGachaExec(draw); };
    }
    SceneManager::AddScene("Common.PopupItemUseCommon", std::make_shared<Common::PopupItemUseCommon::Argument>(use));
}

void GachaExec::RequestGachaExec(DrawPtr draw) {
    if (!draw->lottery->is_skip) return Send(draw);
    // Runs on the common host and not on draw->screen, so the wait isn't tied to that screen.
    RoutineHostObj::GetRoutineHost()->StartRoutine(LateGachaExe(std::move(draw)));
}

// A draw that isn't played takes a moment all the same.
Engine::Routine GachaExec::LateGachaExe(DrawPtr draw) {
    IVKT::Scene::UI::Indicator::Start();
    co_await Engine::Seconds{0.6f};
    IVKT::Scene::UI::Indicator::Stop();
    Send(draw);
}

// `multi` is 1 only for a normal or ticket lottery, drawn several at once, with a multi_count of 2
// or more. A multi_count of 10 gives 1 there; a single draw of the same lottery gives 0. The
// number of cards itself isn't sent; the id tells the single draw from the multiple one.
void GachaExec::Send(const DrawPtr& draw) {
    const Http::Gacha::GachaTop& lottery = *draw->lottery;
    const bool isFreeKind = lottery.category == Kind::GACHA_TYPE_NORMAL || lottery.category == Kind::GACHA_TYPE_TICKET;
    const int32_t multi = isFreeKind && !draw->isSingle && lottery.multi_count >= 2 ? 1 : 0;
    Connect::RequestGachaExe(
        draw->isSingle ? lottery.gacha_id : lottery.multi_gacha_id, multi, draw->picks, !lottery.is_skip,
        [draw](const auto& answer, int32_t, const std::string& message) {
            // The two flags after this callback mean no retry and no common error dialog; the
            // refusal is shown by the callback itself, with the server's message.
            CallbackRequestGachaExe(draw, answer, message);
        },
        false, true);
}

void GachaExec::CallbackRequestGachaExe(const DrawPtr& draw,
                                        const std::shared_ptr<Http::Gacha::GachaExecResponse>& answer,
                                        const std::string& errorMsg) {
    if (!answer) {
        // Closing the dialog opens the lottery list anew instead of calling draw->cancelled.
        const auto reload = [draw](int32_t) { Leave(draw, "GachaList", std::make_shared<Argument>(0, true)); };
        return SceneManager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                           TextTable::GetText("gacha_errdialog.item.title"), errorMsg,
                                                           reload, Common::Dialog::Size::Medium,
                                                           Common::Dialog::Buttons{Common::Dialog::Button::Close()}));
    }
    // This is the id of the group, not the one the draw was sent with.
    Util::Context::data().GachaRepository().setGachaID(draw->lottery->gacha_group_id);
    Gacha::GachaUtil::DownloadCards(answer->cards, [draw] { CallbackDownloadExeAsset(draw); });
}

void GachaExec::CallbackDownloadExeAsset(const DrawPtr& draw) {
    if (!draw->lottery->is_skip) {
        return Leave(draw, "Gacha.Summon", std::make_shared<Gacha::Summon::Argument>("GachaList"));
    }
    // Connect has put the result into the store before its callback ran, so the prizes can be
    // taken from there.
    const auto& prizes = Util::Context::data().GachaRepository().GachaData->prizes;
    SceneManager::AddScene("Gacha.ResultFree", std::make_shared<Gacha::ResultFree::Argument>(prizes, draw->shown));
}

void GachaExec::Leave(const DrawPtr& draw, std::string sceneId, Engine::Value argument) {
    // The routine belongs to the screen and is started only if that still exists. It holds its own
    // reference to the draw.
    if (draw->screen) draw->screen->StartRoutine(LateSceneChange(draw, std::move(sceneId), std::move(argument)));
}

// Once the dialog that has led to it is gone.
Engine::Routine GachaExec::LateSceneChange(DrawPtr draw, std::string sceneId, Engine::Value argument) {
    // Dialogs are known by the "Common." at the start of their scene's name. No current scene
    // counts as no dialog and ends the wait.
    const auto isUnderDialog = [] {
        const auto& scene = SceneManager::CurrentScene();
        return scene && scene->sceneId.name.starts_with("Common.");
    };
    // Waits one frame before the first look, since the dialog whose button led here may not have
    // begun to close.
    do co_await Engine::NextFrame{};
    while (isUnderDialog());
    // A target such as the shop may not exist. The player is told so, and `cancelled` lets the
    // screen carry on.
    if (!Map::Entrance::Exists(sceneId)) {
        Map::Entrance::SayClosed();
        if (draw->cancelled) draw->cancelled();
        co_return;
    }
    IVKT::Scene::SceneBase::ChangeSceneTransition(sceneId, argument, nullptr, {}, true);
}

}  // namespace Ivra::Scenes::GachaList
