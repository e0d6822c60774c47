/*
 * Applies the abilities of cards to the battle: buffs, guards, recoveries and heals on the hand
 * and on the table, and the charges at the start and end of a turn. Draw() and Activate() pick a
 * handler by the affect's type, and the handlers write into the buff list of the card concerned.
 * TriggerAbilityCheck() has to come before Draw() and CalcHpRecovery(), as both stop at a draw
 * trigger that is off. The attack counters and the leader's leaderAbilityCount carry charges from
 * turn to turn. In a live battle Draw(), Activate() and the turn routines do nothing.
 */
#include "battle/damage/AbilityController.h"

#include <algorithm>

#include "api/card/Card.h"
#include "battle/damage/BadStatusUtil.h"
#include "battle/damage/BattleLog.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerHPGaugeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/util/Random.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffect;
using Common::AbilityAffects;
using Common::AbilityType;
using Common::AffectTarget;
using Common::AffectTargetExtension;
using Common::BuffCategory;
using Common::CharaData;
using Common::GetAbilityFlags;
using Engine::Decimal;
using Engine::Routine;
using Engine::Seconds;

namespace {

constexpr GetAbilityFlags kOwnAbilities = GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet;

template <class Value>
Value ValueOr0(const std::map<int32_t, Value>& values, int32_t key) {
    // Looks up with find() because operator[] would add an entry for an unknown key, and could not
    // be used on a const map.
    const auto found = values.find(key);
    return found == values.end() ? Value{} : found->second;
}

// Only a draw trigger can be off, and only for a card that exists. An id that
// TriggerAbilityCheck() has not entered yet counts as off.
bool IsTriggerOff(const AbilityAffect& affect, const CharaData* chara) {
    return affect.type == AbilityType::DrawTriggerEnhanceSkill && chara &&
           !ValueOr0(chara->enableAbilityFlagDictionary, affect.id);
}

// Draws unless it is certain to happen; a rate of 0 draws, too.
bool Happens(int32_t rate) { return rate > 99 || rate >= Util::Random::RangeInclusive(1, 100); }

// Buffs a card of the hand; its view shows the effect when it is ready to.
void BuffHand(CharaData& chara, BuffCategory category, int32_t value, int32_t turns, int32_t subCategory = 0) {
    chara.buffList.AddBuff(category, value, turns, 0, 0, 0, subCategory);
    chara.isDispBuffEffect[static_cast<size_t>(category)] = true;
}

// The hand's cards that the affect is meant for, in slot order.
Common::CharaDatas Targets(const AbilityAffect& affect, const Player& player, int32_t slots) {
    // Empty slots and cards that do not match are left out, so a position in the result is not a
    // slot index.
    Common::CharaDatas targets;
    for (int32_t i = 0; i < slots; ++i) {
        const auto chara = player.Deck().GetHandCards(i);
        if (chara && AbilityController::CheckAbilityTarget(affect, *chara)) targets.push_back(chara);
    }
    return targets;
}

constexpr int32_t kBadStates = static_cast<int32_t>(BadStateType::TypeNum);

}  // namespace

// Without battle data the battle does not count as live.
bool AbilityController::IsLive() { return Game().BattleData && Game().BattleData->IsLive(); }

void AbilityController::AttackCount(const Common::CardData* card) {
    if (!card || !card->master()) return;
    const int32_t element = card->master()->element, race = card->master()->species;
    // Values outside 0 to 7 have no counter and are passed over. TurnStartPlayerAbility() later
    // spends the race counts on the leader's charge.
    if (element >= 0 && element < 8) ++AttackElementCounter[element];
    if (race >= 0 && race < 8) ++AttackRaceCounter[race];
}

