#include "scenes/shell/presents/get_list/Scene.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/presentbox/PresentBox.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/ItemTray.h"
#include "scenes/common/popup_item_detail/Scene.h"
#include "scenes/detail/Argument.h"

namespace Ivra::Scenes::Map::PresentBoxDialog::PresentGetList {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using ZLKIT::Scene::Manager;

ItemView* ItemView::Create(Engine::Transform* parent, const std::string& groupName) {
    return ZLKIT::GUI::Manager::Create<ItemView>("Prefabs/_Common/UI/precent_item_icon", parent, groupName);
}

std::string ItemView::NumText(int32_t num) {
    const int32_t shown = std::min(num, MAX);
    if (shown < 1) return "0";
    if (shown < 1000) return "×" + std::to_string(shown);
    return "×" + std::to_string(shown / 1000) + Engine::Format(" {0:000}", {shown % 1000});
}

void ItemView::SetData(int32_t item_id, int32_t prize_type, int32_t num, bool isGachaFree) {
    using Kind = Server::Define::Game;
    txtNum->SetText(NumText(num));
    btnItem->onClick.Clear();
    const auto& store = Context::data();
    std::shared_ptr<Common::CardData> card;
    // A number may stand for an item and for a card.
    const bool isCard = prize_type == Kind::PRIZE_TYPE_CHARACTER || prize_type == Kind::PRIZE_TYPE_RANDOM;
    const bool isItem = !isCard && store.GetItemData(item_id);
    if (prize_type != Kind::PRIZE_TYPE_STAMP && !isItem) {
        card = store.GetCardDataByEvolveId(item_id);
        if (!card) card = store.GetCardDataByBaseId(item_id);
    }
    const std::string picture =
        card ? Util::ItemUtil::GetCharaIconPath(item_id) : Util::ItemUtil::GetRewardImagePath(item_id, prize_type);
    if (!picture.empty()) Util::ImageResourceManager::LoadFromAB(picture, imgIcon);
    if (card && isGachaFree) return;
    btnItem->onClick.AddListener(this, [card, item_id, prize_type] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        if (!card) {
            using Common::PopupItemDetail::Argument;
            return Manager::AddScene("Common.PopupItemDetail", std::make_shared<Argument>(item_id, prize_type));
        }
        const Common::Charadetail::Options options{.card = card, .enableBringup = true, .enableInfoButton = true};
        Manager::AddScene("Common.Charadetail", std::make_shared<Common::Charadetail::Argument>(options));
    });
}

void ItemView::SetActiveLook(bool isNowActive) {
    isActive = isNowActive;
    const Engine::Color tint = isActive ? Engine::Color{1, 1, 1, 1} : Engine::Color{0.5f, 0.5f, 0.5f, 1};
    imgIcon->SetColor(tint);
}

void View::Setup(const Model& model) {
    Setup(TextTable::GetText("present_box_title"), "", {}, Dialog::Size::Default, false, true, {});
    closeBtn->Setup(TextTable::GetText("common_close"), [this] {
        if (const auto callback = onClickClose) callback();
    });
    for (const auto& present : model.receiveList_) {
        ItemView* const icon = ItemView::Create(panel, "PresentBoxDialog.PresentGetList");
        if (present->items.empty()) continue;
        const auto& item = *present->items.front();
        icon->SetData(item.item_id, item.type, item.num, false);
        icon->txtName->SetText(present->name);
    }
    const bool isEmpty = model.receiveList_.empty();
    txtNone->gameObject->SetActive(isEmpty);
    txtNotRecv->gameObject->SetActive(!isEmpty && model.isNotRecv_);
    if (!isEmpty) Common::FitTray(*this, *panel);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/_Common/UI/present_item_list", [this](View& view) { view.Setup(Own<Model>()); },
        "PresentBoxDialog.PresentGetList");
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.receiveList_ = argument->receiveList_;
    model.isNotRecv_ = argument->isNotRecv_;
    model.closed = argument->callback;
}

}  // namespace Ivra::Scenes::Map::PresentBoxDialog::PresentGetList

REGISTER_COMPONENT(Ivra::Scenes::Map::PresentBoxDialog::PresentGetList::ItemView)
VIEW_TEMPLATE("Prefabs/_Common/UI/precent_item_icon", Ivra::Scenes::Map::PresentBoxDialog::PresentGetList::ItemView)
REGISTER_COMPONENT(Ivra::Scenes::Map::PresentBoxDialog::PresentGetList::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/present_item_list", Ivra::Scenes::Map::PresentBoxDialog::PresentGetList::View)
REGISTER_SCENE(Ivra::Scenes::Map::PresentBoxDialog::PresentGetList)
