#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/damage/DamageParam.h"
#include "battle/damage/EquipActivateButton.h"
#include "battle/dialogs/QuestionView.h"
#include "battle/enemy/EnemyDamageTextView.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/enemy/EnemyUIConditionManager.h"
#include "battle/flow/QuestStart.h"
#include "battle/view/BattleLayer.h"
#include "battle/view/SpriteSize.h"
#include "data/cards/BadStateType.h"
#include "engine/draw/Material.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "framework/ui/widgets/ButtonAnimation.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Common {
class BgSetData;
struct EnemySkillAffect;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

class GhostOperationMessage;
class Player;
class PlayerHPGaugeView;
class PlayerTabLayout;

// The battle's own user interface between the stage and the windows: the players' tabs and the window of the one whose
// turn it is, the enemies' plates, the numbers of every blow and heal, the effects of skills, and the large banners.
//
// One class in several files: BattleUIPlates.cpp has the enemies' plates, BattleUINumbers.cpp the numbers,
// BattleUIEffects.cpp the effects of skills, BattleUIBanners.cpp the banners.
class BattleUIView : public Engine::Component {
public:
    enum class HitEffectPosition : int32_t { NONE, ENEMY, CENTERUPPER, CENTER, PLAYERHP, ENEMYLOWER };
    enum class TextColorMaterial : int32_t { White, Silver, Gold, Green, Red, Blue, Orange, Yellow, Platinum };
    enum class EnemyUIType : int32_t { Enemy, BossEnemy };
    // How strong a skill looks that names no effect of its own: on one enemy, or on all.
    enum class DefaultSkillEffectType : int32_t { S, M, L, LL, S_All, M_All, L_All, LL_All };
    using SpriteSize = Battle::SpriteSize;
    using Callback = std::function<void()>;

    static constexpr int32_t PlaceNum = 4;
    static constexpr int32_t NORMAL_ATK_HIT_EFFECT_ID = 100001;
    static constexpr int32_t ENEMY_SKL_REVIVE_EFFECT_ID = 100009;
    static constexpr int32_t ENEMY_SKL_HEAL_EFFECT_ID = 100010;

    BattleUIView();
    ~BattleUIView() override;

    Engine::Routine SetupAsync();
    bool EnableTab = false;  // a tap on a player's tab shows his hand
    Engine::Ref<PlayerHPGaugeView> HPGauge;
    Engine::Ref<Battle::EquipActivateButton> EquipActivateButton;
    Engine::Transform* InformationTextPos() const { return infomationTextPos; }
    BattleLayer* backGroundUI() const { return backGroundUI_; }
    BattleLayer* foreGroundUI() const { return foreGroundUI_; }
    Engine::Transform* EffectRoot() const { return playerAtkEffRoot; }

    // The players' tabs, by the order of their turns.
    int32_t NowLookingTabNum() const { return nowLookingTabNum; }
    bool IsLookingActivePlayerTab() const;
    Engine::Ref<PlayerTabLayout> playerTabLayout;  // none with one player
    void SetupPlayerInfo();
    void CreatePlayerInfo();
    void ActivePlayerWindow(bool active);
    void DeactivePlayerWindow();
    void UpdatePlayerWindow(int32_t thinkingPlayerId);  // active while this player is the one looked at
    void SwitchPlayerWindow(int32_t orderIndex);        // -1 only refreshes it
    void OnClickPlayerInfo(int32_t index, bool isBattleStart, bool isCheckWord, bool isAutoChange);
    void ActiveThinking(int32_t orderIndex);
    void ActiveYourTurn(bool flag);
    bool GetYourTurnDisp() const { return yourTurnRootGo->IsActive(); }
    Engine::Color GetNameColor(int32_t playerIndex) const;

    // Another player's cards can't be dragged, only proposed.
    bool ActiveTabGhostOperationEnable = true;
    void ShowNoDragView();
    void HideNoDragView();
    void ShowGhostMessageBoard(int32_t selectedIndex);

    // Quiz battles.
    void DispQuizResetButton();
    void EnableQuizResetButton(bool enabled);
    void ShowQuizQuestion(const std::string& question, const std::string& imagePath);
    void HideQuizQuestion();

    void DispBadStatusCount(int32_t count, BadStateType badStatusType);

    // The enemies' plates, by place.
    EnemyUI* GetEnemyUI(int32_t enemyIndex) const;  // nullptr for what is no place
    EnemyUI* ChangeEnemyUI(int32_t enemyIndex, EnemyUIType type);
    void ResetEnemyUI(int32_t enemyIndex);
    void SetEnemyUIActive(int32_t enemyIndex, bool active);
    void SetEnemyUIHPBar(int32_t enemyIndex, float ratio);
    void SetActiveEnemyUiHpBarGuard(int32_t enemyIndex, bool active);
    void SetEnemyUIIconSprite(int32_t enemyIndex);
    void SetEnemyUINameText(int32_t enemyIndex, const std::string& text);
    void SetEnemyUINormalNode(int32_t enemyIndex) { MovePlate(enemyIndex, *backGroundUI_); }
    void SetEnemyUIForeground(int32_t enemyIndex) { MovePlate(enemyIndex, *foreGroundUI_); }
    void StartUIAnim(int32_t enemyIndex, const std::string& triggerName);
    void AddEnemyState(int32_t enemyIndex, BadStateType type, int32_t level);
    void RemoveEnemyState(int32_t enemyIndex, BadStateType type);
    void RemoveEnemyStateAll(int32_t enemyIndex);

