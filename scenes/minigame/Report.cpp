/*
 * Asks the player to confirm a small game's result, sends it to the server and books the reward
 * when the answer comes. The public Send stores the report before the request starts, and
 * SendAgain reads it back from there. Both end in the private Send, whose callback decides whether
 * the stored report is dropped, corrects the item counts and shows the reward. Only one report is
 * kept, since a new one replaces the list.
 */
#include "scenes/minigame/Report.h"

#include "api/home/MiniGame.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Settings.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/minigame/info/Scene.h"
#include "scenes/minigame/word_making/Scene.h"
#include "scenes/result/Arguments.h"

namespace Ivra::Scenes::MiniGame {

using Setting::PrefsManager;
using Util::Context;
using Util::ItemUtil;
using WordModel = WordMaking::Game::Model;

struct Report::Sent {
    int32_t game_id{}, count{}, reward_item_id{};
    RECORD(Sent, game_id, count, reward_item_id)
};

namespace {

constexpr const char* kUnanswered = "MINIGAME_REPORT";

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

// The text keys grow from one stem, to which "_title", "_msg" and the button endings are added.
// Only the decision about a word game swaps in a message of its own, and it keeps the common title
// and buttons.
void Report::Confirm(bool isDecision, const Http::Home::MinigameInfo& info, std::function<void(bool)> closed) {
    using namespace Common::Dialog;
    using TextTable = ZLKIT::Text::Manager;
    const std::string key =
        isDecision ? "mini_game_button_bashing_decision_confirm" : "mini_game_button_bashing_retry_confirm";
    const bool isAboutWords = isDecision && info.game_type == Info::WordMaking;
    const std::string message = isAboutWords ? "mini_game_word_making_decision_confirm_msg" : key + "_msg";
    const Buttons buttons{{.color = isDecision ? Button::Color::Blue : Button::Color::Red,
                           .text = TextTable::GetText(key + "_btn_decide")},
                          {.text = TextTable::GetText(key + "_btn_cancel")}};
    // Button 0 is the first entry of `buttons`, the one that decides; any other number counts as a
    // no.
    const auto answered = [closed = std::move(closed)](int32_t button) { closed(button == 0); };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Argument>(TextTable::GetText(key + "_title"), TextTable::GetText(message, {info.game_name}),
                                   answered, Size::Medium, false, false, buttons));
}

void Report::Send(const Http::Home::MinigameInfo& info, int32_t count, std::function<void(int32_t)> accepted) {
    const Sent report{info.game_id, count, info.reward_item_id};
    // Stored and flushed before the request starts, so that a client closed while it waits can
    // still find the report.
    PrefsManager::SetList(kUnanswered, std::vector{report});
    Engine::Settings::Flush();
    Send(report, std::move(accepted));
}

// True means that a request is under way. Its reward is shown as usual, but the accepted count
// goes nowhere.
bool Report::SendAgain() {
    const auto unanswered = PrefsManager::GetList<Sent>(kUnanswered);
    if (!unanswered || unanswered->empty()) return false;
    Send(unanswered->front(), [](int32_t) {});
    return true;
}

void Report::Forget() {
    Engine::Settings::Delete(kUnanswered);
    Engine::Settings::Flush();
}

void Report::Send(const Sent& report, std::function<void(int32_t)> accepted) {
    const auto answered = [report, accepted = std::move(accepted)](const auto& answer, int32_t code,
                                                                   const std::string&) {
        const bool isOver = answer || code == ResCode::MINIGAME_EXPIRED;
        if (isOver && WordModel::LastEventGameId() == report.game_id) WordModel::ForgetResult();
        // A positive code drops the report even without an answer. With no answer and a code of 0
        // or less it stays for SendAgain, unless the game has expired.
        if (isOver || code > 0) Forget();  // otherwise nobody knows whether the server has heard of it
        if (!answer) return;
        Util::IDataRepository& store = Context::data();
        const int32_t entry = answer->item ? answer->item->item_id : 0;
        // If he has paid already, he came back after that, and the reward is among his things, too.
        if (answer->item && ItemUtil::GetItemPossessionNum(entry) != answer->item->num) {
            // Say the store has 3 entry items and the server says 2: 2 is set, and a reward of 10
            // turns 5 reward items into 15. Had the store said 2 already, neither count would
            // change.
            store.UpdateUserItem(entry, answer->item->num);
            store.UpdateUserItem(report.reward_item_id,
                                 ItemUtil::GetItemPossessionNum(report.reward_item_id) + answer->num);
        }
        accepted(answer->num);
        ShowReward(report.reward_item_id, answer->num);
    };
    IVKT::Common::Connect::Request(Http::Home::MiniGameResultRequest::Create(report.game_id, report.count), answered,
                                   true);
}

}  // namespace Ivra::Scenes::MiniGame
