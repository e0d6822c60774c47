#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/BadStatusData.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Common {
class CardData;
class DeckData;
}  // namespace Ivra::Scenes::Common
namespace Ivra::Util {
struct CharaResumeData;
struct ResumeData;
}  // namespace Ivra::Util

namespace Ivra::Scenes::Battle {

class Player;

// One player's deck during a battle. Its twelve cards go round: from the draw pile into the hand, onto the letter row,
// to the used cards, the graveyard, and shuffled back into the pile. A placed card stays in its slot of the hand until
// NextCard replaces it.
//
// In a shared battle every device keeps everyone's deck, and all must deal the same cards: so all chance comes from the
// battle's dice, as many draws in the same order whether they are needed or not. Two kinds of cards join the twelve:
// assist cards, copies of the other players' leaders that stand in the hand's fifth slot, and tokens, which skills put
// into the pile and which are gone once they were placed.
class PlayerDeck : public Engine::Component {
public:
    using CharaPtr = std::shared_ptr<Common::CharaData>;
    using CharaDatas = Common::CharaDatas;
    using UsedWords = std::map<int32_t, int32_t>;  // how often each word was used, by its id

    static constexpr int32_t DefaultShuffleCount = 140;
    static constexpr int32_t DefaultMaxIndex = 14;

    // The piles. The pile's first card is drawn next; an empty slot of the hand holds nullptr.
    CharaDatas HandCards;
    CharaDatas WaitCards;
    CharaDatas UsedCards;
    CharaDatas GraveyardCards;
    CharaDatas AssistCards;
    CharaDatas TokenCards;      // those in the pile or the hand
    int32_t LastPosIndex = -1;  // the slot from which a card was last taken
    CharaPtr leader;
    bool enableLdAbility = false;  // the leader's ability does something

    // The deck's own cards in its order.
    CharaDatas AllCards() const;

    // Takes the cards of a room member, or of a deck.
    void SetupCard(int32_t playerIndex, int32_t index);
    void SetupCard(const std::shared_ptr<Common::DeckData>& deck, Player& p, bool isContinue);
    void AddCards(const CharaDatas& charaDatas, bool isContinue);
    void DistributeCards(const CharaDatas& charaDatas, bool isContinue);
    void ClearCards();
    // The deck's share of the party's hit points.
    int32_t MaxHp() const { return maxHp_; }
    bool UpdateMaxHp(const CharaDatas& charaDatas);  // true when it changed

    // Deals the first hand.
    void InitializeDeck();
    void ShuffleCard(bool IsInit);
    void ShuffleNowDeck();
    // Takes a card from the hand to place it; NextCard then fills the slot.
    CharaPtr UseCard(int32_t index);
    void NextCard();
    CharaPtr PopNextWaitCardWithoutDuplicate();
    // Puts a card into the hand as another device has it.
    void SetHandCard(int32_t idx, const CharaPtr& chara, const Util::CharaResumeData& resumeData, bool isHandUpdate);

    CharaPtr GetCardByIndex(int32_t index) const;  // the assist card for what is none of the own slots
    CharaPtr GetHandCards(int32_t idx) const;      // nullptr for what is no slot
    CharaPtr GetCardFromId(int32_t id) const;
    CharaPtr SelectCardFromDeck(int32_t id) const;  // the first card when there is no such card
    bool IsEnableAbilityInDeck(Common::AbilityType type) const;
    std::shared_ptr<Common::AbilityData> GetLeaderAbilitiy() const;
    // What the leader's ability does for a card, if it is meant for it.
    static std::shared_ptr<Common::AbilityAffect> GetEnableLeaderAbilityAffect(Common::AbilityType type,
                                                                               const Common::CharaData& target,
                                                                               const Common::CharaData* leader);
    // The card that this one can turn into during the battle; 0 for none.
    static int32_t GetMetamorphoseTargetId(const Common::CharaData& charaData);

    // Scripted battles choose their cards.
    void TutorialNextCard();
    void SelectCardFromAll(int32_t id);
    void ExchangeCard(int32_t handIndex, int32_t exchangeCardId);

