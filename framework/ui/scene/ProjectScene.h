#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>

#include "engine/object/Component.h"
#include "framework/core/scene/Base.h"
#include "framework/core/scene/Manager.h"

// The project's layer on the framework's scenes. A screen with the id "Map.Quest.Entry" has its classes in the
// namespace Ivra::Scenes::Map::Quest::Entry: Scene and Control, and, if it needs them, Model and Result; without a
// Model of its own it gets the one that its Control's `model_` is made for. One line in a .cpp file makes them known:
// REGISTER_SCENE(Ivra::Scenes::Map::Quest::Entry)
//
// A new scene gets a scene object with its Control, and the four know each other through public fields, each of which
// may be left out or inherited: `scene_` (std::shared_ptr<Scene>), `control_` (Ref<Control>), `model_` and `result_`
// (std::shared_ptr). The Control makes its View through the UI factory, in the group named after the scene id, and its
// Connect object itself.
namespace IVKT::Scene {

using ZLKIT::Scene::SceneClass;

class ControlBase : public Engine::Component {};

class ModelBase : public Engine::Boxed {
public:
    using OnResult = std::function<void(const std::vector<Engine::Value>&)>;
};

class ViewBase : public Engine::Component {
public:
    virtual void Hide() {}
    virtual void Show() {}
};

class ControlInterface {};
class ViewInterface {};

// A part of a view that its owner sets up after making it: a list's cell, an icon, a panel.
class ISubView {
public:
    virtual ~ISubView() = default;
    virtual void Setup() = 0;
};

class SceneBase : public ZLKIT::Scene::Base {
public:
    // Backable changes with the application's fade. They differ in which halves of the fade are played.
    static void ChangeSceneTransition(const std::string& sceneId, Engine::Value arg = {},
                                      Engine::Ref<ZLKIT::Scene::ITransition> transition = nullptr,
                                      ZLKIT::Scene::Manager::Finished finished = {}, bool unload = false);
    static void ChangeSceneTransition_NoFade(const std::string& sceneId, Engine::Value arg = {},
                                             Engine::Ref<ZLKIT::Scene::ITransition> transition = nullptr,
                                             ZLKIT::Scene::Manager::Finished finished = {}, bool unload = false);
    static void ChangeSceneTransition_FadeLoad(const std::string& sceneId, Engine::Value arg = {},
                                               Engine::Ref<ZLKIT::Scene::ITransition> transition = nullptr,
                                               ZLKIT::Scene::Manager::Finished finished = {}, bool unload = false);
    // For the hub scene "Connection"; any other scene gets the whole fade.
    static void ChangeSceneTransition_FadeEnd(const std::string& sceneId, Engine::Value arg = {},
                                              Engine::Ref<ZLKIT::Scene::ITransition> transition = nullptr,
                                              ZLKIT::Scene::Manager::Finished finished = {}, bool unload = false);

    void OnCreateScene(const std::string& nameSpace, const std::string& id, Engine::Transform* trs) override;
    void OnDestroyScene() override;
    void ReceiveArgumentNothing(const std::string& prevSceneId) override {}
    // Where a screen releases what it made itself, after its views are gone.
    virtual void OnOverrideDestroyScene() {}

protected:
    Engine::Ref<Engine::SceneObject> controlObj;
    std::string sceneId_;

private:
    template <class, class, class, class>
    friend struct SceneRegistration;

    std::function<void(SceneBase&, Engine::SceneObject&)> wire_;  // adds the Control and sets the fields
};

// A change of scene that is decided now and made later.
class ISceneTransitionable {
public:
    virtual ~ISceneTransitionable() = default;
    std::string SceneName;
    Engine::Value Argument;
    virtual void TransitionScene() = 0;

protected:
    ISceneTransitionable(std::string sceneName, Engine::Value argument)
        : SceneName(std::move(sceneName)), Argument(std::move(argument)) {}
};

class AddSceneExecutor final : public ISceneTransitionable {
public:
    AddSceneExecutor(std::string sceneName, Engine::Value argument = {})
        : ISceneTransitionable(std::move(sceneName), std::move(argument)) {}
    void TransitionScene() override { ZLKIT::Scene::Manager::AddScene(SceneName, Argument); }
};

class ChangeSceneExecutor final : public ISceneTransitionable {
public:
    ChangeSceneExecutor(std::string sceneName, Engine::Value argument = {})
        : ISceneTransitionable(std::move(sceneName), std::move(argument)) {}
    void TransitionScene() override { ZLKIT::Scene::Manager::ChangeScene(SceneName, Argument); }
};

// What a screen without a Model or a Result has in their place (see REGISTER_SCENE).
namespace Absent {
struct Model {};
struct Result {};
}  // namespace Absent

template <class Scene, class Control, class Model, class Result>
struct SceneRegistration {
    static bool Add(const std::string& screen) {
        SceneClass::Add({screen + ".Scene", [] {
                             auto scene = std::make_shared<Scene>();
                             scene->wire_ = &Wire;
                             return scene;
                         }});
        return true;
    }

private:
    static auto MakeModel() {
        if constexpr (!std::is_same_v<Model, Absent::Model>) {
            return std::make_shared<Model>();
        } else if constexpr (requires(Control control) { control.model_ = nullptr; }) {
            return std::make_shared<typename decltype(Control::model_)::element_type>();
        } else {
            return nullptr;
        }
    }
    static std::shared_ptr<Result> MakeResult() {
        if constexpr (std::is_same_v<Result, Absent::Result>) {
            return nullptr;
        } else {
            return std::make_shared<Result>();
        }
    }

    template <class Owner, class AnyModel>
    static void SetModelAndResult(Owner& owner, const AnyModel& model, const std::shared_ptr<Result>& result) {
        if constexpr (requires { owner.model_ = model; }) owner.model_ = model;
        if constexpr (requires { owner.result_ = result; }) owner.result_ = result;
    }

    static void Wire(SceneBase& base, Engine::SceneObject& object) {
        auto scene = std::static_pointer_cast<Scene>(base.shared_from_this());
        const auto model = MakeModel();
        const auto result = MakeResult();
        // Wired while the object sleeps, so that the Control finds its fields set when it is created.
        object.SetActive(false);
        Control* control = object.AddComponent<Control>();
        if constexpr (requires { control->scene_ = scene; }) control->scene_ = scene;
        SetModelAndResult(*control, model, result);
        if constexpr (requires { scene->control_ = control; }) scene->control_ = control;
        SetModelAndResult(*scene, model, result);
    }
};

}  // namespace IVKT::Scene

#define REGISTER_SCENE(screen)                                                                                \
    namespace screen {                                                                                        \
    using namespace ::IVKT::Scene::Absent;                                                                    \
    }                                                                                                         \
    [[maybe_unused]] static const bool REGISTRATION_NAME(__COUNTER__) =                                       \
        ::IVKT::Scene::SceneRegistration<screen::Scene, screen::Control, screen::Model, screen::Result>::Add( \
            ::Engine::ClassRegistry::DottedName(#screen));
