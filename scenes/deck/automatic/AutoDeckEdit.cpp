/*
 * Proposes a deck from the player's own cards for the selected quest and saves it once he agrees.
 * Execute takes the server's suggestion, has Propose turn it into cards and opens a dialog with
 * them; its callback leads through AskToReplace to UpdateDeckRequest. Propose goes over the slots
 * twice: first for the suggested cards that he owns, then for substitutes, picked by GetLeaderCard
 * for slot 0 and by GetMemberCard for the rest. Both rank the free cards with SortBest against the
 * suggested card of that slot.
 */
#include "scenes/deck/automatic/AutoDeckEdit.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <tuple>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/card/DeckCalls.h"
#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/deck/Forms.h"
#include "scenes/deck/automatic/Evaluation.h"
#include "scenes/map/entry/cleared/Argument.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Common::DeckEdit {

namespace ClearDeck = Map::Quest::Entry::ClearDeck;
using Server::Define::Game;
using Util::Context;
using CardPtr = std::shared_ptr<CardData>;

namespace {

// Compares ids and not pointers, because InForm puts new objects into the deck. Empty slots are
// passed over.
bool IsIn(const AutoDeckEdit::Cards& deck, const CardData& card) {
    return std::ranges::any_of(deck, [&card](const CardPtr& other) {
        return other && other->individual->card_id == card.individual->card_id;
    });
}

// The best first; of equals, the older card.
template <class Key>
void SortBest(std::vector<const CardTraits*>& cards, const CardTraits& sample, const Key& key) {
    std::vector<std::pair<decltype(key(Evaluation(sample, sample), sample)), const CardTraits*>> keyed;
    for (const CardTraits* card : cards) keyed.emplace_back(key(Evaluation(*card, sample), *card), card);
    // The operands are swapped to sort downwards, and a stable sort keeps equals in their incoming
    // order: keys 3, 5, 5 give the first 5, the second 5, then 3.
    std::ranges::stable_sort(keyed, [](const auto& a, const auto& b) { return b.first < a.first; });
    std::ranges::transform(keyed, cards.begin(), [](const auto& entry) { return entry.second; });
}

// Whether somebody free, whom the quest's enemies don't have the better of, has more than twice its attack and HP: more
// than even the best element makes up for. Such a card helps nobody yet, whatever it is able to do.
bool IsOutgrown(const CardData& card, const std::vector<const CardTraits*>& free, const CardTraits& sample) {
    const auto strengthOf = [](const CardData& other) {
        const Http::Card::CardInfo& own = *other.individual;
        return std::pair(own.atk + own.koedama_atk, own.hp + own.koedama_hp);
    };
    const auto [atk, hp] = strengthOf(card);
    return std::ranges::any_of(free, [&, atk = atk, hp = hp](const CardTraits* other) {
        const auto [otherAtk, otherHp] = strengthOf(*other->card);
        // Both values must exceed the double: against 1000 attack and 500 HP, 2001 and 1001
        // suffice, but 2000 and 5000 do not.
        return otherAtk > 2 * atk && otherHp > 2 * hp && Evaluation(*other, sample).CompareElement() >= 0;
    });
}

// Puts the cards into the player's deck; he is asked first if others would have to go.
void AskToReplace(bool isEmpty, const std::function<void()>& replace) {
    using Dialog::Button;
    if (isEmpty) return replace();
    const auto textOf = [](const char* key) { return ZLKIT::Text::Manager::GetText(key); };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(
            textOf("deck_edit_title"), textOf("deck_edit_alert_replace"),
            [replace](int32_t index) {
                // Index 1 is the second button, the one to replace; cancelling leaves the deck
                // alone.
                if (index == 1) replace();
            },
            Dialog::Size::Medium,
            Dialog::Buttons{{.text = textOf("common_cancel")},
                            {.color = Button::Color::Red, .text = textOf("deck_edit_replace")}}),
        {}, true);
}

}  // namespace

const CardTraits* AutoDeckEdit::GetLeaderCard(const std::vector<const CardTraits*>& free, const CardTraits& sample) {
    std::vector<const CardTraits*> sorted = free;
    SortBest(sorted, sample, [](const Evaluation& card, const CardTraits&) {
        // A tuple compares from left to right, so the leader ability counts only between cards
        // equal in element, and the number of shared gimmicks comes last.
        return std::tuple(card.CompareElement(), card.GetLeaderAbilityParamDiff(), card.GetLeaderAbilityRegistDiff(),
                          card.GetSameGimmickCount());
    });
    return sorted.empty() ? nullptr : sorted.front();
}

