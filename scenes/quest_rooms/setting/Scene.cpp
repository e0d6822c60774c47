#include "scenes/quest_rooms/setting/Scene.h"

#include "api/user/User.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/room_list/DeviceLocation.h"
#include "scenes/common/room_list/RoomList.h"
#include "scenes/quest_rooms/RoomEntry.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateOnce<View>("Prefabs/Multi/multi_room_make", [](View& view) {
        view.Setup(TextTable::GetText("multi_room_create_btn"), "", {}, Common::Dialog::Size::Default, false, {});
        for (const auto& toggle : view.Levels()) toggle->SetGroup(view.levels);
    });
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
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
    if (IsForNeighbours()) return isFound ? void() : OnClickClose();
    Shown().NearBtn->Enable(isFound);
    if (!isFound) repository->getMultiRoomSetting().isNear = false;
    Show();
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    Shown().btnCreate->onClick = [this] { OnClickCreate(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    Shown().btnCreate->onClick = nullptr;
}

void Control::Setup() {
    auto& setting = repository->getMultiRoomSetting();
    View& view = Shown();
    const bool hasGuild = repository->user && repository->user->guild_id > 0;
    if (!hasGuild) setting.isGuild = false;
    if (IsForNeighbours()) setting.isNear = true;
    view.GuildBtn->Enable(hasGuild);
    view.NearBtn->Enable(false);  // until it is known where the device is

    const auto levels = view.Levels();
    for (int32_t level = 0; level < static_cast<int32_t>(levels.size()); ++level) {
        levels[level]->onValueChanged.AddListener(this, [&setting, level](bool isOn) {
            if (isOn) setting.level = level;
        });
    }
    view.WeekBtn->onValueChanged.AddListener(this, [&setting](bool isOn) { setting.isWeek = isOn; });
    view.NearBtn->onValueChanged.AddListener(this, [&setting](bool isOn) { setting.isNear = isOn; });
    // A guild needs no password.
    view.GuildBtn->onValueChanged.AddListener(this, [this, &setting](bool isOn) {
        setting.isGuild = isOn;
        if (isOn) setting.isPass = false;
        Show();
    });
    view.PassBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnPass(isOn); });
    view.iFieldPass->onEndEdit.AddListener(this, [this](const std::string& text) { OnEditEndPass(text); });
    Show();
}

void Control::Show() {
    const auto& setting = repository->getMultiRoomSetting();
    View& view = Shown();
    const auto levels = view.Levels();
    const auto level = static_cast<size_t>(setting.level);
    levels[level < levels.size() ? level : 0]->SetOnSilently(true);
    view.WeekBtn->SetOnSilently(setting.isWeek);
    view.PassBtn->SetOnSilently(setting.isPass);
    view.GuildBtn->SetOnSilently(setting.isGuild);
    view.NearBtn->SetOnSilently(setting.isNear);
    view.iFieldPass->SetText(setting.passWord);
    view.btnCreate->EnableButton(!setting.isPass || !setting.passWord.empty());
}

void Control::OnPass(bool isPass) {
    auto& setting = repository->getMultiRoomSetting();
    setting.isPass = isPass;
    if (isPass) setting.isGuild = false;
    Show();
}

void Control::OnEditEndPass(const std::string& text) {
    if (!view_) return;  // the dialog has gone while he typed
    auto& setting = repository->getMultiRoomSetting();
    const bool isValid = Common::RoomList::Control::IsPassword(text);
    setting.passWord = isValid ? text : "";
    if (!text.empty()) setting.isPass = isValid;
    Show();
    if (!isValid && !text.empty()) Common::RoomList::Control::SayIsNoPassword();
}

void Control::OnClickCreate() {
    IVKT::Scene::UI::Indicator::Start();  // until the room is there
    RoomEntry::OpenRoom(Own<Model>().quest_select);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().quest_select = argument->quest_select;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Setting::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_room_make", Ivra::Scenes::Map::Quest::Multi::Room::Setting::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::Setting)
