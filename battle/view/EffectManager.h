#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "battle/hand/EffectData.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Common {
struct SkillAffect;
}

namespace Ivra::Scenes::Battle {

// Finds, loads and plays the battle's effects. Whoever waits for an effect gets its callbacks also when there is no
// such effect.
class EffectManager : public Engine::Component {
public:
    using Loaded = std::function<void(Engine::TemplateAsset)>;  // nothing when there is no such effect
    using Hit = std::function<void()>;

    // By the id of the skill effect, or by the file's name without its ending. The callback comes before the end.
    Engine::Routine GetEffectDataObject(int32_t effectId, Loaded callback);
    Engine::Routine GetEffectDataObject(std::string name, Loaded callback);
    // The plain hit that stands in for a skill's own effect, and how large it is to be.
    Engine::Routine GetSimpleEffectDataObject(const Common::SkillAffect* affect, int32_t element, Loaded callback);
    static float SimpleScale(int32_t effectId);
    static void SetSimpleEffectDataObjectColor(const Engine::SceneObject& effect, int32_t element);
    static bool IsUniqueEffect(int32_t effectId);
    static bool IsDrmEffect(int32_t effectId);  // plays every hit of a skill by itself
    static bool IsDclEffect(int32_t effectId);  // starts over the enemies, and not at the card

    // Starts a copy below `parent`, or at a place. Without a parent it stands before the whole battle. nullptr when
    // there is nothing to copy.
    Engine::SceneObject* Call(const Engine::TemplateAsset& effect, Engine::Transform* parent);
    Engine::SceneObject* CallEffectData(const Engine::Vector3& position, const Engine::TemplateAsset& effect,
                                        Engine::Transform* parent);
    // Nobody waits for this one: it goes by itself when it has played.
    Engine::SceneObject* Start(const Engine::TemplateAsset& effect, Engine::Transform* parent);
    static void DestroyEffect(EffectData& effect) { Engine::SceneObject::Destroy(effect.gameObject); }

    // Loads and plays it to its end. `onHit` comes once, at the latest then.
    Engine::Routine PlayEffect(int32_t effectId, Engine::Vector3 position, Hit onHit);
    Engine::Routine PlayEffect(std::string name, Engine::Vector3 position, Hit onHit);
    void StartEffect(const std::string& name, Engine::Transform* parent);

    RECORD(EffectManager)

private:
    Engine::Routine Play(Engine::TemplateAsset effect, Engine::Vector3 position, Hit onHit);
};

}  // namespace Ivra::Scenes::Battle
