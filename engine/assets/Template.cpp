/*
 * Makes scene objects from JSON view templates, and small templates from a class alone where a
 * path has no file. Template keeps the JSON; for every Instantiate a new Builder walks it from the
 * top down, creating objects, placing them and filling their components through FieldReader. Links
 * are only collected during that walk, since their targets may not exist yet. Afterwards the
 * Builder connects them, completes the widgets, calls OnFieldsSet and at last activates the
 * topmost object, and this order has to be kept. The Builder's members for the current object,
 * component and top also tell where a fault was found.
 */
#include "engine/assets/Template.h"

#include <algorithm>
#include <unordered_map>

#include "engine/animation/Animator.h"
#include "engine/assets/Dressing.h"
#include "engine/assets/FieldReader.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TemplateTree.h"
#include "engine/assets/WidgetMaker.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace Engine {

namespace {

using Json = Template::Tree::Json;

// Which class stands for a path that has no file. Filled by static objects of other files.
std::unordered_map<std::string, std::string>& ViewClasses() {
    // Local to the function, so that it exists as soon as the first static object of another file
    // registers a view, whatever the order of initialisation.
    static std::unordered_map<std::string, std::string> classes;
    return classes;
}

std::string LastPart(const std::string& path, char separator) { return path.substr(path.rfind(separator) + 1); }

// The fields of a scene object itself, read like those of components.
struct Placement {
    // Lists, so that an empty one means "not given" and FieldReader's short forms work: "size": 5
    // arrives as a list of one.
    std::vector<float> at, position, size, margins, rotation, scale;
    RECORD(Placement, at, position, size, margins, rotation, scale)
};

// What a word such as "top" or "stretch left" says: the part of the parent's rectangle that an object hangs on.
struct Anchor {
    Vector2 min{0.5f, 0.5f}, max{0.5f, 0.5f};

    // "top" gives (0.5, 1) for both corners, "stretch left" gives min (0, 0) and max (0, 1), and
    // "stretch" alone the whole parent. An unknown word returns false and leaves `anchor` as it
    // was.
    static bool Parse(std::string_view words, Anchor& anchor) {
        bool isStretched = false, hasX = false, hasY = false;
        float x = 0.5f, y = 0.5f;
        while (!words.empty()) {
            const std::string_view word = words.substr(0, words.find(' '));
            // The last word has no space behind it, so the step is limited to what is left;
            // remove_prefix must not go past the end.
            words.remove_prefix(std::min(word.size() + 1, words.size()));
            if (word == "stretch") {
                isStretched = true;
            } else if (word == "left" || word == "right" || word == "center") {
                x = word == "left" ? 0 : word == "right" ? 1 : 0.5f;
                hasX = true;
            } else if (word == "bottom" || word == "top" || word == "middle") {
                y = word == "bottom" ? 0 : word == "top" ? 1 : 0.5f;
                hasY = true;
            } else {
                return false;
            }
        }
        // Stretched along whatever is not named.
        anchor.min = {isStretched && !hasX ? 0 : x, isStretched && !hasY ? 0 : y};
        anchor.max = {isStretched && !hasX ? 1 : x, isStretched && !hasY ? 1 : y};
        return true;
    }
};

}  // namespace

// Builds one object tree. It sleeps until all is in place.
class Template::Builder {
public:
    // The callbacks hold `this`, so a Builder must not be copied or moved.
    explicit Builder(const Template& source) : source_(source) {
        reader_.onFault = [this](const std::string& where, const std::string& fault) {
            Complain(where + ": " + fault);
        };
        reader_.onLink = [this](const TypeInfo& type, void* link, const Json& value, const std::string& where) {
            if (value.is_null()) {
                // A null is a decision and not a gap. The address of the link is remembered for
                // WidgetMaker::Complete, which is given the set.
                emptied_.insert(link);
            } else if (value.is_string()) {
                // Keeps the address of the link inside its component until Connect, so a list that
                // holds links must not be resized in between. Component and top are noted now
                // because they change as the walk goes on.
                links_.push_back({&type, link, value, component_, top_, where});
            } else {
                Complain(where + ": expected the path of an object");
            }
        };
    }

