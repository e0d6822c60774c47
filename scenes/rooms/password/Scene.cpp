#include "scenes/rooms/password/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/rooms/RoomList.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::Pass {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>("Prefabs/Multi/multi_input_password", [](View& view) {
        view.Setup(TextTable::GetText("multi_room_password_input_title"), "", {}, Common::Dialog::Size::Medium, false,
                   {});
        view.txtMss->SetText(TextTable::GetText("multi_room_password_input_msg"));
    });
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->btnCreate->onClick = [this] { OnClickUpdate(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->btnCreate->onClick = nullptr;
}

void Control::OnClickUpdate() {
    const std::string text = OwnView<View>()->iFieldPass->GetText();
    if (!Common::RoomList::Control::IsEnableInputText(text)) return Common::RoomList::Control::errorDialog();
    Own<Model>().argument->passwd(text);
    OnClosed(0);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Pass

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Pass::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_input_password", Ivra::Scenes::Map::Quest::Multi::Room::Pass::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::Pass)
