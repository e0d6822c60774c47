#include "data/util/OSVersion.h"

#include <sys/utsname.h>

#include <sstream>

#include "engine/base/Parse.h"

namespace Ivra::Util::OS {

std::string OSVersion::GetOSVersion() {
    utsname system{};
    return uname(&system) == 0 ? std::string(system.sysname) + " " + system.release : "";
}

std::vector<int32_t> OSVersion::GenerateOSVersionInts(const std::optional<std::string>& osVersion) {
    std::istringstream words(osVersion ? *osVersion : GetOSVersion());
    for (std::string word; words >> word;) {
        if (word.find('.') == std::string::npos && !Engine::ParseNumber<int32_t>(word)) continue;
        std::vector<int32_t> numbers;
        std::istringstream pieces(word + ".");  // so that an empty last piece counts, too
        for (std::string piece; std::getline(pieces, piece, '.');)
            numbers.push_back(Engine::ParseNumber<int32_t>(piece).value_or(0));
        return numbers;
    }
    return {};
}

}  // namespace Ivra::Util::OS
