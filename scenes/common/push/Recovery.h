#pragma once

namespace Ivra::Scenes::Common {

// Plans anew what the player is told when his stamina, or his word tree, is full again: nothing when he doesn't want to
// know, or when it is full already.
void PlanStaminaPush();
void PlanKotonokiPush();

}  // namespace Ivra::Scenes::Common
