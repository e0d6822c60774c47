// The enemies' skills by category. Every one of them says its message, brings the enemy to the front and lets it pose
// for the first effect of a skill, works, and then starts the skill's cool time; one that finds nothing to do is ready
// again.

#include <algorithm>
#include <numeric>

#include "assets/sound/SePlayer.h"
#include "battle/damage/AttackerListCreater.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/FieldUtil.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/enemy/EnemyThought.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/flow/Reply.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleCameraController.h"
#include "battle/view/EffectManager.h"
#include "battle/view/FieldBgManger.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/util/Random.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::AffectTarget;
using Common::BuffCategory;
using Common::BuffType;
using Common::GetAbilityFlags;
using Common::SkillCategory;
using Engine::Decimal;
using Engine::NextFrame;
using Engine::Routine;
using Engine::Seconds;
using HitPosition = BattleUIView::HitEffectPosition;
using Util::Random;

namespace {

Routine WaitAnimation(const EnemyImage* image) {
    while (image && image->IsAnimatoin()) co_await NextFrame{};
}

void StepForward(const Enemy& enemy, SkillCategory category, int32_t affectIndex) {
    if (affectIndex != 0) return;
    Enemies().SetForeground(enemy.Index());
    Enemies().PlayAttack(category, enemy.Index());
}

// A share of the party's hit points, rounded up.
int64_t Share(int64_t hp, int32_t percent) { return (Decimal(hp * percent) / 100).Ceiling().ToInt64(); }

DamageParam Blow(const Enemy& enemy, const AttackerPtr& target, const Common::EnemySkillAffect& sa) {
    DamageParam dp;
    const HitPoint& party = Party().Hp();
    switch (sa.category) {
        case SkillCategory::DamageFix:
            dp.damage = sa.val;
            return dp;
        case SkillCategory::DamageRatioHp:
            dp.damage = Share(party.CurrentMaxHp(), sa.val);
            return dp;
        case SkillCategory::DamageRatioRemainHp:
            dp.damage = Share(party.Hp(), sa.val);
            return dp;
        default:
            return enemy.CalcFixedDamage(enemy.Master().atk, target,
                                         Party().GetRelationLeaderAbility(target.get()).get(), &sa,
                                         Game().BattleField->GetFieldAbilityData(), false);
    }
}

Routine ThenTell(Routine heal, std::function<void()> onEnd) {
    co_await std::move(heal);
    onEnd();
}

std::string ReadableElement(int32_t element) { return (element < 10 ? "0" : "") + std::to_string(element); }

}  // namespace

Routine Enemy::ProcDamage(Attackers setPlayerList, Affect sa, int32_t saIndex) {
    if (setPlayerList.empty()) co_return;
    // Self-destruction has shown its own effect already.
    if (selectSkill->mainAffect().category != SkillCategory::EoSelfBomb) {
        co_await SayMessage(saIndex);
        StepForward(*this, sa->category, saIndex);
    }
    if (sa->target == AffectTarget::Friend) {
        co_await SingleDamageProc(std::move(setPlayerList), sa);
    } else if (sa->target == AffectTarget::FriendAll) {
        co_await WaitAnimation(image);
        BattleCameraController::Vibration();
        if (sa->is_reselect == 1) {
            co_await RandomDamageProc(std::move(setPlayerList), sa);
        } else {
            co_await MultiDamageProc(std::move(setPlayerList), sa);
        }
    }
    ResetCoolTime();
}

// A skill with a name is announced; a plain attack comes with what the enemy uses to say.
Routine Enemy::SayMessage(int32_t saIndex) {
    if (selectSkill->isSkill) {
        co_await ShowSkillMessage(saIndex);
    } else {
        co_await ShowMessage(SplitLines(Master().enemy_normal_atk));
    }
}

Routine Enemy::SingleDamageProc(Attackers setPlayerList, Affect sa) {
    const AttackerPtr target = GetTargetAttacker(setPlayerList);
    if (!AttackParam::IsNotNullAttackChara(target)) co_return;
    DamageParam dp = Blow(*this, target, *sa);
    co_await WaitAnimation(image);
    dp.isResist = dp.damage == 0;
    CalcInvalidDamage(target, dp);
    BattleCameraController::Vibration();
    Reply hit;
    PlayDamage(target, sa, dp, hit.Callback(), {}, false);
    co_await hit.Wait();
    co_await CounterFromPlayer(target, std::move(setPlayerList));
}

