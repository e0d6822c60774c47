#include "multiplay/session/UserProperty.h"

#include <algorithm>

#include "api/base/Rules.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/base/Utf.h"
#include "multiplay/session/PlayerReplicationInfo.h"

namespace Ivra {

using Scenes::Battle::PlayerReplicationInfo;
using Scenes::Common::CardData;
using Scenes::Common::DeckData;

namespace {

// Members' clients may say anything. Honest ones stay far within these bounds, and within them no screen or battle
// comes to grief.
constexpr size_t kMostOfEach = 200;  // stamps of a member, bonuses and amulets of a card
constexpr int32_t kMostPoints = 1'000'000;

// As the server has allowed it: a few letters on one line, and no mark-up.
std::string PlainName(const std::string& name) {
    std::u32string letters = Engine::ToUtf32(name);
    std::erase_if(letters, [](char32_t letter) { return letter < U' ' || letter == U'<' || letter == U'>'; });
    return Engine::ToUtf8(std::u32string_view(letters).substr(0, Rules::kLongestName));
}

template <class T>
void CutLong(std::vector<T>& list) {
    list.resize(std::min(list.size(), kMostOfEach));
}

void KeepInBounds(Http::Card::CardInfo& card) {
    for (int32_t* points : {&card.lv, &card.hp, &card.atk, &card.koedama_hp, &card.koedama_atk, &card.luk})
        *points = std::clamp(*points, 0, kMostPoints);
    std::erase(card.limit_bonus, nullptr);
    CutLong(card.limit_bonus);
    CutLong(card.amulet);
}

}  // namespace

void UserProperty::Update(const PlayerReplicationInfo& info) {
    index = info.index;
    id = info.id;
    isMaster = info.isMaster;
    name = PlainName(info.name);
    rank = info.rank;
    roomUserNo = info.roomUserNo;
    status = info.status;
    changeStatus = info.changeStatus;
    isKicked = info.isKicked;
    stamps = info.stamps;
    CutLong(stamps);
    if (!info.cards) return;

    std::vector<std::shared_ptr<CardData>> cards(DeckData::MAX_CARD_NUM);
    for (size_t place = 0; place < std::min(cards.size(), info.cards->size()); ++place) {
        const auto& card = (*info.cards)[place];
        // A card that this client doesn't know leaves its place empty.
        const auto row = card ? Util::Context::data().GetCardBase(card->base_id) : nullptr;
        if (!row) continue;
        KeepInBounds(*card);
        cards[place] = std::make_shared<CardData>(card, row);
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
