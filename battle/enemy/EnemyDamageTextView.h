#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// One number of damage or healing over an enemy.
class EnemyDamageTextView : public Engine::Component {
public:
    // What stands beside a number.
    enum class AddPosition : int32_t { Killer, Guard, WeakHit, CriticalHit };

    int32_t TargetEnemyIndex = 0;
    float aside = 0, height = 0;  // where it belongs: beside its enemy's middle, and on the screen

    const std::string& DamageValue() const { return txtValue->GetText(); }
    // The hidden text behind the number holds its room in the layout.
    void SetDamageValue(const std::string& digits);
    void SetDamageColor(const Engine::Color& color) { txtValue->SetColor(color); }
    Engine::Animator* DamageAnimator() const { return damageAnimator; }
    Engine::Transform* AddPos(AddPosition position) const;
    size_t LabelsAbove() const;
    size_t LabelsBelow() const;
    bool IsFading() const;
    // Stays above the enemy when the view moves, and rises when its height grows. The screen has room to both sides.
    Engine::Routine Follow(Engine::Ref<Engine::Transform> enemy, float room);

protected:
    Engine::Ref<Engine::Text> txtValue;
    Engine::Ref<Engine::Animator> damageAnimator;
    Engine::Ref<Engine::Text> txtWidth;
    std::vector<Engine::Ref<Engine::SceneObject>> addPos;

public:
    RECORD(EnemyDamageTextView, txtValue, damageAnimator, txtWidth, addPos)
};

// A label beside such a number: what made the blow strong or weak.
class EnemyDamageAddTextView : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> KillerRoot, RaceKiller, ElemKiller, BothKiller;
    Engine::Ref<Engine::SceneObject> GuardRoot, RaceGuard, ElemGuard, BothGuard;
    Engine::Ref<Engine::SceneObject> WeakHit, CriticalHit, Total;
    void HideAll();
    RECORD(EnemyDamageAddTextView, KillerRoot, RaceKiller, ElemKiller, BothKiller, GuardRoot, RaceGuard, ElemGuard,
           BothGuard, WeakHit, CriticalHit, Total)
};

}  // namespace Ivra::Scenes::Battle
