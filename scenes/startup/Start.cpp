#include "scenes/startup/Start.h"

#include "scenes/common/CommonServices.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes {

void Start() {
    Common::Start();
    Common::CommonServices::current.applyResolution = &Setting::Option::Performance::QualityManager::ResolutionSet;
}

}  // namespace Ivra::Scenes
