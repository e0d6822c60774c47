/*
 * Turns a skill effect's id or name into a loaded prefab, and a prefab into a running copy in the
 * scene. An id becomes a name through the repository, the name is looked up among the battle's
 * resources and loaded if it is not there yet, and the result goes to a callback. Call makes the
 * copies for the other methods and gives each an EffectData, whose routine then plays it. A
 * missing effect travels along this path as an empty name or a null prefab, so that waiting
 * callers still get their callbacks.
 */
#include "battle/view/EffectManager.h"

#include <array>
#include <string_view>

#include "battle/damage/Element.h"
#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/view/BattleUIView.h"
#include "data/cards/CardRecords.h"
#include "data/cards/SkillData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

// The colours of a simple effect's parts by element; the last ones are those of no element.
struct PartColors {
    // Compared with the whole name of a particle system's object.
    std::string_view part;
    std::array<Engine::Color, 8> colors;
};
// Columns follow the element numbers less one, so element 1 reads column 0 in each row.
constexpr std::array<PartColors, 4> kPartColors = {{
    {"line01",
     {{{1, .63f, .63f},
       {.63f, .64f, 1},
       {.63f, 1, .66f},
       {1, .83f, .41f},
       {.87f, .41f, 1},
       {.05f, .2f, .27f},
       {.9f, .9f, .9f},
       {.9f, .9f, .9f}}}},
    {"flash01",
     {{{.78f, .19f, .19f},
       {.19f, .2f, .78f},
       {.19f, .78f, .37f},
       {.78f, .56f, 0},
       {.67f, 0, .8f},
       {.05f, .2f, .27f},
       {.68f, .68f, .68f},
       {.68f, .68f, .68f}}}},
    {"dust01",
     {{{1, .66f, .78f},
       {.82f, .79f, 1},
       {.78f, 1, .81f},
       {1, .96f, .69f},
       {.95f, .63f, 1},
       {.65f, .35f, .65f},
       {.9f, .9f, .9f},
       {.9f, .9f, .9f}}}},
    {"shockwave01",
     {{{1, .18f, .18f},
       {.3f, .39f, 1},
       {.21f, 1, .18f},
       {1, .8f, 0},
       {.98f, 0, 1},
       {.56f, .46f, .1f},
       {.9f, .9f, .9f},
       {.9f, .9f, .9f}}}},
}};

// An id of 0 or less, or one without a record, gives an empty name, which the loader answers with
// nullptr.
std::string NameOf(int32_t effectId) {
    const auto effect = effectId > 0 ? GameManager::Instance()->repository->GetSkillEffectData(effectId) : nullptr;
    return effect ? effect->effect_name : std::string();
}

}  // namespace

Routine EffectManager::GetEffectDataObject(int32_t effectId, Loaded callback) {
    return GetEffectDataObject(NameOf(effectId), std::move(callback));
}

Routine EffectManager::GetEffectDataObject(std::string name, Loaded callback) {
    if (name.empty()) {
        callback(nullptr);
        co_return;
    }
    name += ".prefab";
    Util::SceneResourceContainer& resources = *GameManager::Instance()->battleResources;
    // Skips the wait when the prefab is already there; the callback then comes without a load.
    if (!resources.GetLodeadObject(name)) co_await resources.LoadAbObject(name, {});
    // The battle may have ended during the load, so the manager is fetched again and the reference
    // from before the wait is not used.
    const GameManager* game = GameManager::Instance();
    callback(game ? game->battleResources->GetLodeadObject(name) : nullptr);
}

// Only picks a name and hands back the loader's routine, so `affect` is read during this call and
// not after it.
Routine EffectManager::GetSimpleEffectDataObject(const Common::SkillAffect* affect, int32_t element, Loaded callback) {
    if (!affect || !Element::CheckElementEnable(element)) {
        return GetEffectDataObject("eff_skill_sgl_hit_lowspec_emptycolor_a_00", std::move(callback));
    }
    // An affect on all enemies counts as single when is_reselect is 1; it then gets the slash and
    // not the storm.
    const bool isSingle = affect->target == Common::AffectTarget::Enemy ||
                          (affect->target == Common::AffectTarget::EnemyAll && affect->is_reselect == 1);
    const std::string name = Element::GetElementName(element);
    return GetEffectDataObject(
        isSingle ? "eff_skill_sgl_hit_slash_" + name + "_a_00" : "eff_skill_mlt_hit_storm_" + name + "_a_00",
        std::move(callback));
}

