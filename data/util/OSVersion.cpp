#include "data/util/OSVersion.h"

#include <sys/utsname.h>

#include <charconv>
#include <sstream>

namespace Ivra::Util::OS {

namespace {

std::optional<int32_t> ToNumber(const std::string& text) {
    int32_t number = 0;
    const char* end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && rest == end ? std::optional(number) : std::nullopt;
}

}  // namespace

std::string OSVersion::GetOSVersion() {
    utsname system{};
    return uname(&system) == 0 ? std::string(system.sysname) + " " + system.release : "";
}

std::vector<int32_t> OSVersion::GenerateOSVersionInts(const std::optional<std::string>& osVersion) {
    std::istringstream words(osVersion ? *osVersion : GetOSVersion());
    for (std::string word; words >> word;) {
        if (word.find('.') == std::string::npos && !ToNumber(word)) continue;
        std::vector<int32_t> numbers;
        std::istringstream pieces(word + ".");  // so that an empty last piece counts, too
        for (std::string piece; std::getline(pieces, piece, '.');) numbers.push_back(ToNumber(piece).value_or(0));
        return numbers;
    }
    return {};
}

}  // namespace Ivra::Util::OS
