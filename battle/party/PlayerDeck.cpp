// The deck's way through a battle: it is built, shuffled, dealt and drawn from.

#include "battle/party/PlayerDeck.h"

#include <algorithm>
#include <iterator>
#include <numeric>

#include "api/card/Card.h"
#include "battle/damage/AbilityController.h"
#include "battle/damage/Player.h"
#include "battle/dialogs/BattleTutorialActionFacade.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerManager.h"
#include "data/cards/CharaData.h"
#include "data/store/model/DeckData.h"
#include "data/util/Random.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "multiplay/session/MultiplayManager.h"
#include "multiplay/session/UserProperty.h"

namespace Ivra::Scenes::Battle {

using BattleTutorial::TutorialActionTiming;
using Common::AbilityType;
using Common::GetAbilityFlags;

namespace {

constexpr int32_t kOpeningModulus = 11;   // the cards left after the first one was dealt
constexpr int32_t kReshuffleModulus = 8;  // the cards that return from the graveyard

// The battles that teach the game begin with these cards in the hand, and don't shuffle.
struct TutorialHand {
    int32_t step;
    std::array<int32_t, CardManager::SingleHands> cards;
};
constexpr std::array kTutorialHands{
    TutorialHand{3, {2010004, 2010024, 2010007, 2010005}},
    TutorialHand{6, {2020004, 2010024, 2010007, 2010008}},
    TutorialHand{10, {2020004, 2010003, 2010009, 2010012}},
};

const TutorialHand* FindTutorialHand() {
    const auto isNow = [](const TutorialHand& hand) { return BattleServices::current.isMainTutorialAt(hand.step); };
    const auto found = std::ranges::find_if(kTutorialHands, isNow);
    return found == kTutorialHands.end() ? nullptr : &*found;
}

auto HasId(int32_t id) {
    return [id](const PlayerDeck::CharaPtr& chara) { return chara && chara->param->baseId() == id; };
}

PlayerDeck::CharaPtr FindById(const Common::CharaDatas& cards, int32_t id) {
    const auto found = std::ranges::find_if(cards, HasId(id));
    return found == cards.end() ? nullptr : *found;
}

// The scripts of the first battles name cards that the player should have.
void ExpectIn(const Common::CharaDatas& deck, int32_t id) {
    if (!FindById(deck, id)) Engine::Log::Fault("A lesson needs card " + std::to_string(id) + ", which the deck lacks");
}

bool IsOwnSlot(int32_t slot) { return slot >= 0 && slot < CardManager::SingleHands; }

int64_t CopyId(const Common::CharaData& chara) {
    return chara.param->individual ? chara.param->individual->card_id : 0;
}

// The player's cards that lie on the letter row, by the ids of their copies.
std::vector<int64_t> PlacedCopies() {
    std::vector<int64_t> ids;
    for (const Word* word : GameManager::Instance()->Words()) {
        if (word && word->IsEntry() && AttackParam::IsNotNullAttackChara(word->Attacker())) {
            ids.push_back(CopyId(*word->Attacker()->charaData));
        }
    }
    return ids;
}

}  // namespace

Common::CharaDatas PlayerDeck::AllCards() const {
    CharaDatas cards;
    std::ranges::copy_if(allCards, std::back_inserter(cards), [](const CharaPtr& card) { return card != nullptr; });
    return cards;
}

void PlayerDeck::SetupCard(int32_t playerIndex, int32_t index) {
    const auto& members = MultiplayManager::PlayersOrNone();
    const auto member = members.find(playerIndex);
    Player* player = GameManager::Instance()->playerManager->GetPlayer(index);
    if (member != members.end() && member->second && player) SetupCard(member->second->deck, *player, false);
}

void PlayerDeck::SetupCard(const std::shared_ptr<Common::DeckData>& deck, Player& p, bool isContinue) {
    owner_ = &p;
    if (deck) AddCards({deck->charaDatas.begin(), deck->charaDatas.end()}, isContinue);
}

void PlayerDeck::AddCards(const CharaDatas& charaDatas, bool isContinue) {
    allCards = charaDatas;
    DistributeCards(charaDatas, isContinue);
}

void PlayerDeck::DistributeCards(const CharaDatas& charaDatas, bool isContinue) {
    ClearCards();
    if (!charaDatas.empty()) leader = charaDatas.front();
    const CharaDatas cards = AllCards();
    if (owner_) {
        for (const CharaPtr& card : cards) card->UpdateDeckConditionTrigger(cards);
        SetParamUpAffects(leader, cards);
        UpdateMaxHp(cards);
        enableLdAbility = leader && leader->leaderAbility && !leader->leaderAbility->IsNullOrNoneTypeMainAffect();
    }
    WaitCards = OpeningOrder();
    LastPosIndex = -1;
    if (isContinue) InitializeDeck();
}

Common::CharaDatas PlayerDeck::OpeningOrder() const {
    const TutorialHand* hand = FindTutorialHand();
    const CharaDatas cards = AllCards();
    if (!hand || cards.empty()) return cards;
    CharaDatas order;
    for (const int32_t id : hand->cards) order.push_back(SelectCardFromDeck(id));
    for (const CharaPtr& card : cards) {
        if (std::ranges::find(order, card) == order.end()) order.push_back(card);
    }
    return order;
}

void PlayerDeck::ClearCards() {
    for (CharaDatas* pile : {&HandCards, &WaitCards, &UsedCards, &GraveyardCards, &AssistCards, &TokenCards})
        pile->clear();
    maxHp_ = 0;
    leader = nullptr;
    enableLdAbility = false;
}

bool PlayerDeck::UpdateMaxHp(const CharaDatas& charaDatas) {
    const int32_t sum = std::accumulate(charaDatas.begin(), charaDatas.end(), 0,
                                        [](int32_t hp, const CharaPtr& card) { return hp + card->TotalHp(); });
    return std::exchange(maxHp_, sum) != sum;
}

void PlayerDeck::InitializeDeck() {
    HandCards.clear();
    for (int32_t& entry : randomShuffleList) entry = Util::Random::RangeInclusive(0, DefaultMaxIndex);
    assistDrawCount = 0;
    for (int32_t slot = 0; slot < CardManager::SingleHands; ++slot) {
        HandCards.push_back(TakeFrom(WaitCards, WaitCards.begin()));
        if (slot == 0) ShuffleCard(true);  // the leader is always in the first hand
    }
}

void PlayerDeck::ShuffleCard(bool IsInit) {
    if (!IsInit) {
        if (!WaitCards.empty()) return;
        WaitCards.swap(GraveyardCards);
    }
    if (GameManager::Instance()->IsTutorial && FindTutorialHand()) return;
    Shuffle(IsInit ? kOpeningModulus : kReshuffleModulus);
}

void PlayerDeck::ShuffleNowDeck() { Shuffle(static_cast<int32_t>(WaitCards.size())); }

// Every pass walks the whole pile with one partner position. A pile that is too short for the partner stays as it is.
void PlayerDeck::Shuffle(int32_t modulus) {
    if (WaitCards.empty()) return;
    for (const int32_t entry : randomShuffleList) {
        const auto partner = static_cast<size_t>(entry % modulus);
        if (partner >= WaitCards.size()) continue;
        for (CharaPtr& card : WaitCards) std::swap(card, WaitCards[partner]);
    }
}

// Takes a card out of a pile, with its own letter; nullptr from the end of the pile.
PlayerDeck::CharaPtr PlayerDeck::TakeFrom(CharaDatas& pile, CharaDatas::iterator place) {
    if (place == pile.end()) return nullptr;
    const CharaPtr card = *place;
    pile.erase(place);
    card->Reset();
    return card;
}

PlayerDeck::CharaPtr PlayerDeck::UseCard(int32_t index) {
    if (index < 0) return nullptr;
    if (!IsOwnSlot(index)) isAssistUsed_ = true;
    const CharaPtr card = GetCardByIndex(index);
    if (card) LastPosIndex = index;
    return card;
}

void PlayerDeck::NextCard() {
    if (!IsOwnSlot(LastPosIndex)) return;
    const CharaPtr placed = GetCardByIndex(LastPosIndex);
    if (!placed) return;
    if (!placed->IsTokenChara()) UsedCards.push_back(placed);
    if (UsedCards.size() >= CardManager::SingleHands) {
        std::ranges::move(UsedCards, std::back_inserter(GraveyardCards));
        UsedCards.clear();
    }
    if (GameManager::Instance()->TutorialScript()) {
        TutorialNextCard();
    } else {
        HandCards[LastPosIndex] = PopNextWaitCardWithoutDuplicate();
    }
}

PlayerDeck::CharaPtr PlayerDeck::PopNextWaitCardWithoutDuplicate() {
    const std::vector<int64_t> placed = PlacedCopies();
    const auto isFree = [&placed](const CharaPtr& card) {
        return std::ranges::find(placed, CopyId(*card)) == placed.end();
    };
    const auto next = std::ranges::find_if(WaitCards, isFree);
    // A card that lies on the row is better than an empty slot.
    return TakeFrom(WaitCards, next == WaitCards.end() ? WaitCards.begin() : next);
}

PlayerDeck::CharaPtr PlayerDeck::GetCardByIndex(int32_t index) const {
    if (!IsOwnSlot(index)) return AssistCard();
    return static_cast<size_t>(index) < HandCards.size() ? HandCards[index] : nullptr;
}

PlayerDeck::CharaPtr PlayerDeck::GetHandCards(int32_t idx) const {
    return idx < 0 || idx >= CardManager::HandCardNum ? nullptr : GetCardByIndex(idx);
}

PlayerDeck::CharaPtr PlayerDeck::GetCardFromId(int32_t id) const { return FindById(allCards, id); }

PlayerDeck::CharaPtr PlayerDeck::SelectCardFromDeck(int32_t id) const {
    ExpectIn(allCards, id);
    if (const CharaPtr card = GetCardFromId(id)) return card;
    const CharaDatas cards = AllCards();
    return cards.empty() ? nullptr : cards.front();
}

bool PlayerDeck::IsEnableAbilityInDeck(AbilityType type) const {
    return std::ranges::any_of(AllCards(), [type](const CharaPtr& card) {
        return card->HasReleasedAbility(type, GetAbilityFlags::Leader | GetAbilityFlags::LimitBonus);
    });
}

std::shared_ptr<Common::AbilityData> PlayerDeck::GetLeaderAbilitiy() const {
    return leader && leader->leaderAbility ? leader->leaderAbility : std::make_shared<Common::AbilityData>();
}

std::shared_ptr<Common::AbilityAffect> PlayerDeck::GetEnableLeaderAbilityAffect(AbilityType type,
                                                                                const Common::CharaData& target,
                                                                                const Common::CharaData* leader) {
    const auto affect = leader && leader->leaderAbility ? leader->leaderAbility->GetAffect(type) : nullptr;
    return affect && AbilityController::CheckAbilityTarget(*affect, target) ? affect : nullptr;
}

int32_t PlayerDeck::GetMetamorphoseTargetId(const Common::CharaData& charaData) {
    const auto affects = charaData.GetReleasedAbilityAffects(AbilityType::Metamorphose, GetAbilityFlags::None);
    return affects.empty() ? 0 : affects.front()->targetCard;
}

void PlayerDeck::TutorialNextCard() {
    auto* script = GameManager::Instance()->TutorialScript();
    if (script && script->HasAction(TutorialActionTiming::NextCardDraw)) {
        script->StartAction(TutorialActionTiming::NextCardDraw);
        return;
    }
    // The script's exchanges may have left a card of the hand in the pile as well.
    std::erase_if(WaitCards,
                  [this](const CharaPtr& card) { return FindById(HandCards, card->param->baseId()) != nullptr; });
    HandCards[LastPosIndex] = PopNextWaitCardWithoutDuplicate();
}

void PlayerDeck::SelectCardFromAll(int32_t id) {
    if (!IsOwnSlot(LastPosIndex)) return;
    for (CharaDatas* pile : {&WaitCards, &UsedCards, &GraveyardCards}) {
        const auto found = std::ranges::find_if(*pile, HasId(id));
        if (found == pile->end()) continue;
        HandCards[LastPosIndex] = TakeFrom(*pile, found);
        return;
    }
    ExpectIn(allCards, id);
    if (WaitCards.empty()) return;
    HandCards[LastPosIndex] = WaitCards.front();
    WaitCards.front()->Reset();
}

void PlayerDeck::ExchangeCard(int32_t handIndex, int32_t exchangeCardId) {
    LastPosIndex = -1;
    for (const CharaPtr& card : GraveyardCards) {
        if (std::ranges::find(WaitCards, card) == WaitCards.end()) WaitCards.push_back(card);
    }
    SwapIntoHand(handIndex, exchangeCardId);
}

void PlayerDeck::SwapIntoHand(int32_t slot, int32_t id) {
    if (WaitCards.empty()) return;
    const auto inPile = std::ranges::find_if(WaitCards, HasId(id));
    const auto inHand = std::ranges::find_if(HandCards, HasId(id));
    if (inPile == WaitCards.begin() || (inPile != WaitCards.end() && inHand == HandCards.end())) {
        std::swap(HandCards[slot], *inPile);
    } else if (inHand != HandCards.end()) {
        std::swap(HandCards[slot], *inHand);
    } else {
        return ExpectIn(allCards, id);
    }
    HandCards[slot]->Reset();
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::PlayerDeck)