// Decides for each draw trigger whether it is on until the next check. It goes on when its skill
// has been used more often than was counted, and the count then catches up. With one use and none
// counted it is on and the count is 1; the next check turns it off, even if new uses have come in,
// and these can turn it on at the check after that.
void AbilityController::TriggerAbilityCheck(const Common::AbilityDatas& abilities, CharaData& chara) {
    for (const auto& ability : abilities) {
        if (!ability) continue;
        for (const auto& affect : ability->AllAffect) {
            if (affect->type != AbilityType::DrawTriggerEnhanceSkill) continue;
            const int32_t uses = ValueOr0(chara.useSkillCountDictionary, affect->enhanceSkillId);
            // Both entries are created as 0 and false on the first check, so a new trigger starts
            // off with nothing counted.
            int32_t& counted = chara.useAbilityCountDictionary[affect->id];
            bool& isOn = chara.enableAbilityFlagDictionary[affect->id];
            isOn = !isOn && counted < uses;
            if (isOn) counted = uses;
        }
    }
    chara.UpdateDrawTriggerEnhanceSkill();
}

AbilityController::DrawEffectStatus AbilityController::Draw(const AbilityAffects& affects, Player& player,
                                                            int32_t handIndex) {
    DrawEffectStatus result = DrawEffectStatus::None;
    if (IsLive()) return result;
    const auto chara = player.Deck().GetHandCards(handIndex);
    for (const auto& affect : affects) {
        // An off trigger ends the whole list and not just its own affect, so the order of the
        // affects matters: those behind a trigger depend on it, and those before it have already
        // worked.
        if (IsTriggerOff(*affect, chara.get())) return result;
        bool isApplied = false;
        switch (affect->type) {
            case AbilityType::DrawTriggerEnhanceSkill:
                // The trigger has no effect of its own here. It opens the way for the affects
                // behind it and, if it names an effect, asks for the unique one.
                if (chara && !affect->effectName.empty()) result = DrawEffectStatus::Unique;
                break;
            case AbilityType::HandAtkUp:
                isApplied = DrawAttackUp(*affect, player, 1);
                break;
            case AbilityType::HandAtkUpOneself:
                isApplied = DrawAttackUpOneself(*affect, handIndex, player);
                break;
            case AbilityType::DeckTurnAtkUpBuff:
                isApplied = chara && TurnAttackUp(*affect, *chara, Game().TotalElapsedTurn);
                break;
            case AbilityType::DrawCriticalRateUp:
                isApplied = AddBuff(player, *affect, BuffCategory::CriticalRate, handIndex, 1);
                break;
            case AbilityType::DeckGuardAbnormal:
                isApplied = DrawGuardAbnormal(*affect, handIndex, player);
                break;
            case AbilityType::HandEffectGuard:
                isApplied = DrawGuard(*affect, player);
                break;
            case AbilityType::HandBadStatusRecovery:
                isApplied = DrawBadStatusRecovery(*affect, player);
                break;
            case AbilityType::Inpure:
                isApplied = DrawInpureAttackDown(*affect, handIndex, player);
                break;
            default:
                break;
        }
        // Normal only replaces None, so a unique effect is kept whatever else applies.
        if (isApplied && result == DrawEffectStatus::None) result = DrawEffectStatus::Normal;
    }
    return result;
}

bool AbilityController::DrawAttackUp(const AbilityAffect& affect, Player& player, const Decimal& rate) {
    return affect.target == AffectTarget::FriendAll && RaiseHandsAttack(affect, player, rate);
}

bool AbilityController::RaiseHandsAttack(const AbilityAffect& affect, Player& player, const Decimal& rate) {
    // Rounded up after the rate: a boost of 15 at a rate of 1.5 is 22.5 and becomes 23.
    const int32_t value = (Decimal(affect.dBoostValue) * rate).Ceiling().ToInt32();
    const auto targets = Targets(affect, player, CardManager::HandCardNum);
    for (const auto& chara : targets) BuffHand(*chara, BuffCategory::Atk, value, affect.buffTurnNum);
    return !targets.empty();
}

