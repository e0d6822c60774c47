#include "scenes/growth/limit_bonus/Payment.h"

#include <algorithm>

#include "api/master/Item.h"
#include "api/master/ItemDef.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::BringUp::LimitBonusTop::Payment {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ItemUtil;

std::vector<int32_t> Model::LimitBonusItemList() const {
    const Util::IDataRepository& store = Context::data();
    std::vector<int32_t> ids;
    for (const auto& item : store.GetLimitBonusItemDataByCardID(purchase.evolveCardBaseID)) {
        if (item && std::ranges::find(ids, item->master->item_id) == ids.end()) ids.push_back(item->master->item_id);
    }
    std::ranges::stable_sort(ids, {}, [&store](int32_t id) { return store.CountLimitBonusItemTarget(id); });
    ids.push_back(ItemDef::LIMIT_BONUS_ITEM);
    std::erase_if(ids, [&store](int32_t id) { return !store.GetUserItem(id) || !store.GetItemData(id); });
    return ids;
}

void CellView::Setup(int32_t item, std::function<void()> changed) {
    itemID = item;
    sum = ItemUtil::GetItemPossessionNum(item);
    name->SetText(Context::data().GetItemData(item)->master->item_name);
    Util::ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(item), icon);
    sliderLv->Setup(0, sum, 0);
    sliderLv->onChange = [this, changed = std::move(changed)](int32_t) {
        UpdateConsume();
        changed();
    };
    UpdateConsume();
}

View* View::Create(const Model& model) {
    return CreateReady<View>("Prefabs/BringUp/limit_bonus_payment", [&model](View& view) {
        const auto& [cost, points, family, onSelected] = model.purchase;
        view.Setup(TextTable::GetText("bring_up_limit_bonus_payment"), "", {}, Dialog::Size::Default, false, {});
        SetupButton(*view.buttonExec, "common_next", view.onClickExec);
        SetupButton(*view.buttonCancel, "common_cancel", view.onClickCancel);
        view.missing_ = cost - points;
        view.useLimitBonusPointsText->SetText(std::to_string(points) + "/" + std::to_string(points));
        for (const int32_t item : model.LimitBonusItemList()) {
            CellView* const cell = view.cell.Instantiate(view.content);
            cell->Setup(item, [&view] { view.UpdateConsumePoints(); });
            view.items.emplace_back(cell);
        }
        view.UpdateConsumePoints();
    });
}

ItemCounts View::Chosen() const {
    ItemCounts chosen;
    for (const auto& item : items) {
        if (item->Consume() > 0) chosen[item->itemID] = item->Consume();
    }
    return chosen;
}

// No item can take more than what is still missing.
void View::UpdateConsumePoints() {
    int32_t chosen = 0, owned = 0;
    for (const auto& item : items) {
        chosen += item->Consume();
        owned += item->sum;
    }
    const int32_t missing = missing_ - chosen;
    for (const auto& item : items) item->sliderLv->SetCap(item->Consume() + missing);
    totalMissingPointsText->SetText(std::to_string(missing));
    totalConsumeItemPointsText->SetText(std::to_string(chosen) + "/" + std::to_string(owned));
    buttonExec->EnableButton(missing <= 0);
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create(Own<Model>());
    view_ = view;
    view->onClickExec = [this] { OnClickExec(); };
    view->onClickCancel = [this] { OnClickClose(); };
}

void Control::OnClickExec() {
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (!self || button != 1) return;
        self->isItemSelected = true;
        self->OnClickClose();
    };
    ZLKIT::Scene::Manager::AddScene("BringUp.LimitBonusTop.Payment.Caution",
                                    std::make_shared<Caution::Argument>(closed, OwnView<View>()->Chosen(),
                                                                        Own<Model>().purchase.useLimitBonusPoints));
}

void Control::OnOverrideDestroy() {
    const ItemCounts chosen = view_ ? OwnView<View>()->Chosen() : ItemCounts();
    Dialog::Control::OnOverrideDestroy();
    if (isItemSelected) Own<Model>().purchase.onSelected(chosen);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().purchase = *argument;
}

namespace Caution {

void CellView::Setup(const std::string& label, const std::string& picture, int32_t count) {
    name->SetText(label);
    num->SetText(std::to_string(count));
    Util::ImageResourceManager::LoadFromAB(picture, icon);
}

View* View::Create(const Model& model) {
    return CreateReady<View>("Prefabs/BringUp/limit_bonus_payment_caution", [&model](View& view) {
        view.Setup(TextTable::GetText("common_confirm"), "", {}, Dialog::Size::Default, false, {});
        view.buttonExec->Setup(TextTable::GetText("common_ok"), [&view] { view.Close(1); });
        view.buttonCancel->Setup(TextTable::GetText("common_cancel"), [&view] { view.Close(-1); });
        if (model.useLimitBonusPoint > 0) {
            view.cell.Instantiate(view.content)
                ->Setup(TextTable::GetText("bring_up_limit_bonus_point"),
                        ItemUtil::GetLbIconTypePath(ItemUtil::LBIconType::NORMAL), model.useLimitBonusPoint);
        }
        for (const auto& [item, count] : model.item2num) {
            view.cell.Instantiate(view.content)
                ->Setup(Context::data().GetItemData(item)->master->item_name, ItemUtil::GetItemImagePath(item), count);
        }
    });
}

void Control::OnStart() {
    if (!view_) view_ = View::Create(Own<Model>());
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().closed = argument->closed;
    Own<Model>().item2num = argument->item2num;
    Own<Model>().useLimitBonusPoint = argument->useLimitBonusPoint;
}

}  // namespace Caution
}  // namespace Ivra::Scenes::BringUp::LimitBonusTop::Payment

REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::Payment::CellView)
REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::Payment::View)
REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::Payment::Caution::CellView)
REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::Payment::Caution::View)
VIEW_TEMPLATE("Prefabs/BringUp/limit_bonus_payment", Ivra::Scenes::BringUp::LimitBonusTop::Payment::View)
VIEW_TEMPLATE("Prefabs/BringUp/limit_bonus_payment_caution",
              Ivra::Scenes::BringUp::LimitBonusTop::Payment::Caution::View)
