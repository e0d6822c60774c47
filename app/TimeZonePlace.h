#pragma once

#include "data/context/PlatformServices.h"

// Where the device roughly is: in the city after which its time zone is named, or, when that has none, in Greenwich.
// That does for a server on the same machine, where all players are neighbours.
Ivra::Util::LocationReading TimeZonePlace();
