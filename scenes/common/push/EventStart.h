#pragma once

namespace Ivra::Scenes::Common {

// The player is told when the next event begins, if he wants to know. The server remembers that for all his devices.

// At home: what the server remembers counts from here on. It is asked once after each login.
void FetchEventPush();
void ChooseEventPush(bool isWanted);

}  // namespace Ivra::Scenes::Common
