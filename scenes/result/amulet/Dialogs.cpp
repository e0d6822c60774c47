/*
 * Builds three dialogs around the choice of an amulet: a comparison that asks for confirmation,
 * the scene of the leader putting it on, and a scrolling list of items in rows. In each, the
 * control's OnStart creates the view once and fills it from the model, so the model must have its
 * data by then. For the first and the last, ReceiveArgument copies that data and the closing
 * callback from the argument.
 */
#include "scenes/result/amulet/Dialogs.h"

#include "api/master/Item.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Result::Amulet {

using TextTable = ZLKIT::Text::Manager;

namespace {

// Shared by the three views, which are thus created in the same group.
constexpr const char* kGroup = "Amulet";

}  // namespace

namespace Confirm {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_amulet_confirm",
        [](View& view) {
            view.Setup(TextTable::GetText("result_amulet_confirm_title"), "", nullptr, Common::Dialog::Size::Default,
                       false, {});
            // The two buttons differ only in the code given to Close: kDecide for yes, -1 for no.
            view.btnDecide->Setup(TextTable::GetText("common_decide"), [&view] { view.Close(kDecide); });
            view.btnCancel->Setup(TextTable::GetText("result_amulet_confirm_btn_cancel"), [&view] { view.Close(-1); });
        },
        kGroup);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    // Read from the deck when the dialog opens, so the new amulet must not be put on before this;
    // otherwise both sides would show the same one. With nothing worn, Show gets null and displays
    // the empty state. The temporary pointer lasts until the statement ends, and Show doesn't keep
    // it.
    OwnView<View>()->before->Show(WornAmulet().get());
    OwnView<View>()->after->Show(Own<Model>().amulet.get());
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Own<Model>().amulet = argument->amulet;
    Own<Model>().closed = argument->callback;
}

}  // namespace Confirm

namespace EquipAnim {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_amulet_equip",
        [](View& view) {
            view.SetupWall();
            view.animEvent->onEvent = [&view](int32_t param) { view.OnAnimetionEvent(param); };
            SetupButton(*view.nextBtn, "common_next", view.onClickClose);
            view.PlayEntry();
        },
        kGroup);
}

void View::Show(const Common::AmuletData& amulet) {
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetAmuletIconPath(amulet.master->rarity), amuletImg);
    // Without a leader the amulet still appears, only without a figure.
    if (const auto leader = Leader()) Common::Bone2DModel::ShowIn(*this, charaRoot, leader->baseId());
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    // Unlike the confirmation, this dereferences the amulet, so the model must hold one.
    OwnView<View>()->Show(*Own<Model>().amulet);
}

}  // namespace EquipAnim

namespace Exchange {

// Fills one row with the items from index first on and hides the places left over. If Columns were
// 4, six items and first = 4 would fill two places with items 4 and 5 and hide the other two.
void ExchangeItemView::Setup(const Items& items, size_t first) {
    for (size_t i = 0; i < Columns; ++i) {
        const bool isThere = first + i < items.size();
        itemViews[i]->gameObject->SetActive(isThere);
        if (isThere) itemViews[i]->Set(items[first + i]);
    }
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_amulet_exchange",
        [](View& view) {
            view.Setup(TextTable::GetText("result_amulet_exchange_title"), "", nullptr, Common::Dialog::Size::Default,
                       false, {});
            SetupButton(*view.btnClose, "common_close", view.onClickClose);
        },
        kGroup);
}

void View::Show(const Items& items) {
    constexpr size_t kColumns = ExchangeItemView::Columns;
    // Rounds up, so that a last row that is partly filled still counts: with 4 columns, 6 items
    // give (6 + 3) / 4 = 2 rows, and no items give 0.
    const size_t rows = (items.size() + kColumns - 1) / kColumns;
    // The handlers keep their own copy of the list, because the scroll calls them long after Show
    // has returned. An index outside the rows hides the object instead of reading past the end.
    reuseScroll->onStartItem = reuseScroll->onUpdateItem = [items, rows](int index, Engine::SceneObject* item) {
        const bool isThere = index >= 0 && static_cast<size_t>(index) < rows;
        item->SetActive(isThere);
        if (isThere) item->GetComponent<ExchangeItemView>()->Setup(items, static_cast<size_t>(index) * kColumns);
    };
    // Comes after the handlers are assigned, so that they are in place for any row it asks for.
    reuseScroll->Setup(static_cast<int>(rows), row.Get(), 0);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->Show(Own<Model>().items);
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Own<Model>().items = argument->items;
    Own<Model>().closed = argument->callback;
}

}  // namespace Exchange

}  // namespace Ivra::Scenes::Result::Amulet

// The prefab paths below must match those in the Create methods, and a new dialog needs its view,
// template and scene registered here.
REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::Confirm::View)
REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::EquipAnim::View)
REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::Exchange::ExchangeItemView)
REGISTER_COMPONENT(Ivra::Scenes::Result::Amulet::Exchange::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_amulet_confirm", Ivra::Scenes::Result::Amulet::Confirm::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_amulet_equip", Ivra::Scenes::Result::Amulet::EquipAnim::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_amulet_exchange", Ivra::Scenes::Result::Amulet::Exchange::View)
REGISTER_SCENE(Ivra::Scenes::Result::Amulet::Confirm)
REGISTER_SCENE(Ivra::Scenes::Result::Amulet::EquipAnim)
REGISTER_SCENE(Ivra::Scenes::Result::Amulet::Exchange)
