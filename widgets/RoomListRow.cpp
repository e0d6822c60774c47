#include "widgets/RoomListRow.h"

#include <algorithm>

#include "api/actroom/ActRoom.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Common {

using TextTable = ZLKIT::Text::Manager;

void RoomListRow::Init(const Room& room, bool isNear) {
    constexpr int32_t kPlaces = 4;
    constexpr Engine::Color kNear{0.82f, 0.93f, 0.85f}, kGuild{0.9f, 0.88f, 0.96f}, kUsual{1, 1, 1};
    Util::IDataRepository& store = Util::Context::data();
    btnNext->onClick = [this, room] { OnNextClick(room); };
    bg->SetColor(isNear ? kNear : room->is_guild ? kGuild : kUsual);
    txtName->SetText(room->owner_name);
    txtRank->SetText(std::to_string(room->owner_rank));
    store.UserLevelTierRepository().SetEmblemSprite(room->owner_rank, imgRank);
    txtMemberNum->SetText(TextTable::GetText("quest_player_number", {kPlaces - room->join_num}));
    SetupTime(room->create_ts);

    const auto row = room->leader_card ? store.GetCardBase(room->leader_card->base_id) : nullptr;
    if (!row) return;
    icon_ = CharaIconView::Create(objCard, "", CharaIconView::DisplayType::DISPLAY_TYPE_A);
    icon_->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
    icon_->SetCardData(std::make_shared<CardData>(room->leader_card, row));
}

void RoomListRow::SetupTime(int64_t createdAt) {
    constexpr Engine::Color kNew{0.71f, 0.212f, 0.173f}, kOlder{0.396f, 0.38f, 0.44f};
    const int64_t age = ZLKIT::Common::Time::Manager::clientTime() - createdAt;
    const int64_t minutes = std::clamp<int64_t>(age / 60'000, 0, ROOM_MAX_MIN);
    txtTime->gameObject->SetActive(age >= 1000);
    txtTime->SetColor(minutes == 0 ? kNew : kOlder);
    txtTime->SetText(
        minutes == 0 ? TextTable::GetText("multi_room_new")
                     : TextTable::GetText("multi_room_build_time", {Util::Static::TimeStringJP(0, 0, minutes, false)}));
}

void RoomListRow::OnNextClick(const Room& room) {
    const double now = Engine::Time::UnscaledNow();
    if (now - lastTapAt_ <= ALLOW_TIME) return;
    lastTapAt_ = now;
    if (const auto callback = onNextClick) callback(room);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::RoomListRow)
