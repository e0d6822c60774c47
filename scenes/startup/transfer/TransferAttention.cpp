#include "scenes/startup/transfer/TransferAttention.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Title::AccountTransfer::Attention {

View* View::Create() {
    return CreateReady<View>("Prefabs/Title/account_transfer_attention", [](View& view) { view.Setup(); });
}

void View::Setup() {
    using TextTable = ZLKIT::Text::Manager;
    Setup(std::nullopt, TextTable::GetText("transfer_attention_msg"), {}, Common::Dialog::Size::Default, {});
    SetupButton(*btnAccountTransfer, "transfer_attention_btn", onClickAccountTransfer);
    SetupButton(*btnCancel, "common_cancel", onClickClose);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->onClickAccountTransfer = &OnClickAccountTransferNext;
}

}  // namespace Ivra::Scenes::Title::AccountTransfer::Attention

REGISTER_COMPONENT(Ivra::Scenes::Title::AccountTransfer::Attention::View)
VIEW_TEMPLATE("Prefabs/Title/account_transfer_attention", Ivra::Scenes::Title::AccountTransfer::Attention::View)
REGISTER_SCENE(Ivra::Scenes::Title::AccountTransfer::Attention)
