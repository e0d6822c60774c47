#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/flow/GameManager.h"
#include "data/cards/HitPoint.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Common {
class AbilityData;
}
namespace Ivra {
struct UserProperty;
}

namespace Ivra::Scenes::Battle {

class EquipEnergy;
class Player;
class PlayerDeck;
struct PlayerReplicationDecksInfo;
struct PlayerReplicationHpInfo;

// The party of a battle: one to four players with their decks, who share one pool of hit points. It also keeps what a
// turn is made of: the cards placed in it, the words that they spell, and the combo.
class PlayerManager : public Engine::Component {
public:
    static constexpr int32_t PlayerMax = 4;
    static constexpr int32_t DeckCardNum = 12;
    static constexpr int32_t AttackerNum = 4;  // cards that are placed in a turn

    using WordResults = std::vector<std::shared_ptr<WordCheckResult>>;

    PlayerManager();
    ~PlayerManager() override;

    // Makes the players of the room, or the only one, with their decks.
    void Initialize();
    // The party was defeated and goes on.
    void RestartGame();

    // The players in the order of their turns; a player's place here is its orderIndex.
    const std::vector<Engine::Ref<Player>>& Players() const { return players; }
    int32_t PlayerNum() const { return static_cast<int32_t>(players.size()); }
    Player* GetPlayer(int32_t index) const;  // nullptr out of range
    void SetPlayer(int32_t index, Engine::Ref<Player> player);
    int32_t ActivePlayerNum = 0;  // who still take part
    // Whose turn it is.
    Player* ActivePlayer() const { return activePlayer; }
    void SetActivePlayer(Engine::Ref<Player> player) { activePlayer = std::move(player); }
    static void SetActivetPlayer(int32_t index);
    // The player of this device, and that of the room's host.
    Player* LocalPlayer() const;
    int32_t LocalPlayerIndex() const;  // -1 without one
    Player* MasterPlayer() const;
    Player* GetPlayerByRoomUserIndex(int32_t roomUserIndex) const;
    // Nobody else plays from another device any more.
    bool IsLocalPlayerOnly() const;
    // All have reached the point at which they wait for each other, or are gone.
    bool IsReadyAll() const;
    void ClearReadyAll();
    // How many of the turn's cards this device places.
    int32_t GetLocalPlayerActiveCount() const;

    // The leader whose ability counts for a card: that of the deck which the card comes from.
    std::shared_ptr<Common::CharaData> GetRelationLeader(const AttackParam* attacker) const;
    std::shared_ptr<Common::AbilityData> GetRelationLeaderAbility(const AttackParam* attacker) const;

    // The shared hit points.
    const HitPoint& Hp() const { return hp; }
    bool IsAlive() const { return hp.Hp() > 0; }
    int32_t AverageMaxHp() const;  // the decks' mean, rounded up
    int32_t DefaultMaxHp() const { return AverageMaxHp(); }
    void InitHp();
    void ResetHp();
    // Sets the hit points, and the maximum to what the decks give now.
    void SetHp(int64_t afterHp, int64_t debilitationVal);
    void UpdateHp(int64_t afterHp, int64_t afterMaxHp, int64_t debilitationVal, bool isUpdateBar);
    void UpdateHpBar();
    // Both take effect at once; the gauge follows. `isAll`: the blow struck every card.
    void TakeDamage(int64_t damage, bool isAll);
    void HealDamage(int64_t heal, bool isDispEffect);
    // The gauge first, then the hit points.
    Engine::Routine TakeDebilitation(int64_t debilitationVal);
    GameManager::Guts GutsInfo;
    Battle::EquipEnergy& EquipEnergy() const { return *equipEnergy; }

    // Called at the battle's end when the party has fallen.
    void SetPlayerDeadEvent(std::function<void()> handler) { onPlayerDeadEvent = std::move(handler); }
    void OnPlayerDeadEvent() const;

    // The cards placed in this turn, first in the order of their placement, from SetWordResult on in that of the slots.
    // There are always AttackerNum records; those that are still free have wordIndex -1.
    const Battle::Attackers& Attackers() const { return attackers; }
    AttackerPtr GetAttacker(int32_t index) const;  // nullptr out of range
    // That of the card which is placed now. In a shared quiz all place at once, each in his own order.
    AttackerPtr NextAttacker() const;
    void ClearAttacker();
    int32_t orderIndex = 0;  // of the placement that comes next, or is under way

    // The turn's words by slot, the shorter first, and the combo: one for each word, and what abilities add.
    const WordResults& WordResult() const { return wordResult; }
    int32_t ComboCount = 0;
    int32_t ComboPlus = 0;
    struct ResultComparer {
        bool operator()(const std::shared_ptr<WordCheckResult>& a, const std::shared_ptr<WordCheckResult>& b) const;
    };
    // Binds the words found on the row to the cards that spell them, and judges what the quest asks of words.
    void SetWordResult(const WordResults& results);
    int32_t SkillCount() const;  // skills that all players have set off in this battle

    // A card lies on a slot now: a word core may grow on it, and placing cures some bad states.
    void OnSetCard(int32_t cardIdx, int32_t wordIdx, const std::shared_ptr<Common::CharaData>& card, Word& word);
    bool IsGimmickEffectEnd() const { return isGimmickEffectEnd == 0; }
    // What the word cores do on their cards' slots.
    Engine::Routine OnComboRoutineOneLetter(std::shared_ptr<WordCheckResult> resultWord, Engine::Ref<Word> word);
    Engine::Routine OnComboRoutineOneWord(std::shared_ptr<WordCheckResult> resultWord, Engine::Ref<Word> word);
    Engine::Routine OnPlayerPreAttack();
    Engine::Routine OnTurnEnd();
    void OnPlayerDead();
    // Frees all cards from what weakens their attack.
    Engine::Routine RecoverPurification();

    // What the members of a shared battle tell each other about the party.
    PlayerReplicationHpInfo CreateHitPointReplicationInfo() const;
    void SetHitPointReplicationInfo(const PlayerReplicationHpInfo& info);
    PlayerReplicationDecksInfo CreateDecksReplicationInfo() const;
    void SetDecksReplicationInfo(const PlayerReplicationDecksInfo& decksInfo);

private:
    void AddPlayer(std::shared_ptr<UserProperty> member);
    template <class Fits>
    Player* FindPlayer(const Fits& fits) const;
    void CountCombo();
    void SortAttackers();
    void JudgeMissions(const WordResults& results);
    void JudgeWord(const WordCheckResult& result);
    Battle::Attackers CoreAttackers() const;

    HitPoint hp;
    std::vector<Engine::Ref<Player>> players;
    Battle::Attackers attackers;
    Engine::Ref<Player> activePlayer;
    std::function<void()> onPlayerDeadEvent;
    int32_t isGimmickEffectEnd = 0;  // word cores that still appear
    WordResults wordResult;
    std::unique_ptr<Battle::EquipEnergy> equipEnergy;
};

}  // namespace Ivra::Scenes::Battle
