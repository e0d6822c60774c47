#pragma once

namespace Ivra::Scenes::Title {

// What the device keeps of a player outside the settings and the data store: it goes with the account.
void DeletePlayerRecords();

}  // namespace Ivra::Scenes::Title
