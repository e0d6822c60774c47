/*
 * Makes views from templates and gives them sorting orders out of their layer's band. Creation
 * ends in Register, which sets up canvases and orders and puts a Group label on the view; the
 * label holds what moving and clearing need later. When a label is destroyed it reports back, so
 * the band can fall to the highest order still in use. Initialize belongs before the first Create,
 * since it supplies the default root and the camera and resets the bands.
 */
#include "framework/ui/factory/Manager.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/draw/Renderer.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace ZLKIT::GUI {

using Engine::SceneObject;
using Engine::Transform;

std::array<Manager::Range, 6> Manager::currentLayerDict = {
    Range{-32768, 32767}, Range{-1000, -1}, Range{0, 999}, Range{1000, 1999}, Range{10000, 10999}, Range{20000, 20999}};

// A full band stays at its end: in one that ends at 1999, 2000 becomes 1999, and further views
// share that order instead of reaching into another layer.
void Manager::Range::Set(int value) { cur = std::clamp(value, min, max); }

void Group::OnDestroy() { Manager::RemoveGroupUI(this); }

void Manager::Initialize(Transform* root, Engine::Camera* camera) {
    // A second call must not reset the bands, or orders of living views would be handed out again.
    if (isStarted_) return;
    isStarted_ = true;
    trs = root;
    cam = camera;
    for (Range& band : currentLayerDict) band.Reset();
}

SceneObject* Manager::Create(const std::string& path, Transform* root, const std::string& group,
                             const std::string& name, Layer layer) {
    return Create(Engine::Resources::LoadTemplate(path), root, group, name, layer);
}

SceneObject* Manager::Create(const Engine::TemplateAsset& source, Transform* root, const std::string& group,
                             const std::string& name, Layer layer) {
    if (!source) return nullptr;
    // Register gets the root as it was given: null marks a view at the top, for which no outer
    // canvas is sought.
    return Register(source->Instantiate(root ? root : trs.Get()), root, group, name, layer);
}

SceneObject* Manager::Create(const SceneObject* source, Transform* root, const std::string& group,
                             const std::string& name, Layer layer) {
    if (!source) return nullptr;
    return Register(SceneObject::Instantiate(*source, root ? root : trs.Get()), root, group, name, layer);
}

// The arguments are held by value because the coroutine goes on in later frames, when the caller's
// own may be gone.
Engine::Routine Manager::CreateAsync(std::function<void(SceneObject*)> callback, std::string path,
                                     Engine::Ref<Transform> root, std::string group, std::string name, Layer layer) {
    const auto loading = Engine::Resources::LoadTemplateAsync(path);
    while (!loading->isDone) co_await Engine::NextFrame{};
    // Also called when no view could be made, then with null.
    callback(Create(loading->result, root, group, name, layer));
}

SceneObject* Manager::Register(SceneObject* made, Transform* root, const std::string& group, const std::string& name,
                               Layer layer) {
    if (!made) return nullptr;
    // "Shop(Clone)" becomes "Shop"; a name without that ending is kept whole.
    made->name = name.empty() ? made->name.substr(0, made->name.find("(Clone)")) : name;
    const Engine::Canvas* outer = root ? root->gameObject->GetComponentInParent<Engine::Canvas>(true) : nullptr;
    // Graphics are seen only on a canvas; a view at the top gets one if its template has none.
    if (!outer && !made->GetComponentInChildren<Engine::Canvas>(true) &&
        made->GetComponentInChildren<Engine::Graphic>(true)) {
        made->AddComponent<Engine::Canvas>();
    }
    const int next = BandOf(layer).Current();
    const int order = outer ? outer->sortingOrder : next;
    bool isAssigned = false;
    for (Engine::Canvas* canvas : made->GetComponentsInChildren<Engine::Canvas>(true)) {
        if (!canvas->camera) canvas->camera = cam;
        // An order of 0 counts as not set; one that the template chose itself is kept.
        if (layer == Layer::None || canvas->sortingOrder != 0) continue;
        canvas->sortingOrder = order;
        isAssigned = true;
    }
    if (layer != Layer::None) {
        for (Engine::Renderer* particles : made->GetComponentsInChildren<Engine::Renderer>(true)) {
            if (particles->sortingOrder != 0) continue;
            particles->sortingOrder = order;
            isAssigned |= !outer;
        }
    }
    Group* label = made->AddComponent<Group>();
    label->label = group.empty() ? groupName : group;
    if (isAssigned) {
        label->layer = layer;
        label->order = next;
    }
    // A view inside another canvas shares that canvas's order, so it doesn't use up a place in the
    // band.
    AddGroupUI(label, !outer);
    return made;
}

