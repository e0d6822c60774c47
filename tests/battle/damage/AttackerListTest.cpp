// What super skills turn out to be in a turn, and in which order the cards act.

#include "battle/damage/AttackerListCreater.h"

#include <gmock/gmock.h>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "battle/damage/Player.h"
#include "data/cards/CharaData.h"
#include "data/cards/HitPoint.h"
#include "data/util/Random.h"

namespace Ivra::Scenes::Battle {
namespace {

using Common::AffectTarget;
using Common::SkillAffect;
using Common::SkillCategory;
using SkillPtr = AttackParam::SkillPtr;
using testing::ElementsAre;

constexpr int32_t kOwnElement = 1, kOtherElement = 2;

SkillAffect Affect(SkillCategory category, AffectTarget target = AffectTarget::Enemy) {
    SkillAffect affect;
    affect.category = category;
    affect.target = target;
    return affect;
}

SkillPtr Skill(int32_t id, std::vector<SkillAffect> affects) {
    auto skill = std::make_shared<Common::SkillData>();
    skill->id = id;
    skill->name = "skill " + std::to_string(id);
    skill->skillAffect = std::move(affects);
    return skill;
}

// A card whose skill, number 1, heals, and whose super skill, number 2, was set off.
AttackerPtr Card(int32_t slot, std::vector<SkillAffect> superSkill, std::vector<SkillPtr> subSkills = {}) {
    auto row = std::make_shared<Http::Card::CardBase>(Http::Card::CardBase{.base_id = 1, .element = kOwnElement});
    auto ap = std::make_shared<AttackParam>();
    ap->charaData = std::make_shared<Common::CharaData>(
        std::make_shared<Common::CardData>(std::make_shared<Http::Card::CardInfo>(), row));
    ap->element = kOwnElement;
    ap->wordIndex = slot;
    ap->type = AttackType::Damage;
    ap->skill = Skill(1, {Affect(SkillCategory::Heal, AffectTarget::Friend)});
    ap->enableSuperSkill = !superSkill.empty();
    if (ap->enableSuperSkill) ap->superSkill = Skill(2, std::move(superSkill));
    ap->subSkill = std::move(subSkills);
    return ap;
}

Attackers List(Attackers attackers) { return AttackerListCreater::GetList(std::move(attackers), HitPoint(1000), 1); }
int32_t Chosen(const AttackerPtr& ap) { return List({ap}), ap->ActiveSkill()->id; }

const std::vector<SkillPtr> kSubSkills = {Skill(10, {Affect(SkillCategory::DamageNormal)}),
                                          Skill(11, {Affect(SkillCategory::BuffAtk)}),
                                          Skill(12, {Affect(SkillCategory::DamageNormal, AffectTarget::EnemyAll)})};

TEST(AttackerListTest, SkillsComeBeforePlainAttacksAndTheLeftBeforeTheRight) {
    const Attackers cards = {Card(5, {}), Card(1, {}), Card(3, {})};
    cards[0]->type = cards[2]->type = AttackType::Attack;
    cards[1]->type = AttackType::Heal;
    std::vector<int32_t> slots;
    for (const AttackerPtr& ap : List(cards)) slots.push_back(ap->wordIndex);
    EXPECT_THAT(slots, ElementsAre(1, 3, 5));
}

TEST(AttackerListTest, SkillsAreChosenByCondition) {
    std::vector<SkillAffect> branches(3);
    branches[0] = Affect(SkillCategory::MultiSkill);
    branches[1].activate_combo_cnt = 5;
    EXPECT_EQ(Chosen(Card(0, branches, kSubSkills)), 11);
    branches[2].activate_combo_cnt = 5;
    const AttackerPtr nothingHolds = Card(0, branches, kSubSkills);
    EXPECT_EQ(Chosen(nothingHolds), 1);
    EXPECT_EQ(nothingHolds->type, AttackType::Heal);
}

TEST(AttackerListTest, SkillsAreChosenByElement) {
    std::vector<SkillAffect> branches(3);
    branches[0] = Affect(SkillCategory::MultiElementSkill);
    branches[2].target_element[kOtherElement] = 1;
    const auto chosen = [&](int32_t element) {
        const AttackerPtr ap = Card(0, branches, kSubSkills);
        ap->element = element;
        return Chosen(ap);
    };
    EXPECT_EQ(chosen(kOtherElement), 12);
    EXPECT_EQ(chosen(kOwnElement), 10);  // the first is for the card's own
    EXPECT_EQ(chosen(3), 1);
}

TEST(AttackerListTest, SkillsTakeTurns) {
    std::vector<SkillAffect> branches(3);
    branches[0] = Affect(SkillCategory::ShiftSkill);
    for (int32_t i = 1; i < 3; ++i) branches[i].target_skill = 9 + i, branches[i].is_reselect = 1;
    const AttackerPtr ap = Card(0, branches, kSubSkills);
    std::vector<int32_t> uses;
    for (int32_t turn = 0; turn < 4; ++turn) {
        const AttackerPtr again = Card(0, branches, kSubSkills);
        again->charaData = ap->charaData;
        uses.push_back(Chosen(again));
        Player::CountSkill(*again);
    }
    EXPECT_THAT(uses, ElementsAre(10, 11, 10, 11));
}

// Only what has a weight is counted, the first effect included.
TEST(AttackerListTest, SkillsAreChosenByChance) {
    std::vector<SkillAffect> branches(3);
    branches[0] = Affect(SkillCategory::RandomSkill);
    branches[2].ex_rate = 50;
    Util::Random::InitState(1, false);
    EXPECT_EQ(Chosen(Card(0, branches, kSubSkills)), 10);
    EXPECT_EQ(Util::Random::random_cnt(), 1);
}

TEST(AttackerListTest, FuryWaitsForItsHits) {
    std::vector<SkillAffect> main = {Affect(SkillCategory::FuryBurst)};
    main[0].count_max = 3;
    const AttackerPtr calm = Card(0, main, kSubSkills), furious = Card(0, main, kSubSkills);
    calm->charaData->damageCount = 2;
    furious->charaData->damageCount = 3;
    furious->superSkill->nameEx = "fury";
    EXPECT_EQ(Chosen(calm), 10);
    EXPECT_EQ(Chosen(furious), 11);
    EXPECT_EQ(furious->superSkill->name, "fury");
}

TEST(AttackerListTest, PairsSuitTheElement) {
    std::vector<SkillAffect> main = {Affect(SkillCategory::CombinationAttack)};
    main[0].target_element[kOtherElement] = 1;
    std::vector<SkillPtr> four = kSubSkills;
    four.push_back(Skill(13, {Affect(SkillCategory::Heal)}));
    const auto pair = [&](int32_t element, const std::vector<SkillPtr>& subSkills) {
        const AttackerPtr ap = Card(0, main, subSkills);
        ap->element = element;
        List({ap});
        return ap->enableSuperSkill ? std::pair(ap->subSkill[0]->id, ap->subSkill[1]->id) : std::pair(0, 0);
    };
    EXPECT_EQ(pair(kOtherElement, four), std::pair(12, 13));
    EXPECT_EQ(pair(kOwnElement, four), std::pair(10, 11));
    EXPECT_EQ(pair(3, four), std::pair(0, 0));
    EXPECT_EQ(pair(kOtherElement, kSubSkills), std::pair(10, 11));
}

TEST(AttackerListTest, ImpersonatorsActLikeTheOneBeforeThem) {
    const auto impersonator = [](int32_t slot) {
        return Card(slot, {Affect(SkillCategory::Impersonation), Affect(SkillCategory::BuffDef)});
    };
    const auto categories = [](const AttackerPtr& ap) {
        std::vector<SkillCategory> list;
        for (const SkillAffect& affect : ap->superSkill->skillAffect) list.push_back(affect.category);
        return list;
    };
    const AttackerPtr first = impersonator(0);
    List({first});
    EXPECT_THAT(categories(first), ElementsAre(SkillCategory::Heal, SkillCategory::BuffDef));
    EXPECT_EQ(first->superSkill->name, "skill 2");

    const AttackerPtr model = Card(0, {Affect(SkillCategory::DamageNormal, AffectTarget::EnemyAll)}),
                      second = impersonator(1), third = impersonator(2);
    List({third, second, model});
    for (const AttackerPtr& ap : {second, third}) EXPECT_EQ(ap->type, AttackType::DamageAll);

    for (const bool sleeps : {true, false}) {
        const AttackerPtr idle = Card(1, {}), last = impersonator(2);
        if (sleeps) idle->charaData->SetBadState(BadStateType::Sleep, 3, 0);
        if (!sleeps) idle->type = AttackType::Attack;
        List({Card(0, {Affect(SkillCategory::DamageNormal)}), idle, last});
        EXPECT_EQ(last->type, AttackType::Heal) << sleeps;
    }
}

// One that chooses itself would choose for ever. A card need not have a normal skill.
TEST(AttackerListTest, SkillsThatLeadNowhereAreGivenUp) {
    std::vector<SkillAffect> branches(2);
    branches[0] = Affect(SkillCategory::MultiSkill);
    EXPECT_EQ(Chosen(Card(0, branches, {Skill(10, branches)})), 1);
    const AttackerPtr plain = Card(0, branches);
    plain->skill = nullptr;
    List({plain});
    EXPECT_EQ(plain->type, AttackType::None);
}

}  // namespace
}  // namespace Ivra::Scenes::Battle