float EffectManager::SimpleScale(int32_t effectId) {
    const std::string name = NameOf(effectId);
    // The first mark found wins, so a name with both \"_unq\" and \"_a_\" gives 1.5. A name
    // without a mark, or an empty one, gives 1.
    for (const auto& [mark, scale] :
         {std::pair("_unq", 1.5f), {"_d_", 1.3f}, {"_c_", 1.2f}, {"_b_", 0.9f}, {"_a_", 0.6f}}) {
        if (name.find(mark) != name.npos) return scale;
    }
    return 1;
}

bool EffectManager::IsUniqueEffect(int32_t effectId) {
    return GameManager::Instance()->repository->IsUniqueEffect(effectId);
}
bool EffectManager::IsDrmEffect(int32_t effectId) { return GameManager::Instance()->repository->IsDrmEffect(effectId); }
bool EffectManager::IsDclEffect(int32_t effectId) { return GameManager::Instance()->repository->IsDclEffect(effectId); }

void EffectManager::SetSimpleEffectDataObjectColor(const Engine::SceneObject& effect, int32_t element) {
    const size_t column = Element::CheckElementEnable(element) ? element - 1 : 7;
    // Lives outside the loop: a particle system whose name is not in the table takes the colour of
    // the last one that was, or white before the first.
    Engine::Color color{1, 1, 1, 1};
    for (Engine::ParticleSystem* particles : effect.GetComponentsInChildren<Engine::ParticleSystem>(true)) {
        for (const PartColors& part : kPartColors) {
            if (part.part == particles->gameObject->name) color = part.colors[column];
        }
        particles->main.startColor = color;
    }
}

Engine::SceneObject* EffectManager::Call(const Engine::TemplateAsset& effect, Engine::Transform* parent) {
    if (!effect) return nullptr;
    Engine::SceneObject* made =
        effect->Instantiate(parent ? parent : GameManager::Instance()->view->uiView->EffectRoot());
    made->SetActive(true);
    auto* data = made->GetComponent<EffectData>();
    // Start and Play use the component without a check, so a prefab that lacks it gets one here.
    if (!data) data = made->AddComponent<EffectData>();
    for (Engine::ParticleSystem* particles : data->GetParticles()) particles->Play();
    return made;
}

Engine::SceneObject* EffectManager::CallEffectData(const Engine::Vector3& position, const Engine::TemplateAsset& effect,
                                                   Engine::Transform* parent) {
    Engine::SceneObject* made = Call(effect, parent);
    // Set after Call, so it replaces the place that the copy got from its parent.
    if (made) made->transform->SetPosition(position);
    return made;
}

Engine::SceneObject* EffectManager::Start(const Engine::TemplateAsset& effect, Engine::Transform* parent) {
    Engine::SceneObject* made = Call(effect, parent);
    if (!made) return nullptr;
    auto* data = made->GetComponent<EffectData>();
    // Runs on the effect's own component and not on this manager.
    data->StartRoutine(data->DispEffectWaitControl(EffectData::AttackDirection::PlayerToEnemy, {}, {}, 1));
    return made;
}

Routine EffectManager::Play(Engine::TemplateAsset effect, Engine::Vector3 position, Hit onHit) {
    // Shared, because the lambda is copied into the effect's callback and all copies must see the
    // same flag.
    const auto hasHit = std::make_shared<bool>(false);
    const auto hit = [hasHit, onHit] {
        // The exchange lets only the first call through, however many hits the effect reports.
        if (!std::exchange(*hasHit, true) && onHit) onHit();
    };
    if (Engine::SceneObject* made = CallEffectData(position, effect, nullptr)) {
        auto* data = made->GetComponent<EffectData>();
        const auto onEffect = [hit](Engine::SceneObject*) { hit(); };
        co_await data->DispEffectWaitControl(EffectData::AttackDirection::PlayerToEnemy, onEffect, {}, 1);
    }
    // Covers a missing effect and one that ended without reporting a hit; after a reported hit it
    // does nothing.
    hit();
}

Routine EffectManager::PlayEffect(int32_t effectId, Engine::Vector3 position, Hit onHit) {
    return PlayEffect(NameOf(effectId), position, std::move(onHit));
}

Routine EffectManager::PlayEffect(std::string name, Engine::Vector3 position, Hit onHit) {
    Engine::TemplateAsset effect;
    // The lambda may write to the local by reference, since the load is awaited here and calls
    // back before it ends.
    co_await GetEffectDataObject(std::move(name), [&](Engine::TemplateAsset loaded) { effect = std::move(loaded); });
    co_await Play(effect, position, std::move(onHit));
}

void EffectManager::StartEffect(const std::string& name, Engine::Transform* parent) {
    StartRoutine(
        GetEffectDataObject(name, [this, place = Engine::Ref<Engine::Transform>(parent)](Engine::TemplateAsset effect) {
            if (place) Start(effect, place);
        }));
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EffectManager)
