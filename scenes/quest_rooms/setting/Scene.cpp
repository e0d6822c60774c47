/*
 * Lets the player choose who may join his room and then opens it. Each choice goes straight into
 * the repository's multi room setting, and the view is drawn from there, so the setting and not
 * the toggles holds the truth. OnStart makes the view, fills it through Setup and asks where the
 * device is; the near toggle stays masked until OnLocated has the answer. Password and guild
 * exclude each other, and ShowConditions redraws both after either has changed.
 */
#include "scenes/quest_rooms/setting/Scene.h"

#include "api/user/User.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/quest_rooms/RoomEntry.h"
#include "scenes/rooms/DeviceLocation.h"
#include "scenes/rooms/RoomControl.h"
#include "scenes/rooms/RoomList.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>("Prefabs/Multi/multi_room_make", [](View& view) {
        view.Setup(TextTable::GetText("multi_room_make_title"), "", {}, Common::Dialog::Size::Default, false, {});
        for (const auto& toggle : view.Levels()) toggle->SetGroup(view.levels);
    });
}

void View::InitLevelToggle(int32_t level) {
    const auto toggles = Levels();
    // A negative level turns into a huge unsigned number here, so one check covers both ends: with
    // four toggles, 2 picks the third, while 4 and -1 both pick the first.
    const auto chosen = static_cast<size_t>(level);
    toggles[chosen < toggles.size() ? chosen : 0]->SetOnSilently(true);
}

void Control::OnStart() {
    Common::RoomControl::SetAutoUpdateChat(false);
    // With a view already made, nothing below runs again, so there is one set of listeners and one
    // search for the device.
    if (view_) return;
    view_ = View::Create();
    Setup();
    // The answer may come when the dialog has gone, so the control and its view are both checked
    // before use.
    const auto located = [self = Engine::Ref<Control>(this)](bool isFound) {
        if (self && self->view_) self->OnLocated(isFound);
    };
    auto* const location = gameObject->AddComponent<Common::DeviceLocation>();
    IsForNeighbours() ? location->Need(located) : location->Find(located);
}

bool Control::IsForNeighbours() const {
    const auto& quest = Own<Model>().quest_select->GetQuestData();
    return quest && quest->IsOnlyGpsOnMulti();
}

void Control::OnLocated(bool isFound) {
    // For such a quest the near toggle stays on and masked, as Setup left it. Without a location
    // there is nothing to choose, and the dialog closes.
    if (IsForNeighbours()) return isFound ? void() : OnClickClose();
    // The stored choice is taken back too, or the room would still be asked for as a near one
    // behind a masked toggle.
    if (!isFound) repository->getMultiRoomSetting().isNear = false;
    Shown().SetEnableNearBtnMask(!isFound);
    Shown().SetNearBtnIsOn(repository->getMultiRoomSetting().isNear);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    Shown().btnCreate->onClick = [this] { OnClickCreate(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    // From here until the next StartControl a tap on the button opens no room.
    Shown().btnCreate->onClick = nullptr;
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    // Gives back what OnStart switched off.
    Common::RoomControl::SetAutoUpdateChat(true);
}

bool Control::HasGuild() const { return repository->user && repository->user->guild_id > 0; }

void Control::Setup() {
    auto& setting = repository->getMultiRoomSetting();
    View& view = Shown();
    // The setting outlives the dialog, so a choice made earlier may no longer fit the player or
    // the quest.
    if (!HasGuild()) setting.isGuild = false;
    if (IsForNeighbours()) setting.isNear = true;
    // The stored choices go in before the listeners are added, so filling the dialog does not
    // count as a choice.
    view.InitLevelToggle(setting.level);
    view.WeekBtn->SetOnSilently(setting.isWeek);
    view.SetNearBtnIsOn(setting.isNear);
    view.SetEnableNearBtnMask(true);  // until it is known where the device is
    ShowConditions();

    const auto levels = view.Levels();
    for (int32_t level = 0; level < static_cast<int32_t>(levels.size()); ++level) {
        levels[static_cast<size_t>(level)]->onValueChanged.AddListener(this, [this, level](bool isOn) {
            // A toggle that goes off is passed over; the one that goes on brings its own level.
            if (isOn) OnChangePlayerLevel(level);
        });
    }
    view.WeekBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnWeek(isOn); });
    view.PassBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnPass(isOn); });
    view.GuildBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnGuild(isOn); });
    view.NearBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnNear(isOn); });
    view.iFieldPass->onValueChanged.AddListener(this, [this](const std::string& text) {
        // While he types, only the create button follows the text; the password is stored when the
        // editing ends.
        const bool isValid = Common::RoomList::Control::IsEnableInputText(text);
        Shown().SetEnableBtnCreate(isValid || !repository->getMultiRoomSetting().isPass);
    });
    view.iFieldPass->onEndEdit.AddListener(this, [this](const std::string& text) { OnEditEndPass(text); });
}

// A guild's room needs no password, and a room with one is for whoever knows it.
void Control::ShowConditions() {
    const auto& setting = repository->getMultiRoomSetting();
    View& view = Shown();
    view.SetInputPassword(setting.passWord);
    view.SetPassBtnIsOn(setting.isPass);
    view.SetEnablePassBtnMask(setting.isGuild);
    view.SetGuildBtnIsOn(setting.isGuild);
    view.SetEnableGuildBtnMask(!HasGuild() || setting.isPass);
    view.SetEnableBtnCreate(!setting.isPass || !setting.passWord.empty());
}

void Control::OnChangePlayerLevel(int32_t level) { repository->getMultiRoomSetting().level = level; }
void Control::OnWeek(bool isOn) { repository->getMultiRoomSetting().isWeek = isOn; }
void Control::OnNear(bool isOn) { repository->getMultiRoomSetting().isNear = isOn; }

void Control::OnPass(bool isOn) {
    repository->getMultiRoomSetting().isPass = isOn;
    ShowConditions();
}

void Control::OnGuild(bool isOn) {
    repository->getMultiRoomSetting().isGuild = isOn;
    ShowConditions();
}

void Control::OnEditEndPass(const std::string& text) {
    if (!view_) return;  // the dialog has gone while he typed
    auto& setting = repository->getMultiRoomSetting();
    const bool isValid = Common::RoomList::Control::IsEnableInputText(text);
    // A valid text switches the password on and the guild off. An invalid one is dropped, switches
    // the password off and brings the error dialog. An empty text clears the password but leaves
    // isPass alone, so if it was on, ShowConditions disables the create button.
    setting.passWord = isValid ? text : "";
    if (!text.empty()) setting.isPass = isValid;
    if (setting.isPass) setting.isGuild = false;
    ShowConditions();
    if (!isValid && !text.empty()) Common::RoomList::Control::errorDialog();
}

void Control::OnClickCreate() {
    IVKT::Scene::UI::Indicator::Start();  // until the room is there
    RoomEntry::OpenRoom(Own<Model>().quest_select);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    // OnStart already reads the quest through IsForNeighbours, so it has to be in the model by
    // then.
    Own<Model>().quest_select = argument->quest_select;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Setting::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_room_make", Ivra::Scenes::Map::Quest::Multi::Room::Setting::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::Setting)
