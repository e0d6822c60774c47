#include "framework/ui/widgets/ListAxis.h"

#include "engine/assets/Dressing.h"
#include "engine/ui/ScrollView.h"

namespace ZLKIT::GUI {

using Engine::Transform;
using Engine::Vector2;

float ListAxis::Length(const Transform& rectangle) const { return rectangle.Size().*Along(); }

void ListAxis::SetContentLength(Transform& content, float length) const {
    const auto along = Along(), across = isVertical_ ? &Vector2::x : &Vector2::y;
    Vector2 min = content.AnchorMin(), max = content.AnchorMax(), pivot = content.Pivot(), size = content.SizeDelta();
    const Vector2 place = content.AnchoredPosition();
    // Without a width of its own it takes that of the view.
    if (min.*across == max.*across && size.*across <= 0) {
        min.*across = 0;
        max.*across = 1;
        pivot.*across = 0.5f;
    }
    min.*along = max.*along = pivot.*along = Beginning();
    size.*along = length;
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
    const auto along = Along();
    Vector2 min = item.AnchorMin(), max = item.AnchorMax(), pivot = item.Pivot(), size = item.SizeDelta();
    if (min.*along == Beginning() && max.*along == Beginning()) return;
    if (min.*along != max.*along || size.*along <= 0) size.*along = length;
    min.*along = max.*along = pivot.*along = Beginning();
    item.SetAnchors(min, max);
    item.SetPivot(pivot);
    item.SetSizeDelta(size);
}

void DressList(Engine::SceneObject& list, const std::string& label) {
    if (!list.GetComponent<Engine::ScrollView>()) {
        auto* scroll = list.AddComponent<Engine::ScrollView>();
        Engine::Dressing::Find (*scroll)(*scroll, "");
    }
    if (!label.empty()) Engine::Dressing::GiveSize(list, 560, 640);
}

}  // namespace ZLKIT::GUI
