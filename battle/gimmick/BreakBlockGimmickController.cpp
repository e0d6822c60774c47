/*
 * Runs blocks that lose strength when a word is shown over them, and the walls, ice and buff
 * blocks built on them. OnPreShowComboOneLetter lowers a unit's Duration, which is its strength,
 * and hands over to OnStrengthDown, where each kind decides what follows. Ice and buff blocks go
 * as soon as they break, while a broken wall stands until OnPlayerPreAttack. The blocks that still
 * stand are in units, and the buff blocks count on it to know how many buffs to give or take.
 */
#include "battle/gimmick/BreakBlockGimmickController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/gimmick/WordCoreController.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/row/SkillTextView.h"
#include "data/cards/BattleData.h"
#include "data/resources/SceneResourceContainer.h"
#include "framework/ui/text/Manager.h"
#include "words/facts/WordCheckResult.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Common::BuffCategory;
using Common::BuffType;
using Engine::Ref;
using Engine::Routine;

// Blocks that wear down.

void BreakBlockGimmickController::OnUnitCreated(WordGimmickUnit& unit) {
    // The cast is unchecked here and below, so these controllers may only have units that are
    // BreakBlockGimmickUnits.
    static_cast<BreakBlockGimmickUnit&>(unit).SetStrength(ReadNumber("A block's strength"));
}

Routine BreakBlockGimmickController::OnBattleResume() {
    co_await BlockGimmickController::OnBattleResume();
    for (WordGimmickUnit* block : units) static_cast<BreakBlockGimmickUnit&>(*block).SetHpBar(block->Duration);
}

Routine BreakBlockGimmickController::OnPreShowComboOneLetter(Result resultWord, Ref<Word> word) {
    // The slot may hold no unit, or one of another controller. A wall that is broken but still
    // standing has no strength left and is passed over too.
    const Ref<BreakBlockGimmickUnit> unit = dynamic_cast<BreakBlockGimmickUnit*>(word->gimmickUnit.Get());
    if (!unit || unit->Controller() != this || unit->Duration <= 0) co_return;
    int32_t abilities = 0;
    for (int32_t slot = resultWord->start; slot < resultWord->start + resultWord->length; ++slot) {
        const AttackerPtr attacker = Game().Words()[slot]->Attacker();
        if (AttackParam::IsNotNullAttackChara(attacker)) abilities += GetResistValue(attacker->charaData.get());
    }
    // The word takes 1, and each card in it adds its resist value, wherever it lies in the word.
    // Values of 1 and 2 take off 4, so a strength of 3 ends at -1; this is why a break is tested
    // as less than 1.
    unit->Duration -= 1 + abilities;
    co_await OnStrengthDown(unit, 1 + abilities, (unit->Duration < 1), abilities > 0);
}

void BreakBlockGimmickController::OnTurnEnd() {
    if (units.empty()) InitControllerData();
}

void BreakBlockGimmickController::CountBrokenBlock() {
    // The count is raised first, as the mission is checked against the new number.
    Game().AddBreakBlockCount();
    Game().BattleData->MoreMissionClear(MissionType::N_BREAK_BLOCK_CLEAR, Game().BreakBlockCount);
}

// Walls.

Engine::Transform* WallBlockGimmickController::PlaceOf(const Word& word) const {
    return word.gimmickWallPos->transform;
}

bool WallBlockGimmickController::Suits(int32_t slot, bool) const {
    // The two ends of the row never get a wall: in a row of 7 only the slots 1 to 5 suit.
    return slot > 0 && slot < Game().wordManager->wordLength - 1;
}

void WallBlockGimmickController::OnCheckWord(const WordResults&) {
    if (units.empty()) return;
    for (WordGimmickUnit* wall : units) wall->Play("decision");
    if (Enemy* owner = GetOwner())
        owner->StartShowInformation(ZLKIT::Text::Manager::GetText("battle_gimmick_wallinfo"), true);
}

