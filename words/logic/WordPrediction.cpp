/*
 * Waits for a while, then tries the hand's letters in the row's empty slots and keeps the
 * placement that forms the best word. StartPrediction runs the wait as a routine, which ends in
 * CheckWordProc and FindBestPlacement. There ListCandidates thins out the letters,
 * ForEachSelection feeds each ordered choice to one Search, which gathers the words formed, and
 * Choose picks among them. The battle is told through its callbacks after finalResult_ has been
 * set.
 */
#include "words/logic/WordPrediction.h"

#include <algorithm>
#include <array>
#include <functional>
#include <tuple>
#include <unordered_set>

#include "engine/frame/Time.h"
#include "words/logic/WordManager.h"

namespace Ivra {

namespace {

constexpr int32_t kLongestSuggestion = 4;

using PredictWord = WordPrediction::PredictWord;

// Calls `use` with every ordered choice of `count` letters that come from different cards, in the order of the letters.
void ForEachSelection(const std::vector<PredictWord>& letters, size_t count, std::vector<PredictWord>& chosen,
                      const std::function<void(const std::vector<PredictWord>&)>& use) {
    // Letters of the same card compare equal, so they never meet in one choice. With two letters
    // on card A and one on card B, a count of 2 gives four choices: A1 B, A2 B, B A1 and B A2. The
    // vector is shared by all levels of the recursion and changes after `use` returns, so `use`
    // must copy what it wants to keep.
    if (chosen.size() == count) {
        use(chosen);
        return;
    }
    for (const PredictWord& letter : letters) {
        if (std::ranges::find(chosen, letter) != chosen.end()) continue;
        chosen.push_back(letter);
        ForEachSelection(letters, count, chosen, use);
        chosen.pop_back();
    }
}

// Collects the words of all placements that are worth suggesting.
class Search {
public:
    explicit Search(const WordManager& row) : row_(row) {
        for (int32_t i = 0; i < row.wordLength; ++i) {
            const LetterSlot* slot = row.words()[i];
            const bool isFilled = slot && !slot->kana().Empty();
            // The letter lying in slot 2 gets handIndex -3, which is below zero and so never taken
            // for a card.
            trial_.push_back(
                {i, -1 - i, isFilled ? slot->letter() : KanaConfig::Empty, 0, slot ? slot->EvaluationGimmick() : 0});
            if (!isFilled) openSlots_.push_back(i);
        }
    }

    size_t OpenSlotCount() const { return openSlots_.size(); }

    // Puts the letters into the empty slots from the left. Slots that are left over stay empty.
    void Try(const std::vector<PredictWord>& letters) {
        // Only card, letter and element are replaced; the slot's index and weight stay as the
        // constructor set them. The same row is reused without a reset, which works because all
        // choices of one search have the same size and so overwrite the same slots. There must be
        // no more letters than open slots.
        for (size_t i = 0; i < letters.size(); ++i) {
            PredictWord& place = trial_[openSlots_[i]];
            place.handIndex = letters[i].handIndex;
            place.kana = letters[i].kana;
            place.elem = letters[i].elem;
        }
        std::array<char16_t, WordManager::WordMax> text;
        std::ranges::transform(trial_, text.begin(), &PredictWord::kana);
        std::vector<WordCheckResult> results = row_.CheckTrial({text.data(), trial_.size()});
        std::ranges::stable_sort(results, std::greater(), &WordCheckResult::length);
        for (const WordCheckResult& result : results) {
            // Longer words are skipped as suggestions but still count in the row's number of
            // words. This test also keeps the length within hasLength_ below. A word's id is
            // recorded once, with the first placement that formed it.
            if (result.length > kLongestSuggestion || wordIds_.contains(result.dispWord().id)) continue;
            // One short word of a length is enough; only among words of four letters is there a choice.
            if (result.length < kLongestSuggestion && hasLength_[result.length]) break;
            Record(result, static_cast<int32_t>(results.size()));
        }
    }

    std::vector<WordPrediction::PredictWordTable> tables;

private:
    void Record(const WordCheckResult& result, int32_t wordCount) {
        const auto first = trial_.begin() + result.start;
        const auto last = first + result.length;
        // A word can pass CheckTrial with nothing but letters that already lie in the row. It
        // would give no card to play, so neither its id nor its length is marked as found.
        if (std::none_of(first, last, std::mem_fn(&PredictWord::IsFromHand))) return;
        // The letters are copied, since the next placement overwrites the trial row.
        WordPrediction::PredictWordTable table{result.dispWord().id, wordCount, 0, {first, last}};
        for (const PredictWord& letter : table.predictWords) table.evaluation += letter.evaluation;
        wordIds_.insert(table.wordId);
        hasLength_[result.length] = true;
        tables.push_back(std::move(table));
    }

