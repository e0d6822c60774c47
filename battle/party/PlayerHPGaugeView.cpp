#include "battle/party/PlayerHPGaugeView.h"

#include <algorithm>
#include <cmath>

#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/view/BattleUIView.h"
#include "battle/view/EffectManager.h"
#include "data/cards/HitPoint.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {

using Engine::NextFrame;
using Engine::Routine;

namespace {

constexpr const char* kTemplate = "Prefabs/Battle/PlayerHP";
constexpr const char* kHealEffect = "eff_skill_mlt_hit_heal_short_00";

float Ratio(int64_t value, int64_t maximum) {
    return maximum > 0 ? static_cast<float>(static_cast<double>(value) / static_cast<double>(maximum)) : 0;
}

}  // namespace

PlayerHPGaugeView* PlayerHPGaugeView::Create(Engine::Transform* parent1, Engine::Transform* parent2) {
    auto* gauge = ZLKIT::GUI::Manager::Create<PlayerHPGaugeView>(kTemplate, parent1, "Battle");
    if (!gauge) return nullptr;
    gauge->Parent1 = parent1;
    gauge->Parent2 = parent2;
    gauge->Setup();
    return gauge;
}

void PlayerHPGaugeView::Setup() {
    txtNowHP->SetText("");
    txtMaxHP->SetText("");
    totalDamageRoot->SetActive(false);
    iconKonjoh->SetActive(false);
    SetDebilitationBar(0);
}

void PlayerHPGaugeView::SetBackground() { transform->SetParent(Parent1); }
void PlayerHPGaugeView::SetForeground() { transform->SetParent(Parent2); }

void PlayerHPGaugeView::SetNowHP(int64_t number) { txtNowHP->SetText(std::to_string(number)); }

void PlayerHPGaugeView::SetMaxHP(int64_t number, int64_t debilitationVal) {
    txtMaxHP->SetText(std::to_string(number - debilitationVal));
    txtMaxHP->SetColor(debilitationVal > 0 ? debilitationMaxHpTextColor : Engine::Color{});
}

void PlayerHPGaugeView::UpdateHpGauge(int64_t nowHp, int64_t maxHp) {
    SetNowHP(nowHp);
    SetMaxHP(maxHp, 0);
    const float ratio = Ratio(nowHp, maxHp);
    SetDamageBar(0);
    SetHPBar(ratio);
    PlayWarningAnim(ratio);
}

void PlayerHPGaugeView::UpdateDebilitationBar(int64_t debilitationVal, int64_t maxHp) {
    SetDebilitationBar(Ratio(debilitationVal, maxHp));
}

void PlayerHPGaugeView::SetDebilitationBar(float ratio) {
    debilitationBar->SetActive(ratio > 0);
    const float width = std::trunc(ratio * DebilitationBarLengthMax) + DEBILITATION_BAR_WIDTH_MIN;
    Engine::Transform& bar = *debilitationBar->transform;
    bar.SetSize({std::clamp(width, 0.f, DEBILITATION_BAR_WIDTH_MAX), bar.Size().y});
}

float PlayerHPGaugeView::DebilitationBarLength() const {
    return debilitationBar->transform->Size().x - DEBILITATION_BAR_WIDTH_MIN;
}

void PlayerHPGaugeView::PlayWarningAnim(float hpRatio) {
    constexpr std::array kLevels{"warning_level01", "warning_level02", "warning_level03"};
    const char* level = "warning_wait";
    for (size_t i = 0; i < kLevels.size(); ++i) {
        if (hpRatio <= static_cast<float>(thresholds[i]) / 100) level = kLevels[i];
    }
    warningAnimator->SetTrigger(level);
}

float PlayerHPGaugeView::GetBarRatio(const Engine::Curve& curve, float time, float firstRatio, float finalRatio) {
    return std::lerp(firstRatio, finalRatio, std::clamp(curve(time), 0.f, 1.f));
}

Routine PlayerHPGaugeView::PlayDamage(int64_t damage, int64_t nowHp, int64_t maxHp, int64_t debilitationVal,
                                      bool isAll) {
    if (damage <= 0) co_return;
    PlayShake();
    co_await PlayHpGauge(isAll ? PlayType::DamageAll : PlayType::Damage, damage, nowHp, maxHp, debilitationVal);
}

