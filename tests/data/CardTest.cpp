/*
 * These tests cover a card from its numbers to its files: growth by level, luck and its steps,
 * evolution, shifted forms, limit bonuses, voices and assets. A CardData joins a player's record
 * with a master row, and either may be null. Tests with the fixture fill the lists of rows, call
 * Load and then build cards from the store, while the pure calculations need no store at all.
 */
#include <gtest/gtest.h>

#include "data/cards/CardData.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/SkillData.h"
#include "tests/data/MasterRows.h"

using namespace Ivra::Scenes::Common;
using namespace MasterRows;
using Engine::Decimal;
using Ivra::Http::Card::CardBase;

namespace {

using enum CardData::EvolveStatus;

class CardTest : public World {};

TEST(CardGrowthTest, ValuesGrowWithTheLevel) {
    struct Case {
        int32_t level, first, last, maxLevel, expected;
    };
    // The gain is spread evenly over the levels after the first and rounded up: level 35 of 70
    // gives 100 + 900 * 34 / 69 = 543.5, so 544. With a single level there would be nothing to
    // divide by, and the first value is used even if the level is higher.
    for (const Case& c : {Case{1, 100, 1000, 70, 100}, Case{35, 100, 1000, 70, 544}, Case{70, 100, 1000, 70, 1000},
                          Case{2, 500, 1500, 99, 511},
                          // Dividing before multiplying would make it one more.
                          Case{45, 153, 1326, 70, 901}, Case{57, 319, 1516, 99, 1003},
                          // A card of a single level.
                          Case{1, 30, 30, 1, 30}, Case{5, 30, 90, 1, 30}}) {
        CardBase row;
        // Attack and hit points get the same numbers, so one expected value checks both functions.
        row.atk = row.hp = c.first;
        row.max_atk = row.max_hp = c.last;
        row.max_lv = c.maxLevel;
        EXPECT_EQ(CardData::LvUpAtk(c.level, row), c.expected) << c.level << " of " << c.maxLevel;
        EXPECT_EQ(CardData::LvUpHp(c.level, row), c.expected) << c.level << " of " << c.maxLevel;
    }
}

TEST(CharaLuckTest, CountsUpToTheRaritysLimit) {
    struct Case {
        int32_t luck, rarity, expected;
    };
    // Luck below 1 is raised to 1 whatever the limit is; any other luck is cut to the limit of the
    // rarity. That is why 50 becomes 0 for rarity 0, but 0 becomes 1 for rarity 7.
    for (const Case& c : {Case{95, 5, 90}, Case{0, 3, 1}, Case{45, 3, 45}, Case{99, 6, 99}, Case{21, 1, 20},
                          // No card has such a rarity; the limit is 0 then, and the least luck 1.
                          Case{50, 0, 0}, Case{0, 7, 1}}) {
        EXPECT_EQ(CharaLuck::GetLuckLimitInLv(c.luck, c.rarity), c.expected) << c.luck << ", " << c.rarity;
    }
}

TEST(CharaLuckTest, StepsOfATable) {
    AbilityLuckBoostData table;
    table.id = 4;
    // Steps are kept per rarity as pairs of luck and percentage. The last step that the luck has
    // reached counts: for rarity 5, luck 45 is past 30 but not 60 and gives 120.
    table.datas = {{3, {{1, 100}, {70, 150}}}, {5, {{1, 100}, {30, 120}, {60, 150}}}, {6, {{1, -20}}}};
    struct Case {
        int32_t luck, rarity;
        bool isReference;
        int32_t hundredths;
    };
    // As a reference the luck is taken as it is, so 80 reaches the step at 70 that a card of
    // rarity 3 can't get to. A negative percentage, like the -20 of rarity 6, ends up as 0.
    for (const Case& c : {Case{45, 5, false, 120}, Case{60, 5, false, 150}, Case{0, 5, false, 100},
                          Case{80, 3, false, 100}, Case{80, 3, true, 150},  // the rarity holds luck at 60
                          Case{99, 4, false, 0},                            // no steps for the rarity
                          Case{99, 6, false, 0}}) {
        EXPECT_EQ(CharaLuck::GetLuckBoostRate(&table, c.luck, c.rarity, c.isReference),
                  Decimal::Scaled(c.hundredths, 2))
            << c.luck << ", " << c.rarity;
    }
    // Without a table the values stay as they are, so the factor is 1 and not 0.
    EXPECT_EQ(CharaLuck::GetLuckBoostRate(nullptr, 99, 5), 1);
    // The last argument is the current percentage, and the answer is the luck of the first step
    // that gives more. 0 means that no better step is left.
    EXPECT_EQ(CharaLuck::GetLuckBoostNextLuckLv(&table, 5, 0), 1);
    EXPECT_EQ(CharaLuck::GetLuckBoostNextLuckLv(&table, 5, 120), 60);
    EXPECT_EQ(CharaLuck::GetLuckBoostNextLuckLv(&table, 5, 150), 0);
}

// The first normal ability always works, the others once the card can't evolve any more.
TEST_F(CardTest, AbilitiesWakeWithTheEvolution) {
    cards = {CardRow(20001), CardRow(30001, 20001), CardRow(20002)};
    for (CardBase& card : cards) card.abilities = {1, 2};
    // Of the three cards only 20001 still has an evolution ahead, so its second ability sleeps.
    // 30001 is the result of one, and 20002 has none.
    evolves = {EvolutionRow(20001, 30001)};
    abilities = {AbilityRow(1, AbilityType::DeckAtkUp), AbilityRow(2, AbilityType::DeckHpUp)};
    Load();
    const auto released = [&](int32_t id) {
        return CardData(nullptr, store().GetCardBase(id))
            .GetAbilities(GetAbilityFlags::All, ReleaseAbilityFlags::FullRelease)
            .size();
    };
    EXPECT_EQ(released(20001), 1u + 1);  // with the leader ability
    EXPECT_EQ(released(30001), 2u + 1);
    EXPECT_EQ(released(20002), 2u + 1);
}

TEST_F(CardTest, WhatKeepsACardFromEvolving) {
    cards = {CardRow(20001), CardRow(30001, 20001), CardRow(20002), CardRow(30002, 20002)};
    // The second material is card 30002 with a luck of at least 40. The zeros mean that the first
    // slot is unused.
    evolves = {EvolutionRow(20001, 30001, {0, 30002}, {0, 40})};
    Load();
    const auto status = [&](int32_t id, int32_t level) {
        // This record is not put among the player's cards, so asking about 20002 does not supply
        // the material.
        auto card = Owned(id);
        card->lv = level;
        return CardData(card, store().GetCardBase(id)).evolveStatus();
    };
    // The checks come in a fixed order: whether there is an evolution row, whether it has been
    // done, the level, and the materials last. Card 20002 has an evolved form but no row for it.
    EXPECT_EQ(status(20002, 70), UNAVAILABLE);
    EXPECT_EQ(status(30001, 1), ALREADY_EVOLVED);
    EXPECT_EQ(status(20001, 69), LESS_LEVEL);
    EXPECT_EQ(status(20001, 70), MATERIAL_LUCK_NOT_ENOUGH);  // the material is not there
    // The player now has the material in its first form. Its luck of 99 doesn't help, since the
    // row asks for the evolved one.
    const auto material = Own(20002);
    material->luk = 99;
    EXPECT_EQ(status(20001, 70), MATERIAL_NOT_EVOLVE);
    // One piece of this item is enough to evolve in spite of the wrong material. It is taken away
    // again so that the next checks depend on the cards alone.
    OwnItem(201005, 1);
    EXPECT_EQ(status(20001, 70), ITEM_AVAILABLE);
    OwnItem(201005, 0);

    const auto evolved = std::make_shared<Ivra::Http::Card::CardInfo>(*material);
    evolved->base_id = 30002;
    Own(evolved);
    // The store shares this record, so changing the luck after Own is enough. 39 is one short, and
    // 40 is just enough.
    evolved->luk = 39;
    EXPECT_EQ(status(20001, 70), MATERIAL_LUCK_NOT_ENOUGH);
    evolved->luk = 40;
    EXPECT_EQ(status(20001, 70), AVAILABLE);
}

TEST_F(CardTest, ShowsTheFormThatItIsIn) {
    cards = {CardRow(20001), CardRow(20901), CardRow(20002)};
    cards[0].limit_bonus_ids = {5};
    abilities = {AbilityRow(7, AbilityType::ModeShift)};
    // The ability to shift comes from limit bonus 5, which leads to ability 7 and its target card.
    // The form in the player's record counts only if the card has that bonus.
    abilities[0].ability_detail[0].targetCard = 20901;
    limitBonuses = {{5, 7, 0, 1, false}};
    Load();
    auto card = Own(20001);
    const CardData plain(card, store().GetCardBase(20001));
    card->current_base_id = 20901;
    EXPECT_EQ(plain.baseId(), 20001);  // no ability to shift

    card->limit_bonus = {LimitBonus(5, 7, false)};
    const CardData shifting(card, store().GetCardBase(20001));
    EXPECT_TRUE(shifting.IsModeShifted());
    EXPECT_EQ(shifting.master()->base_id, 20901);
    EXPECT_EQ(shifting.baseId(), 20901);
    EXPECT_TRUE(shifting.UnlockModeShift());
    // The family remains that of the card itself, even while the other form is shown.
    EXPECT_EQ(shifting.Family(), 20001);
    // During a battle it may turn into yet another one.
    EXPECT_EQ(CardData(card, store().GetCardBase(20002)).master()->base_id, 20002);
    // The form is read from the record on each call, so the card that was built before the change
    // goes back as well.
    card->current_base_id = 0;
    EXPECT_EQ(shifting.master()->base_id, 20001);

    // The figure that the player chose, on the player's own card only.
    card->img_no = 30001;
    EXPECT_EQ(shifting.modelId(), 30001);
    // With another card_id the copy is none of the player's own cards, so the chosen figure is
    // ignored and the card's own is shown.
    auto copy = std::make_shared<Ivra::Http::Card::CardInfo>(*card);
    copy->card_id += 1;
    EXPECT_EQ(CardData(copy, store().GetCardBase(20001)).modelId(), 20001);
}

// A form's two ways of being evolved: by the evolution's row, and by its number. Limit bonuses go by the number.
TEST_F(CardTest, LockedLimitBonusesNeedAnEvolvedCard) {
    cards = {CardRow(20001), CardRow(30001, 20001)};
    abilities = {AbilityRow(7, AbilityType::DeckAtkUp)};
    limitBonuses = {{5, 7, 10, 1, false}, {5, 7, 10, 2, true}};
    Load();
    const int32_t missing = NewId();
    for (const int32_t id : {20001, 30001}) {
        auto card = Owned(id);
        // The second bonus has no row. It is left out of the abilities, and although both cards
        // name it, it is reported once.
        card->limit_bonus = {LimitBonus(5, 7, true), LimitBonus(missing, 7, true)};
        const CardData data(card, store().GetCardBase(id));
        ASSERT_EQ(data.LimitBonusAbilities().size(), 1u);
        // Neither card has an evolution row, so evolveStatus can't tell them apart, yet the locked
        // bonus is released for 30001.
        EXPECT_EQ(data.LimitBonusAbilities()[0]->isRelease, id == 30001);
        EXPECT_EQ(data.evolveStatus(), UNAVAILABLE);
    }
    EXPECT_EQ(Faults(), 1);
}

TEST_F(CardTest, ASampleIsGrownAsFarAsItGoes) {
    cards = {CardRow(20001), CardRow(30001, 20001)};
    cards[1].max_atk = 2000;
    cards[1].max_koedama_atk_num = 50;
    // Bonus 5 has two rows, and the sample takes the ability of the higher level, 7 at level 2.
    // Bonus 6 has none; the list still has two entries, but the second is not marked as obtained.
    cards[1].limit_bonus_ids = {5, 6};
    evolves = {EvolutionRow(20001, 30001)};
    limitBonuses = {{5, 7, 10, 2, false}, {5, 8, 10, 1, false}};
    Load();
    const auto card = CardData::GetMaxCard(20001);
    ASSERT_TRUE(card);
    EXPECT_EQ(card->baseId(), 30001);
    EXPECT_EQ(card->individual->atk, 2000);
    EXPECT_EQ(card->individual->koedama_atk, 50);
    EXPECT_EQ(card->Luck(), 99);
    ASSERT_EQ(card->individual->limit_bonus.size(), 2u);
    EXPECT_EQ(card->individual->limit_bonus[0]->ability_id, 7);
    EXPECT_EQ(card->individual->limit_bonus[0]->max_level, 2);
    EXPECT_FALSE(card->individual->limit_bonus[1]->is_get);
    // An id without a master row gives no card, so callers have to check the result.
    EXPECT_FALSE(CardData::GetMaxCard(1));
}

TEST_F(CardTest, WhatItSays) {
    cards = {CardRow(20001), CardRow(30001, 20001), CardRow(20002)};
    for (CardBase& card : cards) {
        card.skill_id = card.super_skill_id = 1;
        // Gives each form a voice of its own, made of its first and last digit: 20001 speaks with
        // 21, 30001 with 31 and 20002 with 22.
        card.voice_id = card.base_id % 10 + card.base_id / 10000 * 10;
    }
    evolves = {EvolutionRow(20001, 30001)};
    Load();
    // Turns the queue into plain pairs of sheet and cue, which can be compared as a whole, order
    // included.
    const auto lines = [&](int32_t id) {
        std::vector<std::pair<std::string, int32_t>> said;
        for (const auto& line : CardData(Own(id), store().GetCardBase(id)).CreateVoiceQueue()) {
            said.emplace_back(line.cueSheetName, line.cueId);
        }
        return said;
    };
    using Lines = std::vector<std::pair<std::string, int32_t>>;
    EXPECT_EQ(lines(20001), (Lines{{"cv_21", 1}, {"cv_21", 0}}));
    EXPECT_EQ(lines(30001), (Lines{{"cv_31", 1}, {"cv_31", 0}}));
    EXPECT_EQ(lines(20002), (Lines{{"cv_22", 1}, {"cv_22", 0}, {"cv_22", 2}}));
}

// The icons and voices of all its forms and tokens, but the figures only of the form that is shown.
TEST_F(CardTest, FilesOfACardWithTokens) {
    cards = {CardRow(20001), CardRow(30001, 20001), CardRow(40001)};
    cards[0].super_skill_id = 1;
    cards[1].unique_cutin_name = "cutin";
    skills = {SkillRow(1, SkillCategory::CreateTokenSkill), SkillRow(2, SkillCategory::CreateTokenSkill)};
    // The first skill leads to the second, and both create the same token. The search has to
    // follow the link, and the token's files are still listed once.
    skills[0].skill_detail[0].targetSkill = 2;
    for (auto& skill : skills) skill.skill_detail[0].word3_val = 40001;
    Load();
    const CardData card(nullptr, store().GetCardBase(20001));
    const std::string token = "anim_btl_uniq_token_00.prefab";
    // The order is part of the check. Icon names pad the id to seven digits, model names don't,
    // and the voice file that the forms share appears once.
    EXPECT_THAT(card.GetUseAssetPathList(false),
                testing::ElementsAre("icon_s_0020001.png", "cv_0.acb", "model_20001.prefab", token,
                                     "icon_s_0030001.png", "icon_s_0040001.png"));
    EXPECT_THAT(
        card.GetUseAssetPathList(true),
        testing::ElementsAre("icon_s_0020001.png", "cv_0.acb", "model_20001.prefab", token, "icon_s_0030001.png",
                             "model_30001.prefab", "cutin.prefab", "icon_s_0040001.png", "model_40001.prefab"));
}

TEST_F(CardTest, MissingMasterDataGivesACardThatDoesNothing) {
    cards = {CardRow(20001)};
    cards[0].skill_id = NewId();
    cards[0].leader_ability = NewId();
    // The same missing row is used as leader and as normal ability. With the missing skill that
    // makes two rows, however often they are asked for, and the loop shows that repeated calls add
    // no more reports.
    cards[0].abilities = {cards[0].leader_ability};
    Load();
    const CardData card(nullptr, store().GetCardBase(20001));
    for (int i = 0; i < 3; ++i) {
        // A missing skill is null, but a missing ability is an object of type None, so the list of
        // abilities keeps its length.
        EXPECT_FALSE(card.NormalSkillData());
        EXPECT_TRUE(card.LeaderAbility()->IsNullOrNoneTypeMainAffect());
        EXPECT_EQ(card.NormalAbilities().size(), 1u);
    }
    EXPECT_EQ(Faults(), 2);  // one line for each row that is not there
    // Without a master row the ids are 0 and the leader ability is null, and none of these calls
    // may fail.
    const CardData unknown(Owned(99999), nullptr);
    EXPECT_EQ(unknown.baseId(), 0);
    EXPECT_EQ(unknown.modelId(), 0);
    EXPECT_FALSE(unknown.LeaderAbility());
    EXPECT_EQ(unknown.evolveStatus(), UNAVAILABLE);
}

}  // namespace