    // Blows and heals of the party. A slot of -1 stands for the whole party.
    void PlayPlayerDamage(const Enemy* enemy, std::shared_ptr<const Common::EnemySkillAffect> skillAffect,
                          DamageParam dp, int32_t wordIndex, Callback onHit, Callback onEnd, bool isMultiAttack);
    void PlayAllPlayerDamage(const Enemy* enemy, std::shared_ptr<const Common::EnemySkillAffect> skillAffect,
                             const Attackers& attackers, std::vector<DamageParam> damages, Callback onHit,
                             Callback onEnd);
    void PlayPlayerResistDamage(const DamageParam& dp, int32_t wordIndex);
    // The rates are those of buffs on the heal: of the ordinary kind, and of what lies on the slots.
    void PlayPlayerHeal(const DamageParam& dp, const Engine::Decimal& atkbuff, const Engine::Decimal& violentBuff,
                        TextColorMaterial mat, int32_t wordIndex);

    // Blows and heals of enemies.
    void PlayEnemyAtackDamage(const AttackerPtr& ap, int32_t enemyIndex, const DamageParam& dp, bool isAll);
    void PlayEnemyHeal(int32_t enemyIndex, int64_t heal, SpriteSize size, bool isAll);
    void InstantiateTotalEnemyDamage(int64_t totalDamage);

    // Effects of skills. `onHit` comes for each hit, `onEnd` once, also where there is nothing to be seen.
    Engine::Vector3 GetHitEffectPosition(HitEffectPosition position) const;
    // Which one a damage skill shows; without a skill that of a plain blow. Only an effect with "_unq" in its name is
    // sure to be seen: others give way to that of the skill's element, or to that of blows without one.
    static int32_t ChooseEffect(const Common::SkillAffect* sa);
    Engine::Routine CallDamageSkillEffect(AttackerPtr attacker, HitEffectPosition position,
                                          Engine::Ref<Engine::Transform> parent,
                                          std::shared_ptr<const Common::SkillAffect> sa, Callback onHit, Callback onEnd,
                                          int32_t damageCount);
    // A plain hit in the element's colours. The effect in whose place it stands, if any, tells how large it is.
    Engine::Routine CallSimpleDamageSkillEffect(int32_t effectId, AttackerPtr attacker, HitEffectPosition position,
                                                Engine::Ref<Engine::Transform> parent,
                                                std::shared_ptr<const Common::SkillAffect> sa, Callback onHit,
                                                Callback onEnd);
    // The effect of a set, which skills name.
    Engine::Routine CallEfect(int32_t effectSetId, HitEffectPosition position, Engine::Ref<Engine::Transform> parent,
                              Callback onHit);
    Engine::Routine CallHealSkillEffect(Engine::Vector3 position, int32_t effectSetId, Callback onHit);
    Engine::Routine CallBuffSkillEffect(Engine::Vector3 position, int32_t effectSetId);
    Engine::Routine PlayTokenSkillEffect(std::string assetName, Callback callback);