Routine Enemy::RandomDamageProc(Attackers setPlayerList, Affect sa) {
    const int32_t hits = sa->count < sa->count_max ? Random::RangeInclusive(sa->count, sa->count_max) : sa->count_max;
    Reply effects;
    for (int32_t i = 0; i < hits; ++i) {
        const AttackerPtr target = GetTargetAttacker(setPlayerList);
        if (!AttackParam::IsNotNullAttackChara(target)) co_return;
        DamageParam dp = Blow(*this, target, *sa);
        CalcInvalidDamage(target, dp);
        dp.isResist = dp.damage == 0;
        Reply hit;
        PlayDamage(target, sa, dp, hit.Callback(), effects.Callback(), true);
        co_await hit.Wait();
        co_await CounterFromPlayer(target, setPlayerList);
        if (IsDie()) break;
    }
    if (!IsDie()) co_await effects.Wait();
}

Routine Enemy::MultiDamageProc(Attackers setPlayerList, Affect sa) {
    std::vector<DamageParam> blows;
    for (const AttackerPtr& target : setPlayerList) {
        DamageParam dp = Blow(*this, target, *sa);
        CalcInvalidDamage(target, dp);
        dp.isResist = dp.damage == 0;
        blows.push_back(dp);
    }
    auto isHit = std::make_shared<bool>(false);
    const auto onHit = [setPlayerList, blows, isHit] {
        if (std::exchange(*isHit, true)) return;
        int64_t total = 0;
        for (size_t i = 0; i < setPlayerList.size(); ++i) {
            AttackParam& target = *setPlayerList[i];
            ++target.charaData->damageCount;
            WordChara& chara = SlotRow().GetWordChara(target.wordIndex);
            if (!IsHighQuality()) {
                Game().Words()[target.wordIndex]->KanaactionDecide();
            } else if (blows[i].isAvoid) {
                chara.PlayCharaImageAvoid();
            } else {
                chara.PlayCharaImageKnockBack();
            }
            if (target.IsSleeping()) {
                target.charaData->RemoveBadState(BadStateType::Sleep);
                SlotRow().GetStateView(target.wordIndex).RemoveState(BadStateType::Sleep);
            }
            target.Damaged += blows[i].damage;
            total += blows[i].damage;
        }
        const int64_t before = Party().Hp().Hp();
        Party().TakeDamage(total, true);
        if (BattleLog::IsOn()) BattleLog::PartyHitPoints(before);
        SePlayer::Play(Sound::BATTLE::BATTLE_SE_ATTACK_GOOD);
    };
    Reply end;
    UiView().PlayAllPlayerDamage(this, sa, setPlayerList, blows, onHit, end.Callback());
    co_await end.Wait();
    onHit();
    for (const AttackerPtr& target : setPlayerList) co_await CounterFromPlayer(target, setPlayerList);
}

Routine Enemy::ProcFixDamageToHp(Affect sa, int32_t saIndex) {
    co_await SayMessage(saIndex);
    StepForward(*this, sa->category, saIndex);
    co_await WaitAnimation(image);
    BattleCameraController::Vibration();
    auto isHit = std::make_shared<bool>(false);
    const auto hit = [sa, isHit] {
        if (std::exchange(*isHit, true)) return;
        const int64_t before = Party().Hp().Hp();
        Party().TakeDamage(sa->val, true);
        if (BattleLog::IsOn()) BattleLog::PartyHitPoints(before);
        SePlayer::Play(Sound::BATTLE::BATTLE_SE_ATTACK_GOOD);
    };
    co_await UiView().CallEfect(sa->skill_effect_id, HitPosition::CENTER, UI()->HitEffPos(), hit);
    hit();
    ResetCoolTime();
}

// The party's share follows the enemy's own; all of it is over before the next enemy draws its numbers.
Routine Enemy::ProcSelfBomb(Attackers attackerList) {
    if (attackerList.empty()) co_return;
    const Affect main = AffectAt(0);
    co_await UiView().CallEfect(main->skill_effect_id, HitPosition::ENEMY, UI()->HitEffPos(), {});
    DamageParam own;
    own.damage = hp.MaxHp();
    StartRoutine(Enemies().PlayDamage(attackerList.front(), false, enemyIndex, own, {}));
    // It is dead when it strikes: nobody strikes back, and one hit is all.
    isAlive = hp.Hp() > 0;
    co_await ProcDamage(std::move(attackerList), main, 0);
    ResetCoolTime();
    isAlive = true;
    co_await Killed({});
}

