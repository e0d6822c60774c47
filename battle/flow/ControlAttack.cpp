// The party strikes: healing gimmicks first, then card by card.

#include <algorithm>

#include "battle/damage/AttackParam.h"
#include "battle/damage/AttackerListCreater.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/flow/Control.h"
#include "battle/flow/Reply.h"
#include "battle/flow/Room.h"
#include "battle/gimmick/BreakBlockGimmickUnit.h"
#include "battle/hand/LiveSetData.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerHPGaugeView.h"
#include "battle/row/SkillTextView.h"
#include "battle/view/BattleCameraController.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleCutinView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleStageView.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BadStatusData.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Decimal.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Common::BuffCategory;
using Common::BuffType;
using Engine::Decimal;

namespace {

// The hit points that healing gimmicks give back to a wounded enemy.
int64_t HealOf(const Enemy& enemy) {
    // The buff value counts from 100, so only the part above 100 heals. With a value of 105 and
    // 1001 maximum hit points, 5 percent is 50.05, which is rounded up to 51. A value of 100 or
    // less gives 0, which the caller takes as nothing to heal.
    const int32_t percent = enemy.Data()->buffList.GetBuffAffect(BuffCategory::HealBlock) - 100;
    if (percent <= 0) return 0;
    return (Decimal(enemy.Hp().MaxHp()) * percent / 100).Ceiling().ToInt64();
}

// These types send the camera to the enemies before the blow and decide afterwards whether it
// stays; the other types leave the camera alone.
bool IsAimed(AttackType type) {
    return type == AttackType::Attack || type == AttackType::Damage || type == AttackType::DamageAll;
}

// Gives the first released ability of this type, or null if the character has none.
// CanMetamorphose and ActivateMetamorphose use the result without a test, so they may be called
// only after GetMetamorphoseCardBase has returned a card.
std::shared_ptr<Common::AbilityAffect> MetamorphoseAffect(const AttackParam& attacker) {
    const auto affects =
        attacker.charaData->GetReleasedAbilityAffects(Common::AbilityType::Metamorphose, Common::GetAbilityFlags::None);
    return affects.empty() ? nullptr : affects.front();
}

}  // namespace

void Control::PreAttack_Init() {
    repository->resumeData().CheckWordSkip();
    FlushSnapshot();
    BeginState();
}

// Two routines run one after the other. The first leaves the phase at 1, which starts the second,
// and the second ends the state, after which PreAttack_Term moves on to the player's attack.
void Control::PreAttack_Proc() {
    if (phaseStep_ == start)
        StartRoutine(ProcCheckIrregular());
    else if (phaseStep_ == 1)
        StartRoutine(ProcCheckGimmick());
}

void Control::PreAttack_Term() { SetMode(State::PlayerAttack); }

// A shared battle may have left an enemy with the healing of a gimmick that is gone.
Engine::Routine Control::ProcCheckIrregular() {
    const Phase phase(*this);
    GameManager& game = Game();
    // A slot may be empty, so the pointer is tested before the gimmick unit is looked at.
    const auto hasHealBlock = [](const Word* word) {
        return word && word->IsGimmick() && dynamic_cast<HealBlockGimmickUnit*>(word->gimmickUnit.Get());
    };
    // If even one slot still holds a healing block, the buff is rightful and stays on the enemies.
    if (game.isMultiplay && std::ranges::none_of(game.Words(), hasHealBlock)) {
        bool isRepaired = false;
        for (Enemy* enemy : Enemies().AliveEnemies()) {
            // RemoveBuff tells whether there was something to take away. Enemies without the buff
            // keep their icons untouched and don't cause the short pause below.
            if (!enemy->Data()->buffList.RemoveBuff(BuffCategory::HealBlock, BuffType::Buff, false)) continue;
            Enemies().UpdateBuffIcon(enemy->Index(), BuffCategory::HealBlock, false, true);
            isRepaired = true;
        }
        if (isRepaired) co_await Engine::Seconds{0.3f};
    }
    phase.Go(1);
}