    // Large banners.
    Engine::Routine PlayQuestStart(bool isRestart);
    Engine::Routine PlayBossStart(std::shared_ptr<Common::BgSetData> bsd);
    Engine::Routine PlayExtraEncount(std::string name);

protected:
    Engine::Ref<BattleLayer> backGroundUI_;
    Engine::Ref<BattleLayer> foreGroundUI_;
    Engine::Ref<Engine::Transform> infomationTextPos;
    Engine::Ref<Engine::Transform> tabPos;
    std::vector<Engine::TemplateAsset> tabLayoutPrefab;  // for one player, for two, and so on
    Engine::Ref<Engine::SceneObject> playerWindow;
    Engine::Ref<Engine::SceneObject> activeFrame;
    Engine::Ref<Engine::SceneObject> deactiveFrame;
    Engine::Ref<Engine::SceneObject> noDragView;
    Engine::Ref<Engine::SceneObject> yourTurnRootGo;
    Engine::Ref<Engine::Button> yourTurnBtn;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> quizResetBtn;
    Engine::OptionalRef<Quiz::QuestionView> questionView;
    Engine::Ref<Engine::Transform> playerPoisonCountPos;
    Engine::Ref<Engine::Transform> infomationScrollPos;
    Engine::TemplateOf<EnemyUI> enemyUIPrefab;
    Engine::TemplateOf<EnemyUI> enemyBossUIPrefab;
    Engine::Ref<EnemyUIConditionManager> enemyUIConditionManager;
    Engine::Ref<Engine::Transform> playerDamageGo;
    Engine::Ref<Engine::Transform> damageNumberPositionGo;
    Engine::Ref<Engine::Transform> healNumberPositionGo;
    Engine::Ref<Engine::Transform> healEffectPositionGo;
    Engine::Ref<Engine::Transform> enemyDamageGo;
    Engine::Ref<Engine::Transform> playerAtkEffRoot;
    Engine::TemplateOf<EnemyDamageTextView> damageTextPrefab;
    Engine::TemplateOf<EnemyDamageAddTextView> damageAddTextPrefab;
    std::vector<Engine::Color> textColors;  // by TextColorMaterial
    Engine::Ref<QuestStart> questStartGo;
    Engine::Ref<Engine::Animator> questStartAnimator;
    Engine::Ref<IVKT::Animation::EventReceiver> questStartEventRecevier;
    Engine::Ref<Engine::Transform> bossStartRootGo;
    Engine::TemplateAsset bossStartPrefab;

public:
    RECORD(BattleUIView, EquipActivateButton, backGroundUI_, foreGroundUI_, infomationTextPos, tabPos, tabLayoutPrefab,
           playerWindow, activeFrame, deactiveFrame, noDragView, yourTurnRootGo, yourTurnBtn, quizResetBtn,
           questionView, playerPoisonCountPos, infomationScrollPos, enemyUIPrefab, enemyBossUIPrefab,
           enemyUIConditionManager, playerDamageGo, damageNumberPositionGo, healNumberPositionGo, healEffectPositionGo,
           enemyDamageGo, playerAtkEffRoot, damageTextPrefab, damageAddTextPrefab, textColors, questStartGo,
           questStartAnimator, questStartEventRecevier, bossStartRootGo, bossStartPrefab)

private:
    enum class PlayerDamageSpriteType { Damage, Heal, Resist };
    struct Labels {
        bool killer, guard;
    };

    void MakeRoomForOthers();
    void UpdateShownHand(const Player& player);
    void SetFrame(bool isActive);
    void ApplyNoDragRule(const Player* player);
    void OnClickReset();

    void InitEnemyUI();
    float GetEnemyUIPositionX(int32_t enemyIndex) const;
    void MovePlate(int32_t enemyIndex, const BattleLayer& layer);

    void InstantiatePlayerDamage(PlayerDamageSpriteType type, const DamageParam& dp, int32_t wordIndex);
    EnemyDamageTextView* MakeNumber(int64_t value, Engine::Transform* parent, TextColorMaterial color);
    EnemyDamageTextView* InstantiateEnemyDamage(int32_t enemyIndex, int64_t value, SpriteSize size,
                                                TextColorMaterial color, bool isAll);
    std::vector<EnemyDamageTextView*> NumbersOf(int32_t enemyIndex) const;  // the newest first
    float PushUpNumbers(int32_t enemyIndex);
    EnemyDamageAddTextView* MakeLabel(const EnemyDamageTextView& number, EnemyDamageTextView::AddPosition position);
    Labels AddKillerAndGuard(const EnemyDamageTextView& number, const DamageParam& dp);
    void ShowHitLetter(const AttackParam& attacker, Engine::Vector3 place);
    static Engine::Transform* SlotPicture(int32_t wordIndex);
    Engine::Routine StartPlayerDamageEffect(Engine::Ref<Enemy> enemy,
                                            std::shared_ptr<const Common::EnemySkillAffect> sa, int32_t wordIndex,
                                            Callback onHit, Callback onEnd);

    static int32_t EffectOf(int32_t effectSetId);
    static int32_t GetEffectSetData(int32_t element, DefaultSkillEffectType size);
    Engine::Routine Play(Engine::TemplateAsset effect, Engine::Vector3 position, Engine::Ref<Engine::Transform> parent,
                         float scale, int32_t tint, Callback onHit, Callback onEnd, int32_t damageCount);

    static void ShowMenu(bool isShown);
    Engine::Routine PlayBanner(Engine::Ref<Engine::SceneObject> banner, std::function<void(int32_t)> onEvent);
    Engine::Routine LoadBanner(std::string name, Engine::TemplateAsset& banner) const;

    int32_t nowLookingTabNum = -1;
    int32_t nowThinkingPlayerIndex = -1;
    std::unique_ptr<GhostOperationMessage> ghostOperationMessage;
    std::array<std::array<Engine::Ref<EnemyUI>, PlaceNum>, 2> enemyUIArray;  // by EnemyUIType
    std::array<Engine::Ref<EnemyUI>, PlaceNum> enemyUIs;                     // the plate that a place uses now
    Engine::Ref<Engine::SceneObject> bossStartGo;
};

}  // namespace Ivra::Scenes::Battle