// Only the drawn card gets the buff, but it grows with the number of matching cards in the hand,
// the drawn one included if it matches. Here dBoostHpRange, when above 0, limits that number: four
// matches with a limit of 3 and a boost of 10 give 30.
bool AbilityController::DrawAttackUpOneself(const AbilityAffect& affect, int32_t handIndex, Player& player) {
    int32_t count = static_cast<int32_t>(Targets(affect, player, CardManager::HandCardNum).size());
    if (affect.dBoostHpRange > 0) count = std::min(count, affect.dBoostHpRange);
    const auto drawn = player.Deck().GetHandCards(handIndex);
    if (count == 0 || !drawn) return false;
    BuffHand(*drawn, BuffCategory::Atk, count * affect.dBoostValue, affect.buffTurnNum);
    return true;
}

// Climbs by one step a turn to `conditionNum` steps, and down again.
bool AbilityController::TurnAttackUp(const AbilityAffect& affect, CharaData& chara, int32_t totalElapsedTurn) {
    const int32_t steps = affect.conditionNum;
    // Also keeps the remainders below from dividing by 0.
    if (steps <= 0) return false;
    const int32_t turn = totalElapsedTurn - chara.BuffResetTurn;
    // With conditionNum 3, the turns 0 to 6 give the steps 0, 1, 2, 3, 2, 1, 0.
    const int32_t step = turn % (2 * steps) >= steps ? steps - turn % steps : turn % steps;
    if (step == 0) return false;
    // The buff is given for one turn only, since the next turn has another step;
    // TurnStartPlayerAbility() gives it anew.
    BuffHand(chara, BuffCategory::Atk, step * affect.dBoostValue, 1);
    return true;
}

bool AbilityController::DrawGuard(const AbilityAffect& affect, Player& player) {
    if (affect.target != AffectTarget::FriendAll) return false;
    bool isApplied = false;
    for (const auto& chara : Targets(affect, player, CardManager::HandCardNum)) {
        // Each card has its own draw, so one affect may guard some of the hand and miss the rest.
        if (!Happens(affect.dGuardRate)) continue;
        BuffHand(*chara, BuffCategory::Defense, affect.dGuardValue, affect.buffTurnNum);
        isApplied = true;
    }
    return isApplied;
}

bool AbilityController::DrawGuardAbnormal(const AbilityAffect& affect, int32_t handIndex, Player& player) {
    if (!player.Deck().GetHandCards(handIndex) || !affect.HasResistBadstatusRate()) return false;
    // Any target but FriendAll means the drawn card alone, and only in a slot before the assist's.
    if (affect.target != AffectTarget::FriendAll) {
        return handIndex < CardManager::AssistHandIndex &&
               AddDrawGuardAbnormalAbility(affect, player.Deck().GetHandCards(handIndex).get());
    }
    bool isApplied = false;  // by the last card that was looked at
    for (int32_t i = 0; i < CardManager::SingleHands; ++i) {
        if (const auto chara = player.Deck().GetHandCards(i))
            isApplied = AddDrawGuardAbnormalAbility(affect, chara.get());
    }
    return isApplied;
}

bool AbilityController::AddDrawGuardAbnormalAbility(const AbilityAffect& affect, CharaData* chara) {
    // The target check stands here so that it holds for the single card as well as for the walk
    // through the hand.
    if (!chara || affect.IsNullOrZeroBadstatus() || !CheckAbilityTarget(affect, *chara)) return false;
    bool isApplied = false;
    for (int32_t type = 0; type < kBadStates; ++type) {
        if (affect.GetResistBadStatusRate(static_cast<BadStateType>(type)) <= 0) continue;
        chara->buffList.RemoveBuff(BuffCategory::BarrierBadStatus, Common::BuffType::Buff, false);
        // The rate only decides whether a type gets a barrier, whose value is 100 in any case:
        // rates of 30 and 80 give the same. The type goes in as the subcategory, which tells the
        // barriers apart.
        BuffHand(*chara, BuffCategory::BarrierBadStatus, 100, affect.buffTurnNum, type);
        isApplied = true;
    }
    return isApplied;
}