Routine Enemy::CounterFromPlayer(AttackerPtr ap, Attackers setPlayerList) {
    if (!Party().IsAlive() || AttackerListCreater::IsFreezeWord(ap->wordIndex)) co_return;
    AttackerPtr striker = ap->Clone();
    for (const auto& ability : ap->charaData->GetReleasedAbilities(GetAbilityFlags::LimitBonus)) {
        if (IsDie()) co_return;
        if (!ability) continue;
        for (const auto& affect : ability->GetAffects(AbilityType::TableCounterAttack)) {
            constexpr int32_t kPlain = 0, kSkill = 1, kSuperSkill = 2;
            if (affect->counterRate < Random::RangeInclusive(1, 100)) continue;
            striker->enableSuperSkill = affect->counterType == kSuperSkill && striker->superSkill != nullptr;
            if (affect->counterType == kPlain) {
                striker->type = AttackType::Attack;
            } else if (striker->enableSuperSkill || (affect->counterType == kSkill && striker->skill)) {
                striker->type = Player::GetAttackType(striker->ActiveSkill()->mainAffect());
            } else {
                continue;
            }
            SlotRow().SetForeground(striker->wordIndex);
            striker = AttackerListCreater::GetList({striker}, Party().Hp(), Party().ComboCount).front();
            if (striker->type == AttackType::None) {
                SlotRow().SetBackground(striker->wordIndex);
                continue;
            }
            Player& member = *Party().GetPlayer(striker->controllerIndex);
            member.CalcBaseAtk(*striker, Party().WordResult());
            Enemies().OnStartPlayerAttackPre(striker, true);
            if (striker->type == AttackType::Attack) {
                if (IsHighQuality()) {
                    SlotRow().GetWordChara(striker->wordIndex).PlayAtkNormal();
                } else {
                    Game().Words()[striker->wordIndex]->KanaactionDecide();
                }
                Reply arrival;
                SlotRow().PlayBullet(striker->wordIndex, enemyIndex, arrival.Callback());
                co_await arrival.Wait();
            } else {
                striker->hasUsedSkill = false;  // that was in the party's turn
                Player::CountSkill(*striker);
                co_await member.LoadSkillCutinModel(striker, {});
            }
            co_await member.AttackEffectRoutine(striker, setPlayerList, enemyIndex);
            SlotRow().SetBackground(striker->wordIndex);
            Enemies().OnStartPlayerAttackFinished(striker, nullptr);
        }
    }
}

Routine Enemy::ProcRecovery(Affect sa, int32_t saIndex) { return Recover(sa->target, sa, saIndex); }

Routine Enemy::GimmickRecovery(Affect skillAffect) { return Recover(AffectTarget::EnemyAll, skillAffect, -1); }

Routine Enemy::Recover(AffectTarget target, Affect sa, int32_t saIndex) {
    std::vector<Enemy*> damaged = Enemies().AliveEnemies();
    std::erase_if(damaged, [](const Enemy* enemy) { return enemy->Hp().Hp() >= enemy->Hp().MaxHp(); });
    if (damaged.empty()) co_return;
    co_await ShowSkillMessage(saIndex);
    if (saIndex == 0) Enemies().SetForeground(enemyIndex);
    Enemies().PlayAttack(SkillCategory::Heal, enemyIndex);
    co_await WaitAnimation(image);

    std::vector<Enemy*> targets;
    if (target == AffectTarget::EnemyAll) targets = Enemies().AliveEnemies();
    if (target == AffectTarget::Enemy) targets = {SelectTargetEnemy(damaged)};
    const Decimal buffRate = Decimal(charaData->buffList.GetBuffAffect(BuffCategory::Heal)) / 100;
    Reply heals;  // whoever acts next looks at the hit points
    for (Enemy* enemy : targets) {
        const bool isKin = sa->inc_rec_rate > 0 && enemy->Race() == sa->inc_rec_target;
        const Decimal rate = isKin ? Decimal(1) + Decimal(sa->inc_rec_rate) / 100 : Decimal(1);
        Decimal amount = 0;
        switch (sa->category) {
            case SkillCategory::Heal:
            case SkillCategory::TimeBomb:
            case SkillCategory::ElementBomb:
            case SkillCategory::ElementBombNormalSkill:
                amount = Decimal(int64_t{Master().atk} * sa->recovery_val) * buffRate * rate / 100;
                break;
            case SkillCategory::HealFix:
                amount = Decimal(sa->recovery_val) * rate;
                break;
            case SkillCategory::HealRatioHp:
                amount = Decimal(enemy->Hp().MaxHp()) * (Decimal(sa->recovery_val) / 100) * rate;
                break;
            default:
                continue;
        }
        const int64_t heal = std::max(amount, Decimal(1)).Ceiling().ToInt64();
        StartRoutine(ThenTell(PlayHeal(*enemy, heal, targets.size() > 1), heals.Callback()));
    }
    if (!targets.empty()) co_await Seconds{0.5f};
    co_await heals.Wait();
    Enemies().SetBackground(enemyIndex);
    ResetCoolTime();
}

