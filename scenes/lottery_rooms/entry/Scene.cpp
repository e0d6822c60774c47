/*
 * Asks whether to join a room or create one, then closes and opens the matching scene for the same
 * lottery. The buttons react only between StartControl and StopControl.
 */
#include "scenes/lottery_rooms/entry/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Gacha::Multi::HostOrGuest {

View* View::Create() {
    return CreateReady<View>("Prefabs/Gacha/Multi/multigacha_host_or_guest_dialog", [](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText("multigacha_room_host_or_guest_title"), "", {},
                   Common::Dialog::Size::Medium, false, {});
    });
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->btnJoin->onClick = [this] { LeaveTo("Gacha.Multi.RoomList"); };
    OwnView<View>()->btnCreate->onClick = [this] { LeaveTo("Gacha.Multi.RoomCreate"); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->btnJoin->onClick = OwnView<View>()->btnCreate->onClick = nullptr;
}

void Control::LeaveTo(const char* scene) {
    // Made before OnClosed, so nothing is read from the model once closing has begun. The Callback
    // isn't passed on, as this dialog calls it itself.
    const auto entry = std::make_shared<EntryArgument>(Own<Model>().argument->GachaId);
    OnClosed(0);
    ZLKIT::Scene::Manager::AddScene(scene, entry);
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    // Runs after LeaveTo as well, so it says that the dialog has gone, not what was chosen.
    if (const auto& callback = Own<Model>().argument->Callback) callback();
}

}  // namespace Ivra::Scenes::Gacha::Multi::HostOrGuest

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::HostOrGuest::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_host_or_guest_dialog", Ivra::Scenes::Gacha::Multi::HostOrGuest::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::HostOrGuest)
