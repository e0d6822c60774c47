#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/damage/DamageParam.h"
#include "battle/view/SpriteSize.h"
#include "data/cards/BuffList.h"
#include "data/cards/HitPoint.h"
#include "data/cards/SkillCategory.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Util {
struct EnemyResumeData;
}
namespace Ivra::Scenes::Common {
class EnemyCharaData;
}

namespace Ivra::Scenes::Battle {

class BuffEffectController;
class Enemy;
class EnemyBarrierController;
class EnemyUI;
class Word;
class WordGimmickController;
struct EnemyReplicationHpInfo;
struct EnemyReplicationTargetInfo;

// The enemies of the wave: who stands, who lives, whom the party aims at. It lets them act one after another, tells all
// of them and what they have laid whatever happens in the battle, and shows their blows and heals.
//
// An enemy's index is its place in the wave. The list of the living is replaced, never changed, so that a routine may
// walk it while enemies fall.
//
// One class in several files: EnemyManagerEvents.cpp tells of events, EnemyManagerDisplay.cpp shows damage, heals and
// buffs, EnemyManagerResume.cpp goes on with an interrupted battle.
class EnemyManager : public Engine::Component {
public:
    static constexpr int32_t ENEMY_MAX = 4;
    using SpriteSize = Battle::SpriteSize;
    using WordResults = std::vector<std::shared_ptr<WordCheckResult>>;
    using Gimmicks = std::vector<std::shared_ptr<WordGimmickController>>;

    EnemyManager();
    ~EnemyManager() override;

    bool EnableChangeTarget = false;  // the player may pick the target now

    // Who is there.
    int32_t EnemyNum() const { return static_cast<int32_t>(allEnemies.size()); }
    int32_t AliveEnemyNum() const { return static_cast<int32_t>(aliveEnemies.size()); }
    bool IsAliveEnemies() const { return !aliveEnemies.empty(); }
    const std::vector<Enemy*>& AllEnemies() const { return allEnemies; }
    std::vector<Enemy*> AliveEnemies() const { return aliveEnemies; }
    Enemy* GetEnemyByIndex(int32_t index) const;  // nullptr when there is none
    std::vector<Enemy*> GetAliveEnemies() const;
    void UpdateAliveEnemies() { aliveEnemies = GetAliveEnemies(); }
    void SetEnemyByIndex(int32_t index, Enemy* enemy);
    int32_t GetSmallestAliveEnemyId() const;
    bool IsBossyEnemyByBaseId(int32_t id) const;

    // A wave's enemies come and go.
    Engine::Routine AddEnemies(int32_t waveIdx);
    Engine::Routine AddResumeEnemies(int32_t waveIdx);
    void RemoveEnemies();
    void ActiveEnemy(int32_t index, bool active);
    // The name of the place where an enemy of this wave stands; all enemies together for a negative index.
    std::string GetEnemyParentName(int32_t index) const;

    // Whom the party aims at.
    int32_t GetTargetIndex() const;
    Enemy* GetTargetEnemy() const { return GetEnemyByIndex(GetTargetIndex()); }
    void SetTargetIndex(int32_t index, bool force);
    void SetTargetIndex() { SetTargetIndex(targetIndex, false); }
    void UnSetTargetIndex(int32_t index);
    void ActiveTargetMarker(int32_t index, bool active, bool targetChange, bool isEntry);
    void HideTargetMarkers();
    void DecideTargetMarker(int32_t index);
    void DecideTargetMarker() { DecideTargetMarker(targetIndex); }
    void DispTargetDetail(int32_t index, bool show);
    void SetTargetReplicationInfo(const EnemyReplicationTargetInfo& info);
    // Until it is freed, the target stays this enemy; what the members choose meanwhile counts afterwards.
    void FixTarget(int32_t index);
    void FreeTarget();
    EnemyReplicationHpInfo CreateHitPointReplicationInfo() const;

    // Turns.
    void NextTurn();
    Engine::Routine ExecTurn(Attackers setPlayerList);
    // After an attacker's whole action: those without hit points fall, bosses last.
    Engine::Routine BossLastKilled();
    // The fallen leave what they drop.
    Engine::Routine Salvage(std::function<void()> callback);
    void SetWordResultToEnemyThought(const WordResults& results);
    void SetAttackerListToEnemyThought(const Attackers& attackers);
    // An enemy has given the letters of the turn to the battle.
    bool GetQuestionText(const std::string& prevText, int32_t prevIndex);

