#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

// One letter that belongs to an effect.
class HiraganaBMFont : public Engine::Component {
public:
    void SetLetter(char16_t letter);
    // All that an effect shows.
    static void SetLetters(const Engine::SceneObject& effect, char16_t letter);

protected:
    Engine::Ref<Engine::Text> text;

public:
    RECORD(HiraganaBMFont, text)
};

}  // namespace Ivra::Scenes::Common