Routine WallBlockGimmickController::OnStrengthDown(Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool,
                                                   bool hasAbilities) {
    // Passes false even when the wall breaks, because its fall is played later, in
    // OnPlayerPreAttack.
    co_await unit->PlayStrengthDown(damage, hasAbilities, false);
}

Routine WallBlockGimmickController::OnPlayerPreAttack() {
    const auto pending = std::make_shared<int32_t>(0);
    // Goes over a copy, since the routines started here take walls out of units.
    for (const auto& wall : std::vector(units)) {
        if (wall->Duration > 0) continue;
        CountBrokenBlock();
        ++*pending;
        // Each broken wall falls in a routine of its own, so they fall together, and the counter
        // makes the attack wait for the last. The routine gets the controller as a shared_ptr,
        // which keeps it alive until the wall is removed.
        wall->StartRoutine([](std::shared_ptr<WordGimmickController> self, Ref<BreakBlockGimmickUnit> broken,
                              std::shared_ptr<int32_t> left) -> Routine {
            co_await broken->PlayStrengthDown(0, true, true);
            if (broken) static_cast<WallBlockGimmickController&>(*self).RemoveUnit(*broken);
            --*left;
        }(shared_from_this(), static_cast<BreakBlockGimmickUnit*>(wall.Get()), pending));
    }
    while (*pending > 0) co_await Engine::NextFrame{};
}

// Ice.

bool FreezeBlockGimmickController::IsFreezedWord(int32_t wordIndex) const {
    return std::find(freezedWordIndexList.begin(), freezedWordIndexList.end(), wordIndex) != freezedWordIndexList.end();
}

Routine FreezeBlockGimmickController::OnStrengthDown(Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool isBreak,
                                                     bool hasAbilities) {
    co_await unit->PlayStrengthDown(damage, hasAbilities, isBreak);
    if (isBreak && unit) RemoveUnit(*unit);
}

Routine FreezeBlockGimmickController::OnPlayerPreAttack() {
    // The frozen slots are worked out anew before each attack, from the blocks that still have
    // strength.
    freezedWordIndexList.clear();
    for (WordGimmickUnit* block : units) {
        if (block->Duration < 1) continue;
        for (Word* word : GetBothSideWords(block->SettingWord()->index)) {
            // A slot can lie beside two blocks, and must not get a second piece of ice.
            if (!IsFreezedWord(word->index)) Freeze(*word);
        }
        block->Play("attack");
    }
    co_await Engine::Seconds{0.2f};
}

void FreezeBlockGimmickController::Freeze(Word& word) {
    // The slot and its ice are both noted, as Melt clears the one list and destroys what is in the
    // other.
    freezedWordIndexList.push_back(word.index);
    ice_.push_back(Game().battleResources->InstantiateLoadObject("Prefabs/Battle/btl_gimmick_freeze_damage",
                                                                 word.gimmickEffectPos->transform));
    SlotRow().GetSkillTextView(word.index)->Hide();
    word.wordChara->UpdateCharaIconColor(false);
    word.wordChara->StopSkillFix();
    const AttackerPtr attacker = word.Attacker();
    if (AttackParam::IsNotNullCoreController(attacker)) attacker->CoreController->StartFade();
}

void FreezeBlockGimmickController::Melt() {
    freezedWordIndexList.clear();
    for (Engine::SceneObject* ice : ice_) Engine::SceneObject::Destroy(ice);
    ice_.clear();
}

void FreezeBlockGimmickController::OnTurnEnd() {
    BreakBlockGimmickController::OnTurnEnd();
    Melt();
}

void FreezeBlockGimmickController::RemoveAllUnits() {
    BreakBlockGimmickController::RemoveAllUnits();
    // The ice isn't among the units, so it has to be taken away separately.
    Melt();
}

// Blocks that help the enemies.

