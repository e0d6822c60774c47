#include "scenes/quest_rooms/room/Seat.h"

#include "data/store/model/DeckData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

using Common::CharaIconView;
using TextTable = ZLKIT::Text::Manager;

void Seat::Show(const UserProperty* member, bool canKick) {
    constexpr Engine::Color kReady{0.243f, 0.608f, 0.373f, 1}, kWaiting{0.478f, 0.463f, 0.518f, 1};
    objMember->SetActive(member != nullptr);
    objWanted->SetActive(member == nullptr);
    if (!member) return;
    const bool isReady = member->status == static_cast<int32_t>(MultiplayManager::PlayerStatus::READY);
    txtName->SetText(member->name);
    txtRank->SetText(TextTable::GetText("multi_room_rank", {member->rank}));
    txtStatus->SetText(TextTable::GetText(member->isMaster ? "multi_room_host"
                                          : isReady        ? "multi_room_ready"
                                                           : "multi_room_not_ready"));
    imgStatus->SetColor(isReady ? kReady : kWaiting);
    objHost->SetActive(member->isMaster);
    btnKick->gameObject->SetActive(canKick && !member->isMaster);
    txtHp->SetText(member->deck ? TextTable::GetText("multi_room_hp", {member->deck->hpSum()}) : "");

    if (!icon_) icon_ = CharaIconView::Create(iconRoot, "Room", CharaIconView::DisplayType::DISPLAY_TYPE_C);
    const auto leader = member->deck && !member->deck->cards.empty() ? member->deck->cards.front() : nullptr;
    if (icon_ && icon_->cardData() != leader) icon_->SetCardData(leader);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Seat)
