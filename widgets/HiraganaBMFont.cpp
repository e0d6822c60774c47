#include "widgets/HiraganaBMFont.h"

#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common {

void HiraganaBMFont::SetLetter(char16_t letter) { text->SetText(Engine::ToUtf8(std::u16string(1, letter))); }

void HiraganaBMFont::SetLetters(const Engine::SceneObject& effect, char16_t letter) {
    for (HiraganaBMFont* font : effect.GetComponentsInChildren<HiraganaBMFont>(true)) font->SetLetter(letter);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::HiraganaBMFont)
