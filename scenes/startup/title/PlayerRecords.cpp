#include "scenes/startup/title/PlayerRecords.h"

#include "scenes/common/CommonServices.h"
#include "scenes/minigame/Start.h"

namespace Ivra::Scenes::Title {

void DeletePlayerRecords() {
    MiniGame::Start::ForgetResults();
    Common::CommonServices::current.clearDeckView();
}

}  // namespace Ivra::Scenes::Title
