/*
 * Guides the player to one control by darkening and blocking what surrounds it. LeaveOnly creates
 * the guide under the control's root canvas and keeps it in `instance`, so there is one at a time.
 * OnFrame follows the control and stores the hole in `shown_`, from which BuildMesh draws. Release
 * gives the list back and removes the guide.
 */
#include "scenes/tutorial/PleaseTap.h"

#include <algorithm>
#include <string>

#include "engine/base/Log.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Tutorial {

void PleaseTap::LeaveOnly(std::string_view path) {
    const Engine::SceneObject* const control = Engine::EventSystem::Find(path);
    // The null still goes to the other overload, which takes the former guide away.
    if (!control) Engine::Log::Fault("The tutorial finds no \"" + std::string(path) + "\" to point at");
    LeaveOnly(control);
}

void PleaseTap::LeaveOnly(const Engine::SceneObject* control) {
    // Must come before the new list is disabled: if both controls lie in the same list, a later
    // Release would set it moving again.
    Release();
    if (!control) return;
    Engine::Canvas* const canvas = control->GetComponentInParent<Engine::Canvas>();
    if (!canvas) return;
    instance = ZLKIT::GUI::Manager::Create<PleaseTap>("Prefabs/_Common/PleaseTap", canvas->RootCanvas()->transform);
    if (!instance) return;
    instance->control_ = control->transform;
    instance->list_ = control->GetComponentInParent<Engine::ScrollView>();
    if (Engine::ScrollView* const list = instance->list_) {
        list->Show(*control->transform);
        list->SetEnabled(false);
    }
}

void PleaseTap::Release() {
    if (!instance) return;
    if (instance->list_) instance->list_->SetEnabled(true);
    Engine::SceneObject::Destroy(instance->gameObject);
    instance = nullptr;
}

// True means that the guide catches the touch; within the control it falls through. The hole's
// being dark for a while changes nothing here.
bool PleaseTap::IsHit(Engine::Vector2 screenPoint, const Engine::Camera* camera) const {
    return control_ && !Engine::IsInside(*control_, screenPoint, camera);
}

bool PleaseTap::IsTapped() const {
    const Engine::Camera* const camera = gameObject->GetComponentInParent<Engine::Canvas>()->RootCanvas()->camera;
    return std::ranges::any_of(Engine::Input::Touches(), [&](const Engine::Touch& touch) {
        return touch.phase == Engine::Touch::Phase::Ended && Engine::IsInside(*control_, touch.position, camera);
    });
}

// In the own space.
Engine::Rect PleaseTap::Hole() const {
    // Two opposite corners go through world space, so differing scales are allowed for. This
    // suffices while neither side is rotated against the other.
    const Engine::Rect area = control_->GetRect();
    const Engine::Vector3 low = transform->ToLocalPoint(control_->ToWorldPoint({area.x, area.y}));
    const Engine::Vector3 high = transform->ToLocalPoint(control_->ToWorldPoint({area.Right(), area.Top()}));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void PleaseTap::OnFrame() {
    if (instance != this) return;  // another one has taken its place
    if (!control_ || !control_->gameObject->IsActive()) return Release();
    constexpr double kWay = 3;  // seconds: whoever is still here then is shown it again
    const double now = Engine::Time::UnscaledNow();
    // A tap at second 10 hides hole and finger until 13. Unscaled time keeps this independent of
    // the game's speed.
    if (IsTapped()) hiddenUntil_ = now + kWay;
    const bool isShown = now >= hiddenUntil_;
    finger->gameObject->SetActive(isShown);
    const Engine::Rect hole = isShown ? Hole() : Engine::Rect();
    // The mesh is rebuilt only when the hole changes; an empty one darkens everything.
    if (hole == shown_) return;
    shown_ = hole;
    // It points from below or, where the screen ends there or the menu's tabs lie, from above.
    constexpr float kFinger = 104, kTabs = 112;
    // With the lower edge at -640, a hole at -400 leaves room (-616) and is pointed at from below;
    // one at -500 (-716) is not.
    const bool isBelow = hole.y - kFinger - kTabs >= transform->GetRect().y;
    finger->SetLocalPosition({hole.Centre().x, isBelow ? hole.y : hole.Top(), 0});
    finger->SetLocalAngles({0, 0, isBelow ? 0.f : 180.f});
    MarkMesh();
}

void PleaseTap::BuildMesh(Engine::MeshBuffer& mesh) {
    const Engine::Rect all = transform->GetRect();
    const Engine::Color32 color(color_);
    const auto add = [&](float left, float bottom, float right, float top) {
        mesh.AddQuad({{{{left, bottom}, color, {}, {}},
                       {{left, top}, color, {}, {}},
                       {{right, top}, color, {}, {}},
                       {{right, bottom}, color, {}, {}}}});
    };
    // Bottom and top strips take the full width, the side ones just the hole's height. Overlapping
    // strips would look darker where the colour is translucent.
    add(all.x, all.y, all.Right(), shown_.y);
    add(all.x, shown_.Top(), all.Right(), all.Top());
    add(all.x, shown_.y, shown_.x, shown_.Top());
    add(shown_.Right(), shown_.y, all.Right(), shown_.Top());
}

}  // namespace Ivra::Scenes::Tutorial

REGISTER_COMPONENT(Ivra::Scenes::Tutorial::PleaseTap)
VIEW_TEMPLATE("Prefabs/_Common/PleaseTap", Ivra::Scenes::Tutorial::PleaseTap)
