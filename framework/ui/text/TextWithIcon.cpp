#include "framework/ui/text/TextWithIcon.h"

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::GUI {

bool TextWithIcon::Place(Engine::Image& image, const Icon& icon) {
    if (!image.GetSprite()) return false;
    const Engine::Vector2 size = image.GetSprite()->rect.Size();
    const float width = icon.w * iconScale;
    image.transform->SetAnchoredPosition(icon.pos);
    image.transform->SetSizeDelta({width, size.x > 0 ? size.y / size.x * width : 0});
    return true;
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::TextWithIcon)
