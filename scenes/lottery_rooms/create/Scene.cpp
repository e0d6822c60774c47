#include "scenes/lottery_rooms/create/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/room_list/DeviceLocation.h"
#include "scenes/common/room_list/RoomList.h"
#include "scenes/lottery_rooms/room/Argument.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"

namespace Ivra::Scenes::Gacha::Multi::RoomCreate {

using Room::MultiGachaManager;
using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateOnce<View>("Prefabs/Gacha/Multi/multigacha_room_create_dialog", [](View& view) {
        view.Setup(TextTable::GetText("multi_room_create_btn"), "", {}, Common::Dialog::Size::Medium, false, {});
        view.NearBtn->Enable(false);
    });
}

void Control::OnStart() {
    if (view_) return Show();  // the room above may have been opened to everybody
    view_ = View::Create();
    Shown().PassBtn->onValueChanged.AddListener(this, [this](bool isOn) {
        MultiGachaManager::IsPassWord = isOn;
        Show();
    });
    Shown().NearBtn->onValueChanged.AddListener(this, [](bool isOn) { MultiGachaManager::IsNear = isOn; });
    Shown().iFieldPass->onEndEdit.AddListener(this, [this](const std::string& text) { OnEditEndPass(text); });
    if (MultiGachaManager::Password.empty()) MultiGachaManager::IsPassWord = false;
    MultiGachaManager::IsNear = false;
    Show();
    const auto located = [self = Engine::Ref<Control>(this)](bool isFound) {
        if (self && self->view_) self->Shown().NearBtn->Enable(isFound);
    };
    gameObject->AddComponent<Common::DeviceLocation>()->Find(located);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    Shown().btnCreate->onClick = [this] { OnClickCreate(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    Shown().btnCreate->onClick = nullptr;
}

void Control::Show() {
    Shown().PassBtn->SetOnSilently(MultiGachaManager::IsPassWord);
    Shown().NearBtn->SetOnSilently(MultiGachaManager::IsNear);
    Shown().iFieldPass->SetText(MultiGachaManager::Password);
    Shown().btnCreate->EnableButton(!MultiGachaManager::IsPassWord || !MultiGachaManager::Password.empty());
}

void Control::OnEditEndPass(const std::string& text) {
    if (!view_) return;  // the dialog has gone while he typed
    const bool isValid = Common::RoomList::Control::IsPassword(text);
    MultiGachaManager::Password = isValid ? text : "";
    if (!text.empty()) MultiGachaManager::IsPassWord = isValid;
    Show();
    if (!isValid && !text.empty()) Common::RoomList::Control::SayIsNoPassword();
}

void Control::OnClickCreate() {
    ZLKIT::Scene::Manager::AddScene("Gacha.Multi.Room",
                                    std::make_shared<Multi::Room::Argument>(Own<Model>().GachaId, nullptr, ""));
}

}  // namespace Ivra::Scenes::Gacha::Multi::RoomCreate

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::RoomCreate::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_room_create_dialog", Ivra::Scenes::Gacha::Multi::RoomCreate::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::RoomCreate)
