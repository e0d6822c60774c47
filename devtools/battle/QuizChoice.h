#pragma once

namespace Ivra::Scenes::Battle::DebugMenu {

// The list of the battle's questions. The one that is chosen there is asked from then on.
void OpenQuizChoice();

}  // namespace Ivra::Scenes::Battle::DebugMenu
