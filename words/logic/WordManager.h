#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "words/facts/WordCheckResult.h"
#include "words/logic/LetterSlot.h"

namespace Ivra::Scenes::Common {
class SkillTriggerData;
}

namespace Ivra {

class WordPrediction;

// The battle's letter row: seven slots between the party and the enemies, of which the first four to seven are in use.
// It keeps the row's text and decides which of the words that the text spells count in a turn.
class WordManager : public Engine::Component {
public:
    static constexpr int32_t WordMax = 7;
    static constexpr int32_t WordMin = 4;

    // The words of a turn, shared by all who deal with them: the party numbers them, the display picks homonyms.
    using Results = std::vector<std::shared_ptr<WordCheckResult>>;

    int32_t wordLength = WordMax;  // slots in use

    // The scene's slots, from the left; the slot display hands them over.
    const std::array<Engine::Ref<LetterSlot>, WordMax>& words() const { return words_; }
    void SetWord(int32_t index, Engine::Ref<LetterSlot> slot) { words_[index] = std::move(slot); }

    // The dictionary is there; the battle waits for it.
    bool IsReady() const { return isReady; }
    WordPrediction* wordPredict() const { return wordPredict_; }

    // One letter a slot, 0 where there is none.
    const std::u16string& Text() const { return text; }
    void ClearText();
    void SetChar(int32_t index, char16_t letter);
    Kana GetKana(int32_t index) const;
    // A card can still be placed.
    bool CheckEmptyWords() const;
    // Every slot is free again and shown in its order.
    void ClearCondition();

    // Results that the next check answers instead of looking anything up.
    const Results& FixedWordCheckResult() const { return _fixedWordCheckResult; }
    void UpdateFixedWord(Results results) { _fixedWordCheckResult = std::move(results); }

    // The words of a row that count: at least one slot was free at the turn's beginning, and no wall stands inside.
    Results CheckText(std::u16string_view row);
    // The same for a row that is only tried out.
    std::vector<WordCheckResult> CheckTrial(std::u16string_view row) const;

    // For each slot the length of the longest word through it.
    static std::array<int32_t, WordMax> GetLongArray(const Results& results);
    static int32_t GetWordLength(int32_t index, const Results& results) { return GetLongArray(results).at(index); }
    // The slots that words of a theme cover.
    static std::array<bool, WordMax> GetDungeonThemeArray(const Results& results, int32_t thema);
    // The first word through a slot, or -1.
    static int32_t GetFirstIncludeIndex(const Results& results, int32_t wIndex);
    // The word with which the card in a slot sets off a skill; nothing when there is none.
    static std::shared_ptr<WordCheckResult> CheckSkillTrigger(const Results& results,
                                                              const Scenes::Common::SkillTriggerData& trigger,
                                                              int32_t wIndex);
    static bool IsIncludeCharacterOnWord(const WordCheckResult& word, int32_t characterIndex) {
        return word.IsInRange(characterIndex);
    }
    // Some gimmick of the row is one that abilities of this type resist.
    bool IsValidAbility(int32_t abilityType) const;

protected:
    void OnCreate() override { StartRoutine(Setup()); }

private:
    Engine::Routine Setup();
    void UpdateText();

    std::array<Engine::Ref<LetterSlot>, WordMax> words_;
    bool isReady = false;
    std::u16string text = std::u16string(WordMax, KanaConfig::Empty);
    Engine::Ref<WordPrediction> wordPredict_;
    Results _fixedWordCheckResult;
};

}  // namespace Ivra
