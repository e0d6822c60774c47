#include "server/SealedForm.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Digest.h"
#include "engine/base/Parse.h"

namespace {

int Digit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    const int letter = (c | 0x20) - 'a';
    return letter >= 0 && letter < 6 ? letter + 10 : -1;
}

std::optional<std::string> FromHex(std::string_view text) {
    std::string bytes;
    for (size_t i = 0; i + 1 < text.size(); i += 2) {
        const int high = Digit(text[i]), low = Digit(text[i + 1]);
        if (high < 0 || low < 0) return std::nullopt;
        bytes += static_cast<char>(high * 16 + low);
    }
    return text.size() % 2 == 0 ? std::optional(bytes) : std::nullopt;
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size() && Digit(text[i + 1]) >= 0 && Digit(text[i + 2]) >= 0) {
            plain += static_cast<char>(Digit(text[i + 1]) * 16 + Digit(text[i + 2]));
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

}  // namespace

Form::Form(std::string_view text) {
    while (!text.empty()) {
        const std::string_view field = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(field.size() + 1, text.size()));
        const size_t equals = field.find('=');
        if (equals != field.npos)
            fields_.emplace_back(Unescape(field.substr(0, equals)), Unescape(field.substr(equals + 1)));
    }
}

std::string Form::Text(std::string_view name) const {
    const auto found =
        std::find_if(fields_.begin(), fields_.end(), [&](const auto& field) { return field.first == name; });
    return found == fields_.end() ? "" : found->second;
}

int64_t Form::Number(std::string_view name) const {
    const std::vector<int64_t> numbers = Numbers(name);
    return numbers.empty() ? 0 : numbers.front();
}

std::vector<int64_t> Form::Numbers(std::string_view name) const {
    std::vector<int64_t> numbers;
    for (const auto& [field, value] : fields_) {
        if (field != name) continue;
        const auto number = Engine::ParseNumber<int64_t>(value);
        if (!number) throw std::invalid_argument("no number in " + std::string(name));
        numbers.push_back(*number);
    }
    return numbers;
}

// Four bytes of the plain form's digest, the form masked with the digest of those, and a digest of the form with the
// key.
std::optional<Form> OpenForm(std::string_view sealedHex, std::string_view key, std::string_view sealText) {
    constexpr size_t kHead = 4, kSeal = 16;
    const auto bytes = FromHex(sealedHex);
    if (!bytes || bytes->size() < kHead + kSeal) return std::nullopt;
    const std::string head = bytes->substr(0, kHead), seal = bytes->substr(bytes->size() - kSeal);
    const std::string mask = Engine::Md5(head);
    std::string form = bytes->substr(kHead, bytes->size() - kHead - kSeal);
    for (size_t i = 0; i < form.size(); ++i) form[i] ^= mask[i % mask.size()];

    const std::string whole = std::string(key) + std::string(sealText);
    const bool isRight = whole.size() >= 9 && Engine::Md5(form + whole.substr(2, 7) + ' ') == seal &&
                         Engine::Md5(form).substr(0, kHead) == head;
    return isRight ? std::optional(Form(form)) : std::nullopt;
}
