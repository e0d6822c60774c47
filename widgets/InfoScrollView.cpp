#include "widgets/InfoScrollView.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common {

InfoScrollView* InfoScrollView::Create(Engine::Transform* parent) {
    instance_ = ZLKIT::GUI::Manager::Create<InfoScrollView>("Prefabs/_Common/UI/info_scroll", parent);
    return instance_;
}

void InfoScrollView::SetText(const std::string& text, ColorPattern pattern) {
    std::string line = text;
    std::replace(line.begin(), line.end(), '\n', ' ');
    if (const auto color = static_cast<size_t>(pattern); color < textColors.size())
        scrollTxt->SetColor(textColors[color]);
    if (line == scrollTxt->GetText() && routine_.IsRunning()) return;
    scrollTxt->SetText(line);
    ReStart();
}

void InfoScrollView::ReStart() {
    routine_.Stop();
    SetPosition(posDefault);
    const bool isWide = scrollTxt->PreferredWidth() > maxTextSize;
    if (!anchor_) anchor_ = scrollTxt->Style().anchor;
    SetAnchor(isWide ? Engine::TextStyle::Anchor::MiddleLeft : *anchor_);
    if (isWide) routine_ = StartRoutine(Scroll());
}

void InfoScrollView::SetAnchor(Engine::TextStyle::Anchor anchor) {
    Engine::TextStyle style = scrollTxt->Style();
    if (style.anchor == anchor) return;
    style.anchor = anchor;
    scrollTxt->SetStyle(style);
}

void InfoScrollView::SetPosition(float x) {
    Engine::Vector3 place = scrollTxt->transform->LocalPosition();
    place.x = x;
    scrollTxt->transform->SetLocalPosition(place);
}

Engine::Routine InfoScrollView::Scroll() {
    const float width = scrollTxt->PreferredWidth();
    while (true) {
        co_await Engine::Seconds{waitSecond};
        for (float x = posDefault; x > -width; x += scrollSpeed * Engine::Time::Delta()) {
            SetPosition(x);
            co_await Engine::NextFrame{};
        }
        for (float x = width; x > posDefault; x += scrollInSpeed * Engine::Time::Delta()) {
            SetPosition(x);
            co_await Engine::NextFrame{};
        }
        SetPosition(posDefault);
    }
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::InfoScrollView)
VIEW_TEMPLATE("Prefabs/_Common/UI/info_scroll", Ivra::Scenes::Common::InfoScrollView)