    SceneObject* Build(const Json& json, Transform* parent) {
        SceneObject& object = MakeObject(json, parent, nullptr);
        // Tells whether the view stands alone or lies within a canvas that is already there; a
        // template made from a class is treated differently in the two cases.
        const bool isFirstCanvas = !parent || !parent->gameObject->GetComponentInParent<Canvas>(true);
        if (source_.tree_->isAutomatic && isFirstCanvas) {
            object.AddComponent<Canvas>();
            Dressing::AddSheet(object, "#F6F1E7E0");
            // Relies on AddSheet having left a Graphic on the object, be it the new sheet or one
            // that was there.
            object.GetComponent<Graphic>()->isTouchTarget = false;
        }
        const bool isFree = source_.tree_->isAutomatic && !isFirstCanvas;  // takes the size of what is made in it
        // MakeObject restores `isPlaced_` for the topmost object before it returns. If its
        // template gave no placement, it is stretched over its parent.
        if (!isPlaced_ && !isFree) object.transform->SetAnchors({0, 0}, {1, 1});

        // The whole tree exists by now, so a path may point to an object that comes later in the
        // JSON. Connecting goes before completing, so that Complete sees which links the template
        // has set.
        for (const Link& link : links_) Connect(link);
        WidgetMaker::Complete(object, emptied_);
        TellFieldsSet(object);
        object.name += "(Clone)";
        // Has to be last: the topmost object was created inactive, and that kept everything below
        // it asleep until the links and fields were ready.
        object.SetActive(IsActive(json));
        return &object;
    }

private:
    struct Link {
        const TypeInfo* type;
        void* link;
        std::string path;
        Component* component;
        SceneObject* top;  // of the template that the path was written in
        std::string where;
    };

    SceneObject& MakeObject(const Json& json, Transform* parent, SceneObject* top);
    void Place(const Json& json, bool isTopmost);
    void AddComponent(const std::string& name, const Json& fields);
    void AddAnimations(const Json& states);
    void Connect(const Link& link);
    static void TellFieldsSet(SceneObject& object);
    static SceneObject* Find(const Link& link);
    void Complain(const std::string& fault) const;

    // Only a literal false switches an object off. JSON values of different types are unequal
    // here, so 0 or null still count as active.
    static bool IsActive(const Json& json) {
        const auto active = json.find("active");
        return active == json.end() || *active != false;
    }

    // A reference, so a Builder must not outlive its template; Instantiate uses it within one
    // expression.
    const Template& source_;
    FieldReader reader_;
    std::vector<Link> links_;
    std::unordered_set<const void*> emptied_;
    // What is being read.
    SceneObject* object_ = nullptr;
    Component* component_ = nullptr;
    SceneObject* top_ = nullptr;
    bool isPlaced_ = false;  // by its template; in the end that of the topmost object
};

// A null `top` marks the topmost object. The method calls itself for the children, and each call
// overwrites `object_`, `top_` and `isPlaced_`, so what is needed afterwards is kept in locals.
SceneObject& Template::Builder::MakeObject(const Json& json, Transform* parent, SceneObject* top) {
    const bool isTopmost = !top;
    const auto name = json.find("name");
    // The topmost object starts inactive whatever its JSON says; Build applies "active" at the
    // end. Those below get their own state at once.
    object_ = new SceneObject(name != json.end() && name->is_string() ? name->get<std::string>() : source_.name_,
                              parent, !isTopmost && IsActive(json));
    SceneObject& object = *object_;
    // "isTop" starts a new scope: paths with a leading slash and searches by name in this part of
    // the tree stay below this object.
    top_ = isTopmost || json.contains("isTop") ? &object : top;
    SceneObject* const own = top_;

    // Children are only noted in the loop and made after it. Making them at once would move
    // `object_` and `top_` on while components of this object are still to be read, as the keys
    // can come in any order.
    const Json* children = nullptr;
    Place(json, isTopmost);
    const bool isPlaced = isPlaced_;
    for (const auto& [key, value] : json.items()) {
        if (key == "tag" && value.is_string()) {
            object.tag = value;
        } else if (key == "layer") {
            const int layer = value.is_string() ? Layers::Find(value.get<std::string>()) : -1;
            if (layer < 0) Complain("there is no layer " + value.dump());
            if (layer >= 0) object.layer = layer;
        } else if (key == "components" && value.is_object()) {
            for (const auto& [component, fields] : value.items()) AddComponent(component, fields);
        } else if (key == "children" && value.is_array()) {
            children = &value;
        }
    }
    // After the loop, so that an Animator listed among the components is found and not added a
    // second time.
    if (const auto animations = json.find("animations"); animations != json.end()) AddAnimations(*animations);
    for (size_t i = 0; children && i < children->size(); ++i) {
        if ((*children)[i].is_object()) {
            MakeObject((*children)[i], object.transform, own);
        } else {
            Complain("expected an object among the children");
        }
        // The child has left its own object here; faults found later in this loop belong to this
        // one.
        object_ = &object;
    }
    isPlaced_ = isPlaced;
    return object;
}

