#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Common {
class SkillTriggerData;
}

namespace Ivra {

// Answers every question about words: which words a row of letters spells, which would set off a skill, which word has
// an id, and which may stand as the axis of the word-building game. Comparison is exact: small, voiced and plain
// letters are different ones.
class WordLogic : public Engine::Component {
public:
    class WordData;

    // The one look-up: the component of the scene object tagged "WordLogic", made when there is none.
    static WordLogic* Instance();
    // The same, or nullptr.
    static WordLogic* Find();

    // Brings the dictionaries up to date and gets ready. When that can't be done, the player sees the restart dialog
    // and nothing is called back.
    Engine::Routine CheckWordMaster(std::function<void()> callBack = {});
    // After a battle that was taken up again with the dictionaries of the day on which it began: back to today's.
    // Without such a battle it calls back at once.
    Engine::Routine LeaveResumedBattle(std::function<void()> callback);
    // Gets ready with the dictionaries as they are on the device; loads them first when nobody has.
    Engine::Routine CreateWordData(std::function<void()> callback = {});
    // Gets ready with this dictionary.
    void Build(std::shared_ptr<WordMaster> master);
    void ClearWordMaster();
    bool IsReady() const { return wordData != nullptr; }
    bool IsCheckWordMasterErrorDialog() const;

    // The words that a row of up to seven letters spells: shorter ones first, then from the left. Nothing while not
    // ready.
    std::vector<WordCheckResult> CheckText(std::u16string_view text) const;
    // Up to 20 example words that contain the letter and meet the trigger: short ones first.
    std::vector<WordCheckResult> CheckTrigger(char16_t letter,
                                              const Scenes::Common::SkillTriggerData& triggerData) const;
    // An empty word when there is none with the id.
    std::shared_ptr<WordMaster::Param> GetWordParamByWordId(int32_t word_id) const;

    // The axis words of one length, or of all lengths for any other number. Pattern 0 and 1 are words whose letters
    // link well, 2 is every word. Lists that exist stay. May run on a thread of its own.
    void CreateAxisWordDictionary(int32_t wordLength, bool isNoMeaning, bool isNoKatakana);
    // Whether the pattern has more words than the list of ids that were drawn before.
    bool IsAxisWordExists(int32_t wordLength, int32_t patternIndex, const std::vector<int32_t>& exclusionList) const;
    // A random word of the pattern, or of pattern 2 when that one is used up; it may have been drawn before.
    std::shared_ptr<WordMaster::Param> GetAxisWord(int32_t wordLength, int32_t patternIndex,
                                                   const std::vector<int32_t>& exclusionList) const;
    // Whether a word follows a pattern of this type, or of any type when that is negative.
    bool IsMatchPattern(std::u16string_view word, int32_t type) const;
    // Katakana or Latin letters are in the word.
    static bool IsExclusionWord(std::string_view word);

private:
    static constexpr int32_t kAnyPattern = 2;
    using AxisWords = std::vector<std::shared_ptr<WordMaster::Param>>;

    Engine::Routine BuildFromManager(std::function<void()> callback);
    void Use(std::shared_ptr<const WordData> words);
    AxisWords ListAxisWords(const std::shared_ptr<const WordData>& words, int32_t length, int32_t pattern,
                            bool isNoMeaning, bool isNoKatakana) const;
    const AxisWords* FindAxisWords(int32_t wordLength, int32_t patternIndex) const;

    std::shared_ptr<const WordData> wordData;  // written under the lock, since the axis builder reads it, too
    std::map<std::pair<int32_t, int32_t>, AxisWords> axisWordDictionary;  // by length and pattern
    mutable std::mutex axisLock_;

    static inline Engine::Ref<WordLogic> instance_;
};

}  // namespace Ivra
