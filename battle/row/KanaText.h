#pragma once

#include "engine/ui/Text.h"
#include "words/kana/Kana.h"

namespace Ivra::Scenes::Battle {

// Letters on their frames: small kana are smaller and stand lower.
class KanaText {
public:
    struct Sizes {
        int normal, small;
    };
    static constexpr Sizes OnSlots{52, 42};
    static constexpr Sizes InOptions{46, 36};

    static void Write(Engine::Text& text, const Kana& kana, Sizes sizes);
};

}  // namespace Ivra::Scenes::Battle
