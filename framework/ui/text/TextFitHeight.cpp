#include "framework/ui/text/TextFitHeight.h"

#include <algorithm>
#include <functional>

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::GUI {

void TextFitHeight::ResizeFontToFitHeight() {
    auto* view = GetComponent<Engine::Text>();
    const size_t now = std::hash<std::string>()(view->GetText());
    if (now == hash && room == transform->Size()) return;
    hash = now;
    room = transform->Size();

    settings = view->Style();
    settings.fitsBest = false;
    settings.size = maxSize;
    const auto fits = [&] {
        return Engine::Text::Measure(view->GetText(), settings, settings.wraps ? room.x : 0).y <= room.y;
    };
    while (!fits()) {
        settings.size = std::max(settings.size - 1, minSize);
        if (settings.size == minSize) break;
    }
    if (view->Style().size != settings.size) view->SetStyle(settings);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::TextFitHeight)
