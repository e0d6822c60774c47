#include "framework/ui/widgets/PageView.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Dressing.h"
#include "engine/frame/Time.h"
#include "framework/ui/factory/Manager.h"

namespace ZLKIT::GUI {

using Engine::SceneObject;
using Engine::Transform;
using Engine::Vector2;

template <class Source>
void PageView::SetupCopies(int pageCount, const Source& source) {
    std::vector<SceneObject*> made;
    for (const char* name : {"0", "1"}) {
        if (SceneObject* page = Manager::Create(source, contentRoot, "", name)) made.push_back(page);
    }
    Setup(pageCount, made);
}

void PageView::Setup(int pageCount, const Engine::TemplateAsset& obj) { SetupCopies(pageCount, obj); }
void PageView::Setup(int pageCount, const SceneObject* obj) { SetupCopies(pageCount, obj); }

void PageView::Setup(int pageCount, const std::vector<SceneObject*>& gos) {
    count = pageCount;
    for (size_t i = 0; i < std::min(gos.size(), contents.size()); ++i) {
        contents[i] = gos[i]->transform;
        contents[i]->SetAnchoredPosition(contents[i]->AnchoredPosition() + Way() * static_cast<float>(i));
        gos[i]->SetActive(i == 0);
        if (onStart) onStart(static_cast<int>(i), gos[i]);
    }
    move = Move::None;
    active = current = 0;
    down = false;
    if (onChange && contents[0]) onChange(0, contents[0]->gameObject);
}

Vector2 PageView::Way() const {
    const Vector2 size = viewport->Size();
    return direction == Direction::Horizontal ? Vector2{size.x, 0} : Vector2{0, -size.y};
}

void PageView::Play(bool forward) {
    if (move != Move::None) return;
    move = forward ? Move::Next : Move::Back;
    Exec();
}

void PageView::OnBeginDrag(Engine::PointerEvent& event) {
    if (move != Move::None && !down) return;
    downPos = event.position;
    time = Engine::Time::UnscaledNow();
    down = true;
}

void PageView::OnEndDrag(Engine::PointerEvent& event) {
    constexpr double kLongestFlick = 1;
    if (!down || move != Move::None) return;
    down = false;
    if (Engine::Time::UnscaledNow() - time >= kLongestFlick) return;
    const Vector2 way = event.position - downPos;
    const bool isHorizontal = direction == Direction::Horizontal;
    // Pages come from the right and from below.
    const float forward = isHorizontal ? -way.x : way.y, across = isHorizontal ? way.y : way.x;
    if (std::abs(forward) > std::abs(across) && std::abs(forward) > scrollDistance) Play(forward > 0);
}

void PageView::Exec() {
    Transform *outgoing = contents[active], *incoming = contents[active ^ 1];
    if (move == Move::None || !outgoing || !incoming || count <= 0) {
        move = Move::None;
        return;
    }
    const bool isNext = move == Move::Next;
    current = (current + (isNext ? 1 : count - 1)) % count;
    const Vector2 way = isNext ? Way() : -Way();
    const Vector2 place = incoming->AnchoredPosition();
    incoming->gameObject->SetActive(true);
    incoming->SetAnchoredPosition(direction == Direction::Horizontal ? Vector2{way.x, place.y}
                                                                     : Vector2{place.x, way.y});
    for (int i = 0; i < 2; ++i) moveTo[i] = contents[i]->AnchoredPosition() - way;
    if (onChange) onChange(current, incoming->gameObject);
}

void PageView::OnFrame() {
    if (move == Move::None || !contents[0] || !contents[1]) return;
    const float rest = std::pow(1 - std::clamp(scrollSpeed, 0.f, 1.f), Engine::Time::Delta() * 60);
    for (int i = 0; i < 2; ++i) {
        contents[i]->SetAnchoredPosition(Lerp(contents[i]->AnchoredPosition(), moveTo[i], 1 - rest));
    }
    if ((contents[0]->AnchoredPosition() - moveTo[0]).Length() >= 0.5f) return;
    move = Move::None;
    contents[active]->gameObject->SetActive(false);
    for (int i = 0; i < 2; ++i) contents[i]->SetAnchoredPosition(moveTo[i]);
    active ^= 1;
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::PageView)

// The finger drags whatever is drawn on the object.
REGISTER_DRESSING(ZLKIT::GUI::PageView, [](Engine::Component& widget, const std::string& label) {
    Engine::Dressing::AddSheet(*widget.gameObject, "#FFFFFF00");
    if (!label.empty()) Engine::Dressing::GiveSize(*widget.gameObject, 560, 320);
})
