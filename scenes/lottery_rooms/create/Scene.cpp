/*
 * Lets the player choose a password and the nearness rule for a new room, then opens the room's
 * scene. The settings live in MultiGachaManager and not in this dialog, so they can outlast it.
 * OnStart wires the inputs, shows the stored settings and starts the search for the device's
 * place, whose answer arrives in OnLocated. The toggles are set silently, so code that changes
 * IsPassWord also calls OnPass to bring the create button into line.
 */
#include "scenes/lottery_rooms/create/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/lottery_rooms/room/Argument.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"
#include "scenes/rooms/DeviceLocation.h"
#include "scenes/rooms/RoomControl.h"
#include "scenes/rooms/RoomList.h"

namespace Ivra::Scenes::Gacha::Multi::RoomCreate {

using Room::MultiGachaManager;

View* View::Create() {
    return CreateReady<View>("Prefabs/Gacha/Multi/multigacha_room_create_dialog", [](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText("multi_room_make_title"), "", {}, Common::Dialog::Size::Medium, false,
                   {});
        view.SetNearMask(true);  // until it is known where he is
    });
}

void Control::OnStart() {
    Common::RoomControl::SetAutoUpdateChat(false);
    if (view_) return;
    view_ = View::Create();
    Shown().PassBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnPass(isOn); });
    Shown().NearBtn->onValueChanged.AddListener(this, &MultiGachaManager::SetIsNear);
    Shown().iFieldPass->onValueChanged.AddListener(this, [this](const std::string& text) {
        // While he types only the button follows; the password is stored when the edit ends.
        const bool isValid = Common::RoomList::Control::IsEnableInputText(text);
        Shown().SetEnableBtnCreate(isValid || !MultiGachaManager::IsPassWord);
    });
    Shown().iFieldPass->onEndEdit.AddListener(this, [this](const std::string& text) { OnEditEndPass(text); });
    Setup();
    // The search may end after the dialog has gone, so both the control and its view are tested.
    const auto located = [self = Engine::Ref<Control>(this)](bool isFound) {
        if (self && self->view_) self->OnLocated(isFound);
    };
    gameObject->AddComponent<Common::DeviceLocation>()->Find(located);
}

void Control::Setup() {
    // Left on without a password, the toggle would open the dialog with a disabled create button.
    if (MultiGachaManager::Password.empty()) MultiGachaManager::IsPassWord = false;
    Shown().SetInputPassword(MultiGachaManager::Password);
    Shown().SetPassBtnIsOn(MultiGachaManager::IsPassWord);
    OnPass(MultiGachaManager::IsPassWord);
    Shown().SetNearBtnIsOn(MultiGachaManager::IsNear());
}

void Control::OnLocated(bool isFound) {
    // Without a place the rule is dropped from the stored settings first, as the toggle is then
    // set from them.
    if (!isFound) MultiGachaManager::SetIsNear(false);
    Shown().SetNearMask(!isFound);
    Shown().SetNearBtnIsOn(MultiGachaManager::IsNear());
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    Shown().btnCreate->onClick = [this] { OnClickCreate(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    Shown().btnCreate->onClick = nullptr;
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    // OnStart has held the chat's updates back for as long as the dialog was there.
    Common::RoomControl::SetAutoUpdateChat(true);
}

void Control::OnPass(bool isOn) {
    MultiGachaManager::IsPassWord = isOn;
    Shown().SetEnableBtnCreate(!isOn || !MultiGachaManager::Password.empty());
}

void Control::OnEditEndPass(const std::string& text) {
    if (!view_) return;  // the dialog has gone while he typed
    const bool isValid = Common::RoomList::Control::IsEnableInputText(text);
    MultiGachaManager::Password = isValid ? text : "";
    // A valid text turns the toggle on; a bad one clears the password and turns it off. An emptied
    // field leaves it as it was, and if it is on, OnPass then disables the create button.
    if (!text.empty()) MultiGachaManager::IsPassWord = isValid;
    Shown().SetInputPassword(MultiGachaManager::Password);
    Shown().SetPassBtnIsOn(MultiGachaManager::IsPassWord);
    OnPass(MultiGachaManager::IsPassWord);
    if (!isValid && !text.empty()) Common::RoomList::Control::errorDialog();
}

void Control::OnClickCreate() {
    IVKT::Scene::UI::Indicator::Start();  // until the room is there
    // A stored password outlasts a toggle that is switched off, so it has to be left out here.
    const std::string password = MultiGachaManager::IsPassWord ? MultiGachaManager::Password : "";
    // The room is null, unlike on the way from the list, because it has yet to be opened.
    ZLKIT::Scene::Manager::AddScene("Gacha.Multi.Room",
                                    std::make_shared<Multi::Room::Argument>(Own<Model>().GachaId, nullptr, password));
}

}  // namespace Ivra::Scenes::Gacha::Multi::RoomCreate

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::RoomCreate::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_room_create_dialog", Ivra::Scenes::Gacha::Multi::RoomCreate::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::RoomCreate)
