#pragma once

#include <cstdint>

#include "engine/base/Value.h"

// How other screens open the lottery list, "GachaList".
namespace Ivra::Scenes::GachaList {

struct Argument : Engine::Boxed {
    Argument(int32_t selectedGachaId, bool isList) : selectedGachaId(selectedGachaId), isList(isList) {}

    int32_t selectedGachaId;  // the lottery to open on its own page; 0 for none
    bool isList;              // the list, whatever is selected
};

}  // namespace Ivra::Scenes::GachaList
