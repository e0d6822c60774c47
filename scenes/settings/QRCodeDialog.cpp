#include "scenes/settings/QRCodeDialog.h"

#include "data/util/QRCodeHelper.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::QRCode {

using TextTable = ZLKIT::Text::Manager;

void View::SetQrImage(const Engine::TextureAsset& picture) {
    QRroot->SetActive(picture != nullptr);
    QRimage->SetTexture(picture);
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::CreateReady<View>("Prefabs/_Common/qr_dialog", [](View& made) {
        made.Setup(TextTable::GetText("deck_qr_title"), TextTable::GetText("deck_qr_msg"), {}, Common::Dialog::Size::Default, {});
        made.SetQrImage(nullptr);
    });
    view_ = view;
    view->btnCreate->Setup(TextTable::GetText("deck_qr_create"), [this] { OnClickCreate(); });
    view->btnQrClose->Setup(TextTable::GetText("common_close"), [view] { view->SetQrImage(nullptr); });
}

void Control::OnClickCreate() {
    constexpr int kSize = 256;
    const std::string& deck = Own<Model>().deckidstring;
    if (!deck.empty()) OwnView<View>()->SetQrImage(Util::QRCode::QRCodeHelper::CreateQRCode(deck, kSize, kSize));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().deckidstring = argument->deckidstring;
}

}  // namespace Ivra::Scenes::QRCode

REGISTER_COMPONENT(Ivra::Scenes::QRCode::View)
VIEW_TEMPLATE("Prefabs/_Common/qr_dialog", Ivra::Scenes::QRCode::View)
REGISTER_SCENE(Ivra::Scenes::QRCode)
