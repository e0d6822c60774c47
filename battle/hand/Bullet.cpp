/*
 * Moves an object to a target in one of two ways, then calls back and removes the object. ShootTo
 * runs an arc as a routine, while SetDestination stores a straight flight that OnFrame carries
 * out. Both measure the way once at the start, so a target that moves later is not followed.
 */
#include "battle/hand/Bullet.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Bullet)

namespace Ivra::Scenes::Battle {

using Engine::Vector3;

Bullet* Bullet::Create(Engine::Transform* parent, const Vector3& offset, const std::string& name) {
    Engine::SceneObject* object = Engine::SceneObject::Create(name, parent);
    object->transform->SetLocalPosition(offset);
    return object->AddComponent<Bullet>();
}

Engine::Routine Bullet::ShootTo(Engine::Ref<Engine::Transform> to, float duration, std::function<void()> onEnd) {
    // Without a target the way is empty: the bullet waits out its time where it is and still calls
    // back.
    return Fly(this, to ? to->Position() - transform->Position() : Vector3{}, duration, std::move(onEnd));
}

// A throw that rises well above the target and comes down on it from there.
Engine::Routine Bullet::Fly(Engine::Ref<Bullet> bullet, Vector3 way, float duration, std::function<void()> onEnd) {
    way.y += way.y * 0.9f;
    // A duration of 0 or less skips the flight and the divisions by it, and goes straight to the
    // callback.
    if (duration > 0) {
        const float fall = way.y / duration * -2 / duration;
        Vector3 velocity = way / duration;
        velocity.y = (way.y + duration * (fall * -0.5f * duration)) / duration * 0.85f;
        for (float passedTime = 0; bullet && passedTime < duration;) {
            const float seconds = Engine::Time::Delta();
            velocity.y += fall * seconds;
            bullet->transform->SetPosition(bullet->transform->Position() + velocity * seconds);
            passedTime += seconds;
            co_await Engine::NextFrame{};
        }
    }
    // Runs even if the bullet was destroyed on its way, so whoever waits for the end can go on.
    if (onEnd) onEnd();
    if (bullet) bullet->Vanish();
}

void Bullet::SetDestination(Engine::Transform* to, float seconds, std::function<void()> onEnd) {
    transTo = to;
    vec = to->Position() - transform->Position();
    time = remain = seconds;
    callback = std::move(onEnd);
}

void Bullet::OnFrame() {
    if (!transTo) return;
    const float seconds = Engine::Time::Delta();
    // Each frame covers its share of the whole way: 0.1 of 0.5 seconds moves a fifth of it. A time
    // of 0 skips the division.
    if (time > 0) transform->SetPosition(transform->Position() + vec * (seconds / time));
    remain -= seconds;
    if (remain >= 0) return;
    // Cleared first, so that a later frame cannot arrive a second time.
    transTo = nullptr;
    if (callback) callback();
    Vanish();
}

void Bullet::Vanish() {
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Battle
