#pragma once

#include <vector>

#include "assets/bundles/Manager.h"
#include "assets/sound/SoundResource.h"
#include "engine/object/Routine.h"

namespace Ivra::Util {

namespace Ab = ZLKIT::Ab;
using SoundResource = IVKT::Sound::SoundResource;

// Loads bundles, downloading what isn't on the device, lets `take` have each one that could be loaded, and gives them
// back in the frame after its end. A failure ends all that its loader has in hand, for whomever: what was dropped with
// it is loaded again.
Engine::Routine LoadBundles(std::vector<Ab::DataPtr> datas, bool async, Ab::Loader::Loaded take);

}  // namespace Ivra::Util
