#include "scenes/home/EndTime.h"

#include "framework/net/time/UnixTime.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Home {

std::string EndTimeText(const std::string& key, int64_t end_ts) {
    const auto end = ZLKIT::Common::Time::UnixTime::ConvertDateTime(end_ts);
    return ZLKIT::Text::Manager::GetText(
        key, {end.Year(), end.Month(), end.Day(), end.ToString("ddd"), end.Hour(), end.ToString("mm")});
}

}  // namespace Ivra::Scenes::Home
