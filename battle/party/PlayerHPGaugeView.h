#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/animation/Curve.h"
#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// The party's hit points on the screen: the numbers, the bar with a second one that trails behind every blow, and what
// debilitation covers of it. It warns in three steps when little is left.
//
// The routines take the values from before a change and work out the new ones.
class PlayerHPGaugeView : public Engine::Component {
public:
    static constexpr const char* STATE_NAME_PLAYER_SHAKE = "Shake";
    static constexpr const char* STATE_NAME_PLAYER_DECREASE = "Decrease";
    static constexpr const char* STATE_NAME_PLAYER_KONJOH = "Konjoh";
    static constexpr float PLAYER_HP_SPRITE_WIDTH = 19;
    static constexpr float PLAYER_HP_BAR_DAMAGE_TIME = 0.8f;
    static constexpr float PLAYER_HP_BAR_HEAL_TIME = 0.8f;
    static constexpr float PLAYER_HP_BAR_HEAL_FLASH_TIME = 0.9f;
    static constexpr float DEBILITATION_BAR_WIDTH_MIN = 15;
    static constexpr float DEBILITATION_BAR_WIDTH_MAX = 535;

    enum class PlayType : int32_t { Damage, DamageAll, Heal };

    // It lies behind the battle's effects, below `parent1`, or before them, below `parent2`.
    static PlayerHPGaugeView* Create(Engine::Transform* parent1, Engine::Transform* parent2);
    void SetBackground();
    void SetForeground();

    void SetNowHP(int64_t number);
    void SetMaxHP(int64_t number, int64_t debilitationVal);
    // Shows the values without any animation.
    void UpdateHpGauge(int64_t nowHp, int64_t maxHp);
    void UpdateDebilitationBar(int64_t debilitationVal, int64_t maxHp);

    Engine::Routine PlayDamage(int64_t damage, int64_t nowHp, int64_t maxHp, int64_t debilitationVal, bool isAll);
    Engine::Routine PlayHeal(int64_t heal, int64_t nowHp, int64_t maxHp, int64_t debilitationVal, bool isDispEffect);
    Engine::Routine PlayDebilitation(int64_t debilitationVal, int64_t nowHp, int64_t maxHp);
    Engine::Routine PlayHpGauge(PlayType type, int64_t amount, int64_t nowHp, int64_t maxHp, int64_t debilitationVal);
    Engine::Routine PlayHpBarDamage(Engine::Curve curve, float timeLength, float firstRatio, float finalRatio);
    Engine::Routine PlayHpBarHeal(Engine::Curve curve, float timeLength, float firstRatio, float finalRatio);

    // For the gauge's own animations.
    void Play(const std::string& trigger) { mainAnimator->SetTrigger(trigger); }
    void PlayShake() { Play(STATE_NAME_PLAYER_SHAKE); }
    void PlayDecrease() { Play(STATE_NAME_PLAYER_DECREASE); }
    void SetHPBar(float ratio) { hpBarImage->SetFillAmount(ratio); }
    void SetHealBar(float ratio) { SetHPBar(ratio); }
    void SetDamageBar(float ratio) { damageBarImage->SetFillAmount(ratio); }
    void SetHpBarColor(float r, float g, float b, float a) { hpBarImage->SetColor({r, g, b, a}); }
    const Engine::Ref<Engine::SceneObject>& IconKonjoh() const { return iconKonjoh; }
    std::string GutsCount() const { return txtGutsCount->GetText(); }
    void SetGutsCount(const std::string& count) { txtGutsCount->SetText(count); }

protected:
    Engine::Ref<Engine::Animator> mainAnimator;
    Engine::Ref<Engine::Animator> warningAnimator;
    Engine::Ref<Engine::SceneObject> hpNumber;
    Engine::Ref<Engine::Text> txtNowHP;
    Engine::Ref<Engine::Text> txtMaxHP;
    Engine::Ref<Engine::Image> hpBarImage;
    Engine::Ref<Engine::Image> damageBarImage;
    std::array<int32_t, 3> thresholds{50, 30, 10};  // percent
    Engine::Ref<Engine::SceneObject> totalDamageRoot;
    Engine::Ref<Engine::Text> txtTotalDamage;
    Engine::Ref<Engine::SceneObject> iconKonjoh;
    Engine::Ref<Engine::Text> txtGutsCount;
    Engine::Ref<Engine::SceneObject> debilitationBar;
    Engine::Curve playerDamageBarCurve = Engine::Curve::EaseInOut(0, 0, 1, 1);
    Engine::Curve playerHealBarCurve = Engine::Curve::EaseInOut(0, 0, 1, 1);
    Engine::Curve playerDebilitationBarCurve = Engine::Curve::EaseInOut(0, 0, 1, 1);
    float debilitationBarMoveTime = 0.5f;
    float debilitationMoveDelay = 0.2f;
    Engine::Color debilitationMaxHpTextColor{0.42f, 0.3f, 0.58f, 1};

public:
    RECORD(PlayerHPGaugeView, mainAnimator, warningAnimator, hpNumber, txtNowHP, txtMaxHP, hpBarImage, damageBarImage,
           thresholds, totalDamageRoot, txtTotalDamage, iconKonjoh, txtGutsCount, debilitationBar, playerDamageBarCurve,
           playerHealBarCurve, playerDebilitationBarCurve, debilitationBarMoveTime, debilitationMoveDelay,
           debilitationMaxHpTextColor)

private:
    void Setup();
    void SetDebilitationBar(float ratio);
    float DebilitationBarLength() const;
    static constexpr float DebilitationBarLengthMax = DEBILITATION_BAR_WIDTH_MAX - DEBILITATION_BAR_WIDTH_MIN;
    float GetDebilitationBarRatio() const { return DebilitationBarLength() / DebilitationBarLengthMax; }
    void PlayWarningAnim(float hpRatio);
    static float GetBarRatio(const Engine::Curve& curve, float time, float firstRatio, float finalRatio);

    Engine::Ref<Engine::Transform> Parent1;
    Engine::Ref<Engine::Transform> Parent2;
    int64_t debilitation_ = 0;
    int32_t movement_ = 0;  // of the bars: a new one takes them over from those that still run
};

}  // namespace Ivra::Scenes::Battle