bool AbilityController::DrawInpureAttackDown(const AbilityAffect& affect, int32_t handIndex, Player& player) {
    constexpr int32_t kStep = -25, kMostSteps = 3;
    const auto chara = player.Deck().GetHandCards(handIndex);
    if (!chara || chara->inpureSkillCount < 1 || !CheckAbilityTarget(affect, *chara)) return false;
    // Two such skills cost 50, and three or more cost 75. The buff gets INFINITY_COUNT in place of
    // a number of turns.
    BuffHand(*chara, BuffCategory::Atk, kStep * std::min(chara->inpureSkillCount, kMostSteps),
             Common::BuffList::INFINITY_COUNT);
    return true;
}

bool AbilityController::DrawBadStatusRecovery(const AbilityAffect& affect, Player& player) {
    constexpr float kDelay = 0.5f;
    // Both results are taken before they are joined. Written as one expression, || would skip the
    // table whenever the hand had recovered something.
    const bool isHand = HandCardsBadStatusRecovery(affect, player, kDelay);
    const bool isBoard = DispWordsBadStatusRecovery(affect, kDelay);
    return isHand || isBoard;
}

// The meaning of targetIndex depends on the target: a hand slot for MyselfInHand, a word's index
// for MyselfTable. Other targets ignore it and go by CheckAbilityTarget() alone. The result is
// true when at least one card was buffed.
bool AbilityController::AddBuff(Player& player, const AbilityAffect& affect, BuffCategory category, int32_t targetIndex,
                                const Decimal& coefficient) {
    const int32_t value = (Decimal(affect.dBoostValue) * coefficient).Ceiling().ToInt32();
    bool isApplied = false;
    if (AffectTargetExtension::IsHandType(affect.target)) {
        for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
            const auto chara = player.Deck().GetHandCards(i);
            const bool isMeant = affect.target != AffectTarget::MyselfInHand || i == targetIndex;
            if (!chara || !isMeant || !CheckAbilityTarget(affect, *chara)) continue;
            BuffHand(*chara, category, value, affect.buffTurnNum);
            isApplied = true;
        }
    }
    if (AffectTargetExtension::IsTableType(affect.target)) {
        for (Word* word : Game().Words()) {
            const bool isMeant = affect.target != AffectTarget::MyselfTable || word->index == targetIndex;
            const AttackerPtr attacker = word->Attacker();
            // A word may have no attacker or no card, so this test has to come before charaData is
            // used.
            if (!isMeant || !AttackParam::IsNotNullAttackChara(attacker) ||
                !CheckAbilityTarget(affect, *attacker->charaData)) {
                continue;
            }
            attacker->charaData->buffList.AddBuff(category, value, affect.buffTurnNum);
            word->UpdateBuffIcon(category, true, true);
            isApplied = true;
        }
    }
    return isApplied;
}

void AbilityController::Activate(const AbilityAffects& affects, int32_t wordIndex, Player& player) {
    if (IsLive()) return;
    for (const auto& affect : affects) {
        // Only table targets get through, which is why AddBuff() can be given a word's index here.
        if (!AffectTargetExtension::IsTableType(affect->target)) continue;
        switch (affect->type) {
            case AbilityType::TableDamDec:
                AddBuff(player, *affect, BuffCategory::Defense, wordIndex, 1);
                break;
            case AbilityType::ActiveCriticalRateUp:
                AddBuff(player, *affect, BuffCategory::CriticalRate, wordIndex, 1);
                break;
            case AbilityType::TableFinalAtkUp:
                AddBuff(player, *affect, BuffCategory::Atk, wordIndex, 1);
                break;
            default:
                break;
        }
    }
}

