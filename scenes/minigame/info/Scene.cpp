/*
 * Shows what the game is about and what it costs, and starts it once the player has agreed to pay.
 * The start button runs AskForItem, which hides this dialog and opens the one for using an item.
 * Agreeing there only sets `isEntried`; the next OnFrame closes this dialog, and its destruction
 * calls `onAcceptGame`. A refusal shows the dialog again.
 */
#include "scenes/minigame/info/Scene.h"

#include "api/master/Item.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/Extensions.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use/Scene.h"

namespace Ivra::Scenes::MiniGame::Info {

using Util::ItemUtil;

namespace {

// A type that is not listed gives an empty key, for which GetText returns an empty text.
const char* MessageOf(int32_t gameType) {
    if (gameType == GameType::WordMaking) return "mini_game_word_making_msg";
    return gameType == GameType::Hundred ? "mini_game_button_bashing_challenge_msg" : "";
}

}  // namespace

void View::SetItem(int32_t itemId, int32_t count, const std::string& shortage) {
    Util::ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(itemId), imgItem);
    txtItemNum->SetText(std::to_string(count));
    // With a count of 0 the hint appears, the number turns red and the start button is disabled.
    // With 1 or more the button and the colour stay as the prefab has them.
    imgButtonShortage->gameObject->SetActive(count == 0);
    if (count > 0) return;
    imgButtonShortage->SetText(shortage);
    txtItemNum->SetColor({0.89f, 0.2f, 0.2f, 1});
    btnStart->EnableButton(false);
}

// Fills in the item's and the game's name, so the model must have its entry before a text is asked
// for.
std::string Control::GetText(const std::string& key) const {
    if (key.empty()) return "";
    std::string text = ZLKIT::Text::Manager::GetText(key);
    Util::ReplaceAll(text, "<item>", Own<Model>().ItemName);
    Util::ReplaceAll(text, "<gamename>", Own<Model>().entry.gameName);
    return text;
}

void Control::OnStart() {
    if (view_) return;
    const Entry& entry = Own<Model>().entry;
    view_ = View::CreateReady<View>("Prefabs/MiniGame/minigame_info", [&](View& view) {
        view.Setup(GetText("mini_game_button_bashing_challenge_title"), GetText(MessageOf(entry.gameType)), {},
                   Dialog::Size::Default, {});
        view.SetItem(entry.itemId, entry.itemNum, GetText("mini_game_shortage"));
        view.btnStart->Setup(GetText("mini_game_btn_start"), [this] { OnClickStart(); });
    });
}

void Control::OnClickStart() {
    // A second click during the short wait of AskForItem must not open a second dialog, nor may
    // one after the player has agreed.
    if (!isEntried && !question_.IsRunning()) question_ = StartRoutine(AskForItem());
}

Engine::Routine Control::AskForItem() {
    namespace Use = Common::PopupItemUseCommon;
    constexpr float kPressTime = 0.1f;  // the button is seen going down
    co_await Engine::Seconds{kPressTime};
    if (!view_->IsOpen()) co_return;  // he has closed it meanwhile; hidden, it would never be gone
    view_->SetActive(false);
    // The routine ends as soon as the other dialog is opened, and the callbacks come later. The
    // Ref tells them whether this control still exists.
    const Engine::Ref<Control> self(this);
    const int32_t item = Own<Model>().entry.itemId;
    Use::Use use{.txtTitle = GetText("mini_game_button_bashing_confirm_title"),
                 .txtConfirm = GetText("mini_game_button_bashing_confirm_msg"),
                 .txtUseNum = 1,
                 .txtBtnExecute = GetText("mini_game_button_bashing_confirm_btn_decide"),
                 .itemDef = item,
                 .itemIconPath = ItemUtil::GetItemImagePath(item)};
    use.execute = [self] {
        if (self) self->isEntried = true;
    };
    use.executeCancel = [self] {
        if (self) self->view_->SetActive(true);
    };
    ZLKIT::Scene::Manager::AddScene("Common.PopupItemUseCommon", std::make_shared<Use::Argument>(std::move(use)));
}

// The view stays hidden once he has agreed.
void Control::OnFrame() {
    Dialog::Control::OnFrame();
    if (isEntried) OnClosed(0);
}

void Control::OnOverrideDestroy() {
    Dialog::Control::OnOverrideDestroy();
    // Called after the base has cleaned up, so that the game does not open on top of this dialog.
    // Closing it without having agreed starts nothing.
    const auto accept = Own<Model>().entry.onAcceptGame;
    if (isEntried && accept) accept();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.entry = *argument;
    // An item without data leaves the name empty, and "<item>" then vanishes from the texts.
    const auto item = Util::Context::data().GetItemData(argument->itemId);
    model.ItemName = item ? item->master->item_name : "";
}

}  // namespace Ivra::Scenes::MiniGame::Info

REGISTER_COMPONENT(Ivra::Scenes::MiniGame::Info::View)
VIEW_TEMPLATE("Prefabs/MiniGame/minigame_info", Ivra::Scenes::MiniGame::Info::View)
REGISTER_SCENE(Ivra::Scenes::MiniGame::Info)
