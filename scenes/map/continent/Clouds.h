#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/ScrollView.h"

namespace Ivra::Scenes::Map {

// The clouds over all continents. They lie there until the player has opened them.
struct CloudManager {
    Engine::TemplateAsset cloud;
    Engine::OptionalRef<Engine::Transform> CloudRoot;
    Engine::OptionalRef<Engine::SceneObject> obj;  // clouds of their own for the tutorial and the opening
    Engine::OptionalRef<Engine::Animator> anim;    // of these
    RECORD(CloudManager, cloud, CloudRoot, obj, anim)

    Engine::Ref<Engine::SceneObject> cloudObj;

    // Shown until the clouds are open, and while an area is being folded anew before them.
    void cloudCheck();
    void dispOn(bool isShown);
    void init() { Show(false, nullptr); }
    void tutorialSet() { Show(true, "wait"); }
    void open() { Show(true, "open"); }

private:
    void Show(bool isShown, const char* trigger);
};

// Clouds made of particles.
class MapCloudView : public Engine::Component {
public:
    Engine::OptionalRef<Engine::Animator> anim;
    Engine::Ref<Engine::ParticleSystem> particle;
    RECORD(MapCloudView, anim, particle)

    static MapCloudView* Create(Engine::Transform* parent, const std::string& sceneId);
    void Setup() { particle->Play(); }

private:
    static inline Engine::Ref<MapCloudView> instance;
};

// A scroll view that one or two fingers move, but not a whole hand.
class MapScroll : public Engine::ScrollView {
public:
    DERIVED_RECORD(MapScroll, ScrollView)

    void OnDrag(Engine::PointerEvent& event) override;
};

}  // namespace Ivra::Scenes::Map