// Only adds up the amount and changes no hit points; DrawHpRecovery() is what applies a heal.
// Fixed amounts and shares of the maximum may be mixed in one list.
int64_t AbilityController::CalcHpRecovery(const AbilityAffects& affects, int32_t handIndex, Player& player,
                                          bool isHealDebilitation) const {
    const auto drawn = player.Deck().GetHandCards(handIndex);
    const HitPoint& hp = Party().Hp();
    int64_t total = 0;
    for (const auto& affect : affects) {
        // Unlike Draw(), this drops what the affects before the trigger had gathered.
        if (IsTriggerOff(*affect, drawn.get())) return 0;
        if (affect->type == AbilityType::HandHpRecoveryFix) {
            total += affect->recValue2;
        } else if (affect->type == AbilityType::HandHpRecovery) {
            int32_t others = 0;
            for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
                // The drawn card does not count as one of the others, even if it matches.
                const auto chara = i == handIndex ? nullptr : player.Deck().GetHandCards(i);
                if (chara && CheckAbilityTarget(*affect, *chara)) ++others;
            }
            // The flag chooses the maximum that the share is taken from: MaxHp() when debilitation
            // is healed too, otherwise CurrentMaxHp().
            const int64_t base = isHealDebilitation ? hp.MaxHp() : hp.CurrentMaxHp();
            const Decimal share = Decimal(affect->recValue + affect->recAddValue * others) / 100;
            // With recValue 10, recAddValue 2 and three others the share is 16 percent; of 1001
            // that is 160.16, which becomes 161. Each affect is rounded up by itself before it is
            // added.
            total += (Decimal(base) * share).Ceiling().ToInt64();
        }
    }
    return total;
}

void AbilityController::DrawHpRecovery(int64_t heal) const {
    // Leaves before the gauge comes to the foreground, so that SetForeground() and SetBackground()
    // stay in pairs.
    if (heal <= 0) return;
    DamageParam shown;
    shown.damage = heal;
    PlayerHPGaugeView& gauge = *UiView().HPGauge;
    gauge.SetForeground();
    UiView().PlayPlayerHeal(shown, 1, 1, BattleUIView::TextColorMaterial::Green, -1);
    // Read before the heal, because the log needs the hit points as they were.
    const int64_t before = Party().Hp().Hp();
    Party().HealDamage(heal, true);
    if (BattleLog::IsOn()) BattleLog::PartyHitPoints(before);
    gauge.SetBackground();
}

Decimal AbilityController::GetDeckHealAbilityBonus(const AttackParam* healer) {
    const Player* player = healer ? Party().GetPlayer(healer->controllerIndex) : nullptr;
    // Without a healer or its player the heal is left as it is, at a factor of 1.
    if (!player) return 1;
    // Percentages are added and not multiplied: bonuses of 10 and 20 give a factor of 1.3.
    int32_t percent = 100;
    for (const auto& chara : player->Deck().AllCards()) {
        Common::AbilityDatas abilities = chara->GetReleasedAbilities(kOwnAbilities);
        for (const auto& ability : abilities) {
            for (const auto& affect : ability->GetAffects(AbilityType::DeckHpRecoveryIncreaseSelf))
                percent += affect->recUpValue;
        }
        // Joined only now, so the loop above sees just the card's own abilities. A leader may have
        // no leader ability, which is why the next loop checks for null.
        if (chara == player->Deck().leader) abilities.push_back(chara->leaderAbility);
        for (const auto& ability : abilities) {
            if (!ability) continue;
            for (const auto& affect : ability->GetAffects(AbilityType::DeckHpRecoveryIncrease)) {
                if (CheckAbilityTarget(*affect, *healer->charaData)) percent += affect->recUpValue;
            }
        }
    }
    return Decimal(percent) / 100;
}