char16_t AutoDeckEdit::GetConnectWord(const CardTraits& sample) {
    const char16_t own = sample.card->master()->base_word;
    // The order decides: the card's own word is tried first, then OptionKanas, then addedKanas,
    // and the first connecting letter wins.
    std::vector<Kana> letters = {Kana(own, 0)};
    letters.insert(letters.end(), sample.chara.OptionKanas.begin(), sample.chara.OptionKanas.end());
    letters.insert(letters.end(), sample.addedKanas.begin(), sample.addedKanas.end());
    const auto found = std::ranges::find_if(letters, &Kana::IsConnectLetter);
    return found == letters.end() ? KanaConfig::Empty : found->Char();
}

// Whoever does what the suggested card does; otherwise whoever fits best.
const CardTraits* AutoDeckEdit::GetMemberCard(const std::vector<const CardTraits*>& free, const CardTraits& sample) {
    std::vector<const CardTraits*> sorted = free;
    SortBest(sorted, sample, [](const Evaluation& card, const CardTraits& traits) {
        return std::tuple(card.CompareElement(), card.GetSameGimmickCount(), traits.card->individual->lv,
                          traits.card->master()->rarity);
    });
    const auto first = [&sorted](const auto& test) -> const CardTraits* {
        const auto found = std::ranges::find_if(sorted, test);
        return found == sorted.end() ? nullptr : *found;
    };
    const CardTraits* chosen = nullptr;
    // The first test that finds a card wins. If a healer is wanted but none is free, the
    // connecting letter is tried next, and after it the axis.
    if (sample.isHealer) chosen = first([](const CardTraits* card) { return card->isHealer; });
    const char16_t connect = GetConnectWord(sample);
    if (!chosen && connect != KanaConfig::Empty)
        chosen = first([&](const CardTraits* card) { return Evaluation(*card, sample).IsConnectWord(connect); });
    if (!chosen) chosen = first([&](const CardTraits* card) { return Evaluation(*card, sample).IsAxis(); });
    // The condition groups as (chosen or empty): null comes back only if there was no free card at
    // all.
    return chosen || sorted.empty() ? chosen : sorted.front();
}

AutoDeckEdit::Cards AutoDeckEdit::Propose(int32_t questId, const std::vector<int32_t>& card_base_ids) {
    Util::IDataRepository& store = Context::data();
    std::vector<int32_t> samples = card_base_ids;
    // Ids passed in take precedence; the stored recommendation is used only without them, its
    // default type before the trial leader's.
    if (const auto row = store.GetRecommendDeckData(questId); row && samples.empty()) {
        samples = row->GetCardIds(Game::RECOMMEND_DECK_TYPE_DEFAULT);
        if (samples.empty()) samples = row->GetCardIds(Game::RECOMMEND_DECK_TYPE_TRIAL_LEADER);
    }
    Cards deck(DeckData::MAX_CARD_NUM);
    if (samples.empty()) return {};
    // Missing slots repeat the last id, surplus ids are cut off: from A, B, C every slot after the
    // third wants C as well.
    samples.resize(DeckData::MAX_CARD_NUM, samples.back());
    std::vector<std::optional<CardTraits>> wanted(samples.size());  // what each can become counts
    for (size_t slot = 0; slot < deck.size(); ++slot) {
        if (auto best = CardData::GetMaxCard(samples[slot])) wanted[slot].emplace(std::move(best));
    }
    // The lists below hold pointers to these elements; a deque does not move them while it grows
    // at its end.
    std::deque<CardTraits> candidates;
    for (const auto& card : store.GetUserCardData()) candidates.emplace_back(card);
    // Gathered anew whenever it is needed, since a placed card leaves the choice.
    const auto findFree = [&] {
        std::vector<const CardTraits*> free;
        for (const CardTraits& candidate : candidates) {
            if (!IsIn(deck, *candidate.card)) free.push_back(&candidate);
        }
        return free;
    };

    // First the suggested ones that he has, lest they fill in for others.
    for (size_t slot = 0; slot < deck.size(); ++slot) {
        const auto own = wanted[slot] ? store.GetCardDataByEvolveId(wanted[slot]->card->Family()) : nullptr;
        // A repeated id finds the same owned card again; IsIn keeps it from being placed twice and
        // leaves the slot to the second pass.
        if (own && !IsIn(deck, *own) && !IsOutgrown(*own, findFree(), *wanted[slot]))
            deck[slot] = InForm(*own, samples[slot]);
    }
    for (size_t slot = 0; slot < deck.size(); ++slot) {
        if (deck[slot] || !wanted[slot]) continue;
        std::vector<const CardTraits*> free = findFree();
        // Cards of two forms are chosen only when no other is left.
        const auto changing =
            std::ranges::stable_partition(free, [](const CardTraits* card) { return !card->card->HasModeShift(); });
        // If only cards of two forms are free, the second group begins at the front and nothing is
        // erased.
        if (changing.begin() != free.begin()) free.erase(changing.begin(), free.end());
        if (free.empty()) continue;
        const CardTraits& sample = *wanted[slot];
        // The comparison needs its own copy of the list, as erase_if rearranges free while it
        // runs.
        std::erase_if(free,
                      [&sample, all = free](const CardTraits* card) { return IsOutgrown(*card->card, all, sample); });
        // Something is left to choose from: the free card with the highest attack cannot be
        // outgrown, so chosen is not null here.
        const CardTraits* chosen = slot == 0 ? GetLeaderCard(free, sample) : GetMemberCard(free, sample);
        deck[slot] = InForm(*chosen->card, chosen->card->baseId());
    }
    return deck;
}

