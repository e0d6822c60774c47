#include "battle/row/SkillTextView.h"

#include <algorithm>

#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr Engine::Color kBarrierColor{13 / 255.f, 34 / 255.f, 179 / 255.f, 1};
constexpr Engine::Color kAbilityColor{36 / 255.f, 192 / 255.f, 0, 1};
constexpr const char* kAbilityText = "とくせい発動";

}  // namespace

void SkillTextView::ShowMark(const Engine::SceneObject* mark) {
    for (const auto& candidate : {skill_, superSkill_, combo}) candidate->SetActive(candidate == mark);
}

void SkillTextView::Hide() {
    ShowMark(nullptr);
    for (ConditionText& line : conditionText) {
        line.isTheme = false;
        line.wordLength = 0;
        line.text->SetText("");
        line.text->gameObject->SetActive(false);
    }
}

void SkillTextView::StartNormalSkillAnime() {
    ShowMark(skill_);
    mainAnimator->SetTrigger("SkillText_Normal");
}

void SkillTextView::StartSuperSkillAnime() {
    ShowMark(superSkill_);
    mainAnimator->SetTrigger("SkillText_Super");
}

void SkillTextView::StartNormalAttack() { ShowMark(combo); }

void SkillTextView::Write(ConditionText& line, const std::string& text, const Engine::Color& color) {
    line.text->SetText(text);
    line.text->SetColor(color);
    line.text->gameObject->SetActive(true);
}

void SkillTextView::SetBarrierThrowTheme() {
    for (ConditionText& line : conditionText) {
        if (line.isTheme) return;
        if (!line.IsFree()) continue;
        line.isTheme = true;
        return Write(line, "テーマ", kBarrierColor);
    }
}

void SkillTextView::SetBarrierThrowLength(int32_t wordLength) {
    for (ConditionText& line : conditionText) {
        if (line.wordLength >= wordLength) return;
        if (line.wordLength <= 0 && !line.IsFree()) continue;  // says something else
        line.wordLength = wordLength;
        return Write(line, std::to_string(wordLength) + "文字", kBarrierColor);
    }
}

void SkillTextView::SetEnableAbility() {
    for (ConditionText& line : conditionText) {
        if (line.text->GetText() == kAbilityText) return;
        if (line.IsFree()) return Write(line, kAbilityText, kAbilityColor);
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::SkillTextView)
VIEW_TEMPLATE("Prefabs/Battle/SkillText", Ivra::Scenes::Battle::SkillTextView)