    // What lies on the letter slots.
    Gimmicks GetCurrentExecuteGimmicks(Common::SkillCategory category) const;
    Gimmicks GetCurrentExecuteBombs() const;
    Gimmicks GetCurrentGimmicks() const;
    int32_t GetMaxEnableTurn() const;
    // Of every enemy that owns one, the fallen included: their barriers may still cover others.
    std::vector<EnemyBarrierController*> BarrierControllers() const;
    bool IsFreezeWord(int32_t wordIndex) const;

    // What happens in the battle, told to all whom it concerns. Routines are waited for.
    Engine::Routine OnEnemyFirst(bool isResume, bool isPlayerState);
    Engine::Routine PlayEnemyBgm();
    void OnTurnStart();
    void OnCheckWord(const WordResults& results);
    void OnStartComboRoutine(int32_t comboCount);
    Engine::Routine OnPreComboRoutine(std::shared_ptr<WordCheckResult> result, Word* word,
                                      std::function<void()> callback);
    Engine::Routine OnComboRoutineOneLetter(std::shared_ptr<WordCheckResult> result, Word* word);
    Engine::Routine OnComboRoutineOneWord(std::shared_ptr<WordCheckResult> result, Word* word);
    void OnComboRoutineOne(const WordCheckResult& result);
    void OnStartComboBeam();
    Engine::Routine OnPlayerPreAttack();
    void OnStartPlayerAttackPre(const AttackerPtr& attacker, bool isAction);
    void OnStartPlayerAttackFinished(const AttackerPtr& attacker, const AttackerPtr& nextAttacker);
    void OnPlayerAttackHit(Enemy& target);
    Engine::Routine OnPlayerAttackHitFinished(Enemy& target);
    Engine::Routine OnGimmickInvoke(Attackers attackers);
    void OnSetCard(int32_t cardIdx, int32_t wordIdx, const std::shared_ptr<Common::CharaData>& card, Word* word);
    // All gimmicks have dealt with the card that was set; only then may the next one come.
    bool IsGimmickEffectEnd() const { return isGimmickEffectEnd < 1; }
    void OnEnemyRevived(Enemy& enemy);
    void OnTurnEnd();
    void OnWaveEnd();
    void OnPlayerDead();
    Engine::Routine OnBattleResume();

    // Damage and heals: what is seen, and at its moment the hit points.
    Engine::Routine PlayDamage(AttackerPtr attacker, bool isAll, int32_t index, DamageParam dp,
                               std::function<void()> onFinished);
    void StartPlayDamage(AttackerPtr attacker, bool isAll, int32_t index, DamageParam dp,
                         std::function<void()> onFinished);
    bool IsPlayDamageEffect();
    Engine::Routine PlayHeal(int32_t index, int64_t heal, SpriteSize size, bool isAll,
                             std::function<void()> endFunc = {});
    Engine::Routine PlayHealAttack(AttackerPtr attacker, DamageParam dp, int32_t index);
    void SetHpbar(int32_t index, const HitPoint& hp);
    void PlayAttack(Common::SkillCategory category, int32_t index);

    // Buffs.
    void UpdateBuffIcon(int32_t index, Common::BuffCategory category, bool isEffectDisp, bool isUpdate);
    void RemoveBuffIcon(int32_t index);
    void DestroyEnemyBuffEffect(int32_t index, Common::BuffCategory category, bool isForced);
    void DispBuffEffect(int32_t index, bool show);
    Engine::Routine PlayBuffReflection(int32_t index, Common::BuffCategory category);
    void StartPlayBuffReflection(int32_t index, Common::BuffCategory category);
    Engine::Routine PlayCrashEnemyBuffEffect(Engine::Ref<Engine::Transform> parent, std::function<void()> callback);
    void StartPlayCrashEnemyBuffEffect(Engine::Transform* parent, std::function<void()> callback);

