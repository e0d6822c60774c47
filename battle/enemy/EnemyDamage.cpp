// The damage that an enemy deals, and how a blow on the party lands.

#include <algorithm>

#include "assets/sound/SePlayer.h"
#include "battle/damage/AbilityController.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Calculation.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffect;
using Common::AbilityType;
using Common::BuffCategory;
using Common::EnemySkillAffect;
using Common::GetAbilityFlags;
using Common::SkillCategory;
using Engine::Decimal;
using Util::Random;

namespace {

// Turns a percentage into its distance from 1, so that bonuses add up instead of multiplying: 150
// gives 0.5 and 80 gives -0.2, and two bonuses of 150 make a rate of 2, not 2.25.
Decimal Offset(int32_t percent) { return Decimal(percent - 100) / 100; }

bool IsBomb(SkillCategory category) {
    return category == SkillCategory::TimeBomb || category == SkillCategory::ElementBomb ||
           category == SkillCategory::ElementBombNormalSkill;
}

// The hit points count in whole: anything below the maximum is 0 of it.
Decimal BoostRate(const Enemy& enemy, const EnemySkillAffect& sa) {
    // The maximum is held at 1 or more because it is a divisor below.
    const int64_t hp = enemy.Hp().Hp(), max = std::max<int64_t>(enemy.Hp().MaxHp(), 1);
    switch (sa.category) {
        case SkillCategory::BoostHpMin:
            return Decimal(1) + Decimal(1 - hp / max) * sa.boost_hp_rate / 100;
        case SkillCategory::BoostHpMax:
            return Decimal(1) + Decimal(hp / max) * sa.boost_hp_rate / 100;
        case SkillCategory::BoostHpKeepMax:
            // Unlike the two cases above, this one takes a true fraction, and the rate replaces 1
            // instead of being added to it: 150 gives 1.5. Exactly at the target there is no
            // boost.
            return Decimal(hp) / max > Decimal(sa.boost_hp_target) / 100 ? Decimal(sa.boost_hp_rate) / 100 : Decimal(1);
        case SkillCategory::BoostSameTribe: {
            Decimal rate = 1;
            for (const Enemy* kin : Enemies().AliveEnemies()) {
                // Multiplies for each living enemy of the same race besides this one: a rate of
                // 120 with two of them gives 1.44.
                if (kin != &enemy && kin->Race() == enemy.Race()) rate *= Decimal(sa.boost_same_species_rate) / 100;
            }
            return rate;
        }
        default:
            return 1;
    }
}

void WakeUp(const AttackerPtr& attacker) {
    if (!attacker->IsSleeping()) return;
    // Sleep is kept both in the slot's view and in the character's data; clearing just one would
    // leave the two at odds.
    SlotRow().GetStateView(attacker->wordIndex).RemoveState(BadStateType::Sleep);
    attacker->charaData->RemoveBadState(BadStateType::Sleep);
}

}  // namespace

// The attacker here is the party member who is struck, not the one who strikes. Avoidance is
// decided first, and an avoided blow returns before CalcFixedDamage_, so it uses up no defence
// buff.
DamageParam Enemy::CalcFixedDamage(int32_t baseVal, const AttackerPtr& attacker,
                                   const Common::AbilityData* leaderAbilityData, const EnemySkillAffect* sa,
                                   const Common::AbilityData* fieldAbilityData,
                                   bool unavailableAdditionalEffect) const {
    Common::CharaData& chara = *attacker->charaData;
    if (!unavailableAdditionalEffect) {
        for (const auto& affect :
             chara.GetReleasedAbilityAffects(AbilityType::DeckRandAvoid, GetAbilityFlags::LimitBonus)) {
            // The rate is in thousandths and each ability rolls for itself: 250 avoids one blow in
            // four, 1000 avoids each one.
            if (affect->invocationRate < 1 || Random::RangeInclusive(1, 1000) > affect->invocationRate) continue;
            DamageParam avoided;
            avoided.isAvoid = true;
            return avoided;
        }
    }
    return CalcFixedDamage_(baseVal, attacker.get(), *chara.param->master(),
                            chara.GetReleasedAbilities(GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet),
                            leaderAbilityData, chara.buffList, sa, fieldAbilityData, unavailableAdditionalEffect,
                            false);
}

