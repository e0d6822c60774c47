/*
 * Sets up a small running battle for damage tests and hands out its parts. The constructor starts
 * the battle, brings it to its input and then has Reset overwrite the values that blows depend on.
 * A test changes single values through the accessors or the Give methods, which turn an Effect
 * into ability data, and calls Reset to start over. Enemies and party belong to the running battle
 * and are reached through Enemies() and Party(), so Reset can only follow the start of the battle.
 */
#pragma once

#include <memory>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "tests/battle/flow/BattleTable.h"

namespace Ivra::Scenes::Battle {

// One effect of an ability, as far as these tests set it.
struct Effect {
    Common::AbilityType type;
    // Eight zeros, so an index from 0 to 7 is within the vector.
    std::vector<int32_t> attrs = std::vector<int32_t>(8);
    std::vector<int32_t> races = std::vector<int32_t>(8);
    std::shared_ptr<const Common::AbilityLuckBoostData> luckBoost = {};
    int32_t conditionNum = 0;
    int32_t atkUp = 0;
    int32_t criticalUp = 0;
    int32_t dBoostHpRange = 0;
    int32_t dBoostValue = 0;
    int32_t killerValue = 0;
    int32_t dGuardRate = 0;
    int32_t dGuardValue = 0;
    int32_t gimmickResistValue = 0;
    int32_t barriRate = 0;
    int32_t barriCount = 0;
    int32_t wordMin = 0;
    int32_t wordBoostValue = 0;
    int32_t invocationRate = 0;
};

// A card and an enemy face each other in a running battle, and all that their blows depend on is known: the card's
// attack is 200, the enemy has 1000 hit points and the party 1000, and nobody has an element, a buff or an ability.
// Two more enemies stand by.
class Duel {
public:
    Duel() {
        table_.Begin(110100401, 1);
        table_.RunToInput();
        Reset();
    }

    // As at the beginning.
    void Reset() {
        // The rows are made anew instead of being set back field by field, so a test may change
        // them freely. The card row must come before MakeAttacker, which reads it.
        cardRow = std::make_shared<Http::Card::CardBase>(
            Http::Card::CardBase{.base_id = 1, .rarity = 5, .max_lv = 1, .base_word = u'あ'});
        ap = MakeAttacker(0);
        skill = {};
        skill.target = Common::AffectTarget::Enemy;
        skill.word3_val = 100;
        enemyRow = std::make_shared<Http::Battle::EnemyBase>(
            Http::Battle::EnemyBase{.card_id = 3000006, .hp = 1000, .atk = 1000, .turn = 1});
        for (Enemy* each : Enemies().AllEnemies()) {
            each->SetIsAlive(true);
            each->SetElement(0);
            each->SetRace(0);
            each->Data()->param = std::make_shared<Common::EnemyData>(enemyRow);
            // Three empty slots, so GiveEnemy takes a slot from 0 to 2.
            each->Data()->ability.assign(3, nullptr);
            each->Data()->buffList.ClearBuffAffect();
            each->Hp() = HitPoint(1000);
        }
        // The flags are set one by one above, so this waits until all of them are in place.
        Enemies().UpdateAliveEnemies();
        leader().leaderAbility = nullptr;
        Party().UpdateHp(1000, 1000, 0, false);
        Party().ComboCount = 1;
    }

    // Builds a new card from the present cardRow, so a test that wants another kind of card
    // changes the row first. Abilities given to the card of ap are not carried over.
    AttackerPtr MakeAttacker(int32_t slot) const {
        auto individual = std::make_shared<Http::Card::CardInfo>();
        individual->base_id = individual->current_base_id = cardRow->base_id;
        individual->atk = 200;
        individual->luk = 1;
        auto attacker = std::make_shared<AttackParam>();
        attacker->charaData =
            std::make_shared<Common::CharaData>(std::make_shared<Common::CardData>(individual, cardRow));
        attacker->type = AttackType::Attack;
        attacker->controllerIndex = 0;
        attacker->wordIndex = slot;
        attacker->wordLength = 3;
        return attacker;
    }

    Player& player() const { return *Party().GetPlayer(0); }
    Enemy& enemy() const { return *Enemies().AllEnemies()[0]; }
    Common::CharaData& card() const { return *ap->charaData; }
    Common::CharaData& leader() const { return *player().Deck().leader; }

    // Copies the fields one by one into a single affect, so a field added to Effect has no
    // influence until it is copied here too.
    static std::shared_ptr<Common::AbilityData> Ability(const Effect& effect) {
        auto affect = std::make_shared<Common::AbilityAffect>();
        affect->type = effect.type;
        affect->attrs = effect.attrs;
        affect->races = effect.races;
        // A null luckBoost leaves whatever AbilityAffect starts with.
        if (effect.luckBoost) affect->luckBoost = effect.luckBoost;
        affect->conditionNum = effect.conditionNum;
        affect->atkUp = effect.atkUp;
        affect->criticalUp = effect.criticalUp;
        affect->dBoostHpRange = effect.dBoostHpRange;
        affect->dBoostValue = effect.dBoostValue;
        affect->killerValue = effect.killerValue;
        affect->dGuardRate = effect.dGuardRate;
        affect->dGuardValue = effect.dGuardValue;
        affect->gimmickResistValue = effect.gimmickResistValue;
        affect->barriRate = effect.barriRate;
        affect->barriCount = effect.barriCount;
        affect->wordMin = effect.wordMin;
        affect->wordBoostValue = effect.wordBoostValue;
        affect->invocationRate = effect.invocationRate;
        auto ability = std::make_shared<Common::AbilityData>();
        ability->AllAffect = {std::move(affect)};
        return ability;
    }
    // Reaches only the card of ap, so Reset drops the ability together with the old attacker.
    void GiveCard(const Effect& effect) const { card().additionalAbility.AddAbilityData(Ability(effect)); }
    // Replaces what the slot held, on the first enemy only.
    void GiveEnemy(size_t slot, const Effect& effect) const { enemy().Data()->ability[slot] = Ability(effect); }
    void GiveLeader(const Effect& effect) const { leader().leaderAbility = Ability(effect); }
    // Goes by index and sets the flag both ways: with 2, enemies 0 and 1 live and the third does
    // not, while a later 3 brings it back.
    static void LeaveAlive(int32_t count) {
        for (Enemy* each : Enemies().AllEnemies()) each->SetIsAlive(each->Index() < count);
        Enemies().UpdateAliveEnemies();
    }

    std::shared_ptr<Http::Card::CardBase> cardRow;  // of cards that are made from now on, too
    std::shared_ptr<Http::Battle::EnemyBase> enemyRow;
    AttackerPtr ap;
    Common::SkillAffect skill;

private:
    BattleTable table_;
};

}  // namespace Ivra::Scenes::Battle
