#include "scenes/quest_rooms/join/RoomListView.h"

#include <algorithm>

#include "api/actroom/ActRoom.h"
#include "api/master/Quest.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Map::Quest::Multi::Join {

using Common::CharaIconView;
using TextTable = ZLKIT::Text::Manager;
using Util::ItemUtil;

RoomListView* RoomListView::Create(Engine::Transform* parent, const std::string& groupName) {
    return ZLKIT::GUI::Manager::Create<RoomListView>("Prefabs/Multi/room_list", parent, groupName);
}

void RoomListView::Init(const std::shared_ptr<Http::ActRoom::ActRoom>& room) {
    constexpr int32_t kPlaces = 4;
    const Util::IDataRepository& store = Util::Context::data();
    const auto quest = room ? store.GetQuestData(static_cast<int32_t>(room->quest_id)) : nullptr;
    if (!quest) return;
    btnNext->onClick = [this, room] { OnNextClick(room); };
    txtName->SetText(room->owner_name);
    txtRank->SetText(TextTable::GetText("multi_room_rank", {room->owner_rank}));
    txtMemberNum->SetText(TextTable::GetText("quest_player_number", {kPlaces - room->join_num}));
    txtStageName->SetText(quest->master->quest_name);
    txtQuestLevel->SetText(TextTable::GetText("multi_room_quest_level", {quest->master->difficulty}));
    imgWeakElement->SetActive(room->element != 0);
    objKey->SetActive(room->is_pass_room);
    Util::ImageResourceManager::LoadFromAB(ItemUtil::GetElementIconPath(quest->master->element), imgBoss);
    SetupTime(room->create_ts);

    const auto row = room->leader_card ? store.GetCardBase(room->leader_card->base_id) : nullptr;
    if (!row) return;
    icon_ = CharaIconView::Create(objCard, "Multi.Join", CharaIconView::DisplayType::DISPLAY_TYPE_A);
    if (icon_) icon_->SetCardData(std::make_shared<Common::CardData>(room->leader_card, row));
}

void RoomListView::SetupTime(int64_t createdAt) {
    const int64_t age = ZLKIT::Common::Time::Manager::clientTime() - createdAt;
    const int64_t minutes = std::clamp<int64_t>(age / 60'000, 0, ROOM_MAX_MIN);
    txtTime->SetText(minutes == 0 ? TextTable::GetText("multi_room_new")
                                  : TextTable::GetText("multi_room_build_time", {minutes}));
}

void RoomListView::OnNextClick(const std::shared_ptr<Http::ActRoom::ActRoom>& room) {
    const double now = Engine::Time::UnscaledNow();
    if (now - lastTapAt_ <= allowTime) return;
    lastTapAt_ = now;
    if (const auto callback = onNextClick) callback(room);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Join::RoomListView)
VIEW_TEMPLATE("Prefabs/Multi/room_list", Ivra::Scenes::Map::Quest::Multi::Join::RoomListView)