Engine::Routine Control::ProcCheckGimmick() {
    const Phase phase(*this);
    EnemyManager& enemies = Enemies();
    // The hit points are read only after both the party and the enemies have finished their own
    // preparations, so the healing is worked out from the state these leave behind.
    co_await Party().OnPlayerPreAttack();
    co_await enemies.OnPlayerPreAttack();

    // The heals are started side by side and report to this one reply, so the state ends after
    // they have played together, not one after another.
    Reply areHealed;
    for (const Enemy* enemy : enemies.AliveEnemies()) {
        // An enemy at full health gets 0 without a look at its buff, and the test below then
        // spares it the heal animation.
        const int64_t heal = enemy->Hp().IsMax() ? 0 : HealOf(*enemy);
        if (heal < 1) continue;
        enemies.StartRoutine(
            enemies.PlayHeal(enemy->Index(), heal, EnemyManager::SpriteSize::M, true, areHealed.Callback()));
    }
    co_await areHealed.Wait();
    phase.EndState();
}

void Control::PlayerAttack_Init() { BeginState(); }

void Control::PlayerAttack_Proc() {
    // Tested before the phase, so a party that has fallen ends the state from whichever step it is
    // in. PlayerAttack_Term makes the same test and goes to the end of the battle instead of the
    // enemy's attack.
    if (!Party().IsAlive()) {
        EndState();
        return;
    }
    if (phaseStep_ == start)
        ProcPlayerAttackReady();
    else if (phaseStep_ == 1)
        StartRoutine(ProcPlayerAttack());
    else if (phaseStep_ == end)
        FinishPlayerAttack(true);
}

void Control::PlayerAttack_Term() { SetModeDirect(Party().IsAlive() ? State::EnemyAttack : State::BattleEnd); }

// The state ends only in the callback of Salvage, while the combo display closes at once. The
// icons get their default colour back from setPlayerList, so that list must still be the one of
// this turn; a caller passing false leaves them as they are.
void Control::FinishPlayerAttack(bool restoresIcons) {
    const Phase phase(*this);
    Enemies().StartRoutine(Enemies().Salvage([phase] { phase.EndState(); }));
    view_->foreView->ComboView->CloseCombo();
    if (!restoresIcons) return;
    for (const auto& attacker : setPlayerList) {
        SlotRow().GetWordChara(attacker->wordIndex).charaIcon->SetColor({});
    }
}

void Control::ProcPlayerAttackReady() {
    // The lists must be built before the phase becomes 1, because the attack routine started there
    // copies them.
    SortAttackerList(true);
    Room::SyncCheckConnect(GameManager::BattleSyncIndex::PlayerAttack);
    phaseStep_ = 1;
}

// Fills two lists: setPlayerList with the attackers that stand in a slot, in the party's order,
// and attackPlayerList with what AttackerListCreater makes of them for the current hit points and
// combo. Both are replaced on every call.
void Control::SortAttackerList(bool changesElements) {
    const PlayerManager& party = Party();
    setPlayerList.clear();
    for (int32_t i = 0; i < PlayerManager::AttackerNum; ++i) {
        const auto attacker = party.GetAttacker(i)->Clone();
        // Attackers without a valid slot are dropped here, since later code uses wordIndex to
        // reach slots, icons and texts without testing it again.
        if (attacker->wordIndex < 0 || attacker->wordIndex >= WordManager::WordMax) continue;
        // The main, super and sub skills are adjusted for bad statuses before the attack list is
        // created, so the list is made from the changed elements.
        if (changesElements) {
            Common::SkillData::ChangeSkillElementBadStatus(attacker->skill.get(), *attacker);
            Common::SkillData::ChangeSkillElementBadStatus(attacker->superSkill.get(), *attacker);
            for (const auto& skill : attacker->subSkill) {
                Common::SkillData::ChangeSkillElementBadStatus(skill.get(), *attacker);
            }
        }
        setPlayerList.push_back(attacker);
    }
    attackPlayerList = AttackerListCreater::GetList(setPlayerList, party.Hp(), party.ComboCount);
}

Engine::Routine Control::ProcPlayerAttack() {
    const Phase phase(*this);
    if (Game().BattleData->IsLive())
        co_await StartPlayEffects();
    else
        co_await StartPlayerAttack();
    phase.Go(end);
}

