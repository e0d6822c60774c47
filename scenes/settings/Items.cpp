#include "scenes/settings/Items.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/master/Item.h"
#include "api/setting/Setting.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/HoldBack.h"
#include "scenes/common/popup_item_detail/Scene.h"

namespace Ivra::Scenes::Setting::ItemList {

using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr Engine::Color kUsual{1, 0.99f, 0.97f, 1}, kFull{1, 0.55f, 0.5f, 1};

std::string Write(int32_t number) { return number < 1 ? "0" : Engine::FormatNumber(number, "# ###"); }

}  // namespace

void ItemView::SetData(int32_t itemId, int32_t prizeType, int32_t num) {
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(itemId), imgIcon);
    btnItem->onClick.Add([itemId, prizeType] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        ZLKIT::Scene::Manager::AddScene(
            "Common.PopupItemDetail", std::make_shared<Common::PopupItemDetail::Argument>(itemId, prizeType), {}, true);
    });
    UpdateItemNum(itemId, num);
}

void ItemView::UpdateItemNum(int32_t itemId, int32_t num) {
    const auto data = Context::data().GetItemData(itemId);
    const int32_t shownMost = data ? data->master->display_max : num;
    const int32_t most = data ? data->master->inventory_max : -1;
    const bool isFull = most >= 0 && num >= most;
    objMan->SetActive(isFull);
    txtNum->SetColor(isFull ? kFull : kUsual);
    txtNum->SetText(isFull ? Write(shownMost) : num > shownMost ? Write(shownMost) + "+" : Write(num));
}

void View::Setup() {
    txtNone->SetText(TextTable::GetText("setting_item_none"));
    txtNone->gameObject->SetActive(false);
    Setup(TextTable::GetText("setting_item"), "", {}, Dialog::Size::Large, false, {});
}

void View::ShowItems(const Items& items) {
    txtNone->gameObject->SetActive(items.empty());
    for (const auto& owned : items)
        item.Instantiate(panel)->SetData(owned->item_id, Server::Define::Game::PRIZE_TYPE_ITEM, owned->num);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/item_list", [](View& view) { view.Setup(); });
    Dialog::HoldBack(*view_);
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!self || !self->view_) return;
        Dialog::LetGo(*self->view_);
        if (!answer) return;
        Items items = answer->items;
        if (const auto& selected = self->Own<Model>().selectedItemIds) {
            std::erase_if(items, [&](const auto& item) {
                return std::ranges::find(*selected, item->item_id) == selected->end();
            });
        }
        self->OwnView<View>()->ShowItems(items);
    };
    IVKT::Common::Connect::Request(Http::Setting::GetUserItemListRequest::Create(), answered, true);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().selectedItemIds = argument->selectedItemIds;
}

}  // namespace Ivra::Scenes::Setting::ItemList

REGISTER_COMPONENT(Ivra::Scenes::Setting::ItemList::ItemView)
REGISTER_COMPONENT(Ivra::Scenes::Setting::ItemList::View)
VIEW_TEMPLATE("Prefabs/Setting/item_list", Ivra::Scenes::Setting::ItemList::View)
REGISTER_SCENE(Ivra::Scenes::Setting::ItemList)
