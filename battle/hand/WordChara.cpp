#include "battle/hand/WordChara.h"

#include <algorithm>

#include "battle/row/SkillWordFixView.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::WordChara)

namespace Ivra::Scenes::Battle {

namespace {

// What the battle waits for, until the animations are drawn.
[[maybe_unused]] const bool hasEvents = [] {
    for (const char* trigger : {"AttackSkill", "InvokeSkill", "KnockBack", "MindEye", "TogeGimmickGuard"}) {
        Engine::Animator::SetMissingEvents(trigger, {0});
    }
    return true;
}();

}  // namespace

void WordChara::Setup() {
    StateView = charaStatePrefab.Instantiate(charaStateRoot->transform);
    eventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
}

void WordChara::PlayToEnd(const char* trigger) {
    isPlayEnd = !IsActive();  // nothing moves on a hidden slot
    Play(trigger);
}

void WordChara::PlayAtkNormal() { Play("AttackNormal"); }
void WordChara::PlayAtkSkillDecide() { Play("AttackSkillDicede"); }
void WordChara::PlayAtkSkill() { PlayToEnd("AttackSkill"); }
void WordChara::PlayHealSkill() { Play("HealSkill"); }
void WordChara::PlayInvokeAbility() { PlayToEnd("InvokeSkill"); }
void WordChara::PlayCharaImageKnockBack() { PlayToEnd("KnockBack"); }
void WordChara::PlayCharaImageAvoid() { PlayToEnd("MindEye"); }
void WordChara::PlayTogeDamage() { Play("TogeGimmickDamage"); }
void WordChara::PlayProtect() { Play("Protect"); }
void WordChara::PlayProtectOneshot() { Play("ProtectOnly"); }
void WordChara::PlayConfusion() { Play("Confusion01"); }
void WordChara::PlayWordDefined() { Play("WordDefind"); }

void WordChara::PlayTogeGuard(const std::string& guardText) {
    textGuard_->SetText(guardText);
    PlayToEnd("TogeGimmickGuard");
}

void WordChara::PlayRecoverStateAnim(float delay) { StartRoutine(RecoverState(delay)); }

Engine::Routine WordChara::RecoverState(float delay) {
    co_await Engine::Seconds{delay};
    Play("StateRecover");
}

SkillWordFixView* WordChara::GetWordFire(int32_t attribute) {
    const auto index = static_cast<size_t>(attribute);
    if (attribute < 1 || index >= effectPrefabs.size()) return nullptr;
    auto* mark = Engine::TemplateOf<SkillWordFixView>(effectPrefabs[index]).Instantiate(skillJointPoint->transform);
    mark->Stop();
    return mark;
}

void WordChara::PlaySkillFix(int32_t attribute, bool isSuperSkill) {
    if (!currentWordFire || fireAttribute_ != attribute) {
        if (currentWordFire) Engine::SceneObject::Destroy(currentWordFire->gameObject);
        currentWordFire = GetWordFire(attribute);
        fireAttribute_ = attribute;
        firePart_ = FirePart::None;
    }
    if (!currentWordFire) return;
    const FirePart part = isSuperSkill ? FirePart::SuperSkill : FirePart::Skill;
    if (firePart_ < part) PlayAtkSkillDecide();
    firePart_ = std::max(firePart_, part);
    if (isSuperSkill) {
        currentWordFire->ShowSuperSkill(true);
    } else {
        currentWordFire->ShowSkill(true);
    }
}

void WordChara::StopSkillFix() {
    firePart_ = FirePart::None;
    if (currentWordFire) currentWordFire->Stop();
}

void WordChara::ShowShadow(bool isShow) {
    wordShadow_->gameObject->SetActive(isShow);
    Engine::Transform* home = charaIconPos_->transform;
    if (isShow && charaIcon->IsEnabled()) {
        charaIcon->transform->SetParent(wordShadow_->transform);
    } else if (!isShow && charaIcon->transform->Parent() != home) {
        charaIcon->transform->SetParent(home);
    }
}

void WordChara::UpdateCharaIconColor(bool active) {
    charaIcon->SetColor(active ? Engine::Color{} : Engine::Color{0.5f, 0.5f, 0.5f, 1});
}

}  // namespace Ivra::Scenes::Battle
