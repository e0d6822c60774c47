/*
 * Reads the revision number from a text file once and keeps it for later calls.
 */
#include "framework/net/ClientRevision.h"

#include <string>

#include "engine/base/Files.h"
#include "framework/net/json/Convert.h"

namespace ZLKIT::Common::Git {

int32_t ClientRevision::No() {
    if (no != -1) return no;
    const auto path = Engine::Files::ContentFolder().parent_path() / "Temp" / "gitinfo.txt";
    if (std::optional<std::string> text = Engine::Files::ReadWhole(path)) {
        std::erase_if(*text, [](char c) { return c == '\n' || c == ' '; });
        const int64_t number = Json::ToLong(*text).value_or(0);
        // A number that doesn't fit in 32 bits, such as 3000000000, becomes 0, like a text that is
        // no number. A missing file leaves -1, so the next call looks again.
        no = number == static_cast<int32_t>(number) ? static_cast<int32_t>(number) : 0;
    }
    return no;
}

}  // namespace ZLKIT::Common::Git
