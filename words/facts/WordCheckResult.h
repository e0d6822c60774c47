#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "words/facts/WordMaster.h"

namespace Ivra {

// Words that share one reading, the most common first. The words are the dictionary's own: a mark set on one is seen
// wherever that word turns up. They live as long as any list that holds them, also after the dictionary was replaced.
class Homonyms {
public:
    using Param = WordMaster::Param;

    Homonyms() = default;
    // `words` and what they point to are kept alive by `owner`.
    Homonyms(std::shared_ptr<const void> owner, std::span<Param* const> words)
        : owner_(std::move(owner)), words_(words) {}

    size_t size() const { return words_.size(); }
    bool empty() const { return words_.empty(); }
    Param& operator[](size_t index) const { return *words_[index]; }
    Param* const* begin() const { return words_.data(); }
    Param* const* end() const { return words_.data() + words_.size(); }

    // A list of its own with the words that pass; this one stays whole.
    Homonyms Where(const std::function<bool(const Param&)>& passes) const;
    // One word for keeping.
    std::shared_ptr<Param> Share(size_t index) const;

private:
    std::shared_ptr<const void> owner_;
    std::span<Param* const> words_;
};

// Where the meaning of a word was taken from.
enum class WordAuthor : int32_t { None = 0, Koujien = 1 };

// One word found in a row of letters.
class WordCheckResult {
public:
    static constexpr int32_t MEANING_LENGTH = 20;
    static constexpr int32_t HOMONYMS_DISPLAY_LENGTH = 10;
    static constexpr int32_t HOMONYMS_TOTAL_LIMIT_LENGTH = 40;

    int32_t start = 0;       // the first slot
    int32_t length = 0;      // letters, and so slots
    int32_t dispIndex = -1;  // the homonym to show; -1 is the first
    bool enable = false;     // the slots' states let it count
    Homonyms homonyms;
    int32_t comboCount = 0;

    // The homonym to show; an empty word when there is none.
    const WordMaster::Param& dispWord() const;
    const std::string& str() const { return dispWord().text; }
    std::string wordMeaning() const { return Abbreviation(dispWord().meaning); }
    std::string sourceText() const { return GetSourceText(dispWord().author_id); }
    static std::string GetSourceText(int32_t author_id);
    // The writings of the other homonyms whose theme was hit, joined with "/".
    std::string ThemeHitHomonyms() const;
    // A text that is too long ends after `limitLength` letters and "…".
    static std::string Abbreviation(std::string_view word, int32_t limitLength = MEANING_LENGTH);

    bool IsInRange(int32_t wordIndex) const { return start <= wordIndex && wordIndex < start + length; }
    // Some homonym belongs to the theme.
    bool HasTheme(int32_t theme) const;
};

// A word as the screens that list words show it.
struct WordParam {
    int32_t id;
    std::string yomiText;
    std::string displayText;
    std::vector<int32_t> theme_no;
    int32_t frequency;
    std::string meaning;
    int32_t author_id;
    int32_t is_disable;
    bool meaning_truncated;
};

}  // namespace Ivra
