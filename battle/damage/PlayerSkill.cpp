// What an attacker does in its turn: a plain blow, or the effects of its skill one after the other.

#include <algorithm>

#include "battle/damage/AttackerListCreater.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "data/cards/CharaData.h"
#include "framework/net/device/NativePlugin.h"
#include "widgets/Bone2DSnapshot.h"

namespace Ivra::Scenes::Battle {

using Common::AffectTarget;
using Common::SkillAffect;
using Common::SkillCategory;
using Engine::Routine;
using Engine::Seconds;

Routine Player::AttackEffectRoutine(AttackerPtr ap, Attackers setCharaList, int32_t enemyIndex) {
    dispTotalDamage = 0;
    dispTotalCount = 0;
    if (ap->type == AttackType::None) co_return;
    if (BattleLog::IsOn()) BattleLog::Acts(*ap);
    if (ap->type == AttackType::Attack) {
        co_await NormalAttack(ap, enemyIndex);
    } else {
        ++ap->charaData->inpureSkillCount;
        const auto skill = ap->ActiveSkill();
        if (skill) co_await SkillExecRoutine(ap, skill->skillAffect, std::move(setCharaList), enemyIndex);
        if (dispTotalDamage > 0 && dispTotalCount > 1) {
            UiView().InstantiateTotalEnemyDamage(dispTotalDamage);
            co_await Seconds{0.2f};
        }
    }
    for (const Enemy* enemy : Enemies().AllEnemies()) {
        if (enemy->Hp().Hp() > 0) {
            Enemies().UpdateBuffIcon(enemy->Index(), Common::BuffCategory::Regeneration, true, true);
        }
    }
    co_await Enemies().BossLastKilled();
}

namespace {

bool HasLittleMemory() { return ZLKIT::Common::NativePlugin::Memory::TotalMemory() <= 1024 * 1024; }

// Without an attacker, what asks about its words or abilities does not hold.
bool IsActivated(const SkillAffect& affect, const AttackParam* ap) {
    const HitPoint& hp = Party().Hp();
    if (!affect.IsActivateHpRatio(hp.Hp(), hp.CurrentMaxHp()) || !affect.IsActivateComboCnt(Party().ComboCount))
        return false;
    if (!ap) return affect.activate_theme_no < 1 && affect.activate_word_cnt < 1 && affect.activate_ability_id < 1;
    return affect.IsActivateThemeNo(*ap) && affect.IsActivateWordCnt(*ap) && affect.IsActivateEnableAbility(*ap);
}

// The enemies that are struck stand in front while the skill's effect plays.
void BringToFront(const SkillAffect& affect, int32_t enemyIndex) {
    const auto raise = [](int32_t index) {
        Enemies().SetForeground(index);
        UiView().SetEnemyUIForeground(index);
    };
    for (const Enemy* enemy : Enemies().AllEnemies()) {
        if (affect.target == AffectTarget::EnemyAll) {
            raise(enemy->Index());
        } else if (affect.target != AffectTarget::Enemy) {
            Enemies().SetBackground(enemy->Index());
            UiView().SetEnemyUINormalNode(enemy->Index());
        }
    }
    if (affect.target == AffectTarget::Enemy && enemyIndex >= 0) raise(enemyIndex);
}

}  // namespace

Routine Player::SkillExecRoutine(AttackerPtr ap, std::vector<SkillAffect> affects, Attackers setCharaList,
                                 int32_t enemyIndex) {
    if (ap && ap->incapacity()) co_return;
    Game().CreateTokenCount = 0;
    for (const SkillAffect& affect : affects) {
        if (!IsActivated(affect, ap.get())) continue;
        BringToFront(affect, enemyIndex);
        co_await ExecAffect(ap, std::make_shared<SkillAffect>(affect), setCharaList, enemyIndex);
    }
}

Routine Player::ExecAffect(AttackerPtr ap, Affect affect, Attackers setCharaList, int32_t enemyIndex) {
    switch (affect->category) {
        case SkillCategory::DamageNormal:
        case SkillCategory::DamageFix:
        case SkillCategory::DamageRatioHp:
        case SkillCategory::DamageRatioRemainHp:
        case SkillCategory::DamageConvergence:
        case SkillCategory::BoostHpMin:
        case SkillCategory::BoostHpMax:
        case SkillCategory::BoostHpKeepMax:
        case SkillCategory::BoostExeCuteNum:
        case SkillCategory::BoostSameTribe:
        case SkillCategory::BoostLuck:
            return SkillDamage(ap, affect, enemyIndex, std::move(setCharaList));
        case SkillCategory::DamageAllOutAttack:
            return SkillAllOutAttack(ap, affect, enemyIndex, std::move(setCharaList));
        case SkillCategory::DamageAllOutSkillAttack:
            return SkillAllOutSkillAttack(ap, affect, enemyIndex, std::move(setCharaList));
        case SkillCategory::DamageFiveElements:
            return SkillFiveElementAttack(ap, affect, enemyIndex, std::move(setCharaList));
        case SkillCategory::DamageCombinationAddAttack:
            return SkillCombinationAddAttack(ap, affect, enemyIndex, std::move(setCharaList));
        case SkillCategory::CombinationAttack:
            return SkillCombinationAttack(ap, affect, enemyIndex, std::move(setCharaList));
        case SkillCategory::Heal:
        case SkillCategory::HealFix:
        case SkillCategory::HealRatioHp:
            return SkillRecovery(ap, affect, std::move(setCharaList));
        case SkillCategory::Purification:
            return SkillPurification(ap, affect, std::move(setCharaList));
        case SkillCategory::BuffAtk:
        case SkillCategory::BuffDef:
        case SkillCategory::BuffHeal:
        case SkillCategory::BuffCrtRate:
        case SkillCategory::BuffCrtDmg:
        case SkillCategory::BuffAttract:
        case SkillCategory::BarrierAbnormal:
            return SkillBuff(ap, affect, std::move(setCharaList));
        case SkillCategory::StateAbnormal:
            return SkillBadState(affect, std::move(setCharaList));
        case SkillCategory::AddAbility:
            return SkillAddAbility(ap, affect, std::move(setCharaList));
        case SkillCategory::ExpandField:
            return SkillExpandField(ap, affect);
        case SkillCategory::CreateTokenSkill:
            return SkillCreateToken(ap, affect);
        default:
            return {};
    }
}

Routine Player::EquipExecRoutine(std::vector<SkillAffect> affects, int32_t enemyIndex) {
    Enemies().OnStartPlayerAttackPre(nullptr, true);
    co_await SkillExecRoutine(nullptr, std::move(affects), Party().Attackers(), enemyIndex);
    Enemies().OnStartPlayerAttackFinished(nullptr, nullptr);
}

Common::Bone2DSnapshot& Player::CutinStudio() {
    return *Common::Bone2DSnapshot::GetStudioByIndex(Common::Bone2DSnapshot::MAX_USE_CAMERA - 1);
}

Routine Player::LoadSkillCutinModel(AttackerPtr ap,
                                    std::function<void(Common::Bone2DModel*, Engine::TextureAsset)> callback) {
    if (!IsHighQuality()) {
        Game().Words()[ap->wordIndex]->KanaactionDecide();
        co_return;
    }
    const auto& master = *ap->charaData->param->master();
    const int32_t modelId =
        master.is_skin_lock && !ap->enableSuperSkill ? master.evolve_base_id : ap->charaData->modelId();
    using Common::Bone2DSnapshot;
    const auto frame = ap->enableSuperSkill ? Bone2DSnapshot::PosType::BONE : Bone2DSnapshot::PosType::FACE;
    if (callback && Game().CheckRecommendCutinAnim()) {
        CutinStudio().InitCamera();
        const TextureSize size = HasLittleMemory() ? TextureSize::M : TextureSize::L;
        co_await CutinStudio().TakeAMovie(modelId, frame, size, std::move(callback));
    } else if (callback) {
        const Bone2DSnapshot::Taken taken = [callback](Engine::TextureAsset picture) {
            callback(nullptr, std::move(picture));
        };
        co_await Bone2DSnapshot::SnapTextureOnLoad(modelId, frame, taken);
    }
    WordChara& chara = SlotRow().GetWordChara(ap->wordIndex);
    chara.PlayAtkSkill();
    while (!chara.isPlayEnd) co_await Engine::NextFrame{};
}

}  // namespace Ivra::Scenes::Battle
