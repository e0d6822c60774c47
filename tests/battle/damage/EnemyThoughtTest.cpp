// How enemies judge a battle, and what they choose to do.

#include "battle/enemy/EnemyThought.h"

#include <gmock/gmock.h>

#include "api/master/EnemySkill.h"
#include "battle/enemy/EnemyAbilityController.h"
#include "data/util/Random.h"
#include "tests/battle/damage/Duel.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {
namespace {

using Common::SkillCategory;
using testing::ElementsAre;
using Row = Http::Battle::EnemyActionPatternConditionBase;
using Detail = Http::Battle::EnemyActionPatternDetail;

constexpr int32_t kStrike = 1, kSpikes = 2, kHeal = 3, kRevive = 4, kPlain = 9000010;

class EnemyThoughtTest : public testing::Test {
protected:
    EnemyThoughtTest() {
        const auto skill = [](int32_t id, SkillCategory category) {
            return Http::Battle::EnemySkillBase{.uniq_id = id,
                                                .skill_detail = {{.type = static_cast<int32_t>(category), .count = 7}}};
        };
        // A plain blow has the id kPlain plus the element. Element 2 has its own at 9000012, but
        // nothing is stored at 9000013, which lets FallsBackOnAPlainBlow see element 3 end at
        // kPlain itself.
        store.UpdateEnemySkillBase(
            {skill(kStrike, SkillCategory::DamageNormal), skill(kSpikes, SkillCategory::BlockSpike),
             skill(kHeal, SkillCategory::Heal), skill(kRevive, SkillCategory::Resurrection),
             skill(kPlain, SkillCategory::DamageNormal), skill(kPlain + 2, SkillCategory::DamageNormal)});
    }

    // Of an enemy that follows these patterns; the first asks for the second turn, the others for nothing.
    std::unique_ptr<EnemyThought> Think(std::vector<std::vector<Detail>> patterns) {
        std::vector<Http::Battle::EnemyActionPatternBase> rows;
        // A copy, since the patterns appended below would otherwise pile up in the duel's own row
        // over several calls.
        auto enemy = std::make_shared<Http::Battle::EnemyBase>(*duel.enemyRow);
        for (size_t i = 0; i < patterns.size(); ++i) {
            const auto id = static_cast<int32_t>(i) + 1;
            rows.push_back({id, std::move(patterns[i])});
            // A lone pattern gets condition 0 as well, so a test with one pattern need not care
            // about the turn.
            enemy->action_condition.push_back(
                {i == 0 && patterns.size() > 1 ? 1 : 0, id, "pattern " + std::to_string(id)});
        }
        store.UpdateEnemyActionPatternBase(std::move(rows));
        store.UpdateEnemyActionPatternConditionBase(
            {Row{}, Row{.condition_id = 1, .hp_min = -1, .elapsed_turn = 2, .boss_killed = -1, .normal_killed = -1}});
        // The thought belongs to slot 0, the place of duel.enemy(), so a test steers it by setting
        // that enemy's element.
        auto thought = std::make_unique<EnemyThought>(0, std::make_shared<Common::EnemyData>(enemy), &store);
        // The pattern is chosen here for the present turn, so a test that depends on the turn sets
        // it before calling Think.
        thought->ChangeActionPattern();
        return thought;
    }
    static Detail Use(int32_t skill, int32_t priority, int32_t weight = 100, int32_t rest = 0) {
        return {
            .skill_id = skill, .first_action_type = 2, .cool_count = rest, .use_priority = priority, .weight = weight};
    }

