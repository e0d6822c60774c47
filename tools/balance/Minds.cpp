#include "tools/balance/Minds.h"

#include <algorithm>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "tests/battle/flow/BattleTable.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {
namespace {

using Plan = std::vector<Laying>;

std::shared_ptr<Common::CharaData> CardOf(const Laying& laying) {
    return Party().ActivePlayer()->Deck().GetHandCards(laying.hand);
}

Plan AllLayings() {
    Plan all;
    for (Laying one; one.hand < CardManager::SingleHands; ++one.hand) {
        const auto card = CardOf(one);
        if (!card) continue;
        for (const Kana& letter : card->GetChangeKanaList()) {
            for (const int32_t slot : BattleTable::FreeSlots()) all.push_back({one.hand, letter, slot});
        }
    }
    return all;
}

// What the row would be worth: its cards strike harder with longer words, and all of them with more words.
double ValueOf(const Plan& plan, int32_t longest, bool isCommonOnly) {
    constexpr std::array kWeights{0.0, 0.0, 1.0, 1.5, 2.0, 2.6, 3.3, 4.0};  // by the letters of a word
    const WordManager& row = *Game().wordManager;
    std::u16string text = row.Text().substr(0, static_cast<size_t>(row.wordLength));
    std::array<int32_t, WordManager::WordMax> attacks{}, lengths{};
    for (const Word* slot : Game().Words()) {
        if (AttackParam::IsNotNullAttackChara(slot->Attacker()))
            attacks[static_cast<size_t>(slot->index)] = slot->Attacker()->charaData->TotalAtk();
    }
    for (const Laying& laying : plan) {
        text[static_cast<size_t>(laying.slot)] = laying.letter.Char();
        attacks[static_cast<size_t>(laying.slot)] = CardOf(laying)->TotalAtk();
    }
    int32_t words = 0;
    for (const WordCheckResult& word : row.CheckTrial(text)) {
        constexpr int32_t kCommon = 10;
        if (word.length > longest || (isCommonOnly && word.dispWord().frequency < kCommon)) continue;
        ++words;
        for (int32_t slot = word.start; slot < word.start + word.length; ++slot) {
            int32_t& length = lengths[static_cast<size_t>(slot)];
            length = std::max(length, word.length);
        }
    }
    double value = 0;
    for (size_t slot = 0; slot < attacks.size(); ++slot)
        value += attacks[slot] * kWeights[static_cast<size_t>(lengths[slot])];
    return value * (1 + 0.1 * (words - 1));
}

Laying Careless(std::mt19937&) {
    const Laying next{0, {}, BattleTable::FreeSlots().front()};
    return {next.hand, CardOf(next)->Kana, next.slot};
}

Laying Ordinary(std::mt19937& dice) {
    constexpr size_t kTries = 12;
    constexpr int32_t kLongest = 4;
    Plan tried = AllLayings();
    std::ranges::shuffle(tried, dice);
    tried.resize(std::min(tried.size(), kTries));
    return *std::ranges::max_element(tried, {}, [](const Laying& one) { return ValueOf({one}, kLongest, true); });
}

// Tries all ways to fill the row with the cards of the hand.
class Search {
public:
    Laying Run(std::mt19937& dice) {
        all_ = AllLayings();
        std::ranges::shuffle(all_, dice);
        Extend();
        return best_.front();
    }

private:
    void Extend() {
        const std::vector<int32_t> slots = BattleTable::FreeSlots();
        if (plan_.size() == std::min<size_t>(slots.size(), CardManager::SingleHands)) {
            const double value = ValueOf(plan_, WordManager::WordMax, false);
            if (value > bestValue_) std::tie(bestValue_, best_) = std::tie(value, plan_);
            return;
        }
        for (const Laying& next : all_) {
            const bool isFree =
                next.slot == slots[plan_.size()] && std::ranges::find(plan_, next.hand, &Laying::hand) == plan_.end();
            if (!isFree) continue;
            plan_.push_back(next);
            Extend();
            plan_.pop_back();
        }
    }

    Plan all_, plan_, best_;
    double bestValue_ = -1;
};

Laying Strong(std::mt19937& dice) { return Search().Run(dice); }

}  // namespace

const std::array<Mind, 3> kMinds{Mind{"careless", &Careless}, Mind{"ordinary", &Ordinary}, Mind{"strong", &Strong}};

}  // namespace Ivra::Scenes::Battle