// Plays the attackers in order, one turn of the loop for each: camera to the target, the blow or
// skill, camera and focus back, then a wait for the fallen enemy. The next attacker therefore
// starts from the outcome of the one before.
Engine::Routine Control::StartPlayerAttack() {
    GameManager& game = Game();
    EnemyManager& enemies = Enemies();
    DispWordController& row = SlotRow();
    using Camera = BattleCameraController;
    // The lists of the next turn may be filled before the last blow of this one has landed.
    const Attackers attackers = attackPlayerList;
    const Attackers placed = setPlayerList;
    // True when the previous attacker left the camera where the next one needs it, so the move is
    // skipped.
    bool isSamePosition = false;
    bool isStageLight = true;
    // Touches the stage only when the light really changes: two skills in a row darken it once,
    // and a normal attack after them lights it again.
    const auto light = [&isStageLight](bool lit) {
        if (isStageLight != lit) BattleStageView::instance->SetLighting(lit);
        isStageLight = lit;
    };

    for (size_t i = 0; i < attackers.size(); ++i) {
        const auto attacker = attackers[i];
        const auto next = i + 1 < attackers.size() ? attackers[i + 1] : nullptr;
        const int32_t slot = attacker->wordIndex;
        const Engine::Ref<Battle::Player> player = Party().GetPlayer(attacker->controllerIndex);
        row.GetWordChara(slot).StopSkillFix();
        player->CheckEnableAbility(*attacker);

        const auto changed = GetMetamorphoseCardBase(*attacker);
        // CanMetamorphose relies on the ability being there, so it is asked only when a card was
        // found.
        const bool isMetamorphose = changed && CanMetamorphose(*attacker);
        // With no enemy left, the last wave skips everyone who remains. In an earlier wave, a heal
        // for a wounded party or a metamorphosis is still played, because its effect is of use in
        // the next wave.
        if (!enemies.IsAliveEnemies() && (game.IsLastWave() || (!IsHealAction(*attacker) && !isMetamorphose))) continue;

        // Stays -1 for a blow at all enemies and for actions that aim at nobody, so the camera and
        // WaitForFall are given no single enemy.
        int32_t target = -1;
        if (IsAimed(attacker->type)) {
            if (attacker->type != AttackType::DamageAll) target = enemies.GetTargetIndex();
            if (!isSamePosition) Camera::MoveToEnemy(target, false, {});
            co_await Camera::WaitRest();
        }
        UiView().HPGauge->SetForeground();
        row.SetForeground(slot);

        SkillTextView& skillText = *row.GetSkillTextView(slot);
        // Such an attacker strikes no blow, but the camera and focus handling below still runs, so
        // a camera moved for him is dealt with as usual.
        if (attacker->type == AttackType::None || attacker->incapacity()) {
            skillText.Hide();
        } else {
            enemies.OnStartPlayerAttackPre(attacker, true);
            skillText.Hide();
            if (attacker->type == AttackType::Attack) {
                ShowNormalAttack(slot);
                // The bullet has to land before the damage effect begins, so the routine waits for
                // its callback first.
                Reply hasHit;
                row.PlayBullet(slot, target, hasHit.Callback());
                co_await hasHit.Wait();
                // The target index is asked for again after the wait, while target keeps the enemy
                // the camera moved to.
                co_await player->AttackEffectRoutine(attacker, placed, enemies.GetTargetIndex());
                light(true);
            } else {
                Player::CountSkill(*attacker);
                light(false);
                co_await view_->cutinView->ShowCutIn(attacker, isMetamorphose, changed != nullptr);
                // The card changes after the cut-in and before the attack effect, so the effect is
                // played by the new form.
                if (isMetamorphose) ActivateMetamorphose(*attacker, changed);
                // A metamorphosis let through without living enemies ends here, unless the
                // attacker also has a wounded party to heal.
                if (CanPlayAttackEffect(*attacker, isMetamorphose)) {
                    co_await player->AttackEffectRoutine(attacker, placed, enemies.GetTargetIndex());
                }
            }
            // Barriers that the next one strikes through stay out of sight for him.
            enemies.OnStartPlayerAttackFinished(attacker, next && !next->incapacity() ? next : nullptr);
        }

        if (IsAimed(attacker->type)) {
            const bool isWhole = attacker->type == AttackType::DamageAll;
            const auto nextIs = [&next](AttackType type) { return next && next->type == type; };
            isSamePosition = false;
            // The camera stays only if the next attacker wants the same view. If this one struck
            // enemy 1 and the target is still 1, a following single blow keeps it; if the target
            // has become 2, the camera leaves. A blow at all enemies keeps its view for another of
            // the same kind. With no successor or no living enemy it leaves at once, as the
            // remaining attackers may be skipped.
            if (!next || !enemies.IsAliveEnemies()) {
                Camera::Exit();
            } else if ((nextIs(AttackType::Attack) || nextIs(AttackType::Damage)) &&
                       target == enemies.GetTargetIndex()) {
                isSamePosition = true;
            } else if (!isWhole) {
                Camera::Exit();
            } else {
                isSamePosition = nextIs(AttackType::DamageAll);
            }
        }
        for (int32_t index = 0; index < enemies.EnemyNum(); ++index) {
            enemies.SetBackground(index);
            UiView().SetEnemyUINormalNode(index);
            if (Enemy* enemy = enemies.GetEnemyByIndex(index); enemy && enemy->IsAlive()) enemy->SetFocus();
        }
        UiView().HPGauge->SetBackground();
        row.SetBackground(slot);
        // Waiting here keeps the next attacker from starting while the struck enemy is still
        // falling.
        co_await WaitForFall(target);
        co_await game.StartTutorialActionAsync(GameManager::TutorialTiming::PlayerOneAttackAfter);
    }

    // Goes through the placed attackers, not the attack list, so the texts of those skipped in the
    // loop vanish too.
    for (const auto& attacker : placed) row.GetSkillTextView(attacker->wordIndex)->Hide();
    light(true);
    co_await Engine::Seconds{0.2f};
}

