#include "scenes/home/EndTime.h"

#include "data/util/Static.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Home {

std::string EndTimeText(const std::string& key, int64_t end_ts) {
    const auto end = Util::DateTimeExtension::FromUnixTime(end_ts);
    return ZLKIT::Text::Manager::GetText(
        key, {end.Year(), end.Month(), end.Day(), end.ToString("ddd"), end.Hour(), end.ToString("mm")});
}

}  // namespace Ivra::Scenes::Home
