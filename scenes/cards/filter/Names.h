#pragma once

#include <string>

#include "scenes/cards/conditions/Choices.h"

namespace Ivra::Scenes::Common::CardFilter {

// What the player reads on a button of the filter, and for one of the values that it offers.
std::string NameOf(FilterType type);
std::string NameOf(FilterType type, int32_t value);
std::string InOneLine(std::string name);
// All that he has chosen with it, in short.
std::string DescribeChoice(FilterType type, int64_t choice);
// The picture of a button or value that has one; empty for the others.
std::string IconOf(FilterType type);
std::string IconOf(FilterType type, int32_t value);

}  // namespace Ivra::Scenes::Common::CardFilter
