/*
 * Sets up a member of the party and turns the words of a turn into what a card does. Initialize
 * fills the identity, the deck and the equipment. SetWordResult then takes one attacker at a time:
 * IsEnableSkill matches its triggers against the words, GetAttackType derives the action from the
 * skill that fired, and CalcBaseAtk stores word length, combo ratio and boost rate.
 * CheckEnableAbility can add the mark for abilities that depend on hit points, and CountSkill
 * notes a use on the card. The AttackParam carries the results from step to step.
 */
#include "battle/damage/Player.h"

#include <algorithm>
#include <utility>

#include "api/user/User.h"
#include "battle/damage/AbilityController.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "battle/row/SkillTextView.h"
#include "data/cards/CharaData.h"
#include "data/cards/EquipData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/object/ClassRegistry.h"
#include "multiplay/session/MultiplayManager.h"
#include "multiplay/session/UserProperty.h"
#include "words/facts/SkillTriggerData.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::GetAbilityFlags;
using Common::SkillCategory;
using Common::SkillCategoryExtension;

namespace {

// CalcBaseAtk and CheckEnableAbility share these flags, so that rate and mark look at the same
// abilities of the card.
constexpr GetAbilityFlags kOwnAbilities = GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet;

}  // namespace

Player::Player() = default;
Player::~Player() = default;

void Player::Initialize(std::shared_ptr<UserProperty> player, int32_t playerIndex) {
    Util::IDataRepository& store = Util::Context::data();
    calculation = std::make_unique<Calculation>(store);
    property = std::move(player);
    userId = property->id;
    multiplayIndex = property->index;
    IsMasterPlayer = property->isMaster;
    orderIndex = playerIndex;
    // A member with a negative id is named by its order, which must be set before: orderIndex 0
    // gives "P1".
    Name = userId >= 0 ? property->name : "P" + std::to_string(orderIndex + 1);
    SkillCount = 0;
    IsDisconnected = IsEndBgm = false;
    IsLocalPlayer = IsLocalPlayerMove = userId == store.user->user_id;

    playerDeck = gameObject->AddComponent<PlayerDeck>();
    // Also when the room was lost while the battle was loading.
    if (MultiplayManager::PlayersOrNone().empty()) {
        playerDeck->SetupCard(store.selectedUserDeck(), *this, false);
    } else {
        playerDeck->SetupCard(multiplayIndex, playerIndex);
    }
    EquipData = property->deck ? GetInitializeEquipData(*property->deck) : nullptr;
}

// The deck's equipment, when the deck fulfils what it asks for.
std::shared_ptr<Common::EquipData> Player::GetInitializeEquipData(const Common::DeckData& deckData) const {
    Util::IDataRepository& store = Util::Context::data();
    const auto equip = store.GetEquipItemData(deckData.equipId);
    if (!equip || !equip->master) return nullptr;
    const auto condition = store.GetAbilityData(equip->master->condition_ability_id);
    if (!condition || condition->AllAffect.empty() || !deckData.IsEquipAbilityActive(condition->abilityAffect()))
        return nullptr;
    // Equipment that is returned has its master set, which EquipActivateButton needs to read the
    // cost.
    return equip;
}

void Player::RestartGame() {
    for (const auto& chara : Deck().AllCards()) chara->RemoveBadStateAll();
    for (const auto& token : Deck().TokenCards) token->RemoveBadStateAll();
    // Only one player's hand is seen.
    if (UiView().NowLookingTabNum() != orderIndex) return;
    CardManager& hand = *Game().cardManager;
    for (int32_t i = 0; i < CardManager::SingleHands; ++i) {
        hand.RemoveFriendStateAll(i);
        CardView* view = hand.GetCardView(i);
        if (!view || !view->charaData) continue;
        view->ChangeKana(view->charaData->Kana);
        view->UpdateCharaModel();
        view->ChangeSkillTrigger(BadStateType::None);
    }
}

void Player::SetWordResult(AttackParam& attacker, const WordResults& result) {
    for (const auto& word : result) {
        if (word->IsInRange(attacker.wordIndex)) attacker.relatedWords.push_back(word);
    }
    // IsEnableSkill skips a skill whose trigger word is already filled, so both must be empty
    // before the check.
    attacker.skillWord.clear();
    attacker.superSkillWord.clear();
    const int32_t wordLength = WordManager::GetWordLength(attacker.wordIndex, result);
    const bool isFired = IsEnableSkill(attacker, result);
    attacker.type = AttackType::None;
    if (isFired) {
        // One attacker adds one, even when its normal and its super skill fire together.
        ++SkillCount;
        const auto& skill = attacker.ActiveSkill();
        // A fired skill without a main affect, or with a category that GetAttackType doesn't list,
        // leaves None; it doesn't fall back to a plain attack.
        attacker.type = GetAttackType(skill ? skill->mainAffect() : nullptr);
    } else if (wordLength >= 2) {
        attacker.type = AttackType::Attack;
    }
    CalcBaseAtk(attacker, result);
}