Routine Enemy::ProcBuff(Affect sa, int32_t saIndex) {
    if (selectSkill->isSkill) co_await ShowSkillMessage(saIndex);
    StepForward(*this, sa->category, saIndex);
    if (sa->target == AffectTarget::Enemy) {
        if (Enemy* enemy = SelectTargetEnemy(Enemies().AliveEnemies())) AddBuffEnemy(*sa, *enemy);
    } else if (sa->target == AffectTarget::EnemyAll) {
        for (Enemy* enemy : Enemies().AliveEnemies()) AddBuffEnemy(*sa, *enemy);
    } else if (sa->target == AffectTarget::Friend || sa->target == AffectTarget::FriendAll) {
        BuffHands(*sa);
    }
    ResetCoolTime();
    co_return;
}

// All positions are drawn before any buff is laid.
void Enemy::BuffHands(const Common::EnemySkillAffect& sa) {
    const size_t wanted = sa.target == AffectTarget::FriendAll ? CardManager::SingleHands : 1;
    const bool isAtk = sa.category == SkillCategory::BuffAtk;
    const BuffCategory category = isAtk ? BuffCategory::Atk : BuffCategory::Defense;
    const auto take = [](std::vector<int32_t>& from, std::vector<int32_t>& to) {
        const int32_t drawn = Random::Range(0, static_cast<int32_t>(from.size()));
        to.push_back(from[drawn]);
        from.erase(from.begin() + drawn);
    };
    std::vector<std::pair<Player*, std::vector<int32_t>>> chosen;
    for (Player* player : Party().Players()) {
        std::vector<int32_t> positions;
        if (thought->SelectedTargetType() > 0) {
            std::vector<int32_t> candidates;
            for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
                const auto chara = player->Deck().GetHandCards(i);
                if (chara && thought->IsTargetCondition(*chara, 0)) candidates.push_back(i);
            }
            if (candidates.size() < wanted) {
                positions = candidates;
            } else {
                while (positions.size() < wanted) take(candidates, positions);
            }
        }
        std::vector<int32_t> free;
        for (int32_t i = 0; i < CardManager::SingleHands; ++i) {
            if (std::find(positions.begin(), positions.end(), i) == positions.end()) free.push_back(i);
        }
        while (positions.size() < wanted && !free.empty()) take(free, positions);
        chosen.emplace_back(player, std::move(positions));
    }
    for (const auto& [player, positions] : chosen) {
        for (const int32_t index : positions) {
            const auto chara = player->Deck().GetHandCards(index);
            if (!chara) continue;
            chara->buffList.AddBuff(category, isAtk ? sa.buff_atk_add_rate : sa.buff_decre_damage_rate,
                                    sa.buff_turn_num);
            CardView* view = Game().cardManager->GetCardView(index);
            if (!view) continue;
            const bool hasChanged = view->UpdateBuffIcon(category, true, true);
            view->UpdateBuffEffect(category, hasChanged, true, true);
        }
    }
}

Routine Enemy::ResetBuff(int32_t saIndex) {
    if (selectSkill->isSkill) co_await ShowSkillMessage(saIndex);
    StepForward(*this, SkillCategory::BuffReset, saIndex);
    co_await WaitAnimation(image);
    BattleCameraController::Vibration();
    co_await Game().effectManager->PlayEffect("eff_guimmick_erase", UiView().GetHitEffectPosition(HitPosition::CENTER),
                                              {});
    Reply effects;
    const PlayerDeck& deck = Party().ActivePlayer()->Deck();
    for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
        const auto chara = deck.GetHandCards(i);
        if (!chara) continue;
        chara->BuffResetTurn = Game().TotalElapsedTurn;
        // Whether the card is shown or not; the field's own mark stays.
        for (int32_t c = 0; c <= static_cast<int32_t>(BuffCategory::CriticalRate); ++c) {
            chara->buffList.ClearBuff(static_cast<BuffCategory>(c), BuffType::Buff);
            chara->buffList.ClearBuff(static_cast<BuffCategory>(c), BuffType::Debuff);
        }
        CardView* view = Game().cardManager->GetCardView(i);
        if (!view || !view->IsShown()) continue;
        StartRoutine(view->PlayCrashBuffEffect(effects.Callback()));
        view->UpdateBuffVisualAll(true, false, true);
    }
    co_await effects.Wait();
    ResetCoolTime();
}

