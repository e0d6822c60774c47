// The effects of skills: which one, where, and what is told to those who wait for it.

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/hand/EffectData.h"
#include "battle/hand/Word.h"
#include "battle/view/BattleUIView.h"
#include "battle/view/EffectEventReceiver.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CardRecords.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Battle {

using Common::AffectTarget;
using Engine::Ref;
using Engine::Routine;

namespace {

BattleUIView::DefaultSkillEffectType SizeOf(const Common::SkillAffect& sa) {
    using enum BattleUIView::DefaultSkillEffectType;
    const int32_t strength = sa.word2_val;
    if (sa.target == AffectTarget::Enemy) return strength >= 1000 ? LL : strength >= 550 ? L : strength >= 400 ? M : S;
    if (sa.target == AffectTarget::EnemyAll)
        return strength >= 600 ? LL_All : strength >= 500 ? L_All : strength >= 300 ? M_All : S_All;
    return S;
}

}  // namespace

Engine::Vector3 BattleUIView::GetHitEffectPosition(HitEffectPosition position) const {
    Engine::Vector3 place;
    switch (position) {
        case HitEffectPosition::ENEMY:
            place = Enemies().GetHitEffectPosition(0);
            break;
        case HitEffectPosition::ENEMYLOWER:
            place = Enemies().GetHitEffectPosition(0), place.y = 0;
            break;
        case HitEffectPosition::CENTERUPPER:
            place = {0, 350, 0};
            break;
        case HitEffectPosition::PLAYERHP:
            place = healEffectPositionGo->Position();
            break;
        default:
            break;
    }
    place.z -= 1;  // before what it lies on
    return place;
}

int32_t BattleUIView::EffectOf(int32_t effectSetId) {
    const auto set = effectSetId > 0 ? Game().repository->GetSkillEffectSetData(effectSetId) : nullptr;
    return set ? set->effect_id : -1;
}

// The sets of an element lie behind each other, from small to large; the two largest look the same.
int32_t BattleUIView::GetEffectSetData(int32_t element, DefaultSkillEffectType size) {
    constexpr int32_t kPlaces[] = {1, 2, 3, 3, 4, 5, 6, 6};
    const bool isKnown = element == 0 || Element::CheckElementEnable(element);
    return isKnown ? 110000 + 1000 * element + kPlaces[static_cast<size_t>(size)] : -1;
}

int32_t BattleUIView::ChooseEffect(const Common::SkillAffect* sa) {
    if (!sa) return NORMAL_ATK_HIT_EFFECT_ID;
    const int32_t element = sa->element;
    int32_t set = sa->skill_effect_id;
    if (!EffectManager::IsUniqueEffect(set)) {
        set = element == 0 ? 140006 + !sa->IsAllDamageSkill() : set / 10000 * 10000 + element * 1000 + set % 1000;
    }
    const int32_t effect = sa->skill_effect_id == -1 ? -1 : EffectOf(set);
    return effect > 0 ? effect : EffectOf(GetEffectSetData(element, SizeOf(*sa)));
}

Routine BattleUIView::Play(Engine::TemplateAsset effect, Engine::Vector3 position, Ref<Engine::Transform> parent,
                           float scale, int32_t tint, Callback onHit, Callback onEnd, int32_t damageCount) {
    // Some effects cover the whole stage.
    if (effect && effect->Name().find("_dcl_") != std::string::npos) {
        parent = nullptr;
        position = GetHitEffectPosition(HitEffectPosition::CENTERUPPER);
    }
    EffectManager& effects = *Game().effectManager;
    Engine::SceneObject* made = effects.CallEffectData(position, effect, parent);
    auto* data = made ? made->GetComponent<EffectData>() : nullptr;
    if (!data) {
        if (onHit) onHit();
        if (onEnd) onEnd();
        co_return;
    }
    if (scale != 1) made->transform->SetLocalScale(Engine::Vector3(1, 1, 1) * scale);
    if (tint >= 0) EffectManager::SetSimpleEffectDataObjectColor(*made, tint);
    const auto hit = [onHit](Engine::SceneObject*) {
        if (onHit) onHit();
    };
    co_await data->DispEffectWaitControl(EffectData::AttackDirection::PlayerToEnemy, hit, std::move(onEnd),
                                         damageCount);
}

