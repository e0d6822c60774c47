#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/damage/Calculation.h"
#include "battle/damage/DamageParam.h"
#include "battle/damage/Element.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BadStatusData.h"
#include "data/cards/BuffList.h"
#include "engine/draw/Texture.h"
#include "engine/object/Component.h"

namespace Ivra {
struct UserProperty;
}

namespace Ivra::Scenes::Common {
class Bone2DModel;
class Bone2DSnapshot;
class DeckData;
class EquipData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

class CardView;
class Enemy;
class PlayerDeck;
class Word;

// One member of the party: the only one in a solo battle, one of up to four in a shared one. It owns a deck, binds the
// turn's words to the cards that spell them, and carries out what those cards do.
//
// The numbers are exact, and whatever happens by chance is drawn before it is shown: a battle comes out the same with
// every effect, with simple ones, and with none.
class Player : public Engine::Component {
public:
    using WordResults = Calculation::WordResults;

    static constexpr float MutationChangeTime = 1.95f;

    Player();
    ~Player() override;

    int32_t multiplayIndex = 0;  // the member's place in the room
    int32_t orderIndex = 0;      // the place in the battle's order of turns
    bool isFirstActivate = false;
    int64_t userId = 0;
    std::string Name;
    bool IsDisconnected = false;
    bool IsMasterPlayer = false;
    std::shared_ptr<UserProperty> property;
    int32_t SkillCount = 0;       // skills set off in this battle
    int64_t dispTotalDamage = 0;  // of the attacker that acts now
    int32_t dispTotalCount = 0;
    std::shared_ptr<Common::EquipData> EquipData;
    bool IsLocalPlayer = false;
    bool IsLocalPlayerMove = false;  // this device plays for the member
    bool Ready = false;
    bool IsSyncLost = false;
    int32_t MultiSyncIndex = -1;
    int32_t TargetIndex = -1;  // the enemy that he aims at, as his device has told
    bool IsEndBgm = false;
    PlayerDeck& Deck() const { return *playerDeck; }
    bool HasDeck() const { return playerDeck; }
    void SetReplicationInfo(int32_t pIndex) { orderIndex = pIndex; }

    void Initialize(std::shared_ptr<UserProperty> player, int32_t playerIndex);
    void RestartGame();

    // Binds the turn's words to one attacker, and decides what it does.
    void SetWordResult(AttackParam& attacker, const WordResults& result);
    bool IsEnableSkill(AttackParam& ap, const WordResults& result);
    static AttackType GetAttackType(const Common::SkillAffect* sa);
    void CalcBaseAtk(AttackParam& attacker, const WordResults& result);
    void CheckEnableAbility(AttackParam& ap);
    static void CountSkill(AttackParam& ap);  // once for each attacker, before its skill runs for the first time

    // The numbers of a blow and of a heal. `ownerAp` is on whose behalf the card strikes; `element` replaces the
    // blow's. CalcFixedDamage stands for every blow of the party, not only for fixed damage. It is no forecast: it
    // notes and shows a weak point that it finds, and uses up one hit of the enemy's guard.
    DamageParam CalcFixedDamage(AttackParam* ap, AttackParam* ownerAp, Enemy& enemy, const Common::SkillAffect* sa,
                                bool isCritical, const Attackers& setCharaList, const Element* element = nullptr);
    int64_t CalcEnemyDefense(const Engine::Decimal& baseDmg, const AttackParam* ap, DamageParam& dp, Enemy& e,
                             const Common::SkillAffect* sa);
    int32_t GetWordCheckAtkBonus(const AttackParam* attacker) const;
    bool IsWordCheckAtkBonus(const AttackParam* attacker) const { return GetWordCheckAtkBonus(attacker) > 0; }
    static int32_t GetComboCount();
    static bool IsCriticalHit(const AttackParam* ap, int32_t addRate);
    int32_t CalcFixedRecovery(const AttackParam* ap, const Common::SkillAffect& sa, int64_t targetHp,
                              const Engine::Decimal& abilityBonus) const;

    // Whom a damage skill strikes, and how often.
    static bool AttackTargetCheck(const Common::SkillAffect* sa, int32_t enemyIndex);
    static bool AttackTargetCheck(const Common::SkillAffect* sa, const std::vector<Enemy*>& enemies);
    static int32_t GetSkillHitCount(const Common::SkillAffect& sa, const std::vector<Element>& elements);
    static std::vector<Enemy*> GetTargetEnemies(const Common::SkillAffect& sa, int32_t skillHitCount);
    std::vector<DamageParam> GetDamageParams(AttackParam* ap, const std::vector<Enemy*>& targets,
                                             const Common::SkillAffect& sa, const Attackers& setCharaList,
                                             int32_t hitCount, const std::vector<Element>& element);
    void HitDamage(const AttackerPtr& ap, const Common::SkillAffect* sa, Enemy& enemy, const DamageParam& dp,
                   std::function<void()> onFinished = {});

