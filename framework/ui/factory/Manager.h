#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/draw/Camera.h"
#include "engine/object/Routine.h"
#include "framework/ui/factory/Group.h"

namespace ZLKIT::GUI {

// The one place through which views are made. It hangs the new view below its parent (or the UI root), gives it the
// next free sorting order of its layer, so that later views lie above earlier ones, and labels it with a group, so that
// all views of a group can be destroyed together.
class Manager {
public:
    // The sorting orders of one layer. The order handed out never passes `max`.
    struct Range {
        Range(int _min, int _max) : min(_min), max(_max), cur(_min) {}
        int Current() const { return cur; }
        void Set(int value);
        void Reset() { cur = min; }
        int min, max, cur;
    };

    // Names the UI root and camera; nothing happens when it was called before without Terminate in between.
    static void Initialize(Engine::Transform* root, Engine::Camera* camera);
    static void Terminate() { isStarted_ = false; }
    static Engine::Transform* Root() { return trs; }
    static Engine::Camera* CameraUI() { return cam; }

    // The group of views that are made without one.
    static void BeginGroup(const std::string& group) { groupName = group; }
    static void EndGroup() { groupName.clear(); }

    // Nothing when there is no such template (the log names it).
    static Engine::SceneObject* Create(const std::string& path, Engine::Transform* root = nullptr,
                                       const std::string& group = "", const std::string& name = "",
                                       Layer layer = Layer::UI);
    // From a template, or as a copy of a scene object that serves as one.
    static Engine::SceneObject* Create(const Engine::TemplateAsset& source, Engine::Transform* root = nullptr,
                                       const std::string& group = "", const std::string& name = "",
                                       Layer layer = Layer::UI);
    static Engine::SceneObject* Create(const Engine::SceneObject* source, Engine::Transform* root = nullptr,
                                       const std::string& group = "", const std::string& name = "",
                                       Layer layer = Layer::UI);
    // The same, answering the new object's component of type T.
    template <class T, class Source>
    static T* Create(const Source& source, Engine::Transform* root = nullptr, const std::string& group = "",
                     const std::string& name = "", Layer layer = Layer::UI) {
        Engine::SceneObject* made = Create(source, root, group, name, layer);
        return made ? made->GetComponent<T>() : nullptr;
    }
    // Loads the template in the background; the callback gets the view, or nullptr.
    static Engine::Routine CreateAsync(std::function<void(Engine::SceneObject*)> callback, std::string path,
                                       Engine::Ref<Engine::Transform> root = nullptr, std::string group = "",
                                       std::string name = "", Layer layer = Layer::UI);

    // Gives a view the next free sorting order of another layer, above all views that are there now.
    static void Move(Engine::SceneObject& view, Layer layer);

    static void ClearGroup(const std::string& group);
    // Asks for the destruction of everything directly below the UI root.
    static void Clear();

    // Two instances of one scene may be open at once, both with the scene's id as their group. A scene that owns the
    // group gets the views that are made from then on, and clears only those.
    static void AddOwner(const std::string& group, const void* owner);
    static void ClearOwner(const void* owner);

private:
    friend class Group;

    static Engine::SceneObject* Register(Engine::SceneObject* made, Engine::Transform* root, const std::string& group,
                                         const std::string& name, Layer layer);
    static void AddGroupUI(Group* group, bool addOrder);
    static void RemoveGroupUI(Group* group);
    template <class Fits>
    static void DestroyViews(const Fits& fits);
    static Range& BandOf(Layer layer) { return currentLayerDict[static_cast<size_t>(layer)]; }

    static inline bool isStarted_ = false;
    static inline std::string groupName;
    static inline std::vector<Engine::Ref<Group>> groupList;  // every view, in the order of their making
    static inline Engine::Ref<Engine::Transform> trs;
    static inline Engine::Ref<Engine::Camera> cam;
    static std::array<Range, 6> currentLayerDict;  // by Layer
    static inline std::vector<std::pair<std::string, const void*>> owners_;
};

}  // namespace ZLKIT::GUI