// The same reckoning for a blow on another enemy. There is no attack parameter, so killers, the
// extra rate, leader guards and luck, which need one, drop out.
DamageParam Enemy::CalcFixedDamageToEnemy(int32_t baseVal, Enemy& target, const EnemySkillAffect* sa,
                                          const Common::AbilityData* fieldAbilityData,
                                          bool unavailableAdditionalEffect) const {
    const Http::Card::CardBase* card = target.CardRow();
    // Takes the place of a missing card row; it is static because the function below works on a
    // reference.
    static const Http::Card::CardBase unknown{};
    return CalcFixedDamage_(baseVal, nullptr, card ? *card : unknown, target.Data()->ability, nullptr,
                            target.Data()->buffList, sa, fieldAbilityData, unavailableAdditionalEffect, true);
}

// Multiplies the attacking rates into a blow of at least 1, takes the guards off, again down to 1
// at the least, and applies the defence buffs last. Each call uses up a count of those buffs, so
// it is to be called once for a blow and not for a preview.
DamageParam Enemy::CalcFixedDamage_(int32_t baseVal, const AttackParam* attacker, const Http::Card::CardBase& hitCard,
                                    const Common::AbilityDatas& abilities, const Common::AbilityData* leaderAbilityData,
                                    Common::BuffList& buffList, const EnemySkillAffect* sa,
                                    const Common::AbilityData* fieldAbilityData, bool unavailableAdditionalEffect,
                                    bool isToEnemy) const {
    DamageParam dp;
    Decimal skillRate = 1, elementRate = 1, exRate = 1, killerRate = 1, attackBuffRate = 1, boostRate = 1,
            fieldRate = 1;
    // The element set for the attack goes before the one on the card.
    const int32_t defenderElement = attacker && attacker->element >= 1 ? attacker->element : hitCard.element;
    const auto compareElements = [&] {
        // Without a skill the enemy's own element counts, and neither elementComp nor the extra
        // rate is set.
        if (!sa) {
            elementRate = Calculation::GetElementRate(Element().CompareElement(defenderElement, true));
            return;
        }
        dp.elementComp = Battle::Element(sa->element).CompareElement(defenderElement, true);
        elementRate = Calculation::GetElementRate(dp.elementComp);
        if (attacker && Calculation::IsValidExType(sa->ex_type, attacker->charaData->KanaElement(), hitCard.species)) {
            exRate += Offset(sa->ex_rate);
        }
    };
    // A bomb that hits an enemy is the exception among blows without additional effects: it has
    // its own damage value and still compares elements.
    const bool isBombOnEnemy = unavailableAdditionalEffect && isToEnemy && sa && IsBomb(sa->category);
    if (sa) skillRate = Decimal(isBombOnEnemy ? sa->damage_val_pl : sa->val) / 100;
    if (isBombOnEnemy || !unavailableAdditionalEffect) compareElements();
    if (!unavailableAdditionalEffect) {
        for (const auto& ability : charaData->ability) {
            if (!ability || !attacker) continue;
            for (const auto& affect : ability->GetAffects(AbilityType::DeckKiller)) {
                const bool isElement = Calculation::IsValidElement(*affect, defenderElement);
                const bool isRace = Calculation::IsValidSpecies(*affect, hitCard.species);
                // One affect can count twice: with a value of 150 that fits both element and race,
                // the rate goes from 1 to 2.
                if (isElement) killerRate += Offset(affect->killerValue);
                if (isRace) killerRate += Offset(affect->killerValue);
                dp.isElemKiller |= isElement;
                dp.isRaceKiller |= isRace;
            }
        }
        attackBuffRate = Decimal(charaData->buffList.GetBuffAffect(BuffCategory::Atk)) / 100;
        if (sa) boostRate = BoostRate(*this, *sa);
        if (fieldAbilityData) {
            for (const auto& affect : fieldAbilityData->GetAffects(AbilityType::FieldParamUPCharacterCondition)) {
                if (CheckAbilityCondition(*affect)) fieldRate += Offset(affect->dBoostValue);
            }
        }
    }
    const Decimal blow = std::max(
        Decimal(baseVal) * boostRate * skillRate * elementRate * exRate * killerRate * attackBuffRate * fieldRate,
        Decimal(1));

    // Guards are subtracted from one common rate: 20 and 30 percent leave 0.5, not 0.56. If they
    // add up to more than 100, the lower bound of 1 further down catches it.
    Decimal guardRate = 1;
    const int32_t attackingElement = sa ? sa->element : Element().Value();
    const auto guard = [&](const AbilityAffect& affect) {
        if (affect.type == AbilityType::DeckDamageDecrease) {
            const bool isElement = Calculation::IsValidElement(affect, attackingElement);
            // The race is looked at only if the element doesn't fit, so one affect guards once,
            // unlike the killers above.
            const bool isRace = !isElement && Calculation::IsValidSpecies(affect, Race());
            dp.isElemGuard |= isElement;
            dp.isRaceGuard |= isRace;
            if (!isElement && !isRace) return;
            const Decimal luck =
                attacker ? Common::CharaLuck::GetLuckBoostRate(affect.luckBoost.get(), attacker->charaData->Luck(),
                                                               attacker->charaData->Rarity())
                         : Decimal(1);
            // Luck scales the guard itself: a value of 20 with a luck rate of 1.5 takes off 0.3.
            guardRate -= Decimal(affect.dGuardValue) * luck / 100;
        } else if (Common::AbilityTypeExtension::IsDeckGuardType(affect.type) && attacker &&
                   AbilityController::CheckAbilityTarget(affect, *attacker->charaData) &&
                   (affect.dGuardRate >= 100 || Random::RangeInclusive(1, 100) <= affect.dGuardRate)) {
            // Reached only by a party member; a guard rate of 100 or more works without a roll.
            guardRate -= Decimal(affect.dGuardValue) / 100;
        }
    };
    if (!unavailableAdditionalEffect) {
        for (const auto& ability : abilities) {
            if (!ability) continue;
            for (const auto& affect : ability->abilityAffect()) guard(*affect);
        }
        if (attacker && leaderAbilityData) {
            for (const auto& affect : leaderAbilityData->abilityAffect()) guard(*affect);
        }
    }
    const Decimal guarded = std::max(blow * guardRate, Decimal(1));
    const Decimal defenseRate = Calculation::GetDefenseRate(buffList, BuffCategory::Defense, guarded);
    // Comes after the rate has been read, so that this blow still has the benefit of the buff that
    // it uses up.
    buffList.DecrementDefenseBuffCount();
    // Rounded up, so a fraction still costs a whole point: 101 at a rate of 0.5 gives 51. Only a
    // defence rate of 0 or less brings the damage to 0.
    dp.damage = std::max(guarded * defenseRate, Decimal(0)).Ceiling().ToInt64();
    if (BattleLog::IsOn()) {
        BattleLog::Factors({{"attack", baseVal},
                            {"boost", boostRate},
                            {"skill", skillRate},
                            {"element", elementRate},
                            {"extra", exRate},
                            {"killer", killerRate},
                            {"buffs", attackBuffRate},
                            {"field", fieldRate},
                            {"guard", guardRate},
                            {"defence", defenseRate}});
        BattleLog::Blow(*this, attacker, dp);
    }
    return dp;
}