// In high quality the character plays its attack animation along with the voice; otherwise the
// word plays its own action.
void Control::ShowNormalAttack(int32_t slot) {
    Word& word = *Game().Words()[slot];
    if (IsHighQuality()) {
        word.VoiceSetKanaPlay(0);
        word.wordChara->PlayAtkNormal();
    } else {
        word.KanaactionDecide();
        word.VoiceSetKanaPlay(0);
    }
}

// Until the camera rests and the enemy that was struck, if it is defeated, lies still.
Engine::Routine Control::WaitForFall(int32_t target) {
    // The enemy and its image are tested again in every frame, since either may be gone by the
    // time the wait resumes. An index without an enemy falls through to the camera wait.
    const Engine::Ref<Enemy> enemy = Enemies().GetEnemyByIndex(target);
    while (enemy && enemy->IsDie() && enemy->image && enemy->image->IsAnimatoin()) co_await Engine::NextFrame{};
    co_await BattleCameraController::WaitRest();
}

// A heal counts only while the party is wounded at the moment of asking, so the answer can change
// from one attacker to the next.
bool Control::IsHealAction(const AttackParam& attacker) {
    return attacker.type == AttackType::Heal && !GameManager::Instance()->playerManager->Hp().IsMax();
}

bool Control::CanPlayAttackEffect(const AttackParam& attacker, bool isMetamorphose) {
    return !isMetamorphose || GameManager::Instance()->enemyManager->IsAliveEnemies() || IsHealAction(attacker);
}

// Null means that no metamorphosis comes into question: the super skill is not enabled, the
// attacker is incapacitated, or the ability is lacking. A card alone doesn't permit the change;
// CanMetamorphose still has to agree.
std::shared_ptr<const Http::Card::CardBase> Control::GetMetamorphoseCardBase(const AttackParam& attacker) const {
    if (!attacker.enableSuperSkill || attacker.incapacity()) return nullptr;
    const auto affect = MetamorphoseAffect(attacker);
    return affect ? repository->GetCardBase(affect->targetCard) : nullptr;
}

