/*
 * Looks up texts by key and fills in their tags. GetText finds the raw text, formats it with the
 * arguments, replaces the arg, key and sys tags in one pass and then offers custom tags to a
 * handler. The tables live in a single instance, which Initialize must have made before GetText,
 * GetSystemData or AddJson is called, since these use it unchecked.
 */
#include "framework/ui/text/Manager.h"

#include <cctype>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "framework/net/json/Data.h"

namespace ZLKIT::Text {

namespace {

// A tag such as "[key error_title ]": where it stands, its name and its keyword.
struct Tag {
    // In bytes, both brackets included: the example above has length 18.
    size_t index, length;
    std::string name, keyword;
};

// UTF-8 bytes can be negative as char, for which the standard's character tests are undefined;
// hence the cast.
bool IsSpace(char c) { return std::isspace(static_cast<unsigned char>(c)); }
bool IsKeywordLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '='; }

// Compares whole names between the bars, so "ke" doesn't match "key". The min calls make the last
// name, which has no bar after it, end at the end of the list.
bool IsOneOf(std::string_view name, std::string_view names) {
    while (!names.empty()) {
        const size_t bar = std::min(names.find('|'), names.size());
        if (name == names.substr(0, bar)) return true;
        names.remove_prefix(std::min(bar + 1, names.size()));
    }
    return false;
}

// The next tag whose name is among `names` ("arg|key|sys"), from `from` on.
std::optional<Tag> FindTag(const std::string& text, size_t from, std::string_view names) {
    // A failed candidate resumes at the next bracket after its own, so in "[[key a]" the inner tag
    // is still found.
    for (size_t open = text.find('[', from); open != std::string::npos; open = text.find('[', open + 1)) {
        size_t at = open + 1;
        while (at < text.size() && !IsSpace(text[at]) && text[at] != '[' && text[at] != ']') ++at;
        const std::string name = text.substr(open + 1, at - open - 1);
        const size_t gap = at;
        while (at < text.size() && IsSpace(text[at])) ++at;
        const size_t keyword = at;
        while (at < text.size() && IsKeywordLetter(text[at])) ++at;
        const size_t keywordEnd = at;
        while (at < text.size() && IsSpace(text[at])) ++at;
        // A tag needs a space after its name, one keyword and the closing bracket; "[key]" and
        // "[key a b]" stay plain text.
        if (keyword == gap || keywordEnd == keyword || at == text.size() || text[at] != ']') continue;
        if (!IsOneOf(name, names)) continue;
        return Tag{open, at + 1 - open, name, text.substr(keyword, keywordEnd - keyword)};
    }
    return std::nullopt;
}

}  // namespace

void Manager::Initialize(const std::string& customTag) {
    // A second call changes nothing: the first table and its custom tags stay.
    if (instance_) return;
    instance_ = std::make_unique<Manager>();
    instance_->customTag_ = customTag;
}

// The log names a missing key once, however often it is asked for. The answer refers into the
// table or to a static string, so copy it if the table may change.
const std::string& Manager::Find(const Table& table, const std::string& key) {
    static const std::string missing = kMissing;
    const auto found = table.find(key);
    if (found != table.end()) return found->second;
    static std::unordered_set<std::string> reported;
    if (reported.insert(key).second) Engine::Log::Fault("There is no text \"" + key + "\"");
    return missing;
}

std::string Manager::GetText(const std::string& key, const Engine::FormatArguments& args) {
    return instance_->replaceTag(Find(instance_->texts_, key), args);
}

// Unlike a sys tag, a missing key is neither logged nor replaced by the missing text; the caller
// has to handle it.
std::optional<std::string> Manager::GetSystemData(const std::string& key) {
    const auto found = instance_->systemTexts_.find(key);
    return found == instance_->systemTexts_.end() ? std::nullopt : std::optional(found->second);
}

std::string Manager::replaceTag(const std::string& text, const Engine::FormatArguments& args) const {
    // Formatting comes first, so tags in what it puts into the text are replaced as well.
    return ReplaceTagsOnly(Engine::Format(text, args), args);
}

std::string Manager::ReplaceTagsOnly(std::string text, const Engine::FormatArguments& args) const {
    std::string replaced;
    size_t done = 0;
    // With "Hi [arg 0]!" the tag has index 3 and length 7, so copying goes on at 10. Inserted text
    // isn't searched again, so a text whose key tag names itself can't loop.
    while (const auto tag = FindTag(text, done, "arg|key|sys")) {
        replaced.append(text, done, tag->index - done);
        replaced += ReplaceTag(tag->name, tag->keyword, text.substr(tag->index, tag->length), args);
        done = tag->index + tag->length;
    }
    replaced.append(text, done);

    if (customTag_.empty() || !onCustomKeyword) return replaced;
    try {
        // The search goes on one past the start of the last tag, so one that the handler leaves in
        // place isn't found again. The first exception ends the loop, and later tags stay as
        // written.
        for (auto tag = FindTag(replaced, 0, customTag_); tag; tag = FindTag(replaced, tag->index + 1, customTag_)) {
            replaced = onCustomKeyword(replaced, tag->index, tag->length, tag->name, tag->keyword);
        }
    } catch (const std::exception&) {
        // A failing handler leaves the text as it was before its call.
    }
    return replaced;
}

std::string Manager::ReplaceTag(const std::string& tag, const std::string& keyword, const std::string& asWritten,
                                const Engine::FormatArguments& args) const {
    if (tag == "key") return Find(texts_, keyword);
    if (tag == "sys") return Find(systemTexts_, keyword);
    // A keyword that is no number becomes -1 and fails the range check, as does index 2 with two
    // arguments; the tag then stays visible as written.
    const int32_t index = Engine::ParseNumber<int32_t>(keyword).value_or(-1);
    const bool isArgument = index >= 0 && index < std::ssize(args);
    return isArgument ? args[index].Text() : asWritten;
}

void Manager::AddJson(const std::string& jsonText) {
    const auto document = Common::Json::Data::CreateFromJsonText(jsonText);
    // Thrown before the table is touched.
    if (!document) throw std::invalid_argument("a text document is not valid JSON");
    // Keys that exist already get the new text; the others stay, so documents can be added on top
    // of each other.
    for (const auto& [key, value] : document->Dict()) instance_->texts_[key] = value->String();
}

void Manager::SetJson(const std::string& jsonData) {
    Clear();
    AddJson(jsonData);
}

}  // namespace ZLKIT::Text
