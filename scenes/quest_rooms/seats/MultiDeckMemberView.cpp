/*
 * Draws one seat in one of three looks, free, loading or taken, and passes taps on to the
 * callbacks. SetDeckData is the way from a member to the screen: it keeps the member, fills the
 * texts and lets ChangeMode fill the card icons, which are made at first need and then used again.
 * Clear drops the member, so whatever reads playerUserProperty must cope with null. While a change
 * of seats is moving, taps and long presses do nothing.
 */
#include "scenes/quest_rooms/seats/MultiDeckMemberView.h"

#include "api/card/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/rooms/RoomControl.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Common {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Status = MultiplayManager::PlayerStatus;

int32_t MultiDeckMemberView::GetDeckAtk(const DeckData& deck) {
    int32_t sum = 0;
    // Empty places and cards without individual data add nothing. Two cards with 1000 + 50 and 800
    // + 0 give 1850.
    for (const auto& card : deck.cards) {
        if (card && card->individual) sum += card->individual->atk + card->individual->koedama_atk;
    }
    return sum;
}

void MultiDeckMemberView::OnCreate() {
    btnEvent->onClick.AddListener(this, [this] { OnClickDeck(); });
    btnEvent->onLongPress.AddListener(this, [this] { OnLongClick(); });
    multiDeckMemberPosChange->SetUp();
    SetStamp("");
    loading();
}

void MultiDeckMemberView::OnClickDeck() {
    // The callback is copied first, so it stays alive even if it sets onClickDeck anew while it
    // runs.
    if (const auto callback = onClickDeck; callback && !multiDeckMemberPosChange->IsMoving()) callback();
}

void MultiDeckMemberView::OnLongClick() {
    const auto& deck = playerUserProperty ? playerUserProperty->deck : nullptr;
    // The leader is the card in the first place. A free seat, a member without a deck or an empty
    // first place gives null, and then nobody is called.
    const auto leader = deck ? deck->cards.front() : nullptr;
    if (const auto callback = onLongClickIcon; callback && leader && !multiDeckMemberPosChange->IsMoving())
        callback(leader);
}

void MultiDeckMemberView::ShowOnly(const Engine::SceneObject* look) {
    for (const auto& each : {objWanted, objLoading, objPlayer}) each->SetActive(each == look);
}

void MultiDeckMemberView::loading() {
    Clear();
    // Clear ends with the look of a free seat, so the loading look must be set after it.
    ShowOnly(objLoading);
}

void MultiDeckMemberView::SetDeckData(const std::shared_ptr<UserProperty>& member) {
    playerUserProperty = member;
    ShowOnly(objPlayer);
    RoomControl::ShowName(*member, *txtPlayerName);
    txtDan->SetText(std::to_string(member->rank));
    Context::data().UserLevelTierRepository().SetEmblemSprite(member->rank, imgDan);
    objHost->SetActive(member->isMaster);
    SetPlayerStatus(member->status);
    const auto& deck = member->deck;
    ShowIcon(leaderIcon, tranLeader, deck ? deck->cards.front() : nullptr, CharaParamPart::ParamType::LEVEL_AND_LUK);
    // Without a deck the sum is 0 for whoever adds up the seats, but the texts stay empty instead
    // of showing a 0.
    totalHp_ = deck ? deck->hpSum() : 0;
    txtHP->SetText(deck ? Util::IvraCommon::MakeFormatedStringByNum(totalHp_) : "");
    txtATK->SetText(deck ? Util::IvraCommon::MakeFormatedStringByNum(GetDeckAtk(*deck)) : "");
    // The mode outlives the member, so a seat that is showing decks fills its icons for the new
    // one at once.
    ChangeMode(mode_);
}

void MultiDeckMemberView::Clear() {
    playerUserProperty = nullptr;
    totalHp_ = 0;
    SetStamp("");
    ShowOnly(objWanted);
}

void MultiDeckMemberView::ChangeMode(InfoMode mode) {
    mode_ = mode;
    objPlayerDetail->SetActive(mode == InfoMode::Detail);
    objPlayerDeck->SetActive(mode == InfoMode::Deck);
    const auto& deck = playerUserProperty ? playerUserProperty->deck : nullptr;
    if (mode != InfoMode::Deck || !deck) return;
    for (size_t place = 0; place < transIcons.size(); ++place)
        ShowIcon(iconViews_[place], transIcons[place], deck->cards[place], CharaParamPart::ParamType::ALL_OFF);
}

void MultiDeckMemberView::ShowIcon(Engine::Ref<CharaIconView>& icon, Engine::Transform* place,
                                   const std::shared_ptr<CardData>& card, CharaParamPart::ParamType panel) {
    if (!icon) icon = CharaIconView::Create(place, "Room", CharaIconView::DisplayType::DISPLAY_TYPE_C);
    // Compared by pointer: the same card object is not drawn again, while another object for the
    // same card is.
    if (icon->cardData() == card) return;
    icon->SetParamType(panel);
    icon->SetCardData(card);
}

// Changes only what is seen. The status inside the member stays as it is, and SetStamp goes by
// that one for the colour of the balloon.
void MultiDeckMemberView::SetPlayerStatus(int32_t status) {
    constexpr Engine::Color kReady{0.243f, 0.608f, 0.373f, 1}, kBusy{0.478f, 0.463f, 0.518f, 1};
    const auto now = static_cast<Status>(status);
    txtStatus->SetText(TextTable::GetText(now == Status::READY        ? "multi_room_ready"
                                          : now == Status::UPDATE     ? "multi_room_updating"
                                          : now == Status::POS_CHANGE ? "multi_pos_change_title"
                                                                      : "multi_room_not_ready"));
    imgStatus->SetColor(now == Status::READY ? kReady : kBusy);
}

void MultiDeckMemberView::SetStamp(const std::string& picture) {
    constexpr Engine::Color kReady{1, 99 / 255.f, 160 / 255.f, 1}, kOther{1, 1, 1, 1};
    const bool isReady = playerUserProperty && playerUserProperty->status == static_cast<int32_t>(Status::READY);
    objFukidashi->gameObject->SetActive(!picture.empty());
    objFukidashi->SetColor(isReady ? kReady : kOther);
    Util::ImageResourceManager::LoadFromAB(picture, posStamp);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::MultiDeckMemberView)