// Cancels small damage outright for a party member of a marked race whose leader has the ability.
// It is a threshold, not a reduction: with a guard value of 500, damage of 500 becomes 0 and 501
// lands in full. It changes dp, so it has to run before dp is handed to PlayDamage.
void Enemy::CalcInvalidDamage(const AttackerPtr& ap, DamageParam& dp) {
    if (!AttackParam::IsNotNullAttackChara(ap)) return;
    const auto affect = PlayerDeck::GetEnableLeaderAbilityAffect(AbilityType::MaterialDamageInvalid, *ap->charaData,
                                                                 Party().GetRelationLeader(ap.get()).get());
    if (affect && Calculation::Marked(affect->races, ap->charaData->param->master()->species) >= 1 &&
        dp.damage <= affect->dGuardValue) {
        dp.damage = 0;
    }
}

// Shows the blow on the struck member's slot and takes the damage from the party's hit points.
// Spikes and electricity are shown only: they don't add to Damaged, wake nobody and call neither
// onHitFunc nor onEndFunc.
void Enemy::PlayDamage(const AttackerPtr& attacker, Affect skillAffect, DamageParam dp, std::function<void()> onHitFunc,
                       std::function<void()> onEndFunc, bool isMultiAttack) {
    const int32_t slot = attacker->wordIndex;
    WordChara& chara = SlotRow().GetWordChara(slot);
    // Keeps the slot number and looks the word up when it runs, since that may be later, when the
    // blow lands.
    const auto decide = [slot] { Game().Words()[slot]->KanaactionDecide(); };
    using Category = DamageParam::DamageCategory;
    if (dp.damageCategory == Category::Normal) ++attacker->charaData->damageCount;

    if (dp.damageCategory == Category::Spike || dp.damageCategory == Category::Electric) {
        const std::string kind = dp.damageCategory == Category::Spike ? "toge" : "electric";
        if (dp.isResist) {
            SePlayer::Play(Sound::BATTLE::SE_ATTACK_BAD);
            // Damage brought down to 0 shows the guard text, a mere reduction the resist text.
            const std::string key = "battle_guimmick_" + kind + (dp.damage <= 0 ? "_guard" : "_resist");
            chara.PlayTogeGuard(ZLKIT::Text::Manager::GetText(key));
            UiView().PlayPlayerResistDamage(dp, slot);
        } else {
            if (IsHighQuality()) {
                chara.PlayTogeDamage();
            } else {
                decide();
            }
            UiView().PlayPlayerDamage(
                this, skillAffect, dp, slot, [] { SePlayer::Play(Sound::BATTLE::SE_ATTACK); }, {}, isMultiAttack);
        }
    } else {
        attacker->Damaged += dp.damage;
        // Takes isAvoid by value and finds the character anew by slot, because the view may call
        // it after this function has returned.
        const auto flinch = [slot, decide, isAvoid = dp.isAvoid] {
            if (!IsHighQuality()) return decide();
            WordChara& hit = SlotRow().GetWordChara(slot);
            if (isAvoid) {
                hit.PlayCharaImageAvoid();
            } else {
                hit.PlayCharaImageKnockBack();
            }
        };
        if (dp.isResist) {
            SePlayer::Play(Sound::BATTLE::SE_ATTACK_BAD);
            flinch();
            UiView().PlayPlayerResistDamage(dp, slot);
            WakeUp(attacker);
            // A resisted blow has no hit animation to wait for, so both callbacks run at once,
            // before the party's hit points fall.
            if (onHitFunc) onHitFunc();
            if (onEndFunc) onEndFunc();
        } else {
            // Holds its own copy of the attacker pointer, as waking him up waits until the blow
            // lands.
            const auto onHit = [attacker, flinch, onHitFunc = std::move(onHitFunc)] {
                flinch();
                SePlayer::Play(Sound::BATTLE::SE_ATTACK);
                WakeUp(attacker);
                if (onHitFunc) onHitFunc();
            };
            UiView().PlayPlayerDamage(this, skillAffect, dp, slot, onHit, std::move(onEndFunc), isMultiAttack);
        }
    }
    const int64_t before = Party().Hp().Hp();
    // The hit points fall in this call, without waiting for the animation, so later code already
    // sees the new value.
    Party().TakeDamage(dp.damage, false);
    if (BattleLog::IsOn()) BattleLog::PartyHitPoints(before);
}

}  // namespace Ivra::Scenes::Battle
