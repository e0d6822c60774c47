/*
 * Turns the scene's tree into sorted draws, one pass per view. A collection walks the tree once
 * and notes what is visible with its inherited canvas, alpha, clip and group; each pass then picks
 * what one camera sees, works out distances and clip rectangles for that view, sorts and draws.
 * All passes share one `visuals`, which holds plain pointers into the scene, so a collection must
 * come before drawing and the objects must outlive it. Cameras whose effects change the picture
 * are drawn into textures by `DrawTargets`, and `DrawScreen` lays those down instead of the view,
 * so `DrawTargets` has to come first in a frame.
 */
#include "engine/draw/ScenePainter.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/MeshPainter.h"
#include "engine/draw/Renderer.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/ScenePart.h"

namespace Engine {

namespace {

// Rounds to the nearest pixel for sizes from zero up: 1081 at a scale of 0.5 gives 540.5, and with
// the added half 541.
int Pixels(int screenPixels, float scale) { return static_cast<int>(static_cast<float>(screenPixels) * scale + 0.5f); }

// Where something stands among all that is drawn.
struct Place {
    int layer = 0, order = 0;
    float distance = 0;
    uint32_t sequence = 0;  // in the scene's tree

    bool operator<(const Place& o) const {
        // The two distances stand on swapped sides, so the larger one sorts first: 10 comes before
        // 4, and nearer things are painted over farther ones.
        return std::tie(layer, order, o.distance, sequence) < std::tie(o.layer, o.order, distance, o.sequence);
    }
    // A sequence number is handed out once per collection, so it alone tells whether two places
    // are the same, whatever their distances.
    bool operator==(const Place& o) const { return sequence == o.sequence; }
};

// Something to draw, with all that it has from the objects above it.
struct Visual {
    Graphic* graphic = nullptr;  // this or a renderer
    Renderer* renderer = nullptr;
    const Canvas* canvas = nullptr;  // the topmost one above it; none in the open scene
    float alpha = 1;
    int clip = -1;
    int group = -1;
    Place place;       // in its group, or among all
    Place groupPlace;  // that of its group, or its own

    bool operator<(const Visual& o) const {
        // Parts of one group share its sequence number and are compared by their own places. In
        // all other cases the group places decide, and a visual without a group competes there
        // with its own.
        return groupPlace == o.groupPlace ? place < o.place : groupPlace < o.groupPlace;
    }
};

struct Clip {
    const Transform* mask;
    // An index into the list of clips, or -1. It is always lower than the clip's own index,
    // because the outer mask is visited first.
    int outer;  // a clip further up that counts, too
    PixelRect pixels;
};

struct Group {
    const SortingGroup* group;
    Place place;
};

// What is visible in the scene at this moment, in the order of its tree. Kept from frame to frame for its memory.
class Visuals {
public:
    void Collect() {
        // Clearing keeps the vectors' capacity, so a scene of steady size needs no new memory
        // here.
        all_.clear();
        clips_.clear();
        groups_.clear();
        sequence_ = 0;
        for (const Transform* root : SceneObject::Roots()) Visit(*root, {});
    }

    // What the camera draws; for nullptr, what stands on canvases without a camera.
    void Draw(const Camera* camera, MeshPainter painter) {
        chosen_.clear();
        for (const Visual& visual : all_) {
            if (!IsSeenBy(visual, camera)) continue;
            chosen_.push_back(visual);
            // The distance depends on the viewer, so it goes into the chosen copy and leaves
            // `all_` fit for the next camera.
            SetDistance(chosen_.back(), painter.GetView());
        }
        // The sort needn't be stable, since differing sequence numbers leave no ties. The tree's
        // order is often right already, and the check then spares the sort.
        if (!std::is_sorted(chosen_.begin(), chosen_.end())) std::sort(chosen_.begin(), chosen_.end());

        bounds_ = painter.Bounds();
        // Going from front to back works because an outer clip has a lower index: its pixels are
        // already worked out for this view when an inner one is cut down to them.
        for (Clip& clip : clips_) {
            clip.pixels = painter.PixelsOf(clip.mask->GetRect(), clip.mask->ToWorld())
                              .Common(clip.outer < 0 ? bounds_ : clips_[clip.outer].pixels);
        }
        for (const Visual& visual : chosen_) Draw(visual, painter);
    }

private:
    struct Inherited {
        const Canvas* canvas = nullptr;   // the topmost one
        const Canvas* sorting = nullptr;  // the one whose place in the order counts
        float alpha = 1;
        int clip = -1;
        int outerClip = -1;  // what clips the parent itself
        int group = -1;
    };

