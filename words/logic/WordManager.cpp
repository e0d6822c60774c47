/*
 * Keeps the battle row's text in step with its slots and turns dictionary matches into the words
 * that count. ClearText and SetChar change slots and then rebuild the text through UpdateText.
 * CheckText, unless results were fixed beforehand, and the prediction's search both go through
 * CheckTrial, which takes the letters from its argument but the slot states from the row itself.
 * The static helpers then read facts about single slots out of such a result list.
 */
#include "words/logic/WordManager.h"

#include <algorithm>

#include "words/facts/SkillTriggerData.h"
#include "words/logic/WordLogic.h"
#include "words/logic/WordPrediction.h"

namespace Ivra {

Engine::Routine WordManager::Setup() {
    isReady = false;
    wordPredict_ = GetComponent<WordPrediction>();
    const Engine::Ref<WordLogic> logic(WordLogic::Instance());
    co_await logic->CheckWordMaster();
    // The component can go away while the routine is suspended, so the reference is tested again
    // after the wait. Leaving here keeps isReady false.
    if (!logic || logic->IsCheckWordMasterErrorDialog()) co_return;
    while (logic && !logic->IsReady()) co_await Engine::NextFrame{};
    isReady = logic;
}

void WordManager::ClearText() {
    for (int32_t i = 0; i < WordMax; ++i) {
        if (!words_[i]) continue;
        words_[i]->SetLetter(KanaConfig::Empty);
        words_[i]->index = i;
    }
    UpdateText();
}

void WordManager::SetChar(int32_t index, char16_t letter) {
    if (index < 0 || index >= WordMax || !words_[index]) return;
    words_[index]->SetLetter(letter);
    UpdateText();
}

// Runs over all seven slots, in use or not, so the text keeps its WordMax letters and an index
// into it matches the slot's index.
void WordManager::UpdateText() {
    for (int32_t i = 0; i < WordMax; ++i) text[i] = words_[i] ? words_[i]->letter() : KanaConfig::Empty;
}

Kana WordManager::GetKana(int32_t index) const {
    return index < 0 || index >= WordMax || !words_[index] ? Kana() : Kana(words_[index]->letter(), 0);
}

bool WordManager::CheckEmptyWords() const {
    return std::any_of(words_.begin(), words_.begin() + wordLength,
                       [](const auto& slot) { return slot && slot->IsEmpty(); });
}

void WordManager::ClearCondition() {
    for (int32_t i = 0; i < WordMax; ++i) {
        if (!words_[i]) continue;
        words_[i]->status = LetterSlot::Status::Empty;
        words_[i]->SetDisplayOrder(i);
    }
}

WordManager::Results WordManager::CheckText(std::u16string_view row) {
    // Fixed results serve a single check: the exchange hands them out and leaves the list empty,
    // so the next call looks at its row again.
    if (!_fixedWordCheckResult.empty()) return std::exchange(_fixedWordCheckResult, {});
    Results results;
    for (WordCheckResult& result : CheckTrial(row))
        results.push_back(std::make_shared<WordCheckResult>(std::move(result)));
    return results;
}

std::vector<WordCheckResult> WordManager::CheckTrial(std::u16string_view row) const {
    uint32_t openSlots = 0, walls = 0;  // a bit a slot
    for (int32_t i = 0; i < WordMax; ++i) {
        if (!words_[i]) continue;
        openSlots |= (words_[i]->IsEntry() || words_[i]->IsEmpty()) << i;
        walls |= words_[i]->HasWall() << i;
    }
    std::vector<WordCheckResult> results = WordLogic::Instance()->CheckText(row);
    for (WordCheckResult& result : results) {
        // A word with start 1 and length 3 gives slots 0b1110 and innerSlots 0b0100: one of slots
        // 1 to 3 must be open, and a wall matters only on slot 2. Length 2 has no inner slot; a
        // smaller length would make the shift count negative.
        const uint32_t slots = ((1u << result.length) - 1) << result.start;
        const uint32_t innerSlots = ((1u << (result.length - 2)) - 1) << (result.start + 1);
        result.enable = (slots & openSlots) && !(innerSlots & walls);
    }
    std::erase_if(results, [](const WordCheckResult& result) { return !result.enable; });
    return results;
}

// Words on slots 0-1 and 1-3 give 2, 3, 3, 3, 0, 0, 0; a slot without a word keeps 0.
std::array<int32_t, WordManager::WordMax> WordManager::GetLongArray(const Results& results) {
    std::array<int32_t, WordMax> lengths{};
    for (int32_t i = 0; i < WordMax; ++i) {
        for (const auto& result : results) {
            if (result->IsInRange(i)) lengths[i] = std::max(lengths[i], result->length);
        }
    }
    return lengths;
}

std::array<bool, WordManager::WordMax> WordManager::GetDungeonThemeArray(const Results& results, int32_t thema) {
    std::array<bool, WordMax> slots{};
    for (const auto& result : results) {
        if (!result->HasTheme(thema)) continue;
        for (int32_t i = 0; i < WordMax; ++i) slots[i] |= result->IsInRange(i);
    }
    return slots;
}

int32_t WordManager::GetFirstIncludeIndex(const Results& results, int32_t wIndex) {
    const auto first =
        std::ranges::find_if(results, [wIndex](const auto& result) { return result->IsInRange(wIndex); });
    return first == results.end() ? -1 : static_cast<int32_t>(first - results.begin());
}

std::shared_ptr<WordCheckResult> WordManager::CheckSkillTrigger(const Results& results,
                                                                const Scenes::Common::SkillTriggerData& trigger,
                                                                int32_t wIndex) {
    const int32_t first = GetFirstIncludeIndex(results, wIndex);
    if (first < 0) return nullptr;
    // A combo is formed by all words, from the card's first one on; other conditions only concern the card's own words.
    const bool isCombo = trigger.comboCount > 0;
    // The order of the results matters. With words on slots 0-1, 2-3 and 0-2 and wIndex 3, the
    // search starts at the second word; a combo then tests the second and third, any other trigger
    // only the second.
    for (auto result = results.begin() + first; result != results.end(); ++result) {
        if ((isCombo || (*result)->IsInRange(wIndex)) && trigger.CheckWord(**result)) return *result;
    }
    return nullptr;
}

bool WordManager::IsValidAbility(int32_t abilityType) const {
    return std::ranges::any_of(words_, [abilityType](const auto& slot) {
        return slot && slot->IsGimmick() && slot->IsMatchResistAbility(abilityType);
    });
}

}  // namespace Ivra
