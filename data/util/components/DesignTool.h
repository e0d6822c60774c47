#pragma once

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"

namespace Ivra::DesignTool {

// Moves one object as another one moves, and sleeps when that sleeps.
class SyncroParameters : public Engine::Component {
public:
    Engine::OptionalRef<Engine::SceneObject> _target, _source;
    bool position = true, rotation = true, scale = true;
    RECORD(SyncroParameters, _target, _source, position, rotation, scale)

protected:
    void OnFrame() override;
};

}  // namespace Ivra::DesignTool

namespace Ivra::Editor {

// Keeps its object at another one's place.
class Anim_Constraint : public Engine::Component {
public:
    Engine::OptionalRef<Engine::Transform> target;
    Engine::Vector3 offset;
    RECORD(Anim_Constraint, target, offset)

protected:
    void OnFirstFrame() override { OnFrame(); }
    void OnFrame() override {
        if (target) transform->SetPosition(target->Position() + offset);
    }
};

}  // namespace Ivra::Editor
