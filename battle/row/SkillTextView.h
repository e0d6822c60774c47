#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// Over a slot: what its card will do in this turn, and what it is good for besides.
class SkillTextView : public Engine::Component {
public:
    void Hide();
    void StartNormalSkillAnime();
    void StartSuperSkillAnime();
    void StartNormalAttack();
    // The card gets through a barrier, by its word's theme or length, or one of its abilities helps.
    void SetBarrierThrowTheme();
    void SetBarrierThrowLength(int32_t wordLength);
    void SetEnableAbility();

protected:
    void OnCreate() override { Hide(); }

    // One line above the mark.
    struct ConditionText {
        Engine::Ref<Engine::Text> text;
        bool isTheme = false;
        int32_t wordLength = 0;  // that the line names
        bool IsFree() const { return text->GetText().empty(); }
        RECORD(ConditionText, text)
    };

    Engine::Ref<Engine::SceneObject> skill_;
    Engine::Ref<Engine::SceneObject> superSkill_;
    Engine::Ref<Engine::SceneObject> combo;
    Engine::Ref<Engine::Animator> mainAnimator;
    std::vector<ConditionText> conditionText = std::vector<ConditionText>(3);

public:
    RECORD(SkillTextView, skill_, superSkill_, combo, mainAnimator, conditionText)

private:
    void ShowMark(const Engine::SceneObject* mark);
    static void Write(ConditionText& line, const std::string& text, const Engine::Color& color);
};

}  // namespace Ivra::Scenes::Battle