// Reads all keys before it touches the transform, because the result depends on their combination
// and not on their order. There are two ways to lie: by anchors with "at", "size" and "margins",
// or by "position", which leaves the anchors alone.
void Template::Builder::Place(const Json& json, bool isTopmost) {
    // Keys that other steps deal with. A new key for objects has to be added here too, or it is
    // reported as unknown.
    static const std::unordered_set<std::string> others = {"name",     "tag",        "layer", "active",   "components",
                                                           "children", "animations", "isTop", "template", "changes"};
    Placement numbers;
    Anchor anchor;
    std::optional<Anchor> pivot;
    isPlaced_ = false;
    for (const auto& [key, value] : json.items()) {
        if (others.contains(key)) continue;
        if (key != "anchor" && key != "pivot") {
            const RecordInfo::Field* field = Placement::Fields().Find(key);
            if (field) reader_.Read(*field->type, field->In(&numbers), value, key);
            if (!field) Complain("an object has no \"" + key + "\"");
            // Turning or scaling alone does not count as a placement, so Build still stretches
            // such a topmost object over its parent.
            isPlaced_ |= key != "rotation" && key != "scale";
            continue;
        }
        isPlaced_ = true;
        Anchor parsed;
        std::vector<float> points;
        if (value.is_string() && Anchor::Parse(value.get<std::string>(), parsed)) {
            // A word also sets the pivot to the middle of the anchored part: "top left" gives (0,
            // 1), "stretch left" gives (0, 0.5). A "pivot" of its own wins, whether it comes
            // before or after; anchors given as numbers leave the pivot alone.
            if (key == "anchor" && !pivot) pivot = {(parsed.min + parsed.max) / 2, {}};
        } else {
            reader_.Read(TypeOf<std::vector<float>>(), &points, value, key);
            if (points.size() != 2 && points.size() != 4) {
                Complain(key + ": expected a word such as \"top left\" or 2 or 4 numbers");
                continue;
            }
            // With two numbers the second pair has the same indices as the first, so both corners
            // fall on one point. With four, [0, 0, 1, 0.5] gives min (0, 0) and max (1, 0.5).
            parsed = {{points[0], points[1]}, {points[points.size() - 2], points[points.size() - 1]}};
        }
        if (key == "anchor") anchor = parsed;
        if (key == "pivot") pivot = parsed;
    }

    Transform& place = *object_->transform;
    // One number counts for all three axes; otherwise missing ones take the neutral value:
    // "scale": 2 gives (2, 2, 2), "scale": [2, 3] gives (2, 3, 1).
    const auto vector = [](const std::vector<float>& from, float otherwise) {
        const auto at = [&](size_t i) { return i < from.size() ? from[i] : otherwise; };
        return from.size() == 1 ? Vector3(from[0], from[0], from[0]) : Vector3(at(0), at(1), at(2));
    };
    if (isPlaced_ && numbers.position.empty()) {
        place.SetAnchors(anchor.min, anchor.max);
        if (pivot) place.SetPivot(pivot->min);
        place.SetSizeDelta(vector(numbers.size, 0));
        if (numbers.margins.size() == 4) {
            // Margins are left, bottom, right, top and count inwards, hence the minus for the
            // upper right corner: [10, 20, 30, 40] gives (10, 20) and (-30, -40). They are set
            // after the size and count only when there are four.
            place.SetOffsets({numbers.margins[0], numbers.margins[1]}, {-numbers.margins[2], -numbers.margins[3]});
        } else if (!isTopmost) {
            place.SetAnchoredPosition({});  // the topmost one lies where its parent's pivot is
        }
        if (!numbers.at.empty()) place.SetAnchoredPosition(vector(numbers.at, 0));
    }
    if (!numbers.position.empty()) place.SetLocalPosition(vector(numbers.position, 0));
    // One number turns about z, unlike the other lists, where it would stand for all axes.
    if (numbers.rotation.size() == 1) place.SetLocalAngles({0, 0, numbers.rotation[0]});
    if (numbers.rotation.size() > 1) place.SetLocalAngles(vector(numbers.rotation, 0));
    if (!numbers.scale.empty()) place.SetLocalScale(vector(numbers.scale, 1));
}