    // What one attacker does, and the equipment's skill, which has no attacker.
    Engine::Routine AttackEffectRoutine(AttackerPtr ap, Attackers setCharaList, int32_t enemyIndex);
    Engine::Routine SkillExecRoutine(AttackerPtr ap, std::vector<Common::SkillAffect> affects, Attackers setCharaList,
                                     int32_t enemyIndex);
    Engine::Routine EquipExecRoutine(std::vector<Common::SkillAffect> affects, int32_t enemyIndex);
    // Loads the attacker's figure for a cut-in, if there is one, and lets the attacker pose. The figure lives if the
    // player wants that; whoever shows it frees the studio afterwards.
    Engine::Routine LoadSkillCutinModel(AttackerPtr ap,
                                        std::function<void(Common::Bone2DModel*, Engine::TextureAsset)> callback);
    static Common::Bone2DSnapshot& CutinStudio();
    Engine::Routine NormalAttack(AttackerPtr ap, int32_t enemyIndex);
    Engine::Routine NormalAttack(AttackerPtr ap, AttackerPtr ownerAp, int32_t enemyIndex,
                                 std::shared_ptr<Common::SkillAffect> sa);
    // Damage of no element to all enemies, on behalf of the practitioners: a barrier lets it through if it lets one of
    // them through.
    Engine::Routine ExecUnattributedDamage(int64_t baseDamage, Attackers practitioner, std::string effect);
    // Shows the new buffs of the cards in the hand that is looked at.
    void PlayBuffEffectInHandDeck(Player& player);
    // Lays a bad state on cards of the hand.
    Engine::Routine AddBadState(std::vector<int32_t> targetIndexes, BadStatusSkillAffect sa);

private:
    using Affect = std::shared_ptr<const Common::SkillAffect>;  // routines outlive the skill that they were started for

    Engine::Decimal GetExGuardRate(const AttackParam* ap, DamageParam& dp, const Enemy& e) const;
    bool IsValidNegateDefenseAbility(const AttackParam* ap, const Common::SkillAffect* sa, const Enemy& e) const;
    int64_t CalcEnemyBarrier(const AttackParam* ap, AttackParam* ownerAp, int64_t damage, Enemy& e) const;
    void BeforeAttack(const AttackParam* ap, const Common::SkillAffect* sa,
                      const std::vector<Enemy*>& targetEnemies) const;
    void AfterAttack(const std::vector<Enemy*>& targetEnemies) const;
    std::shared_ptr<Common::EquipData> GetInitializeEquipData(const Common::DeckData& deckData) const;

    Engine::Routine ExecAffect(AttackerPtr ap, Affect affect, Attackers setCharaList, int32_t enemyIndex);
    Engine::Routine SkillDamage(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList);
    Engine::Routine SkillDamageEffectSingle(AttackerPtr ap, Affect sa, Attackers setCharaList);
    Engine::Routine SkillDamageEffectMulti(AttackerPtr ap, Affect sa, Attackers setCharaList,
                                           std::vector<Element> fixElement = {});
    Engine::Routine SkillFiveElementAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList);
    Engine::Routine ExecAllDamageDrain(int64_t damage, AttackerPtr ap);
    Engine::Routine SkillRecovery(AttackerPtr ap, Affect sa, Attackers setCharaList);
    Engine::Routine HealEnemies(AttackerPtr ap, Affect sa);
    Engine::Routine SkillPurification(AttackerPtr ap, Affect sa, Attackers setCharaList);
    Engine::Routine SkillBuff(AttackerPtr ap, Affect sa, Attackers setCharaList);
    Engine::Routine PlayBuffEffect(AttackerPtr ap, Affect sa);
    Engine::Routine SkillExpandField(AttackerPtr ap, Affect sa);
    Engine::Routine SkillBadState(Affect sa, Attackers setCharaList);
    Engine::Routine SkillAddAbility(AttackerPtr ap, Affect sa, Attackers setCharaList);
    Engine::Routine SkillCreateToken(AttackerPtr ap, Affect sa);
    Engine::Routine SkillAllOutAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList);
    Engine::Routine SkillAllOutSkillAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList);
    Engine::Routine SkillCombinationAttack(AttackerPtr ap, Affect affect, int32_t eIndex, Attackers setCharaList);
    Engine::Routine SkillCombinationAddAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList);
    Engine::Routine PlayWordCharaAction(Word* main, Word* partner);

    void AttachBuffPlayer(AttackParam& ap, const Common::SkillAffect& sa, int32_t luckBoost);
    void AttachBuffPlayerHand(Common::CharaData& cd, const Common::SkillAffect& sa, int32_t luckBoost);
    void AttachBuffEnemy(Enemy& e, const Common::SkillAffect& sa, int32_t luckBoost);
    Common::CharaDatas GetCharaDatas(const Common::SkillAffect& sa, const Attackers& setCharaList) const;
    static Common::CharaDatas GetTableCharaDataList(const Attackers& setCharaList);
    static Common::CharaDatas GetHandCharaDataList(const PlayerDeck& playerDeck);
    static Attackers GetPartnerList(const AttackParam& ap, const Common::SkillAffect& affect,
                                    const Attackers& setCharaList);
    void CheckRemoveBadState(const Common::SkillAffect& sa, const Attackers& setCharaList);
    void ChangeCardView(const std::vector<int32_t>& changeCardIndexes, const BadStatusSkillAffect& sa);

    Engine::Ref<PlayerDeck> playerDeck;
    std::unique_ptr<Calculation> calculation;
    int allOutDepth_ = 0;  // a card that was called to join doesn't call others in its turn
};

}  // namespace Ivra::Scenes::Battle