Routine Enemy::ProcResurrection(Affect sa, int32_t saIndex) {
    std::vector<Enemy*> dead = Enemies().AllEnemies();
    std::erase_if(dead, [](const Enemy* enemy) { return enemy->IsAlive(); });
    if (dead.empty()) co_return;
    co_await ShowSkillMessage(saIndex);
    StepForward(*this, sa->category, saIndex);
    co_await WaitAnimation(image);
    if (sa->target == AffectTarget::Enemy) dead = {SelectTargetEnemy(dead)};
    if (sa->target != AffectTarget::Enemy && sa->target != AffectTarget::EnemyAll) dead.clear();
    for (Enemy* enemy : dead) {
        const int64_t amount = Share(enemy->Hp().MaxHp(), sa->val);
        if (amount >= 1) co_await enemy->PlayRevive(amount, SpriteSize::M);
    }
    Enemies().SetHpbar(enemyIndex, hp);
    Enemies().SetBackground(enemyIndex);
    ResetCoolTime();
    Game().StartTutorialAction(GameManager::TutorialTiming::EnemyResurrection);
}

Routine Enemy::ProcBadState(Affect sa, int32_t saIndex) {
    if (selectSkill->isSkill) co_await ShowSkillMessage(saIndex);
    StepForward(*this, sa->category, saIndex);
    std::vector<int32_t> targets = thought->GetTargetIndexes(sa->add_bad_stat_target);
    if (saIndex == 0) co_await WaitAnimation(image);
    co_await Party().ActivePlayer()->AddBadState(std::move(targets), BadStatusSkillAffect(*sa));
    ResetCoolTime();
}

Routine Enemy::ProcExpandField(Affect sa, int32_t saIndex) {
    if (sa->val < 1 || FieldUtil::IsAlrasdySameFieldExpanded(sa->val)) co_return;
    if (selectSkill->isSkill) co_await ShowSkillMessage(saIndex);
    StepForward(*this, sa->category, saIndex);
    co_await WaitAnimation(image);
    Game().BattleField->UpdateField(sa->val, 0);
    Reply shown;
    FieldBgManger::PlayFieldEntry(Game().BattleField->FieldBgName(), shown.Callback());
    co_await shown.Wait();
    FieldUtil::UpdateFieldButton(true);
    FieldUtil::SetFieldBuffIcon();
    ResetCoolTime();
}

Routine Enemy::ElementChange(int32_t saIndex) {
    if (selectSkill->isSkill) co_await ShowSkillMessage(saIndex);
    const Affect affect = AffectAt(saIndex);
    const auto& flags = affect->target_element;
    const auto newElement = static_cast<int32_t>(std::find(flags.begin(), flags.end(), 1) - flags.begin());
    if (newElement == 0 || newElement == std::ssize(flags)) co_return;
    StepForward(*this, affect->category, saIndex);
    co_await WaitAnimation(image);
    const bool isOwn = affect->target == AffectTarget::Enemy;
    const std::vector<Enemy*> targets = isOwn ? std::vector{this} : Enemies().AliveEnemies();
    for (const Enemy* enemy : targets) UiView().SetEnemyUIActive(enemy->Index(), false);
    co_await BattleCameraController::WaitRest();
    BattleCameraController::MoveToEnemy(isOwn ? enemyIndex : -1, true, {});
    for (Enemy* enemy : targets) enemy->SetElement(newElement);
    co_await BattleCameraController::WaitRest();
    if (IsHighQuality()) {
        co_await Game().effectManager->PlayEffect("eff_element_change_" + ReadableElement(newElement),
                                                  UiView().GetHitEffectPosition(HitPosition::CENTERUPPER), {});
    }
    for (const Enemy* enemy : targets) {
        UiView().SetEnemyUIIconSprite(enemy->Index());
        UiView().SetEnemyUIActive(enemy->Index(), true);
        UiView().StartUIAnim(enemy->Index(), "ChangeElement");
    }
    FieldUtil::SetBuffEnemy(Game().BattleField->GetFieldAbilityData());
    co_await Seconds{0.5f};
    BattleCameraController::Exit();
    ResetCoolTime();
}

}  // namespace Ivra::Scenes::Battle
