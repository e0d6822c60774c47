// The numbers of a whole turn: four cards strike four enemies with skills, and each enemy strikes back. The first deck
// is that of a beginner; in the other each card has seven abilities.

#include <benchmark/benchmark.h>

#include "battle/damage/AttackerListCreater.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "tests/battle/damage/AnyBattle.h"
#include "tests/battle/flow/BattleTable.h"

namespace Ivra::Scenes::Battle {
namespace {

constexpr int32_t kAllEnemySkill = 1011;

// A turn whose words are found and whose cards are about to act.
void BeginTurn(BattleTable& table, bool isBeginner) {
    // The beginner plays with the deck that is there already; DealBattle sets up the other one.
    const int32_t quest = isBeginner ? 100000101 : kAnyQuest;
    if (!isBeginner) DealBattle(1);
    // LL is needed: 100000101 * 100 + 1 is 10000010101, too much for 32 bits.
    Http::Battle::WaveBase wave{.uniq_id = quest * 100LL + 1, .quest_id = quest, .wave_no = 1, .dungeon_words_id = 1};
    for (int32_t i = 0; i < EnemyManager::ENEMY_MAX; ++i)
        wave.wave_enemies.push_back({.enemy_id = isBeginner ? 101 : 1});
    // Before Begin, so that the battle starts with this full row of enemies.
    Util::Context::data().UpdateWaveBase({wave});
    table.Begin(quest, 1);
    table.RunToInput();
    // Ends early if the battle asks for no more cards.
    for (int32_t i = 0; i < PlayerManager::AttackerNum && table.RunToInput(); ++i)
        table.Place(0, table.FreeSlots().front());
    // Stops after the words are found and before anyone strikes, so the attackers and the word
    // result can be read.
    table.RunUntil([&] { return table.control()->CurrentState() == Control::State::PreAttack; });
}

// Only the calculation is timed. The battle stands still at the same point, and the damage is
// merely summed up, so each iteration meets the same enemies.
void WholeTurn(benchmark::State& state) {
    BattleTable table;
    BeginTurn(table, state.range(0) == 0);
    Player& player = *Party().LocalPlayer();
    const auto skill = Util::Context::data().GetSkillData(kAllEnemySkill);
    // Built by hand and used for all enemies, so their part does not depend on which skill they
    // would choose.
    Common::EnemySkillAffect blow;
    blow.category = Common::SkillCategory::DamageNormal;
    blow.val = 100;
    int64_t total = 0, blows = 0;
    for (auto _ : state) {
        Attackers placed;
        for (const AttackerPtr& known : Party().Attackers()) {
            // The party's cards have their words from BeginTurn already. The copies drop them, so
            // SetWordResult does this work anew in each iteration.
            const AttackerPtr ap = known->Clone();
            ap->relatedWords.clear();
            ap->skillTriggerWords.clear();
            player.SetWordResult(*ap, Party().WordResult());
            placed.push_back(ap);
        }
        // Both sides use this list: the cards strike in it, and the enemies choose their targets
        // from it.
        const Attackers list = AttackerListCreater::GetList(placed, Party().Hp(), Party().ComboCount);
        for (const AttackerPtr& ap : list) {
            for (const Common::SkillAffect& affect : skill->skillAffect) {
                const int32_t hits = Player::GetSkillHitCount(affect, {});
                // One entry is one blow, so a skill on four enemies gives at least one for each
                // that it hits.
                for (const DamageParam& dp :
                     player.GetDamageParams(ap.get(), Player::GetTargetEnemies(affect, hits), affect, list, hits, {})) {
                    total += dp.damage;
                    ++blows;
                }
            }
        }
        for (const Enemy* enemy : Enemies().AliveEnemies()) {
            const AttackerPtr target = enemy->GetTargetAttacker(list);
            total +=
                enemy
                    ->CalcFixedDamage(enemy->Master().atk, target, Party().GetRelationLeaderAbility(target.get()).get(),
                                      &blow, Game().BattleField->GetFieldAbilityData(), false)
                    .damage;
        }
    }
    // Without a use of the sum, the compiler could leave out calculations that feed it.
    benchmark::DoNotOptimize(total);
    // Counts the cards' blows only, as a mean per iteration; the enemies' are in the sum alone.
    state.counters["blows"] = benchmark::Counter(static_cast<double>(blows), benchmark::Counter::kAvgIterations);
}
// Only 0 is told apart from the rest; 7 names the abilities in the output and does not set their
// number.
BENCHMARK(WholeTurn)->ArgName("abilities")->Arg(0)->Arg(7)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Ivra::Scenes::Battle