void AutoDeckEdit::Execute(int32_t resCode, const Answer& recommendDeckRes, std::function<void()> saved) {
    using ClearDeck::DeckEditType;
    using Tutorial::TutorialManager;
    const Util::IDataRepository& store = Context::data();
    const auto battle = store.selectedBattleData;
    // 0 stands for no selected quest.
    const int32_t questId = battle && battle->questData ? battle->questData->master->quest_id : 0;
    // A failed answer or one with too few ids is ignored, and Propose falls back on the stored
    // recommendation.
    const bool isNamed =
        resCode == 0 && recommendDeckRes && recommendDeckRes->card_base_ids.size() >= DeckData::MAX_CARD_NUM;
    const Cards cards = Propose(questId, isNamed ? recommendDeckRes->card_base_ids : std::vector<int32_t>());
    // Comes before the early return, so the indicator also ends when there is nothing to propose.
    IVKT::Scene::UI::Indicator::Stop();
    if (cards.empty()) return;
    if (TutorialManager::IsTutorialMainComplete()) {
        TutorialManager::CheckStartIngameTutorial(IngameTutorialDef::INGAME_TUTORIAL_DARK_1_1_START,
                                                  TutorialManager::Step3);
    }
    // Errors change only the type given to the dialog; the proposed cards are shown all the same.
    const DeckEditType type = resCode == ResCode::RECOMMEND_DECK_AGGREGATING ? DeckEditType::RecommendDeckAggregateErr
                              : resCode == ResCode::RECOMMEND_DECK_ERROR     ? DeckEditType::RecommendDeckServerErr
                                                                             : DeckEditType::RecommendDeck;
    const auto replaced = store.selectedUserDeck();
    const bool isEmpty = !replaced || replaced->Length() == 0;
    // Runs after this method has returned, so it keeps its own copies. Deck number and emptiness
    // are those of the moment the proposal opened, whatever is selected later.
    const auto taken = [isEmpty, deckNo = store.selectedDeckNo(), cards, saved = std::move(saved)](int32_t) {
        AskToReplace(isEmpty, [deckNo, cards, saved] { UpdateDeckRequest(deckNo, cards, saved); });
    };
    ZLKIT::Scene::Manager::AddScene(
        "Map.Quest.Entry.ClearDeck",
        std::make_shared<ClearDeck::Argument>(type, ClearDeck::DefaultTabType::Left,
                                              std::make_shared<DeckData>(1, cards, 0), nullptr, taken),
        {}, true);
}

void AutoDeckEdit::UpdateDeckRequest(int32_t deckNo, const Cards& cards, std::function<void()> saved) {
    constexpr int32_t kAutomatic = 1;
    std::vector<int64_t> ids;
    std::vector<int32_t> forms;
    for (const CardPtr& card : cards) {
        // The two lists run in parallel, and an empty slot keeps its place with a 0 in both.
        ids.push_back(card ? card->individual->card_id : 0);
        forms.push_back(card ? card->baseId() : 0);
    }
    const auto answered = [saved = std::move(saved)](const auto& answer) {
        // The function may be empty, and without an answer it is not called.
        if (answer && saved) saved();
    };
    Connect::UpdateDeck(deckNo, std::move(ids), 0, std::move(forms), kAutomatic, answered, false);
}

}  // namespace Ivra::Scenes::Common::DeckEdit
