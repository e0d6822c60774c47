#pragma once

#include <string>

#include "battle/enemy/EnemyUICondition.h"
#include "battle/hand/BuffIcon.h"
#include "battle/hand/CardStateView.h"
#include "engine/ui/Canvas.h"

namespace Ivra::Scenes::Battle {

class Enemy;

// An enemy's plate on the screen: its hit points, name, element and race, its buffs and states, the mark that the party
// aims at it, and a window that tells its weak point. It also has the places where numbers and effects appear on the
// enemy. Each place of a wave has one plate for ordinary enemies and one for bosses; see BattleUIView.
class EnemyUI : public Engine::Component {
public:
    // One of the two marks that tell how well the enemy is guarded.
    struct HpGuard {
        Engine::Ref<Engine::SceneObject> guardObj;
        Engine::Ref<Engine::Text> guardTxt;
        void Init(bool active, const std::string& txt) const;
        RECORD(HpGuard, guardObj, guardTxt)
    };

    bool IsConditionUpdated = false;  // the detail window has something to tell

    void Init();
    void SetHPBar(float ratio);
    void SetElementSprite(int32_t element);
    void SetDetailRaceSprite(int32_t race);
    void SetNameText(const std::string& text) { enemyNameText->SetText(text); }
    void Show(bool isShow);
    void FitBar(float room);     // beside those of its neighbours
    void FitDetail(float room);  // the same for the window
    void FitFigure(float scale) { figure->SetLocalScale({scale, scale, 1}); }
    void StartUIAnim(const std::string& triggerName) { enemyUIAnimator->SetTrigger(triggerName); }
    void InitializeHpGuard(const Enemy& enemy);
    void SetActiveHpGuard(bool active) { hpBarGuardRoot->SetActive(active); }

    void SetEnemyDetail(const Enemy& enemy, const std::string& message);
    void UpdateWeaksDisp(const Enemy& enemy);  // the party may have found the weak point
    void ShowDetail();
    void HideDetail() { detailRoot->SetActive(false); }
    bool IsDetailShown() const { return detailRoot->IsActive(); }

    Engine::SceneObject* UiRoot() const { return uiRoot; }
    Engine::SceneObject* TargetMarkerGo() const { return targetMarkerGo; }
    Engine::Animator* TargetMarkerAnim() const { return targetMarkerAnim; }
    Engine::SceneObject* TargetChangeGo() const { return targetChangeGo; }
    Engine::Transform* FukidasiPosition() const { return fukidasiPosition; }
    Engine::Transform* DamageSprPos() const { return damageSprPos; }
    Engine::Transform* ApperEffPos() const { return apperEffPos; }
    Engine::Transform* DeadEffPos() const { return deadEffPos; }
    Engine::Transform* HitEffPos() const { return hitEffPos; }
    Engine::Transform* SkillEffPos() const { return skillEffPos; }
    Engine::Transform* DropItemPos() const { return dropItemPos; }
    const BuffIcon::Icons& BuffIcons() const { return buffIcons; }
    Engine::Canvas* RootCanvas() const { return rootCanvas; }
    Battle::EnemyUICondition& EnemyUICondition() const { return *enemyUICondition; }
    CardStateView* StateView() const { return stateView; }

protected:
    Engine::Ref<Engine::SceneObject> uiRoot;
    Engine::Ref<Engine::SceneObject> objHpBar;
    Engine::Ref<Engine::Image> enemyHpBarImage;
    Engine::Ref<Engine::Text> enemyNameText;
    Engine::Ref<Engine::Image> enemyElementImage;
    Engine::Ref<Engine::Animator> enemyUIAnimator;
    Engine::Ref<Engine::Transform> fukidasiPosition;
    Engine::Ref<Engine::Transform> figure;  // what lies around the enemy, and is as large
    Engine::Ref<Engine::SceneObject> targetMarkerGo;
    Engine::Ref<Engine::SceneObject> targetChangeGo;
    Engine::Ref<Engine::Animator> targetMarkerAnim;
    Engine::Ref<Engine::Transform> damageSprPos, apperEffPos, deadEffPos, hitEffPos, skillEffPos, dropItemPos;
    BuffIcon::Icons buffIcons;
    Engine::Ref<Engine::SceneObject> charaStateRoot;
    Engine::TemplateOf<CardStateView> charaStatePrefab;
    Engine::Ref<Engine::Canvas> rootCanvas;
    Engine::Ref<Battle::EnemyUICondition> enemyUICondition;
    Engine::Ref<Engine::SceneObject> detailRoot;
    Engine::Ref<Engine::Text> detailNameTxt;
    Engine::Ref<Engine::Image> detailRaceIcon;
    Engine::Ref<Engine::Image> detailWeakIcon;
    Engine::Ref<Engine::SceneObject> detailWeakLabel;
    Engine::Ref<Engine::Text> detailMessageTxt;
    Engine::Ref<Engine::SceneObject> hpBarGuardRoot;
    HpGuard hpBarFullGuard, hpBarGuard;

public:
    RECORD(EnemyUI, uiRoot, objHpBar, enemyHpBarImage, enemyNameText, enemyElementImage, enemyUIAnimator,
           fukidasiPosition, figure, targetMarkerGo, targetChangeGo, targetMarkerAnim, damageSprPos, apperEffPos,
           deadEffPos, hitEffPos, skillEffPos, dropItemPos, buffIcons, charaStateRoot, charaStatePrefab, rootCanvas,
           enemyUICondition, detailRoot, detailNameTxt, detailRaceIcon, detailWeakIcon, detailWeakLabel,
           detailMessageTxt, hpBarGuardRoot, hpBarFullGuard, hpBarGuard)

private:
    std::string weakMessage;
    bool IsDisplayWeakPoint(const Enemy& enemy) const;

    Engine::Ref<CardStateView> stateView;
    float barWidth_ = 0, detailWidth_ = 0;  // where there is room
};

}  // namespace Ivra::Scenes::Battle
