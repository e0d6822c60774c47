#pragma once

#include <functional>
#include <vector>

#include "engine/animation/AnimationListener.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

// Sits on an effect's animation and tells of its events: 1 is a hit, 0 the end, 100 and more start one of the effects
// that belong to it.
class EffectEventReceiver : public Engine::Component, public Engine::AnimationListener {
public:
    using Callback = std::function<void(EffectEventReceiver* receiver, const Engine::TemplateAsset& effect)>;

    Callback onHitEffect;
    Callback onStartSubEffect;
    std::function<void(EffectEventReceiver* receiver)> onEnd;

    void OnAnimationEvent(int id) override;

protected:
    std::vector<Engine::TemplateAsset> subEffectPrefabs;
    Engine::TemplateAsset hitEffectPrefab;

public:
    RECORD(EffectEventReceiver, subEffectPrefabs, hitEffectPrefab)
};

}  // namespace Ivra::Scenes::Battle
