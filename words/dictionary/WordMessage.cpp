#include "words/dictionary/WordMessage.h"

#include <algorithm>
#include <limits>
#include <msgpack.hpp>
#include <stdexcept>

#include "engine/base/Utf.h"

namespace Ivra::Util::WordDictionary {

namespace {

enum Field { Id, Reading, DisplayText, Meaning, Frequency, Themes, IsDisable, AuthorId, MeaningTruncated, FieldCount };

// Most meanings are plain ASCII, which is told much faster than letters are decoded.
bool IsText(std::string_view bytes) {
    const bool isAscii = std::ranges::all_of(bytes, [](char byte) { return static_cast<signed char>(byte) >= 0; });
    return isAscii || Engine::IsValidUtf8(bytes);
}

// Gets the file's values one by one and puts them where they belong.
class WordReader : public msgpack::null_visitor {
public:
    explicit WordReader(size_t fileSize) : fileSize_(fileSize) {}
    std::vector<WordMessage> words;

    bool start_array(uint32_t count) {
        ++depth_;
        if (IsSkipped()) return true;
        if (depth_ == 1) {
            words.reserve(std::min<size_t>(count, fileSize_ / 16));  // the count may be damage
        } else if (depth_ == 2) {
            words.push_back({.theme_no = {}});
            field_ = -1;
        } else if (depth_ == 3 && field_ == Themes) {
            words.back().theme_no.reserve(std::min<size_t>(count, 16));
        } else {
            Fail();
        }
        return true;
    }
    bool start_array_item() {
        if (depth_ == 2) ++field_;
        return true;
    }
    bool end_array() {
        if (--depth_ == 1) field_ = -1;
        return true;
    }
    bool start_map(uint32_t) { return SkipOrFail(); }

    bool visit_nil() {
        const bool isText = field_ == Reading || field_ == DisplayText || field_ == Meaning;
        if (depth_ < 2 || (depth_ == 2 && (isText || field_ == Themes))) return true;
        return SkipOrFail();
    }
    bool visit_boolean(bool value) {
        if (IsSkipped()) return true;
        if (depth_ != 2 || (field_ != IsDisable && field_ != MeaningTruncated)) Fail();
        if (field_ == IsDisable) {
            words.back().is_disable = value;
        } else {
            words.back().meaning_truncated = value;
        }
        return true;
    }
    bool visit_positive_integer(uint64_t value) {
        if (!IsSkipped() && value > std::numeric_limits<int32_t>::max()) Fail();
        return TakeNumber(static_cast<int32_t>(value));
    }
    bool visit_negative_integer(int64_t value) {
        if (!IsSkipped() && value < std::numeric_limits<int32_t>::min()) Fail();
        return TakeNumber(static_cast<int32_t>(value));
    }
    bool visit_str(const char* text, uint32_t size) {
        if (IsSkipped()) return true;
        if (depth_ != 2) Fail();
        const std::string_view value(text, size);
        if (!IsText(value)) Fail();
        WordMessage& word = words.back();
        switch (field_) {
            case Reading:
                word.text = value;
                break;
            case DisplayText:
                word.displayText = value;
                break;
            case Meaning:
                word.meaning = value;
                break;
            default:
                Fail();
        }
        return true;
    }
    bool visit_float32(float) { return SkipOrFail(); }
    bool visit_float64(double) { return SkipOrFail(); }
    bool visit_bin(const char*, uint32_t) { return SkipOrFail(); }
    bool visit_ext(const char*, uint32_t) { return SkipOrFail(); }

private:
    // Inside a field that only newer versions know.
    bool IsSkipped() const { return field_ >= FieldCount; }
    bool SkipOrFail() const {
        if (!IsSkipped()) Fail();
        return true;
    }
    bool TakeNumber(int32_t value) {
        if (IsSkipped()) return true;
        if (depth_ == 3) {
            words.back().theme_no.push_back(value);
            return true;
        }
        if (depth_ != 2) Fail();
        WordMessage& word = words.back();
        switch (field_) {
            case Id:
                word.id = value;
                break;
            case Frequency:
                word.frequency = value;
                break;
            case AuthorId:
                word.author_id = value;
                break;
            default:
                Fail();
        }
        return true;
    }
    [[noreturn]] void Fail() const {
        throw std::runtime_error("word " + std::to_string(words.size()) + " of the dictionary file has a wrong field " +
                                 std::to_string(field_));
    }

    const size_t fileSize_;
    int depth_ = 0;   // open arrays: 1 is the list, 2 a word, 3 its themes
    int field_ = -1;  // of the word that is being read
};

}  // namespace

void WordMessageFormatter::Serialize(std::string& output, const WordMessage* word) {
    struct Appender {
        std::string& text;
        void write(const char* bytes, size_t size) { text.append(bytes, size); }
    } appender{output};
    msgpack::packer<Appender> packer(appender);
    if (!word) {
        packer.pack_nil();
        return;
    }
    const auto packText = [&packer](const std::string& text) {
        if (text.empty()) {
            packer.pack_nil();
        } else {
            packer.pack(text);
        }
    };
    packer.pack_array(FieldCount);
    packer.pack(word->id);
    packText(word->text);
    packText(word->displayText);
    packText(word->meaning);
    packer.pack(word->frequency);
    packer.pack(word->theme_no);
    packer.pack(word->is_disable != 0);
    packer.pack(word->author_id);
    packer.pack(word->meaning_truncated);
}

std::vector<WordMessage> WordMessageFormatter::Deserialize(std::string_view file) {
    if (file.empty()) return {};
    WordReader reader(file.size());
    if (!msgpack::parse(file.data(), file.size(), reader)) throw std::runtime_error("the dictionary file is cut off");
    return std::move(reader.words);
}

}  // namespace Ivra::Util::WordDictionary
