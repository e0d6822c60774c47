#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class SkillData;
}

namespace Ivra::Scenes::Battle {

// Tells beside a hand card which words set off its skill. A card with several conditions shows them one after the
// other, each tap on the mark the next.
class CardSkillTrigger : public Engine::Component {
public:
    using Skill = std::shared_ptr<const Common::SkillData>;

    void SetTrigger(const Skill& skill, const Skill& superSkill, std::vector<std::string> texts, bool isFeverMode,
                    bool isTuneup, bool isDelay);
    void SetTriggerTexts(std::vector<std::string> list, bool isFever);
    void SetSkillIcon(const Skill& skill, const Skill& superSkill);
    // Pale while the card has forgotten its skill.
    void SetForgotten(bool isForgotten);
    // The frame around a tuned-up card. A delayed change comes even if others follow it.
    void SetActiveTuneUpFrame(bool active, bool isDelay);
    void PlayTuneUpEff();
    void SetActiveMultiSkillCondition(bool active);
    void OnClickSkillCondition();
    // So that the marks of all cards move in step.
    void ReAnimationMultiSkillObject();

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Text> triggerText_;
    Engine::Ref<Engine::Image> skillIcon_;
    Engine::Ref<Engine::SceneObject> objSkillAttention;
    Engine::OptionalRef<Engine::Animator> animatorMultiSkillCondition;
    Engine::OptionalRef<Engine::Button> buttonSkillCondition;
    Engine::Ref<Engine::SceneObject> tuneUpEffRoot;
    Engine::TemplateAsset tuneUpEffPrefab;
    Engine::OptionalRef<Engine::SceneObject> tuneUpFrame;

public:
    RECORD(CardSkillTrigger, triggerText_, skillIcon_, objSkillAttention, animatorMultiSkillCondition,
           buttonSkillCondition, tuneUpEffRoot, tuneUpEffPrefab, tuneUpFrame)

private:
    static constexpr float delayTuneUpFrame = 0.4f;

    Engine::Routine SwitchTuneUpFrame(bool active);

    std::vector<std::string> triggerTextList;
    size_t indexTriggerTextList = 0;
    Engine::Ref<Engine::SceneObject> tuneUpEff;
};

}  // namespace Ivra::Scenes::Battle
