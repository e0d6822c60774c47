#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Common {
struct EnemySkillAffect;
}

namespace Ivra::Scenes::Battle {

// The frame around a special weak point, and how it comes and goes.
class EnemyUIWeakOn : public Engine::Component {
public:
    enum class State : int32_t { None, Entry, Stay, End };

    State NowState() const { return nowState; }
    void PlayAnim(bool isOn);
    void Reset();
    void SetEnableWeakOnAnimator(bool enabled) { weakOnAnim->SetEnabled(enabled); }
    void SetActiveWeakObjcts(bool active);

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Animator> weakOnAnim;
    Engine::Ref<IVKT::Animation::EventReceiver> weakOnAnimEvent;
    std::vector<Engine::Ref<Engine::SceneObject>> weakObjs;

public:
    RECORD(EnemyUIWeakOn, weakOnAnim, weakOnAnimEvent, weakObjs)

private:
    void OnAnimationEvent(int32_t id);

    State nowState = State::None;
};

// The line on an enemy's plate that names its barrier or its weak point. When it has both, they take turns; see
// EnemyUIConditionManager.
class EnemyUICondition : public Engine::Component {
public:
    enum class ConditionType : int32_t {
        None,
        BarrierCombo,
        BarrierCondition,
        BarrierProtection,
        WeakPoint,
        WeakPointSpecial
    };
    enum class ConditionCategory : int32_t { None, Barrier, WeakPoint };

    void Init() { ClearCondition(); }
    void ClearCondition();
    // With `isForceDisplay` it is shown at once.
    void AddCondition(ConditionType type, const std::string& message, bool isForceDisplay);
    void AddConditionBarrier(ConditionType type, const Common::EnemySkillAffect& barrierSkillAffect);
    void UpdateConditionMessage(ConditionType type, const std::string& message);
    void RemoveCondition(ConditionType type, bool isUpdate);
    // What a word must be, in the words of the plate.
    static std::string GetConditionText(const std::string& specificWord, int32_t themeId, int32_t wordMin,
                                        const std::string& initialWord);

    void PlayBoostAnim(bool isOn);
    void ResetWeakEffect() { enemyUiWeakOn->Reset(); }
    void UpdateDisplay(ConditionCategory category);
    void SetActiveConditionRoot(bool active) { conditionRoot->SetActive(active); }
    bool IsActive() const { return conditionRoot->IsActiveSelf(); }
    bool IsPlayingWeakPointAnimation() const;

    static ConditionCategory GetConditionCategory(ConditionType type);
    static std::string GetIconPath(ConditionType type);

protected:
    Engine::Ref<Engine::SceneObject> conditionRoot;
    Engine::Ref<Engine::Image> conditionIcon;
    Engine::Ref<Engine::Text> conditionText;
    Engine::Ref<EnemyUIWeakOn> enemyUiWeakOn;

public:
    RECORD(EnemyUICondition, conditionRoot, conditionIcon, conditionText, enemyUiWeakOn)

private:
    void SetCondition(ConditionType type);
    void SetConditionMessage(const std::string& message);
    // The first one that is left, if any.
    void UpdateOtherCondition();
    void ShowNothing();

    std::map<ConditionType, std::string> conditionDic;  // at most one of each category
    ConditionType currentConditionType = ConditionType::None;
};

}  // namespace Ivra::Scenes::Battle
