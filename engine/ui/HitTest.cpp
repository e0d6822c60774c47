#include "engine/ui/HitTest.h"

#include <algorithm>
#include <tuple>

#include "engine/ui/EventSystem.h"
#include "engine/ui/ScenePart.h"

namespace Engine {

namespace {

// One walk through the scene's tree in search of the topmost hit.
class Search {
public:
    explicit Search(Vector2 point) : point_(point) {
        for (const Transform* root : SceneObject::Roots()) Visit(*root, {});
    }
    GraphicHit Result() const { return best_; }

private:
    struct Inherited {
        const Canvas* canvas = nullptr;   // the topmost one
        const Canvas* sorting = nullptr;  // the one whose place in the order counts
        Camera* camera = nullptr;
        bool takesTouches = true;
    };
    // Where the canvas stands in the order of drawing; inside a canvas the later object covers the earlier.
    struct Place {
        float cameraDepth;
        int layer, order;
        float nearness;

        bool operator<(const Place& o) const {
            return std::tie(cameraDepth, layer, order, nearness) <
                   std::tie(o.cameraDepth, o.layer, o.order, o.nearness);
        }
    };

    void Visit(const Transform& transform, Inherited from) {
        const SceneObject& object = *transform.gameObject;
        if (!object.IsActiveSelf()) return;
        bool isMasked = false;
        for (const auto& component : object.Components()) {
            if (const ScenePart part = PartOf(*component); part == ScenePart::Canvas) {
                const auto* canvas = static_cast<const Canvas*>(component.get());
                if (!canvas->IsEnabled()) return;
                if (!from.canvas) from.camera = CameraOf(*canvas);
                if (!from.canvas) from.canvas = canvas;
                if (!from.sorting || canvas->overridesSorting) from.sorting = canvas;
            } else if (part == ScenePart::CanvasGroup && component->IsEnabled()) {
                const auto* group = static_cast<const CanvasGroup*>(component.get());
                from.takesTouches = group->blocksTouches && (from.takesTouches || group->ignoresParentGroups);
            } else if (part == ScenePart::RectMask && component->IsEnabled()) {
                isMasked = !IsInside(transform, point_, from.camera);
            }
        }
        if (from.canvas && from.takesTouches) {
            for (const auto& component : object.Components()) {
                if (PartOf(*component) == ScenePart::Graphic) Try(static_cast<Graphic&>(*component), from);
            }
        }
        for (const Transform* child : transform.Children()) {
            if (!isMasked || IsScrollbar(*child)) Visit(*child, from);
        }
    }

    static bool IsScrollbar(const Transform& transform) {
        const auto& components = transform.gameObject->Components();
        return std::any_of(components.begin(), components.end(),
                           [](const auto& component) { return PartOf(*component) == ScenePart::Scrollbar; });
    }

    void Try(Graphic& graphic, const Inherited& from) {
        if (!graphic.isTouchTarget || !graphic.IsEnabled()) return;
        const Place place = PlaceOf(from);
        if (best_.graphic && place < bestPlace_) return;
        if (!IsInside(*graphic.transform, point_, from.camera) || !graphic.IsHit(point_, from.camera)) return;
        best_ = {&graphic, from.camera};
        bestPlace_ = place;
    }

    static Place PlaceOf(const Inherited& from) {
        Place place{std::numeric_limits<float>::infinity(), SortingLayers::Order(from.sorting->sortingLayer),
                    from.sorting->sortingOrder, 0};
        if (from.camera) {
            place.cameraDepth = from.camera->depth;
            place.nearness = -from.camera->WorldToScreen(from.canvas->transform->Position()).z;
        }
        return place;
    }

    Vector2 point_;
    GraphicHit best_;
    Place bestPlace_{};
};

}  // namespace

GraphicHit HitTest(Vector2 screenPoint) { return Search(screenPoint).Result(); }

Camera* CameraOf(const Canvas& rootCanvas) {
    if (rootCanvas.camera || !rootCanvas.isWorldSpace) return rootCanvas.camera;
    return Camera::Main();
}

}  // namespace Engine