bool AbilityController::HandCardsBadStatusRecovery(const AbilityAffect& affect, const Player& player, float animDelay) {
    // Otherwise the hand's places show other cards.
    const bool isShown = UiView().NowLookingTabNum() == player.orderIndex;
    bool isRemoved = false;
    for (int32_t i = 0; i < CardManager::SingleHands; ++i) {
        const auto chara = player.Deck().GetHandCards(i);
        // One draw decides for all states of the card. It stands last, so no random number is used
        // up on an empty slot or a card that does not match.
        if (!chara || !CheckAbilityTarget(affect, *chara) || !Happens(affect.eraseBadsRate)) continue;
        for (int32_t n = 0; n < kBadStates; ++n) {
            const auto type = static_cast<BadStateType>(n);
            if (!affect.HasEraceBadstatus(type) || !chara->BadStatus.IsAffectValidated(type)) continue;
            chara->RemoveBadState(type);
            // The state itself is already gone. Only the views, and with them the result, depend
            // on whether this player's hand is the one on screen.
            if (!isShown) continue;
            isRemoved = true;
            Game().cardManager->RemoveFriendState(i, type, animDelay);
            if (CardView* view = Game().cardManager->GetCardView(i)) view->ShowRecovered(type);
        }
    }
    return isRemoved;
}

bool AbilityController::DispWordsBadStatusRecovery(const AbilityAffect& affect, float animDelay) {
    if (affect.IsNullOrZeroEraceBadstatus()) return false;
    bool isRemoved = false;
    for (Word* word : Game().Words()) {
        const AttackerPtr attacker = word->Attacker();
        if (!AttackParam::IsNotNullAttackChara(attacker) || !CheckAbilityTarget(affect, *attacker->charaData)) continue;
        CharaData& chara = *attacker->charaData;
        for (int32_t n = 0; n < kBadStates; ++n) {
            const auto type = static_cast<BadStateType>(n);
            // Some states cannot be recovered on the table, whatever the affect says, so this list
            // can be shorter than the hand's.
            if (!BadStatusUtil::CanRecoveryDispWords(type) || !affect.HasEraceBadstatus(type) ||
                !chara.BadStatus.IsAffectValidated(type)) {
                continue;
            }
            SlotRow().GetStateView(word->index).RemoveState(type);
            chara.RemoveBadState(type);
            // A mutation changes how the card looks and what it can do, so its icon, image and
            // skills are set again. This has to follow RemoveBadState(), or they would be taken
            // from the mutated card.
            if (type == BadStateType::Mutation) {
                SlotRow().UpdateCharaIcon(word->index, attacker->charaData);
                SlotRow().UpdateCharaImage(word->index, attacker->charaData);
                SlotRow().UpdateSkillIcon(word->index, attacker->charaData);
                attacker->SetCharaData(attacker->charaData);  // its own skills are back
            }
            SlotRow().GetWordChara(word->index).PlayRecoverStateAnim(animDelay);
            isRemoved = true;
        }
    }
    return isRemoved;
}

void AbilityController::TurnEndBadStatusRecovery(Player& player, const AbilityAffects& affects) {
    for (const auto& affect : affects) {
        HandCardsBadStatusRecovery(*affect, player, 0);
        DispWordsBadStatusRecovery(*affect, 0);
    }
}

void AbilityController::EquipAbility(const AbilityAffect& affect, Player& player) {
    // Recovery is the only type that acts at this point; others are passed over.
    if (affect.type == AbilityType::HandBadStatusRecovery) DrawBadStatusRecovery(affect, player);
}

void AbilityController::BlockSpikeAttackUpOneSelf(const AbilityAffect& affect, int32_t wordIndex) {
    // The index is not checked here, so the caller has to pass one that lies within the words.
    Word* word = Game().Words()[wordIndex];
    const AttackerPtr attacker = word->Attacker();
    if (affect.dBoostValue == 0 || !AttackParam::IsNotNullAttackChara(attacker)) return;
    attacker->charaData->buffList.AddBuff(BuffCategory::Atk, affect.dBoostValue, 1);
    word->UpdateBuffIcon(BuffCategory::Atk, true, true);
}