    void Visit(const Transform& transform, Inherited from) {
        const SceneObject& object = *transform.gameObject;
        // Leaves out the whole branch, as the children are reached only through this call. `from`
        // is a copy, so what an object changes in it reaches its own branch and not its siblings.
        if (!object.IsActiveSelf()) return;
        int innerClip = from.clip;
        // The first of two passes over the components. It gathers everything that affects drawing,
        // so that a canvas or group counts for a graphic on the same object even if it stands
        // after it.
        for (const auto& component : object.Components()) {
            switch (PartOf(*component)) {
                case ScenePart::Canvas: {
                    const auto* canvas = static_cast<const Canvas*>(component.get());
                    if (!canvas->IsEnabled()) return;
                    // A nested canvas keeps the place of the one above unless it overrides the
                    // sorting. The topmost one sets both pointers, so `sorting` is present
                    // whenever `canvas` is.
                    if (!from.sorting || canvas->overridesSorting) from.sorting = canvas;
                    if (!from.canvas) from.canvas = canvas;
                    break;
                }
                case ScenePart::CanvasGroup: {
                    const auto* group = static_cast<const CanvasGroup*>(component.get());
                    // Alphas multiply down the tree: 0.5 inside 0.5 gives 0.25, or 0.5 if the
                    // inner group ignores its parents.
                    if (group->IsEnabled()) from.alpha = group->alpha * (group->ignoresParentGroups ? 1 : from.alpha);
                    break;
                }
                case ScenePart::SortingGroup: {
                    const auto* group = static_cast<const SortingGroup*>(component.get());
                    // Once a group is set, groups further down are passed over, and their parts
                    // belong to the outer one.
                    if (!group->IsEnabled() || from.group >= 0) break;
                    from.group = static_cast<int>(groups_.size());
                    // The distance stays 0 here, as it differs from camera to camera;
                    // `SetDistance` fills it in on a copy.
                    groups_.push_back(
                        {group, {SortingLayers::Order(group->sortingLayer), group->sortingOrder, 0, ++sequence_}});
                    break;
                }
                case ScenePart::RectMask:
                    if (!component->IsEnabled()) break;
                    innerClip = static_cast<int>(clips_.size());
                    // The new clip goes into `innerClip` and not into `from.clip`, so a mask cuts
                    // its children but not the graphics on its own object.
                    clips_.push_back({&transform, from.clip, {}});
                    break;
                case ScenePart::Scrollbar:
                    // A scrollbar escapes the mask on its parent. With clip 0 made by the parent
                    // and nothing further out, `outerClip` is -1, so the bar and what lies below
                    // it are drawn unclipped.
                    innerClip = from.clip = from.outerClip;
                    break;
                default:
                    break;
            }
        }
        // An alpha of zero hides this object's own parts, but the children are still visited: a
        // group among them that ignores its parents can be visible again.
        if (from.alpha > 0) {
            for (const auto& component : object.Components()) {
                const ScenePart part = PartOf(*component);
                if (part != ScenePart::Graphic && part != ScenePart::Renderer) continue;
                if (component->IsEnabled()) Add(*component, part, from);
            }
        }
        // Must come before the next line, which overwrites the clip that applied to this object
        // itself.
        from.outerClip = from.clip;
        from.clip = innerClip;
        for (const Transform* child : transform.Children()) Visit(*child, from);
    }

    void Add(Component& component, ScenePart part, const Inherited& from) {
        Visual visual;
        visual.canvas = from.canvas;
        visual.alpha = from.alpha;
        visual.clip = from.clip;
        visual.group = from.group;
        visual.place.sequence = ++sequence_;
        if (part == ScenePart::Graphic) {
            // A graphic without a canvas above it has no place in the order and is left out.
            if (!from.canvas) return;
            visual.graphic = static_cast<Graphic*>(&component);
            visual.place.layer = SortingLayers::Order(from.sorting->sortingLayer);
            visual.place.order = from.sorting->sortingOrder;
        } else {
            visual.renderer = static_cast<Renderer*>(&component);
            visual.place.layer = SortingLayers::Order(visual.renderer->sortingLayer);
            visual.place.order = visual.renderer->sortingOrder;
        }
        all_.push_back(visual);
    }

    // A canvas that fills the screen shows all that stands on it through its own camera only.
    static bool IsSeenBy(const Visual& visual, const Camera* camera) {
        // Here nullptr is a match like any other: the pass without a camera gets the canvases that
        // have none. Renderers below such a canvas follow it, too.
        if (visual.canvas && !visual.canvas->isWorldSpace) return visual.canvas->camera == camera;
        if (!camera) return false;
        // Graphics are culled by the layer of their topmost canvas and not by their own; renderers
        // go by their own object.
        const SceneObject* object = visual.graphic ? visual.canvas->gameObject : visual.renderer->gameObject;
        // Moves the layer's bit to the lowest place and tests it: layer 5 is seen when bit 5 of
        // the mask is set. Masking with 31 keeps the shift within 0..31.
        return camera->cullingMask >> (object->layer & 31) & 1;
    }

