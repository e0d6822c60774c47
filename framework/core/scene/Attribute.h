#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Value.h"
#include "framework/core/scene/SceneClass.h"

namespace ZLKIT::Scene {

class Base;

// Which scene: the dotted id that was asked for ("Common.Dialog") and the class that it names. An id made from a class
// has no name.
struct SceneID {
    std::string name;
    const SceneClass* type = nullptr;

    bool operator==(const SceneID&) const = default;
};

// What covers the screen while one scene replaces another.
class ITransition {
public:
    virtual ~ITransition() = default;
    virtual bool IsDone() const = 0;
    virtual Engine::SceneObject* TransitionObject() const = 0;
    // A transition that is not stable is destroyed after the change that used it.
    virtual void SetStable(bool isStable) = 0;
    virtual bool IsStable() const = 0;
    // Forward covers the screen, backward uncovers it.
    virtual void Play(bool forward) = 0;
};

// What scenes gave back when they were left, by the scene that gave it, in the order in which the ids came.
class Results {
public:
    void Set(const SceneID& id, Engine::Value result);
    const std::vector<std::pair<SceneID, Engine::Value>>& All() const { return results_; }

private:
    std::vector<std::pair<SceneID, Engine::Value>> results_;
};

// How a scene was entered; on the back stack, how it is entered again.
struct Attribute {
    bool currentEndAnim = true;  // cover the screen before the scene that is left goes
    bool nextStartAnim = true;   // uncover it once the new scene has started
    bool unload = false;         // release unused assets in between
    bool backable = false;       // remember the scene that is left
    bool clearStack = false;     // forget all remembered scenes when the new one is there
    Engine::Value arg;
    std::shared_ptr<Results> result = std::make_shared<Results>();
    std::shared_ptr<Base> scene;          // the scene that was kept beneath an overlay
    SceneID backID;                       // the scene to create anew
    Engine::Ref<ITransition> transition;  // nothing means the manager's default

    static std::shared_ptr<Attribute> NoReturn() { return std::make_shared<Attribute>(); }
    static std::shared_ptr<Attribute> Backable();
    static std::shared_ptr<Attribute> NoReturnNoAnim();
    static std::shared_ptr<Attribute> BackableNoAnim();
};

}  // namespace ZLKIT::Scene
