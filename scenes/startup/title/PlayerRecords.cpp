#include "scenes/startup/title/PlayerRecords.h"

#include "scenes/common/CommonServices.h"
#include "scenes/minigame/word_making/Scene.h"

namespace Ivra::Scenes::Title {

void DeletePlayerRecords() {
    using namespace MiniGame::WordMaking::Game;
    Recorder::DeleteFile(Model::ResultRecordPath());
    Common::CommonServices::current.clearDeckView();
}

}  // namespace Ivra::Scenes::Title
