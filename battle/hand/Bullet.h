#pragma once

#include <functional>
#include <string>

#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

// Carries what hangs on its object to a target, then takes it away.
class Bullet : public Engine::Component {
public:
    static Bullet* Create(Engine::Transform* parent, const Engine::Vector3& offset, const std::string& name);

    // Along an arc, within a time.
    Engine::Routine ShootTo(Engine::Ref<Engine::Transform> to, float duration, std::function<void()> onEnd);
    // Straight, frame by frame.
    void SetDestination(Engine::Transform* to, float seconds, std::function<void()> onEnd);

    RECORD(Bullet)

protected:
    void OnFrame() override;

private:
    static Engine::Routine Fly(Engine::Ref<Bullet> bullet, Engine::Vector3 way, float duration,
                               std::function<void()> onEnd);
    void Vanish();

    Engine::Ref<Engine::Transform> transTo;
    Engine::Vector3 vec;  // the whole way
    float time = 0;
    float remain = 0;
    std::function<void()> callback;
};

}  // namespace Ivra::Scenes::Battle
