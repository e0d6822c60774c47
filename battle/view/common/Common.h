#pragma once

namespace Ivra::Scenes::Common {}

// Within the battle, "Common" is both what its own views share and what all screens share.
namespace Ivra::Scenes::Battle::Common {
using namespace Scenes::Common;
}
