/*
 * Keeps the indexed dictionary and answers from it which words a row spells, which words suit a
 * skill trigger, and random axis words. CheckWordMaster, CreateWordData and LeaveResumedBattle
 * wait for the dictionary manager and then hand over to BuildFromManager, which merges the words,
 * has them indexed on another thread and puts them in use. Until then lookups answer with empty
 * results. Axis words come from lists that CreateAxisWordDictionary has to make first. axisLock_
 * guards those lists and the exchange of wordData.
 */
#include "words/logic/WordLogic.h"

#include <algorithm>
#include <random>
#include <string>
#include <utility>

#include "engine/base/Utf.h"
#include "engine/frame/Background.h"
#include "engine/object/SceneObject.h"
#include "framework/net/time/Manager.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/dictionary/WordDictionaryServices.h"
#include "words/facts/SkillTriggerData.h"
#include "words/kana/KanaConfig.h"
#include "words/logic/WordData.h"

namespace Ivra {

using Util::WordDictionary::WordDictionaryManager;
using Util::WordDictionary::WordDictionaryServices;

namespace {

constexpr const char* kObjectName = "WordLogic";

WordDictionaryManager& Dictionaries() { return WordDictionaryServices::current.manager(); }

std::mt19937 MakeRandom() { return std::mt19937(std::random_device()()); }

// The order of a Japanese dictionary: the fifty-sound grid first, voiced and small forms only where that is equal.
bool IsReadingBefore(const std::string& x, const std::string& y) {
    const std::u16string left = Engine::ToUtf16(x), right = Engine::ToUtf16(y);
    const auto toId = [](char16_t letter) { return KanaConfig::ToId(letter); };
    // Rows of the kana table are compared first, so がい comes before かき: が and か share a row, and い
    // precedes き. Only when all rows are equal do the characters themselves decide, which puts か
    // before が.
    const bool isLess = std::ranges::lexicographical_compare(left, right, {}, toId, toId);
    const bool isGreater = std::ranges::lexicographical_compare(right, left, {}, toId, toId);
    return isLess || (!isGreater && left < right);
}

// How the letters of an axis word link, one class a letter: N any but い, う, ん and small ones; L い, う or ん; Y a
// letter that takes a small ゃ, ゅ or ょ; S that small letter; K う or く.
struct AxisPattern {
    int32_t type;
    std::string_view classes;
};
// Type 1 words contain a small ゃ, ゅ or ょ between its two partners, type 0 words don't. けいさんき is
// NLNLN, しゅくだい is YSKNL. No pattern is shorter than five letters.
constexpr AxisPattern axisPatternDictionary[] = {
    {0, "NLNLN"},  {0, "NNLNL"},   {1, "YSKNL"},   {1, "NLYSK"},  // five letters
    {0, "NLNLNL"}, {1, "YSKNLN"},  {1, "YSKNNL"},  {1, "NYSKNL"},  {1, "NLYSKN"},  {1, "NLNYSK"},
    {1, "NNLYSK"}, {0, "NLNLNLN"}, {0, "NNLNLNL"}, {1, "YSKNLNL"}, {1, "NLYSKNL"}, {1, "NLNLYSK"},  // seven
};

// The classes overlap: き is in N and Y, う in L and K. So a letter is tested against the class
// wanted at its place instead of being given one.
bool IsInClass(char16_t letter, char letterClass) {
    const auto isOneOf = [letter](std::u16string_view letters) { return letters.find(letter) != letters.npos; };
    switch (letterClass) {
        case 'N':
            // を is kept out as well, while small vowels pass.
            return !isOneOf(u"いうをんっゃゅょ");
        case 'L':
            return isOneOf(u"いうん");
        case 'Y':
            return isOneOf(u"きしちにひみりぎじび");
        case 'S':
            return isOneOf(u"ゃゅょ");
        default:
            return isOneOf(u"うく");
    }
}

}  // namespace

WordLogic* WordLogic::Find() {
    // The search by tag is repeated only as long as nothing has been found.
    if (instance_) return instance_;
    const Engine::SceneObject* object = Engine::SceneObject::FindWithTag(kObjectName);
    instance_ = object ? object->GetComponent<WordLogic>() : nullptr;
    return instance_;
}

WordLogic* WordLogic::Instance() {
    if (!Find()) {
        Engine::SceneObject* object = Engine::SceneObject::Create(kObjectName);
        // Find looks for this tag, so without it the new object could not be found again.
        object->tag = kObjectName;
        instance_ = object->AddComponent<WordLogic>();
    }
    return instance_;
}

// Brings the dictionary up to date and rebuilds the words if it has changed. A resumed battle
// reloads the dictionary of the time the manager has kept.
Engine::Routine WordLogic::CheckWordMaster(std::function<void()> callBack) {
    // The object may be gone after a wait. Up to the test of self below, the routine uses only the
    // manager.
    const Engine::Ref<WordLogic> self(this);
    while (Dictionaries().IsExecute()) co_await Engine::NextFrame{};
    // Read before the load starts and kept, since it also decides afterwards whether the old words
    // have to go.
    const bool isResumed = Dictionaries().IsSuspendResume();
    if (WordDictionaryManager& manager = Dictionaries(); isResumed) {
        manager.Reload(manager.DictinaryTime());
    } else if (manager.Initialize()) {
        manager.LoadWordMaster();
    } else {
        manager.CheckWordMaster();
    }
    while (Dictionaries().IsExecute()) co_await Engine::NextFrame{};
    if (!self) co_return;
    // BuildFromManager makes nothing while words are ready, so old ones have to be cleared to be
    // replaced.
    if (isResumed || Dictionaries().IsUpdate()) ClearWordMaster();
    co_await BuildFromManager(std::move(callBack));
}

Engine::Routine WordLogic::LeaveResumedBattle(std::function<void()> callback) {
    // Without a resumed battle the current words can stay, and the callback runs at once.
    if (!Dictionaries().IsSuspendResume()) {
        callback();
        co_return;
    }
    const Engine::Ref<WordLogic> self(this);
    // Both are reset before the reload, so that a later CheckWordMaster doesn't take the path for
    // resumed battles again.
    Dictionaries().SetIsSuspendResume(false);
    Dictionaries().SetDictinaryTime(0);
    Dictionaries().Reload(ZLKIT::Common::Time::Manager::clientTime());
    while (Dictionaries().IsExecute()) co_await Engine::NextFrame{};
    if (!self) co_return;
    ClearWordMaster();
    co_await BuildFromManager(std::move(callback));
}

// Makes the words if there are none yet and otherwise goes straight to the callback. The first
// wait lets a load that is already running finish, so that its result is used and no second one is
// started.
Engine::Routine WordLogic::CreateWordData(std::function<void()> callback) {
    const Engine::Ref<WordLogic> self(this);
    if (!IsReady()) {
        while (Dictionaries().IsExecute()) co_await Engine::NextFrame{};
        if (WordDictionaryManager& manager = Dictionaries(); manager.Initialize()) {
            manager.LoadWordMaster();
        } else if (!manager.GetWordMaster()) {  // an earlier run has failed
            manager.CheckWordMaster();
        }
        while (Dictionaries().IsExecute()) co_await Engine::NextFrame{};
        if (!self) co_return;
    }
    co_await BuildFromManager(std::move(callback));
}

// It takes longer than a frame, so another thread does it.
Engine::Routine WordLogic::BuildFromManager(std::function<void()> callback) {
    if (!IsReady()) {
        const Engine::Ref<WordLogic> self(this);
        WordDictionaryManager& manager = Dictionaries();
        std::shared_ptr<WordMaster> master = manager.GetWordMaster();
        if (!master) {
            // The dialog is not opened over one that is already shown. The callback is not called
            // in this case.
            if (!manager.IsErrorDialog()) manager.ShowForceErrorDialog();
            co_return;
        }
        // The merge happens here on the calling thread, as it reads the server's tables and writes
        // to the master's words. Only the index is left to the other thread.
        const auto built = std::make_shared<WordData>(std::move(master), Util::IWordTables::current);
        const Engine::Background<void> indexing([built] { built->Index(); });
        while (!indexing.IsDone()) co_await Engine::NextFrame{};
        // Found words are published only once the index is complete, because lookups depend on it.
        if (!self) co_return;
        Use(built);
    }
    if (callback) callback();
}

// The same in one go: it returns only when the words are indexed and in use.
void WordLogic::Build(std::shared_ptr<WordMaster> master) {
    const auto built = std::make_shared<WordData>(std::move(master), Util::IWordTables::current);
    built->Index();
    Use(built);
}

void WordLogic::Use(std::shared_ptr<const WordData> words) {
    // The axis functions read wordData under this lock, so it must not be exchanged while they
    // list words.
    const std::lock_guard lock(axisLock_);
    wordData = std::move(words);
}

void WordLogic::ClearWordMaster() {
    const std::lock_guard lock(axisLock_);
    wordData = nullptr;
}

bool WordLogic::IsCheckWordMasterErrorDialog() const { return Dictionaries().IsErrorDialog(); }

std::vector<WordCheckResult> WordLogic::CheckText(std::u16string_view text) const {
    std::vector<WordCheckResult> results;
    if (!IsReady()) return results;
    WordData::Hits hits;
    // Only the first `count` entries of `hits` are written. The others hold no value and must not
    // be read.
    const size_t count = wordData->Find(text, hits);
    results.resize(count);
    for (size_t i = 0; i < count; ++i) {
        results[i].start = hits[i].start;
        results[i].length = hits[i].reading->length;
        results[i].homonyms = Homonyms(wordData, wordData->WordsOf(*hits[i].reading));
    }
    return results;
}

// Collects up to 20 words that contain the letter and meet the trigger, from the shortest allowed
// length up to five letters. The answer runs by length and within a length in dictionary order. A
// trigger that asks for more than five letters gets nothing.
std::vector<WordCheckResult> WordLogic::CheckTrigger(char16_t letter,
                                                     const Scenes::Common::SkillTriggerData& triggerData) const {
    constexpr size_t kMostWords = 20;
    constexpr int32_t kLongest = 5;
    std::vector<WordCheckResult> answer;
    if (!IsReady()) return answer;
    std::mt19937 random = MakeRandom();
    const std::string letterText = Engine::ToUtf8({&letter, 1});
    for (int32_t length = std::max(triggerData.minWords, WordMaster::minLength);
         length <= kLongest && answer.size() < kMostWords; ++length) {
        std::vector<WordCheckResult> fitting;
        for (const WordData::Reading& reading : wordData->Readings()) {
            if (reading.length != length || !reading.isUsable) continue;
            const std::span<WordMaster::Param* const> words = wordData->WordsOf(reading);
            // Homonyms share their reading, so the first one speaks for all.
            if (words.front()->text.find(letterText) == std::string::npos) continue;
            for (WordMaster::Param* word : words) word->isThemeHit = false;  // left by an earlier trigger
            WordCheckResult result;
            result.length = length;
            result.homonyms = Homonyms(wordData, words);
            if (!triggerData.CheckWord(result)) continue;
            // Shows the homonym that met the theme. If several did, the last one wins.
            for (size_t i = 0; i < words.size(); ++i) {
                if (words[i]->isThemeHit) result.dispIndex = static_cast<int32_t>(i);
            }
            fitting.push_back(std::move(result));
        }
        // Shuffled before the cut, so that chance decides which words stay, and sorted after it.
        // With 12 words of two letters found, at most 8 of three letters follow.
        std::ranges::shuffle(fitting, random);
        fitting.resize(std::min(fitting.size(), kMostWords - answer.size()));
        std::ranges::sort(fitting, IsReadingBefore, &WordCheckResult::str);
        std::ranges::move(fitting, std::back_inserter(answer));
    }
    return answer;
}

std::shared_ptr<WordMaster::Param> WordLogic::GetWordParamByWordId(int32_t word_id) const {
    WordMaster::Param* word = IsReady() ? wordData->FindById(word_id) : nullptr;
    // An unknown id gives a blank word with id 0, so callers never get nullptr.
    if (!word) return std::make_shared<WordMaster::Param>();
    // The pointer shares the ownership of all the words, so the word outlives a ClearWordMaster.
    return std::shared_ptr<WordMaster::Param>(wordData, word);
}

void WordLogic::CreateAxisWordDictionary(int32_t wordLength, bool isNoMeaning, bool isNoKatakana) {
    const std::lock_guard lock(axisLock_);
    if (!IsReady()) return;
    // A length outside 2 to 7, such as 0, stands for all lengths.
    const bool isOne = wordLength >= WordMaster::minLength && wordLength <= WordMaster::maxLength;
    for (int32_t length = isOne ? wordLength : WordMaster::minLength;
         length <= (isOne ? wordLength : WordMaster::maxLength); ++length) {
        for (int32_t pattern = 0; pattern <= kAnyPattern; ++pattern) {
            // A list is made once, so isNoMeaning and isNoKatakana have an effect only on lists
            // that don't exist yet.
            if (axisWordDictionary.contains({length, pattern})) continue;
            axisWordDictionary[{length, pattern}] = ListAxisWords(wordData, length, pattern, isNoMeaning, isNoKatakana);
        }
    }
}

WordLogic::AxisWords WordLogic::ListAxisWords(const std::shared_ptr<const WordData>& words, int32_t length,
                                              int32_t pattern, bool isNoMeaning, bool isNoKatakana) const {
    AxisWords list;
    for (const WordData::Reading& reading : words->Readings()) {
        if (reading.length != length) continue;
        for (WordMaster::Param* word : words->WordsOf(reading)) {
            // This also leaves out the words that only the server has, since they come without a
            // meaning.
            if (isNoMeaning && word->meaning.empty()) continue;
            if (isNoKatakana && IsExclusionWord(word->displayText)) continue;
            if (pattern != kAnyPattern && !IsMatchPattern(Engine::ToUtf16(word->text), pattern)) continue;
            // Each entry shares the ownership of the words it was listed from, so a list stays
            // valid when wordData is exchanged.
            list.emplace_back(words, word);
        }
    }
    std::mt19937 random = MakeRandom();
    std::ranges::shuffle(list, random);
    return list;
}

// The caller must hold axisLock_ for as long as it uses the list. An empty list counts as none, so
// GetAxisWord can draw from whatever it gets.
const WordLogic::AxisWords* WordLogic::FindAxisWords(int32_t wordLength, int32_t patternIndex) const {
    const auto found = axisWordDictionary.find({wordLength, patternIndex});
    return found == axisWordDictionary.end() || found->second.empty() ? nullptr : &found->second;
}

bool WordLogic::IsAxisWordExists(int32_t wordLength, int32_t patternIndex,
                                 const std::vector<int32_t>& exclusionList) const {
    const std::lock_guard lock(axisLock_);
    const AxisWords* list = FindAxisWords(wordLength, patternIndex);
    // Only the numbers are compared: with 10 words in the list, 10 exclusions mean that none is
    // left.
    return list && exclusionList.size() < list->size();
}

std::shared_ptr<WordMaster::Param> WordLogic::GetAxisWord(int32_t wordLength, int32_t patternIndex,
                                                          const std::vector<int32_t>& exclusionList) const {
    // Shared by all calls. It is used only under the lock below, as drawing a number changes it.
    static std::mt19937 random = MakeRandom();
    // Asked before the lock is taken here, because IsAxisWordExists takes it itself.
    const bool isLeft = IsAxisWordExists(wordLength, patternIndex, exclusionList);
    const std::lock_guard lock(axisLock_);
    // When the pattern has no word left, the list of all words of that length steps in. For
    // lengths below five this is always so, as no pattern fits them.
    const AxisWords* list = FindAxisWords(wordLength, isLeft ? patternIndex : kAnyPattern);
    return list ? (*list)[std::uniform_int_distribution<size_t>(0, list->size() - 1)(random)] : nullptr;
}

bool WordLogic::IsMatchPattern(std::u16string_view word, int32_t type) const {
    return std::ranges::any_of(axisPatternDictionary, [&](const AxisPattern& pattern) {
        // A negative type allows every pattern. Words of another length than the pattern are
        // unequal to it and fail.
        return (type < 0 || pattern.type == type) &&
               std::ranges::equal(word, pattern.classes,
                                  [](char16_t letter, char letterClass) { return IsInClass(letter, letterClass); });
    });
}

// Tells whether a written form contains katakana or a plain Latin letter. One such character is
// enough.
bool WordLogic::IsExclusionWord(std::string_view word) {
    return std::ranges::any_of(Engine::ToUtf16(word), [](char16_t letter) {
        // The range includes the long vowel mark ー, so a word written with it is excluded too.
        const bool isKatakana = letter >= 0x30A0 && letter <= 0x30FF;
        return isKatakana || (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z');
    });
}

}  // namespace Ivra