void Manager::Move(SceneObject& view, Layer layer) {
    auto* const label = view.GetComponent<Group>();
    if (!label || label->layer == Layer::None || label->layer == layer) return;
    const int order = BandOf(layer).Current();
    // Parts that don't have the view's order keep theirs: with a view at 5, a canvas at 5 moves
    // along and one at 40 stays.
    const auto move = [before = label->order, order](const auto& shown) {
        for (auto* part : shown) {
            if (part->sortingOrder == before) part->sortingOrder = order;
        }
    };
    move(view.GetComponentsInChildren<Engine::Canvas>(true));
    move(view.GetComponentsInChildren<Engine::Renderer>(true));
    // Kept aside because AddGroupUI would hand the view to the newest owner of its group.
    const void* const owner = label->owner;
    // Must come before the label changes, as the band to lower is found by the label's old layer.
    RemoveGroupUI(label);
    label->layer = layer;
    label->order = order;
    AddGroupUI(label, true);
    label->owner = owner;
}

void Manager::AddGroupUI(Group* group, bool addOrder) {
    if (std::find(groupList.begin(), groupList.end(), group) != groupList.end()) return;
    if (group->layer != Layer::None && addOrder) BandOf(group->layer).Set(group->order + 1);
    // Searched from the back, so the latest owner named for a group wins.
    const auto owner =
        std::find_if(owners_.rbegin(), owners_.rend(), [&](const auto& o) { return o.first == group->label; });
    if (owner != owners_.rend()) group->owner = owner->second;
    groupList.emplace_back(group);
}

// With orders 3, 4 and 7, removing 7 makes 5 the next one, while removing 4 leaves it at 8: gaps
// aren't filled. A label that isn't listed changes nothing.
void Manager::RemoveGroupUI(Group* group) {
    if (std::erase(groupList, group) == 0 || group->layer == Layer::None) return;
    int highest = INT_MIN;
    for (const Group* other : groupList) {
        if (other && other->layer == group->layer) highest = std::max(highest, other->order);
    }
    Range& band = BandOf(group->layer);
    if (highest == INT_MIN) {
        band.Reset();
    } else {
        band.Set(highest + 1);
    }
}

// Goes from the newest view to the oldest, over a copy, because a destroyed view's label takes
// itself off groupList.
template <class Fits>
void Manager::DestroyViews(const Fits& fits) {
    std::erase(groupList, nullptr);
    const auto views = groupList;
    for (auto view = views.rbegin(); view != views.rend(); ++view) {
        if (fits(**view)) SceneObject::Destroy((*view)->gameObject);
    }
}

void Manager::ClearGroup(const std::string& group) {
    DestroyViews([&](const Group& view) { return view.label == group; });
}

// Takes whatever lies directly under the default root, labelled or not; views made under a root
// elsewhere stay.
void Manager::Clear() {
    if (!trs) return;
    for (Transform* child : trs->Children()) SceneObject::Destroy(child->gameObject);
}

// Counts for views made from now on; those already listed keep the owner they have.
void Manager::AddOwner(const std::string& group, const void* owner) { owners_.emplace_back(group, owner); }

void Manager::ClearOwner(const void* owner) {
    DestroyViews([&](const Group& view) { return view.owner == owner; });
    // Forgotten after its views are gone; an earlier owner of the same group then applies again to
    // new views.
    std::erase_if(owners_, [&](const auto& known) { return known.second == owner; });
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::Group)