    // Assist cards.
    void SetupAssistCards();
    static CharaPtr SetupAssistCard(const std::shared_ptr<Common::CardData>& card, const CharaDatas& deckCards,
                                    int32_t index);
    static void SetupAssistCard(const CharaPtr& chara, const CharaDatas& deckCards);
    CharaPtr AssistCard() const;  // nullptr in solo battles
    Engine::Routine EntryAssistCard(UsedWords usedWordIdList);
    bool IsAssistUsed() const { return isAssistUsed_; }
    void ResetAssistUsedFlg() { isAssistUsed_ = false; }

    // The deck whose leader and cards help a guest; nullptr when its player is gone.
    const PlayerDeck* HomeDeckOf(const Common::CharaData& guest) const;

    // Tokens. `ownerIndex` is the player whose leader helps the token; -1 for the deck's own.
    void SetupTokenCard(const CharaPtr& tokenChara, int32_t ownerIndex);
    Engine::Routine LoadTokenCardIcon(CharaPtr tokenChara);
    // The files of the pictures that stand for a card and its skills.
    static std::vector<std::string> IconNames(const Common::CharaData& chara);

    // What abilities add to the cards' values: those of the leader and of all cards at once, and those that the leader
    // gives in this wave (counted from 0).
    static void SetParamUpAffects(const CharaPtr& leader, const CharaDatas& deckCards);
    static void SetTargetParamUpAffects(const CharaPtr& leader, const CharaDatas& deckCards,
                                        const CharaPtr& targetChara);
    static void SetAssistParamUpAffects(const CharaPtr& assist, const CharaDatas& deckCards);
    static void SetWaveUpAffects(const CharaPtr& leader, const CharaDatas& deckCards, int32_t waveIndex);
    static void SetTargetWaveUpAffects(const CharaPtr& leader, const CharaDatas& deckCards, int32_t waveIndex,
                                       const CharaPtr& targetChara);
    static void SetAssistWaveUpAffects(const CharaPtr& assist, const CharaDatas& deckCards, int32_t waveIndex);
    void ResetAbilityDisable();
    // Judges what the quest asks of the deck's cards.
    void DeckMissionClearCheck();

    // A card was drawn: its abilities take effect, and the hand shows it. Without a display, only the abilities do.
    Engine::Routine EntryCard(UsedWords usedWordIdList);
    Engine::Routine CheckDrawAbility();
    Engine::Routine HealDebilitation();
    // Shows the first hand, or the slot of the last card alone.
    Engine::Routine SetupCanvas();

    // An interrupted battle goes on with the cards that it had. A record tells a card's state, and where it lies on the
    // letter row and in the hand of this device's player.
    static void SetCharaResumeData(Util::CharaResumeData& record, const Common::CharaData& chara);
    static void ResumeCardData(Common::CharaData& card, const Util::CharaResumeData& crd);
    // The card, or token, that the snapshot's record at this place is about: the deck's own cards come first, in its
    // order. An id wouldn't do, since one card can turn into another of the deck. Nothing when the deck has changed.
    CharaPtr CardOfRecord(size_t record) const;
    // The card that another device has in a slot of the hand: by its id, or by that of the card that it can turn into.
    // Cards of the slots before have found their places and are no answer.
    CharaPtr FindHandCard(int32_t slot, int32_t id) const;
    void RestartNextCard();
    void DescribePiles(Util::ResumeData& snapshot) const;
    void RestartPiles();
    Engine::Routine RestartSetupCanvas();

private:
    CharaDatas OpeningOrder() const;
    void Shuffle(int32_t modulus);
    static CharaPtr TakeFrom(CharaDatas& pile, CharaDatas::iterator place);
    void PutIntoHand(int32_t slot, const CharaPtr& chara);
    // Brings a card of the pile, or else of the hand, into a slot of the hand; the slot's card takes its place.
    void SwapIntoHand(int32_t slot, int32_t id);
    struct Drawn;
    Common::AbilityDatas DrawAbilities(const Common::CharaData& chara) const;
    Drawn ApplyDrawAbilities(Common::CharaData& chara);

    Engine::Ref<Player> owner_;
    CharaDatas allCards;
    std::vector<int32_t> assistCardsDrawArray_;
    int32_t assistDrawCount = 0;
    bool isAssistUsed_ = false;
    int32_t maxHp_ = 0;
    std::array<int32_t, DefaultShuffleCount> randomShuffleList{};
};

}  // namespace Ivra::Scenes::Battle
