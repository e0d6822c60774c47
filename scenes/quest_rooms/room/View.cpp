#include "scenes/quest_rooms/room/View.h"

#include <algorithm>

#include "api/master/Quest.h"
#include "data/cards/QuestData.h"
#include "data/store/model/DeckData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

using TextTable = ZLKIT::Text::Manager;
using Status = MultiplayManager::PlayerStatus;

View* View::Create() {
    return CreateOnce<View>(
        "Prefabs/Multi/room_starting",
        [](View& view) {
            view.Setup(TextTable::GetText("multi_room_title"), "", {}, Common::Dialog::Size::Large, false, {});
            view.btnBattleStart->gameObject->SetActive(false);
            view.btnGuestReady->gameObject->SetActive(false);
            view.btnGuestRelease->gameObject->SetActive(false);
            view.ShowPassword("");
        },
        "Room");
}

void View::SetHeaderInfo(const Common::QuestData& quest) { txtStageName->SetText(quest.master->quest_name); }

void View::ShowMembers(MultiplayManager& room) {
    const auto& members = room.Players();
    int64_t hp = 0;
    for (size_t i = 0; i < seats.size(); ++i) {
        const auto member = members.find(static_cast<int32_t>(i) + 1);
        const UserProperty* known = member == members.end() ? nullptr : member->second.get();
        seats[i]->Show(known, room.IsMasterClient());
        if (known && known->deck) hp += known->deck->hpSum();
    }
    // The party fights with the average of its members' points.
    const auto count = static_cast<int64_t>(members.size());
    txtTotalHp->SetText(TextTable::GetText("multi_room_total_hp", {count > 0 ? hp / count : 0}));
}

void View::SetReadyOkay(bool isOkay) {
    btnGuestRelease->gameObject->SetActive(isOkay);
    btnGuestReady->gameObject->SetActive(!isOkay);
}

void View::SetBattleStartButton(MultiplayManager& room) {
    const auto isReadyGuest = [](const auto& seat) {
        return !seat.second->isMaster && seat.second->status == static_cast<int32_t>(Status::READY) &&
               !seat.second->changeStatus;
    };
    const auto ready = 1 + std::ranges::count_if(room.Players(), isReadyGuest);
    btnBattleStart->gameObject->SetActive(true);
    btnBattleStart->EnableButton(ready > 1);
    btnBattleStart->txt->SetText(ready > 1 ? TextTable::GetText("multi_room_run_btn", {static_cast<int32_t>(ready)})
                                           : TextTable::GetText("multi_room_ready_btn"));
}

void View::SetWarningButton() {
    if (btnGuestReady->anim) btnGuestReady->anim->SetTrigger("Highlight");
}

void View::ShowPassword(const std::string& password) {
    objPassRoot->SetActive(!password.empty());
    txtPassword->SetText(TextTable::GetText("multi_room_password", {password}));
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::View)
VIEW_TEMPLATE("Prefabs/Multi/room_starting", Ivra::Scenes::Map::Quest::Multi::Room::View)