    void SetDistance(Visual& visual, const View& view) const {
        const auto distanceOf = [&](const Vector3& point) {
            const Vector3 way = point - view.position;
            // In perspective the straight distance counts, otherwise the depth along the view, so
            // that things moved sideways keep their order.
            return view.isPerspective ? way.Length() : Dot(way, view.forward);
        };
        // All that stands on a canvas is as far away as the canvas.
        const float canvasDistance = visual.canvas ? distanceOf(visual.canvas->transform->Position()) : 0;
        visual.place.distance = visual.canvas ? canvasDistance : distanceOf(visual.renderer->Centre());
        visual.groupPlace = visual.place;
        if (visual.group < 0) return;
        const Group& group = groups_[visual.group];
        // Brings along the group's sequence number, by which the sort recognises its parts as
        // belonging together.
        visual.groupPlace = group.place;
        visual.groupPlace.distance = visual.canvas ? canvasDistance : distanceOf(group.group->transform->Position());
    }

    void Draw(const Visual& visual, MeshPainter& painter) {
        MeshPainter::Look look;
        look.clip = visual.clip < 0 ? bounds_ : clips_[visual.clip].pixels;
        if (look.clip.IsEmpty()) return;
        static const std::string kColor = "_Color", kMainTexture = "_MainTex";
        look.material = visual.graphic ? visual.graphic->GetMaterial().get() : visual.renderer->material.get();
        if (look.material) look.tint = look.material->GetColor(kColor);
        TextureAsset texture = visual.graphic ? visual.graphic->MainTexture() : nullptr;
        // A graphic's own texture goes first; the material's is taken for renderers and for
        // graphics that have none.
        if (!texture && look.material) texture = look.material->GetTexture(kMainTexture);
        look.texture = texture.get();
        if (visual.graphic) {
            look.tint = look.tint * visual.graphic->Tint();
            look.hasEvenEdges = true;
            look.snapsToPixels = visual.graphic->SnapsToPixels();
        }
        look.tint.a *= visual.alpha;
        // Fully transparent things are dropped before their mesh is built.
        if (look.tint.a <= 0) return;
        if (visual.graphic) {
            painter.Draw(visual.graphic->BuiltMesh(), visual.graphic->transform->ToWorld(), look);
        } else {
            mesh_.Clear();
            visual.renderer->BuildMesh(mesh_, painter.GetView());
            // `BuildMesh` has already written world space, so no transform of the object is
            // applied, unlike for graphics above.
            painter.Draw(mesh_, Matrix{}, look);
        }
    }

