/*
 * Fits the common room list to a lottery: its own prefabs, the request for its rooms, and the ways
 * on to joining or creating one. The lottery's number comes from the model and goes into the
 * request and both scenes. The search settings isPass_ and isNear_ are only read here, and they
 * shape the request.
 */
#include "scenes/lottery_rooms/list/Scene.h"

#include "api/actroom/ActRoomCalls.h"
#include "engine/base/Parse.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/lottery_rooms/room/Argument.h"

namespace Ivra::Scenes::Gacha::Multi::RoomList {

using ListView = Common::RoomList::View;
using ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

ListView* Control::CreateView() {
    return ListView::CreateReady<ListView>("Prefabs/Gacha/Multi/multigacha_room_list_dialog", [](ListView& view) {
        view.SetupList(TextTable::GetText("multigacha_room_list_title"));
    });
}

// With the password search off, text left in the field counts for nothing, neither in the request
// nor on joining.
std::string Control::GetPassword() const { return isPass_ ? OwnView<ListView>()->iFieldPass->GetText() : ""; }

// A lottery's rooms carry its number where others carry that of their quest.
void Control::Request(std::function<void(const Answer& answer)> answered) {
    constexpr int32_t kLotteryRooms = 1;
    const auto& place = MultiplayManager::Instance().locationInfo;
    // The password travels as a number. An empty or unreadable one becomes 0, just as when no
    // password is asked for, so isPass_ goes along to tell the two apart. The device's place is
    // sent even when isNear_ is off.
    const auto request = Http::ActRoom::GetActRoomListRequest::Create(
        kLotteryRooms, Own<Model>().GachaId, 0, Engine::ParseNumber<int32_t>(GetPassword()).value_or(0),
        std::vector<int32_t>(), 0, isPass_, true, 0, isNear_, double{place.latitude}, double{place.longitude});
    IVKT::Common::Connect::Request(
        request,
        [answered = std::move(answered)](const Answer& answer, int32_t, const std::string&) { answered(answer); },
        false, false, false);
}

Common::RoomListRow* Control::CreateRow(const Room& room, Engine::Transform* parent) {
    auto* const row =
        ZLKIT::GUI::Manager::Create<Common::RoomListRow>("Prefabs/Gacha/Multi/multigacha_room_list_row", parent);
    row->Init(room, IsNear(room));
    return row;
}

void Control::OnClickJoin(const Room& room) {
    Manager::AddScene("Gacha.Multi.Room",
                      std::make_shared<Multi::Room::Argument>(Own<Model>().GachaId, room, GetPassword()));
}

void Control::OnClickCreate() {
    Manager::AddScene("Gacha.Multi.RoomCreate", std::make_shared<EntryArgument>(Own<Model>().GachaId));
}

std::string Control::EmptyComment() const {
    // An empty list gets another text after a password search, as there may be rooms that the
    // password ruled out.
    return TextTable::GetText(isPass_ ? "multi_list_msg_03" : "multi_list_create");
}

}  // namespace Ivra::Scenes::Gacha::Multi::RoomList

REGISTER_COMPONENT(Ivra::Scenes::Common::RoomList::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_room_list_dialog", Ivra::Scenes::Common::RoomList::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_room_list_row", Ivra::Scenes::Common::RoomListRow)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::RoomList)