Routine BattleUIView::CallDamageSkillEffect(AttackerPtr attacker, HitEffectPosition position,
                                            Ref<Engine::Transform> parent,
                                            std::shared_ptr<const Common::SkillAffect> sa, Callback onHit,
                                            Callback onEnd, int32_t damageCount) {
    if (sa && !IsHighQuality()) {
        co_await CallSimpleDamageSkillEffect(0, std::move(attacker), position, parent, sa, std::move(onHit),
                                             std::move(onEnd));
        co_return;
    }
    const bool isUnique = sa && EffectManager::IsUniqueEffect(sa->skill_effect_id);
    if (isUnique) Enemies().ActiveSkillEffectOverUI(false);
    Engine::TemplateAsset effect;
    co_await Game().effectManager->GetEffectDataObject(
        ChooseEffect(sa.get()), [&](Engine::TemplateAsset loaded) { effect = std::move(loaded); });
    const Engine::Vector3 place = parent ? parent->Position() : GetHitEffectPosition(position);
    co_await Play(effect, place, parent, 1, -1, std::move(onHit), std::move(onEnd), damageCount);
    if (isUnique) Enemies().ActiveSkillEffectOverUI(true);
}

Routine BattleUIView::CallSimpleDamageSkillEffect(int32_t effectId, AttackerPtr attacker, HitEffectPosition position,
                                                  Ref<Engine::Transform> parent,
                                                  std::shared_ptr<const Common::SkillAffect> sa, Callback onHit,
                                                  Callback onEnd) {
    const int32_t element = sa && sa->element > 0 ? sa->element : attacker ? attacker->element : 0;
    Engine::TemplateAsset effect;
    co_await Game().effectManager->GetSimpleEffectDataObject(
        sa.get(), element, [&](Engine::TemplateAsset loaded) { effect = std::move(loaded); });
    const Engine::Vector3 place = parent ? parent->Position() : GetHitEffectPosition(position);
    co_await Play(effect, place, parent, EffectManager::SimpleScale(effectId), element, std::move(onHit),
                  std::move(onEnd), 1);
}

Routine BattleUIView::CallEfect(int32_t effectSetId, HitEffectPosition position, Ref<Engine::Transform> parent,
                                Callback onHit) {
    const Engine::Vector3 place = parent ? parent->Position() : GetHitEffectPosition(position);
    co_await CallHealSkillEffect(place, effectSetId, std::move(onHit));
}

Routine BattleUIView::CallHealSkillEffect(Engine::Vector3 position, int32_t effectSetId, Callback onHit) {
    if (IsHighQuality()) {
        co_await Game().effectManager->PlayEffect(EffectOf(effectSetId), position, std::move(onHit));
    } else if (onHit) {
        onHit();
    }
}

Routine BattleUIView::CallBuffSkillEffect(Engine::Vector3 position, int32_t effectSetId) {
    return CallHealSkillEffect(position, effectSetId, {});
}

// The effect of an enemy's skill over a slot, or over all of them.
Routine BattleUIView::StartPlayerDamageEffect(Ref<Enemy> enemy, std::shared_ptr<const Common::EnemySkillAffect> sa,
                                              int32_t wordIndex, Callback onHit, Callback onEnd) {
    const bool hasEffect = sa && enemy && sa->skill_effect_id > 0 && sa->category != Common::SkillCategory::EoSelfBomb;
    Engine::TemplateAsset effect;
    const auto keep = [&](Engine::TemplateAsset loaded) { effect = std::move(loaded); };
    const int32_t element = sa && sa->element > 0 ? sa->element : enemy ? enemy->Element().Value() : 0;
    if (hasEffect && IsHighQuality()) co_await Game().effectManager->GetEffectDataObject(sa->skill_effect_id, keep);
    if (hasEffect && !IsHighQuality()) co_await Game().effectManager->GetSimpleEffectDataObject(nullptr, element, keep);

    const Engine::Transform* slot = SlotPicture(wordIndex);
    const Engine::Vector3 place = slot ? slot->Position() : GetHitEffectPosition(HitEffectPosition::CENTER);
    Engine::SceneObject* made = Game().effectManager->CallEffectData(
        place, effect, wordIndex < 0 ? nullptr : Game().Words()[wordIndex]->transform);
    if (!made) {
        onHit();
        if (onEnd) onEnd();
        co_return;
    }
    if (!IsHighQuality()) {
        made->transform->SetLocalScale(Engine::Vector3(1, 1, 1) * EffectManager::SimpleScale(sa->skill_effect_id));
        EffectManager::SetSimpleEffectDataObjectColor(*made, element);
    }
    enemy->IsPlaySkillEffect = true;
    const auto end = [enemy, onEnd] {
        if (enemy) enemy->IsPlaySkillEffect = false;
        if (onEnd) onEnd();
    };
    const auto hit = [onHit](Engine::SceneObject*) { onHit(); };
    co_await made->GetComponent<EffectData>()->DispEffectWaitControl(EffectData::AttackDirection::EnemyToPlayer, hit,
                                                                     end, 1);
}

Routine BattleUIView::PlayTokenSkillEffect(std::string assetName, Callback callback) {
    co_await Game().effectManager->PlayEffect(std::move(assetName), GetHitEffectPosition(HitEffectPosition::CENTER),
                                              {});
    if (callback) callback();
}

}  // namespace Ivra::Scenes::Battle