// Adds to `object_` and leaves the result in `component_`, where onLink looks for the owner of
// each link that is read. An unknown class costs this component alone.
void Template::Builder::AddComponent(const std::string& name, const Json& fields) {
    // "Image 2" is another Image.
    const ClassInfo* info = ClassRegistry::Find(name.substr(0, name.find(' ')));
    if (!info || !info->makeComponent) {
        Complain("there is no component \"" + name + "\"");
        return;
    }
    component_ = object_->AddComponent(*info);
    const Json* own = &fields;
    Json others;  // without "enabled", which is no field
    if (fields.is_object() && fields.contains("enabled")) {
        component_->isEnabled_ = fields["enabled"] != false;
        others = fields;
        others.erase("enabled");
        own = &others;
    }
    if (info->fields && own->is_object()) {
        // The cast to void gives the address of the complete object, which can differ from that of
        // its Component part; the fields are found from there.
        reader_.ReadFields(info->fields(), dynamic_cast<void*>(component_), *own, name);
    } else if (!own->empty()) {
        // Null and {} are fine for a component without fields.
        Complain("\"" + name + "\" has no fields");
    }
}

// "animations" on an object is a short form for the field "states" of its Animator, which is added
// if there is none.
void Template::Builder::AddAnimations(const Json& states) {
    auto* animator = object_->GetComponent<Animator>();
    if (!animator) animator = object_->AddComponent<Animator>();
    const RecordInfo::Field* field = Animator::Fields().Find("states");
    reader_.Read(*field->type, field->In(animator), states, "animations");
}

// "." is the component's own object, ".." its parent, "/" the top, "/a/b" a path from the top and
// "a/b" one from the own object. A single name that is no direct child is searched for more
// widely.
SceneObject* Template::Builder::Find(const Link& link) {
    SceneObject* from = link.component->gameObject;
    if (link.path == ".") return from;
    if (link.path == "..") return from->transform->Parent() ? from->transform->Parent()->gameObject : nullptr;
    std::string_view path = link.path;
    const bool isFromTop = path.starts_with('/');
    if (isFromTop) path.remove_prefix(1);
    if (isFromTop && path.empty()) return link.top;
    const Transform* found = (isFromTop ? link.top : from)->transform->Find(path);
    // A path with a slash has to match exactly from its start; the wider search is for bare names.
    if (found || isFromTop || path.find('/') != std::string_view::npos) return found ? found->gameObject : nullptr;
    // A name alone: the first below the component's object, then anywhere in the template.
    const auto findBelow = [path](const auto& findBelow, const Transform& top) -> SceneObject* {
        // Depth first: what lies below the first child is found before the second child. The
        // lambda gets itself as a parameter because it has no name to call itself by.
        for (const Transform* child : top.Children()) {
            if (child->gameObject->name == path) return child->gameObject;
            if (SceneObject* lower = findBelow(findBelow, *child)) return lower;
        }
        return nullptr;
    };
    SceneObject* below = findBelow(findBelow, *from->transform);
    // The search looks at children, so the top itself is not found by its name; "/" stands for it.
    return below ? below : findBelow(findBelow, *link.top->transform);
}

