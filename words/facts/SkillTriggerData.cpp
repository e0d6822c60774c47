#include "words/facts/SkillTriggerData.h"

#include "api/master/Skill.h"
#include "engine/base/Utf.h"
#include "framework/ui/text/Manager.h"
#include "words/facts/WordData.h"

namespace Ivra::Scenes::Common {

namespace SkillTriggerValidator {

struct WordLengthValidator final : ISkillTriggerValidatable {
    explicit WordLengthValidator(int32_t length) : minWordLength(length) {}
    bool Validate(const WordCheckResult& word) const override { return word.length >= minWordLength; }
    const int32_t minWordLength;
};

struct ComboCountValidator final : ISkillTriggerValidatable {
    explicit ComboCountValidator(int32_t count) : comboCount(count) {}
    bool Validate(const WordCheckResult& word) const override { return word.comboCount >= comboCount; }
    const int32_t comboCount;
};

struct InitialWordValidator final : ISkillTriggerValidatable {
    explicit InitialWordValidator(const std::string& letters) : initialWord(Engine::ToUtf16(letters)) {}
    bool Validate(const WordCheckResult& word) const override {
        const std::u16string reading = Engine::ToUtf16(word.str());
        return !reading.empty() && initialWord.find(reading.front()) != std::u16string::npos;
    }
    const std::u16string initialWord;
};

struct FinalWordValidator final : ISkillTriggerValidatable {
    explicit FinalWordValidator(const std::string& letters) : finalWord(Engine::ToUtf16(letters)) {}
    bool Validate(const WordCheckResult& word) const override {
        const std::u16string reading = Engine::ToUtf16(word.str());
        return !reading.empty() && finalWord.find(reading.back()) != std::u16string::npos;
    }
    const std::u16string finalWord;
};

struct ThemeValidator final : ISkillTriggerValidatable {
    explicit ThemeValidator(int32_t theme) : themeId(theme) {}
    bool Validate(const WordCheckResult& word) const override { return word.HasTheme(themeId); }
    const int32_t themeId;
};

struct SpecificWordValidator final : ISkillTriggerValidatable {
    explicit SpecificWordValidator(const std::string& word) : specificWord(word) {}
    bool Validate(const WordCheckResult& word) const override { return word.str() == specificWord; }
    const std::string specificWord;
};

}  // namespace SkillTriggerValidator

namespace {

constexpr int32_t kShrunkLetterSize = 20;

std::string Text(const std::string& key, const Engine::FormatArguments& arguments) {
    return ZLKIT::Text::Manager::GetText(key, arguments);
}

// The letters of a condition one by one, each between `open` and `close`.
std::string ListLetters(const std::string& letters, std::string_view open, std::string_view close,
                        std::string_view separator) {
    std::string list;
    for (const char16_t letter : Engine::ToUtf16(letters)) {
        if (!list.empty()) list += separator;
        list.append(open).append(Engine::ToUtf8({&letter, 1})).append(close);
    }
    return list;
}

std::string Highlight(const std::string& text) { return "<color=#f564a0>" + text + "</color>"; }

}  // namespace

std::vector<std::shared_ptr<const ISkillTriggerValidatable>> SkillTriggerValidatorFactory::CreateValidatorList(
    const SkillTriggerData& trigger) {
    using namespace SkillTriggerValidator;
    std::vector<std::shared_ptr<const ISkillTriggerValidatable>> list;
    if (trigger.minWords > 0) list.push_back(std::make_shared<WordLengthValidator>(trigger.minWords));
    if (trigger.comboCount > 0) list.push_back(std::make_shared<ComboCountValidator>(trigger.comboCount));
    if (!trigger.startWord.empty()) list.push_back(std::make_shared<InitialWordValidator>(trigger.startWord));
    if (!trigger.endWord.empty()) list.push_back(std::make_shared<FinalWordValidator>(trigger.endWord));
    if (trigger.themeId > 0) list.push_back(std::make_shared<ThemeValidator>(trigger.themeId));
    if (!trigger.specificWord.empty()) list.push_back(std::make_shared<SpecificWordValidator>(trigger.specificWord));
    return list;
}

void SkillTriggerData::UpdateSkillTriggerData(const Http::Battle::SkillTriggerBase& row) {
    id = row.uniq_id;
    minWords = row.min;
    startWord = row.init_val;
    endWord = row.final_val;
    themeId = row.theme_id;
    specificWord = row.specific_word;
    comboCount = row.combo_count;
    _validataors = SkillTriggerValidatorFactory::CreateValidatorList(*this);
}

bool SkillTriggerData::CheckWord(const WordCheckResult& word) const {
    for (const auto& validator : _validataors) {
        if (!validator->Validate(word)) return false;
    }
    if (themeId > 0) {
        for (WordMaster::Param* homonym : word.homonyms) {
            if (!homonym->HasTheme(themeId)) continue;
            homonym->isThemeHit = true;
            break;
        }
    }
    return true;
}

int32_t SkillTriggerData::HitLetterNum(const WordCheckResult& word) const {
    return minWords < 1 || word.length < minWords ? 0 : word.length;
}

bool SkillTriggerData::IsThemeHit(const WordCheckResult& word) const { return themeId >= 0 && word.HasTheme(themeId); }

std::string SkillTriggerData::GetThemeText(int32_t theme) const {
    if (theme < 1) return "";
    const auto data = Util::IWordTables::current ? Util::IWordTables::current->GetThemeData(theme) : nullptr;
    return data ? data->master->theme : std::to_string(theme);
}

std::string SkillTriggerData::GetSkillTriggerText(int32_t size, std::string_view separator,
                                                  const std::string& specificWordArgument) const {
    if (!specificWord.empty()) return Text("battle_skill_trigger_word", {specificWordArgument, specificWord});
    std::string line;
    const auto append = [&](const std::string& plainKey, const std::string& sizedKey, Engine::FormatArgument argument) {
        if (!line.empty()) line += separator;
        line += size < 1 ? Text(plainKey, {argument}) : Text(sizedKey, {argument, size});
    };
    if (themeId > 0) line = Text("battle_skill_trigger_theme", {GetThemeText(themeId), size});
    if (!startWord.empty()) {
        append("battle_skill_trigger_word_start", "battle_skill_trigger_start", ListLetters(startWord, "", "", ","));
    }
    if (!endWord.empty()) {
        append("battle_skill_trigger_word_end", "battle_skill_trigger_end", ListLetters(endWord, "", "", ","));
    }
    if (minWords > 0) append("battle_skill_trigger_word_num", "battle_skill_trigger_letter", minWords);
    if (comboCount > 0) line += Text("battle_skill_trigger_word_combo", {comboCount});
    return line;
}

std::vector<std::string> SkillTriggerData::GetSkillTriggerTextList() const {
    if (!specificWord.empty()) return {Text("battle_skill_trigger_word_this", {specificWord})};
    std::vector<std::string> list;
    if (!startWord.empty()) {
        list.push_back(Text("battle_skill_trigger_word_start", {ListLetters(startWord, "「", "」", "")}));
    }
    if (!endWord.empty()) list.push_back(Text("battle_skill_trigger_word_end", {ListLetters(endWord, "「", "」", "")}));
    if (themeId > 0) list.push_back(Text("battle_skill_trigger_word_theme", {GetThemeText(themeId)}));
    if (minWords > 0) list.push_back(Text("battle_skill_trigger_word_num", {minWords}));
    if (comboCount > 0) list.push_back(Text("battle_skill_trigger_word_combo", {comboCount}));
    return list;
}

std::vector<std::string> SkillTriggerData::GetSkillTriggerTextListTypeShrink() const {
    if (!specificWord.empty()) return {Text("battle_skill_trigger_word_this", {Highlight(specificWord)})};
    std::vector<std::string> list;
    if (!startWord.empty()) {
        list.push_back(Text("battle_skill_trigger_start", {ListLetters(startWord, "", "", ","), kShrunkLetterSize}));
    }
    if (!endWord.empty()) {
        list.push_back(Text("battle_skill_trigger_end", {ListLetters(endWord, "", "", ","), kShrunkLetterSize}));
    }
    if (themeId > 0) list.push_back(Text("battle_skill_trigger_word_theme", {Highlight(GetThemeText(themeId))}));
    if (minWords > 0) list.push_back(Text("battle_skill_trigger_word_num", {Highlight(std::to_string(minWords))}));
    if (comboCount > 0) {
        list.push_back(Text("battle_skill_trigger_word_combo", {Highlight(std::to_string(comboCount))}));
    }
    return list;
}

}  // namespace Ivra::Scenes::Common
