#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Routine.h"
#include "engine/reflect/Enum.h"
#include "framework/core/scene/Attribute.h"
#include "framework/core/scene/Receivers.h"

namespace ZLKIT::Scene {

// One thing that a scene prepares; the scene is not ready before all are done.
struct Progress {
    uint32_t id = 0;
    float value = 0;
    bool done = false;
};

// A screen, dialog or overlay: what the scene manager creates from an id and walks through its life by calling the
// hooks below. It also runs the scene's own routines, which stop while the scene lies beneath an overlay.
//
// What holds a scene back (`Ready` is false): an entry of `progress` that is not done, or a routine that was started
// with one of the startCoroutineWaitBefore... calls.
//
// Scenes are shared: the manager, the back stack and callbacks may hold one beyond its OnDestroyScene.
class Base : public std::enable_shared_from_this<Base> {
public:
    MEMBER_ENUM(State, None, Init, Start, Play, Stop, PrepareEnd, End, Destroy)

    virtual ~Base() = default;

    SceneID sceneId;
    SceneID prevSceneId;
    std::shared_ptr<Attribute> attr;
    bool enableBack = false;  // whether the back key reaches this scene
    bool isMereWait = false;  // whoever presses as it comes or goes means what he sees beneath it
    Engine::Ref<Engine::Transform> parentTransform;
    State state = State::None;
    std::vector<std::function<void(State)>> onChangeState;

    const std::string& sceneName() const;
    bool Ready() const { return isDoneProgressAll() && gates_.empty(); }

    // Hooks, in the order of a scene's life. The ...Wait hooks are called once per frame while the scene isn't ready.
    virtual void OnCreateScene(const std::string& nameSpace, const std::string& id, Engine::Transform* root) {}
    virtual void OnCreateScene(const std::string& nameSpace, const SceneClass& type, Engine::Transform* root) {}
    virtual void OnInitScene() {}
    virtual void OnInitSceneWait() {}
    virtual void OnDestroyedPrevScene() {}
    virtual void OnStartScene() {}
    virtual void OnStartSceneWait() {}
    virtual void OnStartControl() {}
    virtual void OnNextScene() {}
    virtual void OnStopControl() {}
    virtual void OnPrepareEndScene(bool isNextAddScene) {}
    virtual void OnPrepareEndSceneWait() {}
    virtual void OnEndScene() {}
    virtual void OnDestroyScene() {}
    virtual void OnBackScene();
    virtual void Update() {}
    virtual void ReceiveArgumentNothing(const std::string& prevSceneId) {}
    virtual void ReceiveArgumentNothing(const SceneClass& prevSceneType) {}

    // The manager's side: each sets the state, calls the hook and tells the listeners.
    void OnInit();
    void OnStart();
    void OnPlay();
    void OnStop();
    void OnPrepareEnd(bool isNextAddScene);
    void OnEnd();
    void OnDestroy();

    static uint32_t calcHash(std::string_view text);
    static uint32_t calcHash(uint32_t number);
    uint32_t addProgress(uint32_t id);
    void removeProgress(uint32_t id);
    void setDoneProgress(uint32_t id, bool done);
    void setProgress(uint32_t id, float value);
    float getProgress(uint32_t id) const;  // 100 without such an entry
    bool checkDoneProgress(uint32_t id) const;
    bool existsProgress(uint32_t id) const;
    bool isDoneProgressAll() const;

    // Runs a routine of the scene under a name that no other running one has.
    bool startCoroutine(const std::string& name, Engine::Routine routine);
    void startCoroutineWaitBeforeStartScene(const std::string& name, Engine::Routine routine);
    void startCoroutineWaitBeforeStartControl(const std::string& name, Engine::Routine routine);
    void startCoroutineWaitBeforeEndScene(const std::string& name, Engine::Routine routine);
    void stopCoroutine(const std::string& name);
    void stopAllCoroutine();
    bool isFinishCoroutine(const std::string& name) const;
    void UpdateCoroutine();

    void SendArgument(const SceneID& previous, const Engine::Value& argument);
    void SendResult(const SceneID& previous, const SceneID& from, const Engine::Value& result);

protected:
    // Written by RECEIVES_ARGUMENTS and RECEIVES_RESULTS; what no method takes is dropped.
    virtual void DeliverArgument(const SceneID& previous, const Engine::Value& argument) {}
    virtual void DeliverResult(const SceneID& previous, const SceneID& from, const Engine::Value& result) {}

private:
    struct Running {
        std::string name;
        Engine::Routine routine;
        bool isWaiting = false;  // for `seconds`, of which `elapsed` have gone by
        bool isWaitOver = false;
        float seconds = 0, elapsed = 0;
    };

    void Enter(State newState, const std::function<void()>& hook);
    void StartGate(const std::string& name, Engine::Routine routine);
    const Progress* FindProgress(uint32_t id) const;
    Running* FindRoutine(const std::string& name);
    std::vector<std::string> RoutineNames(bool isWaiting) const;
    void StepWaiting(const std::string& name);
    void StepRunning(const std::string& name);

    std::vector<Progress> progress_;
    std::vector<std::shared_ptr<Running>> routines_;
    std::vector<std::string> gates_;  // names of the routines that hold the scene back
};

}  // namespace ZLKIT::Scene
