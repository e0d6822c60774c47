#pragma once

#include <cstdint>
#include <string>

namespace Ivra::Scenes::Home {

// A text of the table that says until when something lasts. It gets the year, the month, the day, the day of the week,
// the hour and the minute.
std::string EndTimeText(const std::string& key, int64_t end_ts);

}  // namespace Ivra::Scenes::Home
