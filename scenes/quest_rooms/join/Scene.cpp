#include "scenes/quest_rooms/join/Scene.h"

#include "api/actroom/ActRoomCalls.h"
#include "api/master/Quest.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Parse.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/quest_rooms/Connect.h"
#include "scenes/quest_rooms/RoomEntry.h"
#include "scenes/quest_rooms/room/Argument.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Join {

using Common::Dialog::Button;
using IVKT::Scene::UI::Indicator;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

View* View::Create() {
    return CreateOnce<View>(
        "Prefabs/Multi/multi_room_list",
        [](View& view) {
            view.Setup(TextTable::GetText("multi_join.title"), "", {}, Common::Dialog::Size::Large, false, {});
            const auto& search = Context::data().getMultiRoomSetting();
            view.iFieldPass->SetText(search.isJoinPass ? search.joinPassWord() : "");
        },
        "Multi.Join");
}

void View::SetNoRoomList(const std::string& comment) {
    txtComment->gameObject->SetActive(!comment.empty());
    txtComment->SetText(comment);
}

int32_t Control::QuestId() const {
    const auto& select = Own<Model>().quest_select;
    return select && select->GetQuestData() ? select->GetQuestData()->master->quest_id : 0;
}

void Control::OnStart() {
    if (!view_) {
        view_ = View::Create();
        Shown().SetNoRoomList("");
    }
    mode_->set(State::Connect);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    View& view = Shown();
    view.btnUpdate->onClick = [this] { OnUpdateClick(); };
    view.btnCreate->onClick = [this] { OnClickCreate(); };
    view.btnCreate->gameObject->SetActive(QuestId() != 0);
    view.iFieldPass->onEndEdit.Clear();
    view.iFieldPass->onEndEdit.AddListener(this, [this](const std::string& text) { OnValueChangedPass(text); });
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    Shown().btnUpdate->onClick = Shown().btnCreate->onClick = nullptr;
}

// A list that doesn't come leaves the old one, and the buttons work on.
void Control::Connect_Init() {
    const auto& search = repository->getMultiRoomSetting();
    Connect::Search order{.quest = QuestId(),
                          .pass = search.isJoinPass ? search.joinPassInt : 0,
                          .isWeakElement = Context::roomWeakConditions,
                          .isNear = search.isNear,
                          .isPassRoom = search.isJoinPass};
    std::vector<int32_t> levels;
    for (int32_t level = 0; level < 4; ++level) {
        if (Context::roomLevelConditions[level]) levels.push_back(level);
    }
    if (!levels.empty()) order.levels = levels;
    Indicator::Start();
    Connect::RequestGetActRoomList(order, [self = Engine::Ref<Control>(this)](const auto& answer) {
        Indicator::Stop();
        if (!self) return;
        if (answer) {
            MultiplayManager::Instance().h3_index = answer->h3_index;
            self->room_list = answer->guild_room_list;
            self->room_list.insert(self->room_list.end(), answer->room_list.begin(), answer->room_list.end());
            self->repository->recordRoomID(self->room_list);
        }
        self->mode_->set(State::SetUp);
    });
    Tutorial::TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_MULTI_PLAY);
}

void Control::SetUp_Init() {
    RefreshList();
    mode_->set(State::Wait);
}

void Control::RefreshList() {
    for (const auto& row : std::exchange(roomListView, {})) {
        if (row) Engine::SceneObject::Destroy(row->gameObject);
    }
    Engine::Transform* content = Shown().list->content;
    for (const auto& room : room_list) {
        if (!repository->GetQuestData(static_cast<int32_t>(room->quest_id))) continue;
        RoomListView* row = RoomListView::Create(content, "Multi.Join");
        row->Init(room);
        row->onNextClick = [this](const auto& tapped) { OnClickJoin(tapped); };
        roomListView.emplace_back(row);
    }
    const char* comment = QuestId() != 0                                 ? "multi_list_create"
                          : repository->getMultiRoomSetting().isJoinPass ? "multi_list_msg_03"
                                                                         : "multi_list_msg_01";
    Shown().SetNoRoomList(roomListView.empty() ? TextTable::GetText(comment) : "");
}

void Control::OnUpdateClick() {
    if (mode_->isState(State::Wait)) mode_->set(State::Connect);
}

void Control::OnClickCreate() { RoomEntry::OpenOwnRoom(Own<Model>().quest_select); }

void Control::OnValueChangedPass(const std::string& text) {
    constexpr size_t kShortest = 4;
    auto& search = repository->getMultiRoomSetting();
    const bool isNumber = text.size() >= kShortest && Engine::ParseNumber<int32_t>(text).value_or(-1) >= 0;
    search.isJoinPass = isNumber;
    search.SetJoinPassWord(isNumber ? text : "");
    if (isNumber || text.empty()) return mode_->set(State::Connect);
    Shown().iFieldPass->SetText("");
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Common::Dialog::Argument>(
            TextTable::GetText("multi_room_password_error_title"), TextTable::GetText("multi_room_password_error_msg"),
            nullptr, Common::Dialog::Size::Medium, Common::Dialog::Buttons{Button::Cancel()}));
}

void Control::OnClickJoin(const std::shared_ptr<Http::ActRoom::ActRoom>& room) {
    if (room->room_level < static_cast<int32_t>(RoomLevel::HIGH_ROOM)) return OpenMultiRoom(room);
    Common::Dialog::Buttons buttons = Button::OkCancel();
    buttons[0].text = TextTable::GetText("common_stop");
    buttons[1].text = TextTable::GetText("multi_room_entry_btn");
    const auto closed = [self = Engine::Ref<Control>(this), room](int32_t index) {
        if (self && index == 1) self->OpenMultiRoom(room);
    };
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                         TextTable::GetText("multi_room_entry_senior_title"),
                                                         TextTable::GetText("multi_room_entry_senior_msg"), closed,
                                                         Common::Dialog::Size::MediumLarge, std::move(buttons)));
}

void Control::OpenMultiRoom(const std::shared_ptr<Http::ActRoom::ActRoom>& room) {
    auto argument = std::make_shared<Room::Argument>();
    argument->quest_select = std::make_shared<Common::QuestSelect>();
    argument->quest_select->SetQuestData(repository->GetQuestData(static_cast<int32_t>(room->quest_id)));
    argument->room = room;
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room", argument);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().quest_select = argument->quest_select;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Join::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_room_list", Ivra::Scenes::Map::Quest::Multi::Join::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Join)