    std::vector<Visual> all_, chosen_;
    std::vector<Clip> clips_;
    std::vector<Group> groups_;
    uint32_t sequence_ = 0;
    PixelRect bounds_;  // of the picture that is being drawn
    MeshBuffer mesh_;
};

Visuals visuals;

// The working effects beside a camera. They are looked for anew each time: there are few cameras.
template <class Each>
void EachEffect(const Camera& camera, const Each& each) {
    for (const auto& component : camera.gameObject->Components()) {
        auto* effect = dynamic_cast<CameraEffect*>(component.get());
        if (effect && component->IsEnabled()) each(*effect);
    }
}

// Draws what a camera sees onto what the painter has begun; `scale` as for the screen.
void DrawView(Camera& camera, int width, int height, float scale, int detail) {
    // Runs before the view is fetched and distances are measured. What is visible was collected
    // earlier, though, so an object switched on here has to wait for the next collection.
    EachEffect(camera, [&](CameraEffect& effect) { effect.OnBeforeDraw(camera); });
    visuals.Draw(&camera, MeshPainter(camera.GetView().Enlarged(scale), width, height, detail));
    EachEffect(camera, [&](CameraEffect& effect) { effect.OnAfterDraw(camera); });
}

void DrawInto(Camera& camera, Texture& target, float scale) {
    Painter& painter = Painter::Instance();
    painter.BeginTarget(target);
    // A camera that has no target and doesn't clear starts from full transparency, so that
    // whatever lies below still shows when its picture is laid over the screen.
    painter.Clear(camera.target || camera.isClearing ? camera.background : Color{0, 0, 0, 0});
    DrawView(camera, target.Width(), target.Height(), scale, Painter::kTargetDetail);
    painter.End();
}

// The finished picture of a camera whose effects change it, and what they need for their work.
struct ChangedPicture {
    Ref<Camera> camera;
    TextureAsset picture, spare;
    bool isShown = false;
};
// Pointers into this vector hold until an entry is added or erased, which happens in
// `DrawChanged`.
std::vector<ChangedPicture> changedPictures;

ChangedPicture* FindChanged(const Camera& camera) {
    for (ChangedPicture& changed : changedPictures) {
        if (changed.camera == &camera) return &changed;
    }
    return nullptr;
}

bool IsPictureChanged(const Camera& camera) {
    bool isChanged = false;
    EachEffect(camera, [&](CameraEffect& effect) { isChanged |= effect.ChangesPicture(); });
    return isChanged;
}

void DrawChanged(Camera& camera, float scale) {
    const bool isChanged = IsPictureChanged(camera);
    ChangedPicture* changed = FindChanged(camera);
    // When the effects stop changing the picture, the entry and its textures stay for later, and
    // `DrawScreen` goes back to drawing the camera directly.
    if (changed) changed->isShown = isChanged;
    if (!isChanged) return;
    if (!changed) {
        // Entries whose camera is gone are cleared out when a new one is needed. No pointer into
        // the vector is held at this point.
        std::erase_if(changedPictures, [](const ChangedPicture& old) { return !old.camera; });
        changed = &changedPictures.emplace_back(ChangedPicture{&camera, nullptr, nullptr, true});
    }
    // Each pixel of a target is made of several, so this one needs fewer for the same picture.
    const int width = Pixels(Screen::Width(), scale / Painter::kTargetDetail);
    // For a screen of 1920 by 1080 at scale 1 the target is 960 by 540, and with a detail of 2 it
    // is drawn with 1920 by 1080 pixels.
    const int height = Pixels(Screen::Height(), scale / Painter::kTargetDetail);
    if (!changed->picture || changed->picture->Width() != width || changed->picture->Height() != height) {
        changed->picture = Texture::MakeTarget(width, height);
        changed->spare = Texture::MakeTarget(width, height);
    }
    DrawInto(camera, *changed->picture, scale / Painter::kTargetDetail);
    EachEffect(camera, [&](CameraEffect& effect) {
        // Skipping must also skip the swap, or the outdated spare would become the picture.
        if (!effect.ChangesPicture()) return;
        effect.ChangePicture(changed->picture, changed->spare);
        // The effect has to leave its result in the second texture, which now becomes the picture.
        // The next effect reads it and writes into the first, so two textures do for any number of
        // effects.
        std::swap(changed->picture, changed->spare);
    });
}

}  // namespace

void ScenePainter::DrawTarget(Camera& camera) {
    visuals.Collect();
    // The camera must have a target here, as it is used unchecked.
    DrawInto(camera, *camera.target, 1);
}

void ScenePainter::DrawTargets(float scale) {
    // Most frames need no such picture, and collecting walks through the whole scene.
    const bool isNeeded = std::ranges::any_of(
        Camera::All(), [](const Camera* camera) { return camera->target || IsPictureChanged(*camera); });
    if (isNeeded) visuals.Collect();
    for (Camera* camera : Camera::All()) {
        if (camera->target) {
            DrawInto(*camera, *camera->target, 1);
        } else {
            // Runs even when nothing was collected: it then draws nothing, but still marks a
            // picture that is no longer changed as not shown.
            DrawChanged(*camera, scale);
        }
    }
}

void ScenePainter::DrawScreen(float scale, int detail) {
    // Collected again, because `DrawTargets` may have skipped it or the scene may have changed
    // since.
    visuals.Collect();
    static std::vector<Camera*> cameras;
    cameras.clear();
    for (Camera* camera : Camera::All()) {
        if (camera->target) continue;
        // Inserts behind cameras of equal depth, so these keep their order from the list: depths
        // 0, 1, 0 become the first, the third, then the second.
        const auto place = std::upper_bound(cameras.begin(), cameras.end(), camera,
                                            [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
        cameras.insert(place, camera);
    }
    Painter& painter = Painter::Instance();
    const int width = Pixels(Screen::Width(), scale), height = Pixels(Screen::Height(), scale);
    for (Camera* camera : cameras) {
        if (const ChangedPicture* changed = FindChanged(*camera); changed && changed->isShown) {
            // The picture was already cleared and drawn with its effects, so it replaces both
            // steps below. Its rectangle is in the painter's real pixels, hence the factor
            // `detail`.
            painter.AddPicture(*changed->picture, width * detail, height * detail, nullptr);
            continue;
        }
        if (camera->isClearing) painter.Clear(camera->background);
        DrawView(*camera, width, height, scale, detail);
    }
    visuals.Draw(nullptr, MeshPainter(Canvas::PlainView().Enlarged(scale), width, height, detail));
}

}  // namespace Engine