void BuffBlockGimmickController::AddBuff(Enemy& enemy) const {
    Common::BuffList& buffs = enemy.Data()->buffList;
    // Read before the buff is added, since afterwards the level would no longer tell whether this
    // is the first.
    const bool isFirst = buffs.GetBuffLevel(GetBuffCategory()) == 0;
    // The buff has no turns to run out; it leaves when a block does.
    buffs.AddBuff(GetBuffCategory(), GimmickAffect.val, Common::BuffList::INFINITY_COUNT);
    Enemies().UpdateBuffIcon(enemy.Index(), GetBuffCategory(), isFirst, true);
}

void BuffBlockGimmickController::OnUnitCreated(WordGimmickUnit& unit) {
    BreakBlockGimmickController::OnUnitCreated(unit);
    static_cast<BreakBlockGimmickUnit&>(unit).SetBuffValue(GimmickAffect.val);
    for (Enemy* enemy : Enemies().AliveEnemies()) AddBuff(*enemy);
}

void BuffBlockGimmickController::OnEnemyRevived(Enemy& enemy) {
    // An enemy that comes back gets one buff for each block still standing, as it would have had
    // from their creation.
    for (size_t i = 0; i < units.size(); ++i) AddBuff(enemy);
}

Routine BuffBlockGimmickController::OnStrengthDown(Ref<BreakBlockGimmickUnit> unit, int32_t damage, bool isBreak,
                                                   bool hasAbilities) {
    if (isBreak) CountBrokenBlock();
    co_await unit->PlayStrengthDown(damage, hasAbilities, isBreak);
    // The block may have been destroyed while its break was played.
    if (!isBreak || !unit) co_return;
    PlayBuffRelease();
    RemoveUnit(*unit);
    // The other blocks keep their buffs going. Only the last one ends the enemies' effect and the
    // controller's work.
    if (!units.empty()) co_return;
    PlayBuffCrash();
    IsExecute = false;
}

// One block's buff leaves all enemies.
void BuffBlockGimmickController::PlayBuffRelease() const {
    for (Enemy* enemy : Enemies().AliveEnemies()) {
        // The icon changes only where a buff was really taken away.
        if (enemy->Data()->buffList.RemoveBuff(GetBuffCategory(), BuffType::Buff, false)) {
            Enemies().UpdateBuffIcon(enemy->Index(), GetBuffCategory(), false, true);
        }
    }
}

void BuffBlockGimmickController::PlayBuffCrash() const {
    for (Enemy* enemy : Enemies().AliveEnemies()) {
        Enemies().StartPlayCrashEnemyBuffEffect(enemy->UI()->SkillEffPos(),
                                                [index = enemy->Index(), category = GetBuffCategory()] {
                                                    Enemies().DestroyEnemyBuffEffect(index, category, false);
                                                });
    }
}

void BuffBlockGimmickController::OnPlayerAttackHit(Enemy& enemy) {
    // Asks for ShieldBlock whatever the controller's own category is, so an enemy without that
    // buff shows no reflection.
    if (enemy.Data()->buffList.GetBuffLevel(BuffCategory::ShieldBlock) > 0) {
        Enemies().StartPlayBuffReflection(enemy.Index(), BuffCategory::ShieldBlock);
    }
}

void BuffBlockGimmickController::RemoveFrom(const Word& word) {
    // Without this test an empty slot would cost the enemies the buff of a block that still stands
    // elsewhere.
    if (!word.gimmickUnit) return;
    PlayBuffRelease();
    BreakBlockGimmickController::RemoveFrom(word);
    if (units.empty()) PlayBuffCrash();
}

void BuffBlockGimmickController::InitControllerData() {
    // Takes back one buff for each block, and does so first, while units still tells how many
    // there are.
    for (size_t i = 0; i < units.size(); ++i) PlayBuffRelease();
    BreakBlockGimmickController::InitControllerData();
}

}  // namespace Ivra::Scenes::Battle
