#include "battle/enemy/EnemyUICondition.h"

#include <algorithm>

#include "api/master/Word.h"
#include "data/cards/EnemyData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "words/facts/WordData.h"

namespace Ivra::Scenes::Battle {

using Util::ItemUtil;

namespace {

std::string Coloured(const std::string& text) { return "<color=#f564a0>" + text + "</color>"; }

}  // namespace

void EnemyUIWeakOn::OnCreate() {
    weakOnAnimEvent->onEvent = [this](int32_t id) { OnAnimationEvent(id); };
    Reset();
}

void EnemyUIWeakOn::Reset() {
    nowState = State::None;
    SetEnableWeakOnAnimator(false);
    SetActiveWeakObjcts(false);
}

void EnemyUIWeakOn::SetActiveWeakObjcts(bool active) {
    for (const auto& object : weakObjs) {
        if (object) object->SetActive(active);
    }
}

void EnemyUIWeakOn::PlayAnim(bool isOn) {
    if (isOn && nowState == State::Stay) return;
    nowState = isOn ? State::Entry : State::End;
    SetEnableWeakOnAnimator(true);
    weakOnAnim->SetTrigger(isOn ? "weakon" : "weakoff");
}

void EnemyUIWeakOn::OnAnimationEvent(int32_t id) {
    if (id == 0) {
        nowState = State::Entry;
    } else if (id == 1 || (id == 2 && nowState == State::Entry)) {
        nowState = State::Stay;
    } else if (id == 3) {
        Reset();
    }
}

EnemyUICondition::ConditionCategory EnemyUICondition::GetConditionCategory(ConditionType type) {
    if (type == ConditionType::None) return ConditionCategory::None;
    return type >= ConditionType::WeakPoint ? ConditionCategory::WeakPoint : ConditionCategory::Barrier;
}

std::string EnemyUICondition::GetIconPath(ConditionType type) {
    switch (type) {
        case ConditionType::BarrierCombo:
            return ItemUtil::GetBarrierIconPath(ItemUtil::BarrierType::Combo);
        case ConditionType::BarrierCondition:
            return ItemUtil::GetBarrierIconPath(ItemUtil::BarrierType::Condition);
        case ConditionType::BarrierProtection:
            return ItemUtil::GetBarrierIconPath(ItemUtil::BarrierType::Protection);
        case ConditionType::WeakPoint:
        case ConditionType::WeakPointSpecial:
            return ItemUtil::GetWeakIconPath();
        case ConditionType::None:
            break;
    }
    return {};
}

bool EnemyUICondition::IsPlayingWeakPointAnimation() const {
    const auto state = enemyUiWeakOn->NowState();
    return state == EnemyUIWeakOn::State::Entry || state == EnemyUIWeakOn::State::End;
}

void EnemyUICondition::ClearCondition() {
    conditionDic.clear();
    ResetWeakEffect();
    ShowNothing();
}

void EnemyUICondition::ShowNothing() {
    currentConditionType = ConditionType::None;
    SetActiveConditionRoot(false);
}

void EnemyUICondition::AddCondition(ConditionType type, const std::string& message, bool isForceDisplay) {
    SetActiveConditionRoot(true);
    if (type == ConditionType::WeakPoint && conditionDic.contains(ConditionType::WeakPointSpecial)) ResetWeakEffect();
    std::erase_if(conditionDic,
                  [=](const auto& entry) { return GetConditionCategory(entry.first) == GetConditionCategory(type); });
    conditionDic[type] = message;
    if (isForceDisplay || currentConditionType == ConditionType::None) SetCondition(type);
}

void EnemyUICondition::AddConditionBarrier(ConditionType type, const Common::EnemySkillAffect& affect) {
    AddCondition(type,
                 GetConditionText(affect.gimmick_specific_word, affect.gimmick_theme_id, affect.gimmick_min,
                                  affect.gimmick_initial_value),
                 false);
}

void EnemyUICondition::UpdateConditionMessage(ConditionType type, const std::string& message) {
    const auto found = conditionDic.find(type);
    if (found == conditionDic.end()) return;
    found->second = message;
    if (type == currentConditionType) SetConditionMessage(message);
}

void EnemyUICondition::RemoveCondition(ConditionType type, bool isUpdate) {
    conditionDic.erase(type);
    if (isUpdate) UpdateOtherCondition();
}

void EnemyUICondition::UpdateOtherCondition() {
    if (conditionDic.empty()) {
        ShowNothing();
    } else {
        SetCondition(conditionDic.begin()->first);
    }
}

std::string EnemyUICondition::GetConditionText(const std::string& specificWord, int32_t themeId, int32_t wordMin,
                                               const std::string& initialWord) {
    if (!specificWord.empty()) return "指定ワード\n「" + Coloured(specificWord) + "」";
    if (themeId > 0) {
        if (const auto theme = Util::Context::data().GetThemeData(themeId)) return theme->master->theme;
    }
    if (wordMin >= 1) return Coloured(std::to_string(wordMin)) + "もじ～";
    if (initialWord.empty()) return {};
    std::u16string letters;
    for (const char16_t letter : Engine::ToUtf16(initialWord)) {
        if (!letters.empty()) letters += u',';
        letters += letter;
    }
    return Coloured(Engine::ToUtf8(letters)) + "～";
}

void EnemyUICondition::SetCondition(ConditionType type) {
    currentConditionType = type;
    if (const std::string path = GetIconPath(type); !path.empty())
        Util::ImageResourceManager::LoadFromAB(path, conditionIcon);
    SetConditionMessage(conditionDic[type]);
    const bool isSpecial = type == ConditionType::WeakPointSpecial;
    enemyUiWeakOn->SetEnableWeakOnAnimator(isSpecial);
    enemyUiWeakOn->SetActiveWeakObjcts(isSpecial);
}

void EnemyUICondition::SetConditionMessage(const std::string& message) {
    conditionText->gameObject->SetActive(!message.empty());
    conditionText->SetText(message);
}

void EnemyUICondition::PlayBoostAnim(bool isOn) {
    if (isOn || conditionDic.empty()) {
        enemyUiWeakOn->PlayAnim(isOn);
    } else {
        UpdateOtherCondition();
        ResetWeakEffect();
    }
}

void EnemyUICondition::UpdateDisplay(ConditionCategory category) {
    const auto wanted = std::find_if(conditionDic.begin(), conditionDic.end(),
                                     [=](const auto& entry) { return GetConditionCategory(entry.first) == category; });
    if (wanted == conditionDic.end()) {
        UpdateOtherCondition();
    } else {
        SetCondition(wanted->first);
    }
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyUIWeakOn)
REGISTER_COMPONENT(Ivra::Scenes::Battle::EnemyUICondition)
