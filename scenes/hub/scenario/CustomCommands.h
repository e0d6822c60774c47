#pragma once

#include "scenes/hub/scenario/engine/Command.h"

namespace Ivra::NovelExtension {

// One of the game's own commands; nullptr for those of every story.
Novel::CommandPtr CreateCustomCommand(const Novel::Row& row);

}  // namespace Ivra::NovelExtension