// The Mutation status forbids the change outright. Otherwise an empty letter list accepts any
// word, and a filled one must contain the character's kana: with "ab", the kana "b" passes and "c"
// does not.
bool Control::CanMetamorphose(const AttackParam& attacker) {
    if (attacker.charaData->BadStatus.IsAffectValidated(BadStateType::Mutation)) return false;
    const std::string& letters = MetamorphoseAffect(attacker)->targetTxt;
    return letters.empty() || letters.find(attacker.charaData->Kana.String()) != letters.npos;
}

void Control::ActivateMetamorphose(AttackParam& attacker, std::shared_ptr<const Http::Card::CardBase> cardBase) {
    const auto chara = attacker.charaData;
    // The flag must be set before the card data is replaced, because the ability is looked up on
    // the character as it is now.
    chara->enableAbilityFlagDictionary[MetamorphoseAffect(attacker)->id] = true;
    chara->MetamorphoseCardData(cardBase);
    SlotRow().UpdateCharaIcon(attacker.wordIndex, chara);
    SlotRow().UpdateCharaImage(attacker.wordIndex, chara);

    // The abilities that ask for somebody's company, or that make the deck stronger, may find another card now.
    const bool isAssist = chara->IsAssistChara();
    // An assist character belongs to its owner's deck, which need not be that of the player who
    // controls the attacker.
    const Battle::Player* player = Party().GetPlayer(isAssist ? chara->ownerIndex : attacker.controllerIndex);
    if (!player || !player->HasDeck()) return;
    PlayerDeck& deck = player->Deck();
    // Collected after the change, so that conditions and bonuses are judged with the new card
    // among them.
    const auto cards = deck.AllCards();
    chara->UpdateDeckConditionTrigger(cards);
    if (isAssist) {
        PlayerDeck::SetAssistParamUpAffects(chara, cards);
        PlayerDeck::SetAssistWaveUpAffects(chara, cards, waveIndex_);
    } else {
        PlayerDeck::SetParamUpAffects(deck.leader, cards);
        PlayerDeck::SetWaveUpAffects(deck.leader, cards, waveIndex_);
        // The current hit points and debilitation are set again only if the new bonuses changed
        // the maximum.
        const HitPoint& hp = Party().Hp();
        if (deck.UpdateMaxHp(cards)) Party().SetHp(hp.Hp(), hp.DebilitationVal);
    }
}

// The live counterpart of StartPlayerAttack: one camera view serves the whole show, and the
// effects call back for damage at their own moments. Without live data only the camera and light
// move.
Engine::Routine Control::StartPlayEffects() {
    GameManager& game = Game();
    BattleCameraController::MoveToEnemy(-1, false, {});
    co_await Engine::Seconds{0.1f};
    co_await BattleCameraController::WaitRest();
    BattleStageView::instance->SetLighting(true);

    if (const auto effects = game.liveSetData) {
        // Every blow takes a hundredth of an enemy, and never the last of it.
        const auto damage = [] {
            for (Enemy* enemy : GameManager::Instance()->enemyManager->AliveEnemies()) {
                // The division rounds up: a maximum of 250 gives (250 + 99) / 100 = 3. An enemy
                // with 4 hit points drops to 1, while one with 3 is left alone, so these blows
                // never end the battle.
                const int64_t loss = (enemy->Hp().MaxHp() + 99) / 100;
                if (loss < enemy->Hp().Hp()) enemy->Hp().TakeDamage(loss);
            }
        };
        co_await effects->ExecAttackEffect(attackPlayerList, damage);
        co_await effects->ExecUniqueAttackEffect(checkResult, damage);
        co_await effects->ExecUniqueCharaSet(attackPlayerList, damage);
    }
    BattleCameraController::Exit();
    co_await BattleCameraController::WaitRest();
    for (const auto& attacker : setPlayerList) SlotRow().GetSkillTextView(attacker->wordIndex)->Hide();
    BattleStageView::instance->SetLighting(false);
    co_await Engine::Seconds{0.2f};
}

}  // namespace Ivra::Scenes::Battle