Routine PlayerHPGaugeView::PlayHeal(int64_t heal, int64_t nowHp, int64_t maxHp, int64_t debilitationVal,
                                    bool isDispEffect) {
    if (heal <= 0) co_return;
    if (isDispEffect) {
        const GameManager& game = *GameManager::Instance();
        const auto centre = game.view->uiView->GetHitEffectPosition(BattleUIView::HitEffectPosition::CENTER);
        co_await game.effectManager->GetEffectDataObject(kHealEffect, [centre](const Engine::TemplateAsset& effect) {
            const GameManager* game = GameManager::Instance();
            Engine::SceneObject* made = game ? game->effectManager->Start(effect, nullptr) : nullptr;
            if (made) made->transform->SetPosition(centre);
        });
    }
    co_await PlayHpGauge(PlayType::Heal, heal, nowHp, maxHp, debilitationVal);
}

Routine PlayerHPGaugeView::PlayHpGauge(PlayType type, int64_t amount, int64_t nowHp, int64_t maxHp,
                                       int64_t debilitationVal) {
    debilitation_ = debilitationVal;
    HitPoint after(nowHp, maxHp, debilitationVal);
    if (type == PlayType::Heal) {
        after.HealDamage(amount);
    } else {
        after.TakeDamage(amount);
    }
    if (type == PlayType::DamageAll) {
        totalDamageRoot->SetActive(true);
        txtTotalDamage->SetText("-" + std::to_string(amount));
    }
    SetNowHP(after.Hp());
    co_await NextFrame{};

    const int32_t movement = ++movement_;
    const float firstRatio = Ratio(nowHp, maxHp), finalRatio = Ratio(after.Hp(), maxHp);
    if (type == PlayType::Heal) {
        co_await PlayHpBarHeal(playerHealBarCurve, PLAYER_HP_BAR_HEAL_TIME, firstRatio, finalRatio);
        UpdateDebilitationBar(debilitation_, maxHp);  // it may have changed meanwhile
    } else {
        co_await PlayHpBarDamage(playerDamageBarCurve, PLAYER_HP_BAR_DAMAGE_TIME, firstRatio, finalRatio);
    }
    if (type == PlayType::DamageAll) {
        txtTotalDamage->SetText("");
        totalDamageRoot->SetActive(false);
    }
    if (movement == movement_) PlayWarningAnim(finalRatio);
}

Routine PlayerHPGaugeView::PlayHpBarDamage(Engine::Curve curve, float timeLength, float firstRatio, float finalRatio) {
    const int32_t movement = movement_;
    SetHPBar(finalRatio);
    SetDamageBar(firstRatio);
    co_await Engine::Seconds{0.3f};
    for (float time = 0; time < timeLength; time += Engine::Time::Delta()) {
        if (movement == movement_) SetDamageBar(GetBarRatio(curve, time / timeLength, firstRatio, finalRatio));
        co_await NextFrame{};
    }
    if (movement == movement_) SetDamageBar(finalRatio);
}

Routine PlayerHPGaugeView::PlayHpBarHeal(Engine::Curve curve, float timeLength, float firstRatio, float finalRatio) {
    const int32_t movement = movement_;
    SetDamageBar(0);
    for (float time = 0; time < timeLength; time += Engine::Time::Delta()) {
        if (movement == movement_) SetHPBar(GetBarRatio(curve, time / timeLength, firstRatio, finalRatio));
        co_await NextFrame{};
    }
    if (movement == movement_) SetHPBar(finalRatio);
}

Routine PlayerHPGaugeView::PlayDebilitation(int64_t debilitationVal, int64_t nowHp, int64_t maxHp) {
    co_await Engine::Seconds{debilitationMoveDelay};
    SetMaxHP(maxHp, debilitationVal);
    HitPoint after(nowHp, maxHp);
    after.TakeDebilitation(debilitationVal);
    if (after.Hp() != nowHp) SetNowHP(after.Hp());

    const float firstRatio = GetDebilitationBarRatio(), finalRatio = Ratio(debilitationVal, maxHp);
    for (float time = 0; time < debilitationBarMoveTime; time += Engine::Time::Delta()) {
        SetDebilitationBar(
            GetBarRatio(playerDebilitationBarCurve, time / debilitationBarMoveTime, firstRatio, finalRatio));
        co_await NextFrame{};
    }
    SetDebilitationBar(finalRatio);
    debilitation_ = debilitationVal;
    const float hpRatio = Ratio(after.Hp(), maxHp);
    ++movement_;
    SetHPBar(hpRatio);
    SetDamageBar(0);  // it would be seen once the debilitation is over
    PlayWarningAnim(hpRatio);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::PlayerHPGaugeView)
VIEW_TEMPLATE("Prefabs/Battle/PlayerHP", Ivra::Scenes::Battle::PlayerHPGaugeView)