void AbilityController::WaveStartPlayerAbility(int32_t waveIndex) {
    for (Player* player : Party().Players()) {
        PlayerDeck& deck = player->Deck();
        const auto cards = deck.AllCards();
        deck.SetWaveUpAffects(deck.leader, cards, waveIndex);
        // The party gets the hit points and debilitation that it already has; they are set again
        // because the maximum has changed.
        if (deck.UpdateMaxHp(cards)) Party().SetHp(Party().Hp().Hp(), Party().Hp().DebilitationVal);
        for (const auto& assist : deck.AssistCards) {
            // An assist takes its wave bonus from the cards of its home deck and not from the deck
            // that it helps. Without a home deck it keeps what it has.
            if (const PlayerDeck* home = deck.HomeDeckOf(*assist)) {
                PlayerDeck::SetAssistWaveUpAffects(assist, home->AllCards(), waveIndex);
            }
        }
        for (const auto& token : deck.TokenCards) {
            if (const PlayerDeck* home = deck.HomeDeckOf(*token)) {
                // Tokens follow the same rule, but the home deck's leader counts for them as well.
                PlayerDeck::SetTargetWaveUpAffects(home->leader, home->AllCards(), waveIndex, token);
            }
        }
    }
}

// Runs in three steps: the leader's charges, then the buffs of the hand that change with the turn,
// then the views that show them. The buffs are written before the views are updated, so that the
// icons show this turn's values.
Routine AbilityController::TurnStartPlayerAbility() {
    Player* player = Party().ActivePlayer();
    if (IsLive() || !player) co_return;
    const auto leader = player->Deck().leader;
    // This is a copy, as the loop below waits between its affects and the leader's ability could
    // change meanwhile.
    const AbilityAffects charges =
        leader && leader->leaderAbility ? leader->leaderAbility->abilityAffect() : AbilityAffects{};
    for (const auto& affect : charges) {
        if (affect->type == AbilityType::BeastAttackCountCharge) {
            // The first race with a flag names the counter; further flags are not looked at.
            // Without one, or with a place beyond the counters, the affect is skipped.
            const auto race =
                std::find_if(affect->races.begin(), affect->races.end(), [](int32_t flag) { return flag > 0; });
            const size_t index = race - affect->races.begin();
            if (race == affect->races.end() || index >= AttackRaceCounter.size()) continue;
            // For this type leaderAbilityCount holds the attacks already spent. At most one charge
            // is paid per turn start: with 25 attacks and a conditionNum of 10, ten are spent now,
            // and the other 15 allow another charge next turn.
            const int32_t unspent = AttackRaceCounter[index] - leader->leaderAbilityCount;
            if (unspent < std::max(affect->conditionNum, 1)) continue;
            leader->leaderAbilityCount += affect->conditionNum;
            co_await TurnStartAtkBuff(affect, *player, 1);
        } else if (affect->type == AbilityType::DevilComboCharge &&
                   leader->leaderAbilityCount >= affect->conditionCombo) {
            // For this type leaderAbilityCount is the combo count that TurnEndPlayerAbility()
            // stored. A count of 20 with conditionCombo 10 and conditionNum 4 gives 10 / 4, thus 2
            // full steps, each of which raises the rate above 1. The max() keeps a conditionNum of
            // 0 from dividing.
            const int32_t steps =
                (leader->leaderAbilityCount - affect->conditionCombo) / std::max(affect->conditionNum, 1);
            co_await TurnStartAtkBuff(affect, *player, Decimal(1) + Decimal(steps) * Decimal::Scaled(5, 1));
        }
    }

    bool playEffects = false;
    for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
        const auto chara = player->Deck().GetHandCards(i);
        if (!chara) continue;
        for (const auto& ability : chara->GetReleasedAbilities(GetAbilityFlags::LimitBonus)) {
            for (const auto& affect : ability->GetAffects(AbilityType::DeckTurnAtkUpBuff)) {
                playEffects = TurnAttackUp(*affect, *chara, Game().TotalElapsedTurn);
            }
        }
    }
    if (playEffects && player->Deck().AssistCard()) co_await Seconds{0.5f};
    // The active player is asked for again because the turn may have passed on during the wait
    // above. Effects are for the local player only.
    playEffects = playEffects && player->IsLocalPlayer && player == Party().ActivePlayer();
    for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
        CardView* view = Game().cardManager->GetCardView(i);
        if (!view || !view->IsShown()) continue;
        // Shown cards are updated in any case; playEffects only decides whether the effect is
        // played along with it.
        view->UpdateBuffEffect(*player, playEffects);
        view->ReAnimationMultiSkillObject();
    }
    if (playEffects) co_await Seconds{0.5f};
}

