#include "scenes/minigame/Report.h"

#include "api/home/MiniGame.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/result/Arguments.h"

namespace Ivra::Scenes::MiniGame {

using Util::Context;

namespace {

// The store's own record keeps what the player has, so the reward is told with one of its own.
void ShowReward(int32_t item, int32_t num) {
    const auto known = Context::data().GetItemData(item);
    if (!known || num == 0) return;
    const auto received = std::make_shared<Common::ItemData>(*known);
    received->num = num;
    ZLKIT::Scene::Manager::AddScene("Result.Mission.Item",
                                    std::make_shared<Result::Mission::Item::Argument>(received, nullptr));
}

}  // namespace

void Report::Confirm(bool isDecision, const Http::Home::MinigameInfo& info, std::function<void(bool)> closed) {
    using namespace Common::Dialog;
    using TextTable = ZLKIT::Text::Manager;
    const std::string key = isDecision ? "mini_game_button_bashing_decision_confirm" : "mini_game_button_bashing_retry_confirm";
    const Buttons buttons{{.color = isDecision ? Button::Color::Blue : Button::Color::Red,
                           .text = TextTable::GetText(key + "_btn_decide")},
                          {.text = TextTable::GetText(key + "_btn_cancel")}};
    const auto answered = [closed = std::move(closed)](int32_t button) { closed(button == 0); };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Argument>(TextTable::GetText(key + "_title"),
                                                    TextTable::GetText(key + "_msg", {info.game_name}), answered,
                                                    Size::Medium, false, false, buttons));
}

void Report::Send(const InfoPtr& info, int32_t count, std::function<void(int32_t)> accepted) {
    const auto answered = [reward = info->reward_item_id, accepted = std::move(accepted)](const auto& answer, int32_t,
                                                                                          const std::string&) {
        if (!answer) return;
        Util::IDataRepository& store = Context::data();
        if (answer->item) store.UpdateUserItem(answer->item->item_id, answer->item->num);
        store.UpdateUserItem(reward, Util::ItemUtil::GetItemPossessionNum(reward) + answer->num);
        accepted(answer->num);
        ShowReward(reward, answer->num);
    };
    IVKT::Common::Connect::Request(Http::Home::MiniGameResultRequest::Create(info->game_id, count), answered, true);
}

}  // namespace Ivra::Scenes::MiniGame
