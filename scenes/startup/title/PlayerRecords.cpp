#include "scenes/startup/title/PlayerRecords.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "scenes/common/CommonServices.h"

namespace Ivra::Scenes::Title {

void DeletePlayerRecords() {
    std::error_code ignored;
    std::filesystem::remove(Engine::Files::TemporaryFolder() / "WordMaking" / "ResultRecord", ignored);
    Common::CommonServices::current.clearDeckView();
}

}  // namespace Ivra::Scenes::Title