    const WordManager& row_;
    std::vector<PredictWord> trial_;
    std::vector<int32_t> openSlots_;
    std::unordered_set<int32_t> wordIds_;
    std::array<bool, kLongestSuggestion + 1> hasLength_{};
};

}  // namespace

void WordPrediction::StartPrediction() {
    if (!battle) return;
    const bool isWanted = battle->IsTutorial() ? battle->EnableWordHint() : battle->IsHint() || battle->IsAutoPlay();
    if (!isWanted) return;
    // Ends an earlier wait first, so that only one routine runs. It has to come before stopProc is
    // cleared, because it sets that flag.
    StopPrediction();
    const bool isAutomatic = battle->IsAutoPlay() && (!battle->IsTutorial() || battle->IsSoloDeck());
    // Automatic play starts at 19.8 of 20 seconds and so waits about 0.2 seconds; a hint waits the
    // full time.
    predictWait = isAutomatic ? AutoPredictWaitTime : 0;
    stopProc = false;
    routine_ = StartRoutine(PredictWordProc());
}

void WordPrediction::StopPrediction() {
    // The flag stays false after a finished search, so a later call still takes the shown hint
    // away; a second call in a row does nothing.
    if (stopProc) return;
    if (battle) battle->OnPredictClearCard();
    stopProc = true;
    routine_.Stop();
}

Engine::Routine WordPrediction::PredictWordProc() {
    finalResult_.clear();
    while (predictWait < PredictWaitTime) {
        co_await Engine::NextFrame{};
        predictWait += Engine::Time::Delta();
    }
    // The pause is looked at only once, when the wait is over. If the timer is paused then, no
    // search follows until the next StartPrediction.
    if (!stopProc && battle && !battle->IsTimerPaused()) CheckWordProc();
}

void WordPrediction::CheckWordProc() {
    const WordManager* row = battle->GetWordManager();
    if (!row || !battle->IsRowShown()) return;
    finalResult_ = FindBestPlacement(*row, battle->HandLetters());
    if (!finalResult_.empty()) battle->OnPredictSetCard();
    // Called even when no word was found, unlike the hint.
    battle->OnAutoSetCard();
}

std::vector<PredictWord> WordPrediction::FindBestPlacement(const WordManager& row,
                                                           const std::vector<std::vector<Kana>>& hand) {
    const std::vector<PredictWord> candidates = ListCandidates(hand);
    const size_t cards = std::ranges::count_if(hand, [](const auto& letters) { return !letters.empty(); });
    Search search(row);
    // Five cards and three empty slots give choices of three letters. Counting only cards that
    // have letters matters: a choice larger than that could never be completed, and the search
    // would find nothing.
    const size_t count = std::min({static_cast<size_t>(HandNum), cards, search.OpenSlotCount()});
    std::vector<PredictWord> chosen;
    if (count > 0) ForEachSelection(candidates, count, chosen, [&search](const auto& letters) { search.Try(letters); });
    if (search.tables.empty()) return {};

    std::vector<PredictWord> best = Choose(search.tables).predictWords;
    // The best word may run through letters that lie in the row already; only those to be played
    // remain, and cards tried outside the word are not part of it.
    std::erase_if(best, [](const PredictWord& letter) { return !letter.IsFromHand(); });
    return best;
}

// A card offers its first letter, and others that add something: small ones, those that link well, and those whose
// vowel nobody has offered yet.
std::vector<PredictWord> WordPrediction::ListCandidates(const std::vector<std::vector<Kana>>& hand) {
    std::vector<PredictWord> candidates;
    for (size_t card = 0; card < hand.size(); ++card) {
        for (size_t i = 0; i < hand[card].size(); ++i) {
            const Kana& letter = hand[card][i];
            const auto isOffered = [&](bool (Kana::*isLike)(char16_t) const) {
                return std::ranges::any_of(candidates,
                                           [&](const PredictWord& other) { return (letter.*isLike)(other.kana); });
            };
            const bool isSpecial = letter.IsSmallLetter() || letter.IsConnectLetter();
            // The first letter is taken even if another card offers the same, so each card with
            // letters has at least one candidate. Later letters are compared with the offers of
            // all cards so far, which makes the hand's order count. Small and linking letters skip
            // the vowel test but not the IsSameIdx one. Fewer candidates matter because choices
            // multiply: five letters on five cards already give 120 ordered choices of four.
            if (i > 0 && ((!isSpecial && isOffered(&Kana::IsSameVowelType)) || isOffered(&Kana::IsSameIdx))) continue;
            candidates.push_back({0, static_cast<int32_t>(card), letter.Char(), 0, 0});
        }
    }
    return candidates;
}

// Long words first, then those on light slots, then those whose row has many words. Among words of four letters, one
// that links on with a placed い, う or ん comes before all others.
const WordPrediction::PredictWordTable& WordPrediction::Choose(std::vector<PredictWordTable>& tables) {
    std::ranges::stable_sort(tables, {}, [](const PredictWordTable& table) {
        // Smaller tuples come first, hence the minus signs: four letters with weight 2 give (-4,
        // 2, ...) and precede three letters with weight 0, (-3, 0, ...). Ties keep the order in
        // which the words were found.
        return std::tuple(-static_cast<int32_t>(table.predictWords.size()), table.evaluation, -table.maxWordCount);
    });
    const auto linksOn = [](const PredictWord& letter) {
        return letter.IsFromHand() && Kana(letter.kana, 0).IsConnectLetter();
    };
    const auto linking = std::ranges::find_if(tables, [&](const PredictWordTable& table) {
        // The size test comes first and makes index 3 valid. As the tables are sorted by now, the
        // first match is also the best of the linking words. Without one the front is returned, so
        // the caller must not pass an empty list.
        return table.predictWords.size() == kLongestSuggestion &&
               (linksOn(table.predictWords[1]) || linksOn(table.predictWords[3]));
    });
    return linking != tables.end() ? *linking : tables.front();
}

}  // namespace Ivra
