#pragma once

// The screen on which a developer chooses the game server. The game starts anew with the one chosen.
namespace Ivra::Scenes::DebugServerSelect {

void OpenServerChoice();

}  // namespace Ivra::Scenes::DebugServerSelect
