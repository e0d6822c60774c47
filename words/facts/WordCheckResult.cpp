#include "words/facts/WordCheckResult.h"

#include <algorithm>

#include "engine/base/Utf.h"
#include "framework/ui/text/Manager.h"

namespace Ivra {

Homonyms Homonyms::Where(const std::function<bool(const Param&)>& passes) const {
    struct Selection {
        std::shared_ptr<const void> owner;
        std::vector<Param*> words;
    };
    auto selection = std::make_shared<Selection>(owner_);
    for (Param* word : words_) {
        if (passes(*word)) selection->words.push_back(word);
    }
    const std::span<Param* const> words = selection->words;
    return Homonyms(std::move(selection), words);
}

std::shared_ptr<WordMaster::Param> Homonyms::Share(size_t index) const {
    return std::shared_ptr<Param>(owner_, words_[index]);
}

const WordMaster::Param& WordCheckResult::dispWord() const {
    static const WordMaster::Param none;
    if (homonyms.empty()) return none;
    const bool isChosen = dispIndex >= 0 && static_cast<size_t>(dispIndex) < homonyms.size();
    return homonyms[isChosen ? dispIndex : 0];
}

std::string WordCheckResult::GetSourceText(int32_t author_id) {
    const bool isExcerpt = author_id == static_cast<int32_t>(WordAuthor::Koujien);
    return isExcerpt ? ZLKIT::Text::Manager::GetText("common_excerpt_from_kojien") : "";
}

std::string WordCheckResult::ThemeHitHomonyms() const {
    const WordMaster::Param* shown = &dispWord();
    std::string joined;
    for (const WordMaster::Param* word : homonyms) {
        if (!word->isThemeHit || word == shown) continue;
        if (!joined.empty()) joined += '/';
        joined += Abbreviation(word->displayText, HOMONYMS_DISPLAY_LENGTH);
    }
    const std::u16string letters = Engine::ToUtf16(joined);
    return letters.size() > HOMONYMS_TOTAL_LIMIT_LENGTH
               ? Engine::ToUtf8(std::u16string_view(letters).substr(0, HOMONYMS_TOTAL_LIMIT_LENGTH))
               : joined;
}

std::string WordCheckResult::Abbreviation(std::string_view word, int32_t limitLength) {
    const std::u16string letters = Engine::ToUtf16(word);
    const auto limit = static_cast<size_t>(std::max(limitLength, 0));
    return letters.size() > limit ? Engine::ToUtf8(std::u16string_view(letters).substr(0, limit)) + "…"
                                  : std::string(word);
}

bool WordCheckResult::HasTheme(int32_t theme) const {
    return std::ranges::any_of(homonyms, [theme](const WordMaster::Param* word) { return word->HasTheme(theme); });
}

}  // namespace Ivra
