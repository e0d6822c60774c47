#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "engine/reflect/Record.h"

namespace Engine {

class Template;
using TemplateAsset = std::shared_ptr<const Template>;

// What a view is made from: a tree of objects with their placement, components and animations, written in JSON.
//
//   {
//     "name": "quit", "size": [560, 320],
//     "components": { "Image": { "color": "#FFFDF8" }, "Ivra.Scenes.Quit.View": { "btnClose": "bar/close" } },
//     "animations": { "entry": { "events": [[0.3, 2]] }, "out": { "events": [[0.2, 0]] } },
//     "children": [ { "name": "bar", "anchor": "bottom", "size": [0, 88], "children": [ ... ] } ]
//   }
//
// An object may have:
//   "name", "tag", "layer" (its name), "active" (true or false)
//   "at" [x, y], "size" [w, h], "anchor", "pivot", "margins" [left, bottom, right, top], "rotation", "scale": its
//       rectangle. An anchor or pivot is "center", "top", "left", "top left" and so on, or numbers; an anchor may also
//       be "stretch", "stretch top", "stretch left" and so on, which fill the parent in one direction or both
//   "position" [x, y, z]: in place of "at", for objects that are no rectangles
//   "components": their fields by name. A link is the path of an object from here ("bar/close"), from the top
//       ("/bar/close"), or its name alone; "." is this object, ".." the one that it lies in. Sprites, fonts, materials
//       and templates are paths, colours "#RRGGBB" or "#RRGGBBAA", vectors lists, enumerations names. A number for a
//       list of links makes that many
//   "animations": the states of its Animator, which is added when the object has none
//   "children": more objects
//   "template": the path of another template that this object begins as, with "changes" to its descendants by path
//
// Whatever widget a component declares (a Ref in its RECORD) and the template does not mention is found or made, so
// that every view runs from the day its code is written; see WidgetMaker.h. An OptionalRef is looked for, but not made;
// null in the template leaves any link empty.
class Template {
public:
    // Reads a template's text. Faults are logged with `path` and the line; nothing when it is no JSON at all.
    static TemplateAsset Parse(std::string_view text, const std::string& path);
    // An object of the component's class with all that it declares; nothing when no component class has the name.
    static TemplateAsset ForComponent(const std::string& className, const std::string& path = "");
    static TemplateAsset ForComponent(const Component& sample);
    // The template that stands in for a missing file; see VIEW_TEMPLATE.
    static TemplateAsset Automatic(const std::string& path);

    // Builds the whole tree, sets all fields, then runs the components' hooks from the top down. The new object is
    // named like the template with "(Clone)" behind it.
    SceneObject* Instantiate(Transform* parent = nullptr) const;
    template <class T>
    T* Instantiate(Transform* parent = nullptr) const {
        return Instantiate(parent)->GetComponent<T>();
    }

    const std::string& Path() const { return path_; }
    const std::string& Name() const { return name_; }

    static bool RegisterView(const std::string& path, std::string_view cppClassName);

    struct Tree;  // the JSON; see TemplateTree.h
    Template(Tree tree, const std::string& path);
    ~Template();

private:
    class Builder;

    std::unique_ptr<Tree> tree_;
    std::string path_;
    std::string name_;
};

template <>
struct AssetLoader<TemplateAsset> {
    static bool Load(TemplateAsset& asset, const std::string& path);
};

// A template whose objects have a component of class T: what a view declares for the things that it makes many of.
// Where the view's own template names none, it is one made for the class.
template <class T>
class TemplateOf {
public:
    TemplateOf() = default;
    TemplateOf(TemplateAsset asset) : asset_(std::move(asset)) {}

    const TemplateAsset& Get() const {
        if (!asset_) asset_ = Template::ForComponent(T());
        return asset_;
    }
    operator const TemplateAsset&() const { return Get(); }
    T* Instantiate(Transform* parent = nullptr) const { return Get()->template Instantiate<T>(parent); }

private:
    mutable TemplateAsset asset_;
};

template <class T>
struct AssetLoader<TemplateOf<T>> {
    static bool Load(TemplateOf<T>& asset, const std::string& path) {
        TemplateAsset loaded;
        const bool isLoaded = AssetLoader<TemplateAsset>::Load(loaded, path);
        asset = std::move(loaded);
        return isLoaded;
    }
};

}  // namespace Engine

#define VIEW_TEMPLATE_NAME2(line) isViewRegistered_##line
#define VIEW_TEMPLATE_NAME(line) VIEW_TEMPLATE_NAME2(line)

// Lets a view be made before anybody has drawn its template. Stands beside REGISTER_COMPONENT:
// VIEW_TEMPLATE("Prefabs/Home/home_view", Ivra::Scenes::Home::View)
#define VIEW_TEMPLATE(path, Type) \
    [[maybe_unused]] static const bool VIEW_TEMPLATE_NAME(__COUNTER__) = ::Engine::Template::RegisterView(path, #Type);
