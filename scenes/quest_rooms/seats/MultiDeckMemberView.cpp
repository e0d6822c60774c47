#include "scenes/quest_rooms/seats/MultiDeckMemberView.h"

#include "api/card/Card.h"
#include "api/user/User.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Common {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Status = MultiplayManager::PlayerStatus;

int32_t MultiDeckMemberView::GetDeckAtk(const DeckData& deck) {
    int32_t sum = 0;
    for (const auto& card : deck.cards) {
        if (card && card->individual) sum += card->individual->atk + card->individual->koedama_atk;
    }
    return sum;
}

void MultiDeckMemberView::OnCreate() {
    btnEvent->onClick.AddListener(this, [this] {
        if (const auto callback = onClickDeck; callback && !multiDeckMemberPosChange->IsMoving()) callback();
    });
    btnEvent->onLongPress.AddListener(this, [this] {
        const auto leader = deck_ ? deck_->cards.front() : nullptr;
        if (const auto callback = onLongClickIcon; callback && leader && !multiDeckMemberPosChange->IsMoving())
            callback(leader);
    });
    multiDeckMemberPosChange->SetActive(false);
    multiDeckMemberPosChange->imgTrasition->gameObject->SetActive(false);
    ShowStamp("");
    Clear();
}

void MultiDeckMemberView::SetDeckData(const UserProperty& member) {
    objPlayer->SetActive(true);
    objWanted->SetActive(false);
    const auto& user = Context::data().user;
    const bool isMe = user && member.id == user->user_id;
    txtPlayerName->SetText(isMe ? TextTable::GetText("multi_room_my_name") : member.name);
    txtDan->SetText(std::to_string(member.rank));
    Context::data().UserLevelTierRepository().SetEmblemSprite(member.rank, imgDan);
    objHost->SetActive(member.isMaster);
    SetPlayerStatus(member.status);
    deck_ = member.deck;
    ShowIcon(leaderIcon_, tranLeader, deck_ ? deck_->cards.front() : nullptr);
    txtHP->SetText(deck_ ? Util::IvraCommon::MakeFormatedStringByNum(deck_->hpSum()) : "");
    txtATK->SetText(deck_ ? Util::IvraCommon::MakeFormatedStringByNum(GetDeckAtk(*deck_)) : "");
    ChangeMode(mode_);
}

void MultiDeckMemberView::Clear() {
    deck_ = nullptr;
    objPlayer->SetActive(false);
    objWanted->SetActive(true);
}

void MultiDeckMemberView::ChangeMode(InfoMode mode) {
    mode_ = mode;
    objPlayerDetail->SetActive(mode == InfoMode::Detail);
    objPlayerDeck->SetActive(mode == InfoMode::Deck);
    if (mode != InfoMode::Deck || !deck_) return;
    for (size_t place = 0; place < transIcons.size(); ++place)
        ShowIcon(iconViews_[place], transIcons[place], deck_->cards[place]);
}

void MultiDeckMemberView::ShowIcon(Engine::Ref<CharaIconView>& icon, Engine::Transform* place,
                                   const std::shared_ptr<CardData>& card) {
    if (!icon) icon = CharaIconView::Create(place, "Room", CharaIconView::DisplayType::DISPLAY_TYPE_C);
    if (icon->cardData() != card) icon->SetCardData(card);
}

void MultiDeckMemberView::SetPlayerStatus(int32_t status) {
    constexpr Engine::Color kReady{0.243f, 0.608f, 0.373f, 1}, kBusy{0.478f, 0.463f, 0.518f, 1};
    const auto now = static_cast<Status>(status);
    txtStatus->SetText(TextTable::GetText(now == Status::READY        ? "multi_room_ready"
                                          : now == Status::UPDATE     ? "multi_room_updating"
                                          : now == Status::POS_CHANGE ? "multi_pos_change_title"
                                                                      : "multi_room_not_ready"));
    imgStatus->SetColor(now == Status::READY ? kReady : kBusy);
}

void MultiDeckMemberView::ShowStamp(const std::string& picture) {
    objFukidashi->SetActive(!picture.empty());
    Util::ImageResourceManager::LoadFromAB(picture, posStamp);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::MultiDeckMemberView)