    // How the enemies stand among the other pictures.
    void ActiveSkillEffectOverUI(bool active);
    // During cut-ins the living figures hold still.
    void PauseEnemyAnime(bool pause) const;
    void SetForeground(int32_t index) { MoveToLayer(index, true); }
    void SetBackground(int32_t index) { MoveToLayer(index, false); }
    Engine::Transform* GetForegroundParentGobj(int32_t index) const;
    Engine::Transform* GetBackgroundParentGobj(int32_t index) const;
    Engine::Vector3 GetDamageSpritePosition(int32_t index, float size, bool isAll) const;
    Engine::Vector3 GetAppearEffectPosition(int32_t index) const;
    Engine::Vector3 GetDeadEffectPosition(int32_t index) const;
    Engine::Vector3 GetHitEffectPosition(int32_t index) const;
    void SetAllFocus(bool set);

protected:
    Engine::TemplateAsset enemyPrefab;
    Engine::TemplateAsset bossPrefab;
    Engine::TemplateAsset appearEffectPrefab;

public:
    RECORD(EnemyManager, enemyPrefab, bossPrefab, appearEffectPrefab)

private:
    static constexpr size_t kBuffCategories = static_cast<size_t>(Common::BuffCategory::CategoryNum);
    using EnemyData = std::shared_ptr<Common::EnemyCharaData>;

    // Both make an enemy for each of the wave's places; `add` makes one.
    using AddOne = Engine::Routine (EnemyManager::*)(int32_t index, EnemyData data);
    Engine::Routine AddAll(int32_t waveIdx, AddOne add);
    Engine::Routine AddEnemy(int32_t index, EnemyData data);
    Engine::Routine AddResumeEnemy(int32_t index, EnemyData data);
    Engine::Routine SetEnemy(int32_t index, EnemyData data);
    Enemy* Enlist(int32_t index, EnemyData data);  // the one that was set; nullptr when there is none
    Engine::Routine SetPicture(Enemy& enemy, int32_t cardId);
    Enemy* CreateEnemy(int32_t index, const Engine::TemplateAsset& enemyTemplate, Engine::Transform* parent);
    float ScaleOf(const Common::EnemyCharaData& data) const;
    void Show(Enemy& enemy);
    void InstantiateEnemyAppearEffect(int32_t index);
    void Restore(Enemy& enemy, const Util::EnemyResumeData& saved);
    Engine::Routine ResumeGimmicks(Enemy& enemy);
    void ResumeBarriers(bool coversAll);

    bool IsPlace(int32_t index) const { return index >= 0 && index < EnemyNum(); }
    EnemyUI* UiOf(int32_t index) const;
    Engine::Routine ActFirst(Enemy& enemy);
    Engine::Routine LayGimmicks(Enemy& enemy, int32_t messageIndex);
    Engine::Routine WaitAfter(int32_t index, float usual, float lastInFirstWave) const;
    Engine::Routine KillAll(bool isBoss);
    void AddCorruption(const AttackerPtr& attacker, Enemy& enemy, int64_t damage);
    Engine::Routine CallSingleEffect(std::string effectName, int32_t index);
    Engine::Routine HideHp(int32_t index);
    Engine::Routine DispEffect(int32_t index, Common::BuffCategory category, int32_t level);
    void MoveToLayer(int32_t index, bool isForeground);

    std::array<Engine::Ref<Enemy>, ENEMY_MAX> enemyGobjs;  // stays filled until a later wave needs the place
    std::vector<Enemy*> allEnemies;
    std::vector<Enemy*> aliveEnemies;
    int32_t targetIndex = -1;
    bool isTargetFixed_ = false;
    int32_t nextTarget_ = -1;        // when the target is free again
    int32_t maxEnemyIndex = 0;       // how many the wave has
    int32_t lastEnemyIndex = -1;     // the last one whose countdown ran out with the turn
    int32_t isGimmickEffectEnd = 0;  // gimmicks that still deal with the card that was set
    Engine::Ref<Enemy> currentDamagePlayingEnemy;
    struct BuffEffect {
        Engine::Ref<Engine::SceneObject> object;
        Engine::Ref<BuffEffectController> controller;
    };
    std::array<std::array<BuffEffect, kBuffCategories>, ENEMY_MAX> buffEffects;
};

}  // namespace Ivra::Scenes::Battle
