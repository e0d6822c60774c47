/*
 * The store's sheet for one product, whose outcome goes back through an Answer shared with whoever
 * opened it. The scene puts the product and the Answer into the model, and the control's start
 * reads them to build the view and give each button its payment. A tap writes that payment and
 * closes the sheet; its destruction marks the Answer as over.
 */
#include "scenes/shop/store_sheet/Scene.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/ProductInfo.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Shop::StoreSheet {

using Http::Store::Payment;

void View::Setup(const std::string& productId) {
    Setup(ZLKIT::Text::Manager::GetText("store_sheet_title"), "", {}, Dialog::Size::Default, {});
    // An unknown product leaves both texts as the prefab has them.
    if (const auto product = Util::Context::data().GetCPProductInfo(productId)) {
        txtName->SetText(product->name);
        txtPrice->SetText(product->store_view_price);
    }
}

void Control::OnStart() {
    if (view_) return;
    const Model& model = Own<Model>();
    view_ = View::CreateReady<View>("Prefabs/Shop/store_sheet", [&](View& view) { view.Setup(model.productId); });
    const auto offer = [this](const View::Button& button, const char* label, Payment payment) {
        button->Setup(ZLKIT::Text::Manager::GetText(label), [this, payment] {
            Own<Model>().answer->payment = payment;
            OnClickClose();
        });
    };
    View& view = *OwnView<View>();
    offer(view.btnPay, "store_sheet_pay", Payment::Pay);
    offer(view.btnRefuse, "store_sheet_refuse", Payment::Refuse);
    offer(view.btnWait, "store_sheet_wait", Payment::Wait);
    offer(view.btnBreakOff, "store_sheet_break_off", Payment::BreakOff);
}

void Control::OnOverrideDestroy() {
    // Set here and not in the buttons, so that the end is also told when the sheet goes without a
    // choice; payment is then still empty.
    Own<Model>().answer->isOver = true;
    Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().productId = argument->productId;
    Own<Model>().answer = argument->answer;
}

}  // namespace Ivra::Scenes::Shop::StoreSheet

REGISTER_COMPONENT(Ivra::Scenes::Shop::StoreSheet::View)
VIEW_TEMPLATE("Prefabs/Shop/store_sheet", Ivra::Scenes::Shop::StoreSheet::View)
REGISTER_SCENE(Ivra::Scenes::Shop::StoreSheet)