// The affect and the rate are taken by value, because the routine goes on after a wait, when the
// caller's own may be gone. The player is a reference and has to outlive the routine.
Routine AbilityController::TurnStartAtkBuff(std::shared_ptr<AbilityAffect> affect, Player& player, Decimal rate) {
    if (!DrawAttackUp(*affect, player, rate)) co_return;
    for (int32_t i = 0; i < CardManager::HandCardNum; ++i) {
        CardView* view = Game().cardManager->GetCardView(i);
        if (!view || !view->charaData) continue;
        // Takes back the mark that BuffHand() set, so the same buff does not show its effect again
        // at a later update.
        if (!std::exchange(view->charaData->isDispBuffEffect[static_cast<size_t>(BuffCategory::Atk)], false)) continue;
        const bool hasChanged = view->UpdateBuffIcon(BuffCategory::Atk, player.IsLocalPlayer, true);
        view->UpdateBuffEffect(BuffCategory::Atk, hasChanged, player.IsLocalPlayer, player.IsLocalPlayer);
    }
    co_await Seconds{0.3f};
}

Routine AbilityController::TurnEndPlayerAbility() {
    Player* player = Party().ActivePlayer();
    if (IsLive() || !player) co_return;
    PlayerDeck& deck = player->Deck();
    const auto cards = deck.AllCards();
    const auto leader = deck.leader;
    if (leader && leader->leaderAbility && leader->leaderAbility->HasType(AbilityType::DevilComboCharge)) {
        // Kept for the next turn start, where the charge is worked out from it.
        leader->leaderAbilityCount = Party().ComboCount;
    }
    // Recoveries are gathered first and run after the walk through the deck, so the states of the
    // cards do not change while their abilities are being read.
    AbilityAffects recoveries;
    int32_t percent = 0;
    for (const auto& chara : cards) {
        for (const auto& ability : chara->GetReleasedAbilities(GetAbilityFlags::LimitBonus)) {
            if (!ability) continue;
            for (const auto& affect : ability->abilityAffect()) {
                if (affect->type == AbilityType::DeckBadStatusRecovery) recoveries.push_back(affect);
                // The condition is counted over the whole deck and not only over the hand.
                if (affect->type == AbilityType::DeckHpRecovery &&
                    CheckAbilityConditionNumInDeck(*affect, cards) >= affect->conditionNum) {
                    percent += affect->recValue;
                }
            }
        }
    }
    TurnEndBadStatusRecovery(*player, recoveries);
    // The percentages are summed and rounded up once: 5 and 3 make 8 percent, which of 12345 is
    // 987.6 and heals 988.
    if (percent > 0) DrawHpRecovery((Decimal(Party().Hp().MaxHp()) * (Decimal(percent) / 100)).Ceiling().ToInt64());
}

}  // namespace Ivra::Scenes::Battle
