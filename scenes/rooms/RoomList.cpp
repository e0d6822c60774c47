#include "scenes/rooms/RoomList.h"

#include <algorithm>

#include "api/actroom/ActRoomCalls.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Parse.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/rooms/DeviceLocation.h"
#include "scenes/rooms/password/Scene.h"

namespace Ivra::Scenes::Common::RoomList {

using IVKT::Scene::UI::Indicator;
using TextTable = ZLKIT::Text::Manager;

void View::SetupList(const std::string& title) {
    Setup(title, "", {}, Dialog::Size::Large, false, {});
    SetNoRoomList("");
}

void View::SetNoRoomList(const std::string& comment) {
    txtComment->gameObject->SetActive(!comment.empty());
    txtComment->SetText(comment);
}

bool Control::IsEnableInputText(const std::string& text) {
    constexpr size_t kDigits = 4;
    return text.size() == kDigits && Engine::ParseNumber<int32_t>(text).value_or(0) > 0;
}

bool Control::IsNear(const Room& room) {
    return room->h3_index > 0 && room->h3_index == MultiplayManager::Instance().h3_index;
}

void Control::OnStart() {
    if (view_) {
        // Whoever has read why there is no list decides himself when to ask again.
        if (!std::exchange(hasFailed_, false) && mode_->isState(State::None)) mode_->set(State::Update);
        return;
    }
    view_ = CreateView();
    mode_->set(State::Location);
    const auto located = [self = Engine::Ref<Control>(this)](bool isFound) {
        if (!self) return;
        self->isNear_ = isFound;
        self->mode_->set(State::Connect);
    };
    gameObject->AddComponent<DeviceLocation>()->Find(located);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    View& view = Shown();
    view.btnUpdate->onClick = [this] { OnUpdateClick(); };
    view.btnCreate->onClick = [this] { OnClickCreate(); };
    view.btnHelp->onClick = [this] { OnClickHelp(); };
    view.PassBtn->onValueChanged.Clear();
    view.PassBtn->onValueChanged.AddListener(this, [this](bool isOn) { OnTogglePass(isOn); });
    view.iFieldPass->onEndEdit.Clear();
    view.iFieldPass->onEndEdit.AddListener(this, [this](const std::string& text) { OnValueChangedPass(text); });
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    Shown().btnUpdate->onClick = Shown().btnCreate->onClick = Shown().btnHelp->onClick = nullptr;
}

// A list that doesn't come leaves the old one.
void Control::Connect_Init() {
    Indicator::Start();
    Request([self = Engine::Ref<Control>(this)](const Answer& answer) {
        Indicator::Stop();
        if (!self) return;
        self->hasFailed_ = !answer;
        if (answer) {
            MultiplayManager::Instance().h3_index = answer->h3_index;
            self->room_list = answer->room_list;
            self->guild_room_list = answer->guild_room_list;
            self->repository->recordRoomID(self->room_list);
            self->repository->recordRoomID(self->guild_room_list);
        }
        self->mode_->set(State::SetUp);
    });
}

void Control::Update_Init() {
    StartRoutine(LockUpdate());
    mode_->set(State::Connect);
}

Engine::Routine Control::LockUpdate() {
    Shown().EnableUpdate(false);
    co_await Engine::Seconds{2};
    Shown().EnableUpdate(true);
}

void Control::SetUp_Init() {
    RefreshList();
    mode_->set(State::None);
}

std::vector<Control::Room> Control::Rooms() const {
    std::vector<Room> rooms = room_list;
    rooms.insert(rooms.end(), guild_room_list.begin(), guild_room_list.end());
    return rooms;
}

void Control::RefreshList() {
    for (const auto& row : std::exchange(rows_, {})) {
        if (row) Engine::SceneObject::Destroy(row->gameObject);
    }
    for (const Room& room : Rooms()) {
        RoomListRow* const row = CreateRow(room, Shown().list->content);
        if (!row) continue;
        row->onNextClick = [this](const Room& tapped) { OnClickJoin(tapped); };
        rows_.emplace_back(row);
    }
    Shown().SetNoRoomList(rows_.empty() ? EmptyComment() : "");
}

void Control::OnUpdateClick() {
    if (mode_->isState(State::None)) mode_->set(State::Update);
}

void Control::SearchFor(const std::string& text) {
    const bool isPassword = IsEnableInputText(text);
    Shown().SetInputPassword(isPassword ? text : "");
    Shown().SetPassBtnIsOn(isPassword);
    OnPass(isPassword);
}

// Without a password there is nothing to look for: the player is asked for one.
void Control::OnTogglePass(bool isOn) {
    if (!isOn || IsEnableInputText(Shown().iFieldPass->GetText())) return OnPass(isOn);
    Shown().SetPassBtnIsOn(false);
    using Map::Quest::Multi::Room::Pass::Argument;
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room.Pass",
                                    std::make_shared<Argument>([self = Engine::Ref<Control>(this)](const auto& text) {
                                        if (self) self->SearchFor(text);
                                    }));
}

// Without a password the search ends. The list comes anew in any case, after the dialog at the latest.
void Control::OnValueChangedPass(const std::string& text) {
    if (!view_) return;  // the dialog has gone while he typed
    const bool hasSearched = isPass_;
    SearchFor(text);
    if (isPass_) return OnUpdateClick();
    if (hasSearched || !text.empty()) errorDialog();
}

void Control::errorDialog() {
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(TextTable::GetText("multi_room_password_error_title"),
                                           TextTable::GetText("multi_room_password_error_msg"), nullptr,
                                           Dialog::Size::Medium, Dialog::Buttons{Dialog::Button::Cancel()}));
}

void Control::OnClickHelp() { WebViewDialog::OpenHelp(HelpPage()); }

}  // namespace Ivra::Scenes::Common::RoomList
