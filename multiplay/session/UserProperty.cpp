#include "multiplay/session/UserProperty.h"

#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "multiplay/session/PlayerReplicationInfo.h"

namespace Ivra {

using Scenes::Battle::PlayerReplicationInfo;
using Scenes::Common::CardData;
using Scenes::Common::DeckData;

void UserProperty::Update(const PlayerReplicationInfo& info) {
    index = info.index;
    id = info.id;
    isMaster = info.isMaster;
    name = info.name;
    rank = info.rank;
    roomUserNo = info.roomUserNo;
    status = info.status;
    changeStatus = info.changeStatus;
    isKicked = info.isKicked;
    stamps = info.stamps;
    if (!info.cards) return;

    std::vector<std::shared_ptr<CardData>> cards;
    for (const auto& card : *info.cards) {
        // A card that this client doesn't know leaves its place empty.
        const auto row = card ? Util::Context::data().GetCardBase(card->base_id) : nullptr;
        cards.push_back(row ? std::make_shared<CardData>(card, row) : nullptr);
    }
    deck = std::make_shared<DeckData>(info.deckNo, std::move(cards), info.equipId);
}

}  // namespace Ivra

namespace Ivra::Scenes::Battle {

PlayerReplicationInfo::PlayerReplicationInfo(const UserProperty& member, bool sendDeck)
    : index(member.index),
      roomUserNo(member.roomUserNo),
      id(member.id),
      rank(member.rank),
      name(member.name),
      isMaster(member.isMaster),
      status(member.status),
      changeStatus(member.changeStatus),
      isKicked(member.isKicked),
      stamps(member.stamps) {
    if (!sendDeck || !member.deck) return;
    deckNo = member.deck->deckNo;
    cards.emplace();
    for (const auto& card : member.deck->cards) cards->push_back(card ? card->individual : nullptr);
}

}  // namespace Ivra::Scenes::Battle
