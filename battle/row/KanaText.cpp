#include "battle/row/KanaText.h"

namespace Ivra::Scenes::Battle {

void KanaText::Write(Engine::Text& text, const Kana& kana, Sizes sizes) {
    const bool isSmall = kana.Option() == KanaConfig::Option::Lower;
    text.SetText(kana.String());
    text.transform->SetLocalPosition(isSmall ? Engine::Vector3(5, 5, 0) : Engine::Vector3(0, 7, 0));
    Engine::TextStyle style = text.Style();
    style.size = isSmall ? sizes.small : sizes.normal;
    text.SetStyle(style);
}

}  // namespace Ivra::Scenes::Battle
