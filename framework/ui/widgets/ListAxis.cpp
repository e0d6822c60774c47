#include "framework/ui/widgets/ListAxis.h"

namespace ZLKIT::GUI {

using Engine::Transform;
using Engine::Vector2;

float ListAxis::Length(const Transform& rectangle) const { return rectangle.Size().*Part(); }

void ListAxis::SetContentLength(Transform& content, float length) const {
    const auto part = Part(), across = isVertical_ ? &Vector2::x : &Vector2::y;
    Vector2 min = content.AnchorMin(), max = content.AnchorMax(), pivot = content.Pivot(), size = content.SizeDelta();
    const Vector2 place = content.AnchoredPosition();
    // Without a width of its own it takes that of the view.
    if (min.*across == max.*across && size.*across <= 0) {
        min.*across = 0;
        max.*across = 1;
        pivot.*across = 0.5f;
    }
    min.*part = max.*part = pivot.*part = Beginning();
    size.*part = length;
    content.SetAnchors(min, max);
    content.SetPivot(pivot);
    content.SetSizeDelta(size);
    content.SetAnchoredPosition(place);
}

float ListAxis::Scrolled(const Transform& content) const {
    return isVertical_ ? content.AnchoredPosition().y : -content.AnchoredPosition().x;
}

void ListAxis::Scroll(Transform& content, float to) const {
    const Vector2 now = content.AnchoredPosition();
    content.SetAnchoredPosition(isVertical_ ? Vector2{now.x, to} : Vector2{-to, now.y});
}

void ListAxis::HangItem(Transform& item, float length) const {
    const auto part = Part();
    Vector2 min = item.AnchorMin(), max = item.AnchorMax(), pivot = item.Pivot(), size = item.SizeDelta();
    if (min.*part == Beginning() && max.*part == Beginning()) return;
    if (min.*part != max.*part || size.*part <= 0) size.*part = length;
    min.*part = max.*part = pivot.*part = Beginning();
    item.SetAnchors(min, max);
    item.SetPivot(pivot);
    item.SetSizeDelta(size);
}

}  // namespace ZLKIT::GUI
