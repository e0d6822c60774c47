/*
 * Shows a bomb's condition with the missions and turns that remain, and plays its ending.
 * StartCaution picks the icon and fills in the counters, UpdateCaution refreshes them, and
 * MissionComplete or MissionFailure sends the icon towards one side. The bomb type and the `both`
 * flag set at the start decide which animations the endings use, so StartCaution has to come
 * first. The endings are routines that wait, and they check that the view still exists before they
 * go on with it.
 */
#include "battle/gimmick/GimmickCautionView.h"

#include <array>
#include <cstdio>

#include "assets/sound/SePlayer.h"
#include "battle/flow/GameManager.h"
#include "battle/gimmick/BombTypeView.h"
#include "battle/view/EffectManager.h"
#include "data/cards/EnemyData.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

using Engine::Ref;
using Engine::Routine;

namespace {

// The names of the icon's animations: at rest, towards the party, towards the enemies.
struct Triggers {
    const char *rest, *toPlayer, *toEnemy;
};
// Indexed by the numeric value of BombType, so the order of the rows has to follow that enum.
constexpr std::array<Triggers, 3> kTriggers = {{{"damage", "damage_to_player", "damage_to_enemy"},
                                                {"heal", "heal_to_player", "heal_to_enemy"},
                                                {"atk", "atk_to_player", "atk_to_enemy"}}};

const Triggers& TriggersOf(BombType type) { return kTriggers[static_cast<size_t>(type)]; }

// Pads to two digits, so 5 becomes "05"; longer numbers such as 123 are kept whole, and the buffer
// holds any 32-bit value.
std::string TwoDigits(int32_t number) {
    char text[16];
    std::snprintf(text, sizeof text, "%02d", number);
    return text;
}

}  // namespace

Routine GimmickCautionView::BombIcon::PlayEffect() const {
    // The view that holds this icon may be destroyed during the wait, so after it only this local
    // reference is used and no member.
    const Ref<Engine::SceneObject> shown = effect;
    if (shown) shown->SetActive(true);
    co_await Engine::Seconds{effectPlayTime};
    if (shown) shown->SetActive(false);
}

GimmickCautionView* GimmickCautionView::Create(Engine::Transform* parent) {
    Engine::SceneObject* object =
        GameManager::Instance()->battleResources->InstantiateLoadObject("Prefabs/Battle/btl_gimmick_caution", parent);
    return object ? object->GetComponent<GimmickCautionView>() : nullptr;
}

void GimmickCautionView::OnCreate() {
    Engine::Animator::SetMissingEvents("green", {0});
    // Event 0 or 2 ends the wait in MissionComplete; other events are ignored.
    eventAnimBlock->onEvent = [this](int32_t id) {
        if (id == 0 || id == 2) isAnimBlockPlaying = false;
    };
    txtComplete->gameObject->SetActive(false);
}

void GimmickCautionView::StartCaution(const std::string& condition, int32_t remainMission, int32_t remainTurn,
                                      const Common::EnemySkillAffect& affect) {
    SetBombIcon(affect);
    txtCondition->SetText(condition);
    // Stored before UpdateCaution compares it, so the first display does not play the change
    // animation.
    remainNum_ = remainMission;
    UpdateCaution(remainMission, remainTurn);
}

void GimmickCautionView::SetBombIcon(const Common::EnemySkillAffect& affect) {
    for (const BombIcon* icon : {&damageBomb, &healBomb, &buffBomb}) {
        icon->root->SetActive(false);
        icon->arrow->SetActive(false);
    }
    const BombContent content = BombContent::Of(affect);
    bombType = content.type;
    both = content.playerValue > 0;
    CurrentIcon().root->SetActive(true);
    CurrentIcon().arrow->SetActive(both);
    const auto element = static_cast<size_t>(affect.gimmick_element);
    for (Engine::Image* bomb : imgBombs) {
        // An element without a sprite in the list leaves the image as it was; a negative one
        // becomes a huge index and is skipped too.
        if (element < sprElementBombs.size()) bomb->SetSprite(sprElementBombs[element]);
    }
    animBlock->SetTrigger("red");
    animBombType->SetTrigger(TriggersOf(bombType).rest);
}

void GimmickCautionView::UpdateCaution(int32_t remainMission, int32_t remainTurn) {
    txtRemainMission->SetText(TwoDigits(remainMission));
    txtRemainTurn->SetText(TwoDigits(remainTurn));
    // Going from 3 missions to 2 plays the animation, while a change in the turns alone does not.
    if (std::exchange(remainNum_, remainMission) != remainMission) animUpdateCaution->SetTrigger("change");
}

Routine GimmickCautionView::MissionComplete(bool isEnemyDied) {
    const Ref<GimmickCautionView> self = this;
    txtComplete->gameObject->SetActive(true);
    txtComplete->SetText(isEnemyDied ? "敵 撃 破" : "条 件 達 成");
    // Set before the trigger, so that an event raised by the animation is not overwritten. A
    // hidden view starts with false and skips the wait, as its animation could not be relied on to
    // end it.
    isAnimBlockPlaying = gameObject->IsActive();
    animBlock->SetTrigger("green");
    if (both) {
        const Triggers& triggers = TriggersOf(bombType);
        // Success turns a damage bomb on the enemies, and the other types towards the party.
        // MissionFailure picks the opposite side.
        animBombType->SetTrigger(bombType == BombType::Damage ? triggers.toEnemy : triggers.toPlayer);
        CurrentIcon().arrow->SetActive(false);
    }
    while (self && isAnimBlockPlaying) co_await Engine::NextFrame{};
    if (!self) co_return;
    GameManager::Instance()->effectManager->StartEffect("eff_break_gauge_sp_attack_00", effectPos);
    // A defeated enemy ends the bomb without the icon's own effect.
    if (!isEnemyDied) co_await CurrentIcon().PlayEffect();
}

Routine GimmickCautionView::MissionFailure() {
    const Ref<GimmickCautionView> self = this;
    SePlayer::Play(Sound::BATTLE::SE_GIMIC_BOMB_FAIL);
    const Triggers& triggers = TriggersOf(bombType);
    animBombType->SetTrigger(bombType == BombType::Damage ? triggers.toPlayer : triggers.toEnemy);
    CurrentIcon().arrow->SetActive(false);
    co_await CurrentIcon().PlayEffect();
    // Only a damage bomb adds the failure effect, and only once the icon's effect has ended, by
    // which time the view may be gone.
    if (self && bombType == BombType::Damage) {
        GameManager::Instance()->effectManager->StartEffect("eff_failed_gauge_sp_attack_00", effectPos);
    }
}

void GimmickCautionView::Close() {
    gameObject->SetActive(false);
    // A MissionComplete still waiting finds its reference to the view empty and stops there.
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick

REGISTER_COMPONENT(Ivra::Scenes::Battle::Gimmick::OrderGimmick::GimmickCautionView)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_caution", Ivra::Scenes::Battle::Gimmick::OrderGimmick::GimmickCautionView)
