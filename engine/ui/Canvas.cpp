/*
 * Rebuilds the user interface in the Rebuild phase of a frame, or at once through ForceUpdate.
 * Screen canvases are first placed before their cameras. Then layout and notices of new sizes
 * alternate until a walk of the scene finds no change or the rounds run out, and last the stale
 * meshes are built. The remembered sizes and the lists of work are shared by all these steps, so
 * one rebuild must not start inside another.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <unordered_map>

#include "engine/draw/Font.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScenePart.h"

namespace Engine {

namespace {

std::vector<Canvas*> canvases;

// The size that an object's components were told last.
struct ToldSize {
    Ref<const Transform> owner;  // another one may have taken its place in memory
    Vector2 size;
    uint32_t walk;  // when the object was last seen
};
std::unordered_map<const Transform*, ToldSize> toldSizes;
uint32_t walk = 0;
size_t rectangleCount = 0;
std::vector<const Transform*> resized;
std::vector<Graphic*> graphics;

[[maybe_unused]] const bool isInFrame =
    (Runtime::Instance().AddStep(Runtime::Phase::Rebuild, &Canvas::ForceUpdate), true);

// Finds the active graphics, and the rectangles whose size their components don't know yet.
void Look(const Transform& transform) {
    // Skips the whole branch. Its entries in `toldSizes` go stale and are dropped, so the
    // components are told their size again once the branch is active.
    if (!transform.gameObject->IsActiveSelf()) return;
    if (transform.IsRect()) {
        ++rectangleCount;
        ToldSize& told = toldSizes[&transform];
        // A new entry has no owner yet, so a rectangle is told at least once, even when its size
        // is zero.
        if (!told.owner || told.size != transform.Size()) resized.push_back(&transform);
        told.walk = walk;
    }
    for (const auto& component : transform.gameObject->Components()) {
        if (PartOf(*component) == ScenePart::Graphic) graphics.push_back(static_cast<Graphic*>(component.get()));
    }
    for (const Transform* child : transform.Children()) Look(*child);
}

bool LookForChanges() {
    ++walk;
    rectangleCount = 0;
    resized.clear();
    graphics.clear();
    for (const Transform* root : SceneObject::Roots()) Look(*root);
    // Each visited rectangle has an entry, so fewer visits than entries means that some are stale:
    // 5 visits against 7 entries drop the 2 with an older walk number.
    if (rectangleCount < toldSizes.size()) {
        std::erase_if(toldSizes, [](const auto& told) { return told.second.walk != walk; });
    }
    return !resized.empty();
}

}  // namespace

void Canvas::OnCreate() {
    canvases.push_back(this);
    if (IsRoot()) {
        FillScreen();
    } else if (!transform->IsRect()) {
        transform->SetAnchors({0, 0}, {1, 1});
    }
}

void Canvas::OnDestroy() { std::erase(canvases, this); }

bool Canvas::IsRoot() const {
    // Starts at the parent, since a search from the own object would find this canvas itself.
    const Transform* parent = transform->Parent();
    return !parent || !parent->gameObject->GetComponentInParent<Canvas>(true);
}

Canvas* Canvas::RootCanvas() {
    Canvas* root = this;
    for (const Transform* up = transform->Parent(); up; up = up->Parent()) {
        if (auto* canvas = up->gameObject->GetComponent<Canvas>()) root = canvas;
    }
    return root;
}

View Canvas::PlainView() {
    View view;
    view.centre = {Screen::Width() / 2.f, Screen::Height() / 2.f};
    // Pixels per unit, by the height alone: a window 568 pixels high gives 0.5.
    view.scale = static_cast<float>(Screen::Height()) / kHeight;
    return view;
}

void Canvas::FillScreen() {
    if (isWorldSpace || !IsRoot()) return;
    Placement due{{}, {}, 1};
    if (camera) {
        const View view = camera->GetView();
        // In perspective a pixel covers more units the farther away the plane is; in a flat view
        // the distance doesn't matter.
        const float unitsPerPixel = (view.isPerspective ? planeDistance : 1) / view.scale;
        // The scale makes kHeight units fill the picture: 1136 pixels at 0.5 units each are 568
        // units, so it is 0.5.
        due = {view.position + view.forward * planeDistance, camera->transform->Rotation(),
               static_cast<float>(camera->PixelHeight()) * camera->viewport.height * unitsPerPixel / kHeight};
    }
    if (due == placement_) return;
    placement_ = due;
    transform->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    transform->SetPivot({0.5f, 0.5f});
    transform->SetSizeDelta({kWidth, kHeight});
    const Vector3 outer = transform->Parent() ? transform->Parent()->WorldScale() : Vector3{1, 1, 1};
    // Cancels the parent's scale, so that the canvas has the due scale in the world: under a
    // parent of 2, a due 1 becomes 0.5. A parent flattened to 0 on an axis can't be cancelled and
    // is left out.
    const auto share = [&due](float by) { return by != 0 ? due.scale / by : due.scale; };
    transform->SetLocalScale({share(outer.x), share(outer.y), share(outer.z)});
    transform->SetRotation(due.rotation);
    transform->SetPosition(due.position);
}

void Canvas::ForceUpdate() {
    static bool isRunning = false;
    if (isRunning) return;  // asked for by a component that is just being told
    struct Run {
        Run() { isRunning = true; }
        // In a destructor, so that the flag is also cleared when a handler throws.
        ~Run() { isRunning = false; }
    } run;
    for (Canvas* canvas : canvases) canvas->FillScreen();

    // Who is told of a new size may change the size of others.
    constexpr int kMostRounds = 8;
    LayoutGroup::ArrangeAll();
    // The walk comes first in the condition, so it also runs after the last round; `graphics` then
    // lists what is there after the final layout.
    for (int round = 0; LookForChanges() && round < kMostRounds; ++round) {
        for (const Transform* transform : resized) TellSize(*transform);
        LayoutGroup::ArrangeAll();
    }

    // A letter that is new in the font's atlas may move the letters of texts that are finished.
    uint32_t arrangement = 0;
    for (int round = 0; round < kMostRounds && arrangement != Font::Arrangement(); ++round) {
        // Noted before the meshes are built, so that a change caused by building them shows in the
        // condition and brings another round.
        arrangement = Font::Arrangement();
        for (Graphic* graphic : graphics) {
            if (graphic->IsMeshStale() && graphic->IsEnabled()) graphic->Mesh();
        }
    }
}

void Canvas::TellSize(const Transform& transform) {
    // The size is noted before the components hear of it. If one of them resizes this same
    // rectangle, the next walk sees the difference and tells them again.
    ToldSize& told = toldSizes[&transform];
    told.owner = &transform;
    told.size = transform.Size();
    const auto& components = transform.gameObject->Components();
    for (size_t i = 0; i < components.size(); ++i) {
        // Named through this class, since hooks are open to the engine's own classes only.
        if (components[i]->IsEnabled()) (components[i].get()->*&Canvas::OnResize)();
    }
}

const std::vector<std::string>& SortingLayers::Names() {
    // The index in this list is the drawing order, so moving a name changes what covers what.
    // "Default" has to stay, since Order falls back to it; unknown names give its index, 7.
    static const std::vector<std::string> names = {"Sky",     "SkyEff", "MapBack", "MapDefault",  "MapFore",
                                                   "BgObj",   "BgEff",  "Default", "DefaultFore", "FgEff",
                                                   "FgCutIn", "FgUI",   "FgUIF",   "Menu",        "System"};
    return names;
}

int SortingLayers::Order(const std::string& name) {
    const auto& names = Names();
    auto found = std::find(names.begin(), names.end(), name);
    if (found == names.end()) found = std::find(names.begin(), names.end(), "Default");
    return static_cast<int>(found - names.begin());
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Canvas)
REGISTER_COMPONENT(Engine::CanvasGroup)
REGISTER_COMPONENT(Engine::RectMask)