    Duel duel;
    Util::IDataRepository& store = Util::Context::data();
};

TEST_F(EnemyThoughtTest, JudgesTheBattle) {
    const auto& enemies = Enemies().AllEnemies();
    const EnemyThought& thought = duel.enemy().Thought();
    const auto holds = [&](Row row) {
        row.condition_id = 1;
        return thought.CheckConditions(row);
    };
    // A -1 switches a demand off. For hp_min a 0 would not do, as it is a real lower bound in the
    // health cases.
    const Row none{.hp_min = -1, .boss_killed = -1, .normal_killed = -1};
    const auto with = [&](const auto& change) {
        Row row = none;
        change(row);
        return holds(row);
    };
    EXPECT_TRUE(holds(none));

    const auto health = [&](int32_t whose) {
        return with([=](Row& r) { r.hp_min = 0, r.hp_max = 50, r.hp_ref_target = whose; });
    };
    duel.enemy().Hp() = HitPoint(1011, 2000);  // 50.55 percent, cut
    EXPECT_TRUE(health(0));
    duel.enemy().Hp() = HitPoint(1020, 2000);
    EXPECT_FALSE(health(0));
    // Enemy 1 falls to 1 percent while enemy 2 stays at 100, which tells a rule for one from a
    // rule for all.
    enemies[1]->Hp() = HitPoint(10, 1000);
    EXPECT_TRUE(health(1)) << "one of the others";
    EXPECT_FALSE(health(2)) << "all others that are no bosses";
    EXPECT_FALSE(health(3)) << "there is no other boss";
    EXPECT_FALSE(health(5));

    std::vector<int32_t> turns[3];
    // The turn belongs to the game and stands at 10 after the loop; the cases below make no demand
    // on it.
    for (Game().ElapsedTurn = 1; Game().ElapsedTurn <= 9; ++Game().ElapsedTurn) {
        if (with([](Row& r) { r.elapsed_turn = 3; })) turns[0].push_back(Game().ElapsedTurn);
        if (with([](Row& r) { r.elapsed_turn = 3, r.repetition = true; })) turns[1].push_back(Game().ElapsedTurn);
        if (with([](Row& r) { r.elapsed_turn = 7, r.continuation_flg = true; })) turns[2].push_back(Game().ElapsedTurn);
    }
    EXPECT_THAT(turns[0], ElementsAre(3));
    EXPECT_THAT(turns[1], ElementsAre(3, 6, 9));
    EXPECT_THAT(turns[2], ElementsAre(7, 8, 9));

    const auto fallen = [&] { return with([](Row& r) { r.normal_killed = 2; }); };
    enemies[1]->SetIsAlive(false);
    EXPECT_FALSE(fallen());
    enemies[2]->SetIsAlive(false);
    EXPECT_TRUE(fallen());

    EnemyThought& memory = duel.enemy().Thought();
    const auto words = [&](int32_t most) {
        // Either of two ways suffices: at least three words of length 5, or no more than the upper
        // count. With no such word yet, 1 holds by the second way; 0 switches that way off, or a
        // count of 0 would meet it.
        return with(
            [=](Row& r) { r.word_count = 5, r.theme = -1, r.condition_min_count = 3, r.condition_max_count = most; });
    };
    EXPECT_FALSE(words(0));
    EXPECT_TRUE(words(1)) << "or few of them";
    memory.wordLengthDic[5] = 3;
    EXPECT_TRUE(words(0));
    // Uses are summed over the listed ids: 7 and 8 give 2 + 1 = 3, and an empty list gives 2 + 1 +
    // 4 = 7, id 0 included.
    memory.skillCountDic = {{7, 2}, {8, 1}, {0, 4}};
    const auto attacks = [&](std::vector<int32_t> ids, int32_t least) {
        return with([&](Row& r) { r.skill_ids = ids, r.attack_min_count = least; });
    };
    EXPECT_TRUE(attacks({7, 8}, 3));
    EXPECT_FALSE(attacks({7}, 3));
    EXPECT_TRUE(attacks({}, 7)) << "all of them";
}

TEST_F(EnemyThoughtTest, ChoosesByPriorityAndWeight) {
    // Skill 0 yields no action, so the second choice below goes on to priority 3. There the heal
    // weighs 0 and the strike holds the whole weight.
    const auto thought = Think({{Use(kSpikes, 1), Use(0, 2), Use(kHeal, 3, 0), Use(kStrike, 3)}});
    EXPECT_EQ(thought->DecideAction(true)->id, kSpikes);
    EXPECT_EQ(thought->ActPattern(), EnemySkillActPattern::FirstAction);
    // Nothing is laid after the party's attacks. One draw for each level that has something to offer.
    const int32_t draws = Util::Random::random_cnt();
    EXPECT_EQ(thought->DecideAction(false)->id, kStrike);
    // The counter also holds earlier draws, so only the difference is compared: one for each of
    // the priorities 1 to 3.
    EXPECT_EQ(Util::Random::random_cnt() - draws, 3);
}

// What would be of no use is left; the enemy strikes as its element does, or just strikes.
TEST_F(EnemyThoughtTest, FallsBackOnAPlainBlow) {
    // Each is useless for its own reason: nobody is hurt, nobody has fallen, and 77 is no skill
    // that the fixture stores.
    for (const int32_t useless : {kHeal, kRevive, 77}) {
        const auto thought = Think({{Use(useless, 1)}});
        duel.enemy().SetElement(2);
        const auto blow = thought->DecideAction(true);
        EXPECT_EQ(blow->id, kPlain + 2) << useless;
        EXPECT_FALSE(blow->isSkill);
        EXPECT_EQ(thought->ActPattern(), EnemySkillActPattern::Normal);
        duel.enemy().SetElement(3);
        EXPECT_EQ(thought->DecideAction(true)->id, kPlain);
    }
    // The wounded one is not the thinker in slot 0, so a heal is worth it for another enemy too.
    Enemies().AllEnemies()[2]->Hp() = HitPoint(1, 1000);
    EXPECT_EQ(Think({{Use(kHeal, 1)}})->DecideAction(true)->id, kHeal);
}

TEST_F(EnemyThoughtTest, SkillsRestAfterTheirUse) {
    Game().ElapsedTurn = 1;
    // On turn 1 the first pattern does not apply, so the second is in force. It lists the same
    // skill twice with different rests.
    const auto thought = Think({{Use(kSpikes, 1)}, {Use(kStrike, 1, 100, 2), Use(kStrike, 1, 100, 3)}});
    EXPECT_EQ(thought->PatternChangeMsg, "pattern 2");
    // One call puts one entry to rest, the first that is ready: (2, 0), then (2, 3).
    // ElapsedCoolTime takes 1 from each, which leaves (1, 2).
    thought->ResetCoolTime(kStrike);
    EXPECT_THAT(thought->SkillCoolTimeArray(), ElementsAre(2, 0));
    thought->ResetCoolTime(kStrike);
    thought->ElapsedCoolTime();
    EXPECT_THAT(thought->SkillCoolTimeArray(), ElementsAre(1, 2));
    EXPECT_EQ(thought->DecideAction(true)->id, kPlain);
    Game().ElapsedTurn = 2;
    // On turn 2 the first pattern applies. Its single skill starts ready, and the rests of the old
    // pattern are gone.
    thought->ChangeActionPattern();
    EXPECT_THAT(thought->SkillCoolTimeArray(), ElementsAre(0));
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
