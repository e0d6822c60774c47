#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Http::MultiGacha {
struct MultiGachaLineup;
struct MultiGachaResumeInfo;
}  // namespace Ivra::Http::MultiGacha

namespace Ivra::Scenes::Gacha::Multi::Summon {

// What "Gacha.Multi.Summon" is opened with: the draw of a shared lottery.
struct Argument : Engine::Boxed {
    std::string ReturnPlace;  // the scene that follows
    int64_t MultiGachaSessionId = 0;
    std::vector<std::shared_ptr<Http::MultiGacha::MultiGachaLineup>> MultiGachaLineups;
    std::shared_ptr<Http::MultiGacha::MultiGachaResumeInfo> ResumeInfo;  // only when it goes on after an interruption
};

}  // namespace Ivra::Scenes::Gacha::Multi::Summon