void Template::Builder::Connect(const Link& link) {
    // The walk is over, so the current object is set again for Complain, which would otherwise
    // name the last one made.
    object_ = link.component->gameObject;
    SceneObject* target = Find(link);
    if (!target) return Complain(link.where + ": there is no \"" + link.path + "\"");
    Object* found = link.type->findOn(*target);
    // A view that uses an object as a button makes it one.
    if (!found) found = link.type->addTo(*target);
    if (!found) return Complain(link.where + ": \"" + link.path + "\" has no such component");
    link.type->link(link.link, found);
}

// Parents are told before their children. The count is asked for again in each round, so
// components that a hook adds to the object are told as well.
void Template::Builder::TellFieldsSet(SceneObject& object) {
    for (size_t i = 0; i < object.Components().size(); ++i) object.Components()[i]->OnFieldsSet();
    for (const Transform* child : object.transform->Children()) TellFieldsSet(*child->gameObject);
}

// Climbs from the current object to the top of its template and leaves the top out: a fault in
// "row" below "list" reads as the template's path followed by "/list/row".
void Template::Builder::Complain(const std::string& fault) const {
    std::string place;
    for (const Transform* up = object_ ? object_->transform : nullptr; up && up->Parent(); up = up->Parent()) {
        if (up->gameObject == top_) break;
        place = "/" + up->gameObject->name + place;
    }
    Log::Fault(source_.path_ + place + ": " + fault);
}

// The last part of the path names the object, unless the JSON has a "name" that is a text.
Template::Template(Tree tree, const std::string& path)
    : tree_(std::make_unique<Tree>(std::move(tree))), path_(path), name_(LastPart(path, '/')) {
    const auto name = tree_->json.find("name");
    if (name != tree_->json.end() && name->is_string()) name_ = *name;
}

Template::~Template() = default;

// Both damaged text and JSON that is no object are logged and give null, and Resources then falls
// back on a registered class.
TemplateAsset Template::Parse(std::string_view text, const std::string& path) {
    try {
        Json json = Json::parse(text, nullptr, true, true);  // with comments
        if (json.is_object()) return std::make_shared<Template>(Tree(std::move(json)), path);
        Log::Fault(path + ": a view template is one {...}");
    } catch (const Json::exception& error) {
        Log::Fault(path + ": " + error.what());
    }
    return nullptr;
}

TemplateAsset Template::ForComponent(const std::string& className, const std::string& path) {
    const ClassInfo* info = ClassRegistry::Find(className);
    if (!info || !info->makeComponent) return nullptr;
    // Nested braces of a text and a value become JSON objects here: {"components": {className:
    // {}}}.
    Json json = {{"components", {{className, Json::object()}}}};
    // The flag marks the tree as automatic, which makes Build add a canvas and a sheet where none
    // is above. Without a path the last part of the class name serves: "Game.Shop" gives "Shop".
    return std::make_shared<Template>(Tree(std::move(json), true), path.empty() ? LastPart(className, '.') : path);
}

// Null for an object whose class is not registered.
TemplateAsset Template::ForComponent(const Component& sample) {
    const ClassInfo* info = ClassRegistry::Of(sample);
    return info ? ForComponent(info->name) : nullptr;
}

TemplateAsset Template::Automatic(const std::string& path) {
    const auto known = ViewClasses().find(path);
    return known == ViewClasses().end() ? nullptr : ForComponent(known->second, path);
}

// A second registration of a path replaces the first and returns false. The map has no lock and
// may be read while templates load in the background, so register before loading starts.
bool Template::RegisterView(const std::string& path, std::string_view cppClassName) {
    return ViewClasses().insert_or_assign(path, ClassRegistry::DottedName(cppClassName)).second;
}

// A new Builder for each call keeps the collected links of one instance apart from those of the
// next.
SceneObject* Template::Instantiate(Transform* parent) const {
    return Builder(*this).Build(tree_->Whole(path_), parent);
}

bool AssetLoader<TemplateAsset>::Load(TemplateAsset& asset, const std::string& path) {
    asset = Resources::LoadTemplate(path);
    return asset != nullptr;
}

}  // namespace Engine