bool Player::IsEnableSkill(AttackParam& ap, const WordResults& result) {
    const Common::CharaData& chara = *ap.charaData;
    // Returns before the combos are consumed, so a card in this state keeps them.
    if (chara.BadStatus.IsAffectValidated(BadStateType::Oblivion)) return false;
    const Util::IDataRepository& store = Util::Context::data();
    bool isFired = false;
    if (chara.param->master()->skill_id >= 1 && chara.SkillTriggerId() >= 0 && ap.skillWord.empty()) {
        const auto trigger = store.GetSkillTriggerData(chara.SkillTriggerId());
        if (const auto word = trigger ? WordManager::CheckSkillTrigger(result, *trigger, ap.wordIndex) : nullptr) {
            ap.skillWord = word->str();
            ap.AddSkillTriggerWord(chara.SkillTriggerId(), word->str(), word->start);
            isFired = true;
        }
    }
    // The result says what this call found: trigger words filled before the call don't count
    // again.
    if (!ap.superSkill || !ap.superSkillWord.empty()) return isFired;
    // Gathered combos that ease the triggers are spent by the same check.
    const std::vector<int32_t> triggerIds = chara.SuperSkillTriggerIds();
    // The trigger ids are copied before this, as spending the combos may change them. The combos
    // are spent whether or not a trigger matches.
    ap.charaData->ConsumeComboCount();
    for (const int32_t triggerId : triggerIds) {
        const auto trigger = store.GetSkillTriggerData(triggerId);
        const auto word = trigger ? WordManager::CheckSkillTrigger(result, *trigger, ap.wordIndex) : nullptr;
        if (!word) continue;
        // The loop goes on after a match: when two triggers fit, both are added, and
        // superSkillWord keeps the word of the second.
        ap.superSkillWord = word->str();
        ap.AddSuperSkillTriggerWord(triggerId, word->str(), word->start);
        ap.enableSuperSkill = true;
        isFired = true;
    }
    return isFired;
}

AttackType Player::GetAttackType(const Common::SkillAffect* sa) {
    if (!sa) return AttackType::None;
    if (SkillCategoryExtension::IsDamageCategory(sa->category)) {
        return sa->target == Common::AffectTarget::EnemyAll ? AttackType::DamageAll : AttackType::Damage;
    }
    if (SkillCategoryExtension::IsHealCategory(sa->category)) return AttackType::Heal;
    if (SkillCategoryExtension::IsBuffCategory(sa->category)) return AttackType::Buff;
    return sa->category == SkillCategory::ExpandField ? AttackType::Field : AttackType::None;
}

void Player::CalcBaseAtk(AttackParam& attacker, const WordResults& result) {
    attacker.wordLength = WordManager::GetWordLength(attacker.wordIndex, result);
    attacker.comboRatio = Calculation::GetComboRatio(GetComboCount());
    attacker.boostRate =
        Calculation::GetBaseAtkBoostRate(attacker, attacker.wordLength, Party().GetRelationLeaderAbility(&attacker),
                                         attacker.charaData->GetReleasedAbilities(kOwnAbilities));
    // A factor of 1 changes nothing, so a boost of 1.2 sets the mark, while 1 or 0.9 needs a word
    // bonus for it.
    attacker.enableAbility = IsWordCheckAtkBonus(&attacker) || attacker.boostRate > 1;
}

// Only for the mark that the player sees; the damage follows the exact rates.
void Player::CheckEnableAbility(AttackParam& ap) {
    if (ap.enableAbility) return;
    const HitPoint& hp = Party().Hp();
    // Without maximum hit points the share is 0, which avoids a division by zero.
    const float percent = hp.MaxHp() > 0 ? static_cast<float>(hp.Hp()) / static_cast<float>(hp.MaxHp()) * 100 : 0;
    float rate = 1;
    Common::AbilityDatas abilities = ap.charaData->GetReleasedAbilities(kOwnAbilities);
    abilities.push_back(Party().GetRelationLeaderAbility(&ap));
    for (const auto& ability : abilities) {
        if (!ability) continue;
        for (const auto& affect : ability->GetAffects(AbilityType::DeckFinalAtkUp)) {
            const float range = static_cast<float>(affect->dBoostHpRange);
            // A positive range means at least that percentage, a zero or negative one at most its
            // amount. With 600 of 1000 hit points, 50 fits and -30 doesn't; with 250 of 1000, -30
            // fits, as 25 <= 30.
            const bool isInRange = range > 0 ? percent >= range : percent <= -range;
            if (isInRange && AbilityController::CheckAbilityTarget(*affect, *ap.charaData)) {
                // Boosts add up instead of multiplying: 150 and 120 give 1 + 0.5 + 0.2 = 1.7, and
                // a value below 100 lowers the sum.
                rate += static_cast<float>(affect->dBoostValue - 100) / 100;
            }
        }
    }
    if (rate <= 1 && !IsWordCheckAtkBonus(&ap)) return;
    ap.enableAbility = true;
    // There may be no text view for the card; enableAbility is set all the same.
    if (SkillTextView* text = SlotRow().GetSkillTextView(ap.wordIndex)) text->SetEnableAbility();
}

void Player::CountSkill(AttackParam& ap) {
    const auto& skill = ap.ActiveSkill();
    // The flag is set while it is tested, so repeated calls for one attacker count once. Without
    // an active skill it stays untouched.
    if (skill && !std::exchange(ap.hasUsedSkill, true)) ++ap.charaData->useSkillCountDictionary[skill->id];
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::Player)
