/*
 * The tests build master rows in memory, turn them into AbilityData and check what comes out:
 * which effects are enabled, which letters and icons they give, and how the text for a card reads.
 * Luck steps and cards come from the fixture's lists, which a test fills before it calls Load,
 * since the lookups go through the loaded store. Where no lookup is needed, rows or effects are
 * handed straight to the ability and Load is left out.
 */
#include <gtest/gtest.h>

#include "api/master/Enemy.h"
#include "data/cards/CharaLuck.h"
#include "tests/data/MasterRows.h"
#include "words/kana/Kana.h"

using namespace Ivra::Scenes::Common;
using namespace MasterRows;
using Ivra::Scenes::Battle::BadStateType;

namespace {

using enum AbilityType;

class AbilityTest : public World {};

// Writes each kana followed by its element number, so that a single comparison such as "か1き1く1"
// checks the letters, their elements and their order.
std::string Letters(const std::vector<Ivra::Kana>& kanas) {
    std::string text;
    for (const auto& kana : kanas) text += kana.String() + std::to_string(kana.Element());
    return text;
}

TEST_F(AbilityTest, ATriggerSwitchesWhatIsBehindIt) {
    AbilityData ability(AbilityRow(3, {DeckAtkUp, DrawTriggerEnhanceSkill, DeckHpUp, DeckConditionTrigger}));
    // Of the four effects two are left. The one at index 2, behind the trigger at index 1, starts
    // out disabled, but it stays in AllAffect, so that it can be switched on later and HasType
    // then finds it.
    EXPECT_EQ(ability.abilityAffect().size(), 2u);
    EXPECT_FALSE(ability.HasType(DeckHpUp));
    ability.AllAffect[2]->disable = false;
    EXPECT_TRUE(ability.HasType(DeckHpUp));
    // With everything disabled the list still has one entry, of type None, so code that takes the
    // main effect finds something even then.
    for (const auto& affect : ability.AllAffect) affect->disable = true;
    EXPECT_EQ(ability.abilityAffect().size(), 1u);
    EXPECT_TRUE(ability.IsNullOrNoneTypeMainAffect());

    // Enemies have no triggers.
    Ivra::Http::Battle::EnemyAbilityBase row;
    // The trigger comes first here, yet the effect behind it stays enabled. Of the two values set
    // on the row, gummickResistValue arrives under the other spelling, while recValue2 is not
    // taken over and stays 0.
    row.ability_detail.resize(2);
    row.ability_detail[0].type = static_cast<int32_t>(DeckConditionTrigger);
    row.ability_detail[1].type = static_cast<int32_t>(DeckAtkUp);
    row.ability_detail[1].recValue2 = 5;
    row.ability_detail[1].gummickResistValue = 6;
    const AbilityData enemys(row);
    ASSERT_TRUE(enemys.HasType(DeckAtkUp));
    EXPECT_EQ(enemys.AllAffect[1]->recValue2, 0);
    EXPECT_EQ(enemys.AllAffect[1]->gimmickResistValue, 6);
}

TEST_F(AbilityTest, LuckReleasesEffectsAndLetters) {
    // Each pair is a luck and the percentage that holds from there on. A step of 0 counts as not
    // released, so at luck 49 the effect is still off and at 50 it is on.
    luckBoosts = {LuckBoostRow(8, {{1, 0}, {50, 100}, {80, 200}})};
    Load();
    auto row = AbilityRow(3, DeckAddWords);
    row.ability_detail[0].abiBoostbyLuck = 8;
    row.ability_detail[0].targetTxt = "かxきく";
    const auto affect = AbilityData(row).mainAffect();
    EXPECT_FALSE(affect->IsNoneOrEnableLuckBoost(49, 5));
    EXPECT_TRUE(affect->IsNoneOrEnableLuckBoost(50, 5));
    EXPECT_FALSE(affect->IsNoneOrEnableLuckBoost(99, 2));  // low rarities have no steps

    Ivra::Http::Card::CardInfo card;
    // Luck 90 is past the step at 80, whose 200 percent stand for two letters. They are counted in
    // the raw text "かxきく", so か and x are taken and x is then dropped. Without the luck limit the
    // whole text is read.
    card.luk = 90;
    const auto master = CardRow(20001);
    EXPECT_EQ(Letters(affect->GetAddWord(&card, master, true)), "か1");  // two, of which one is no letter
    EXPECT_EQ(Letters(affect->GetAddWord(&card, master, false)), "か1き1く1");
    EXPECT_EQ(Letters(affect->GetAddWord(nullptr, master, true)), "");
    // Elements are looked up by the position in the raw text. The x at index 1 uses up the 2,
    // which is why き gets 3 and く gets 4.
    affect->attrs = {0, 2, 3, 4};
    EXPECT_EQ(Letters(affect->GetAddWord(&card, master, false)), "か0き3く4");
}

TEST_F(AbilityTest, Icons) {
    // Elements and races are flags indexed by their number: {0, 1, 1} marks 1 and 2. An empty list
    // means no restriction.
    struct Effect {
        AbilityType type;
        std::vector<int32_t> elements, races;
        int32_t atkUp = 0, hpUp = 0, dBoostValue = 0;
    };
    struct Case {
        const char* what;
        std::vector<Effect> effects;
        // Whether the other effects of the ability have a say in the icon. Two killers for
        // different elements give 10400100 together, but 10400001 when the first is looked at
        // alone.
        bool includeOther;
        const char* icon;
    };
    const std::vector<int32_t> fire = {0, 1}, fireAndWater = {0, 1, 1}, godAndDevil = {0, 1, 1},
                               dragon = {0, 0, 0, 0, 1};
    for (const Case& c : {
             Case{"nothing", {{None}}, true, "00000000"},
             Case{"attack for fire", {{DeckAtkUp, fire, {}, 5}}, false, "10100001"},
             Case{"attack for fire beside hit points",
                  {{DeckAtkUp, fire, {}, 5}, {DeckHpUp, fire, {}, 0, 5}},
                  true,
                  "11000001"},
             Case{"hit points alone", {{DeckParamUp, fire, {}, 0, 5}}, true, "10200001"},
             Case{"two elements over two effects", {{DeckKiller, fire}, {DeckKiller, {0, 0, 1}}}, true, "10400100"},
             Case{"the same, looked at alone", {{DeckKiller, fire}, {DeckKiller, {0, 0, 1}}}, false, "10400001"},
             Case{"two races", {{DeckKiller, {}, godAndDevil}}, true, "10400200"},
             Case{"an element and a race", {{DeckKiller, fire, dragon}}, true, "10400100"},
             Case{"one race", {{DeckKiller, {}, dragon}}, true, "10400033"},
             Case{"everyone", {{DeckKiller}}, true, "10400000"},
             Case{"letters of an element", {{DeckAddWords, fire}}, true, "17400001"},
             Case{"a gimmick", {{BlockSpikeGuard}}, true, "19030000"},
             Case{"a gimmick, the strong form", {{BlockSpikeGuard, {}, {}, 0, 0, 5}}, true, "19030001"},
             Case{"two gimmicks", {{BlockSpikeGuard}, {CellAtkDownGuard}}, true, "80300100"},
             Case{"two gimmicks, both strong",
                  {{BlockSpikeGuard, {}, {}, 0, 0, 5}, {CellAtkDownGuard, {}, {}, 0, 0, 5}},
                  true,
                  "90300100"},
         }) {
        AbilityData ability;
        // Emptied first, so that the effects of the case are the only ones, whatever a new ability
        // starts with.
        ability.AllAffect.clear();
        for (const Effect& effect : c.effects) {
            AbilityAffect affect;
            affect.type = effect.type;
            affect.attrs = effect.elements;
            affect.races = effect.races;
            affect.atkUp = effect.atkUp;
            affect.hpUp = effect.hpUp;
            affect.dBoostValue = effect.dBoostValue;
            ability.AllAffect.push_back(std::make_shared<AbilityAffect>(affect));
        }
        EXPECT_EQ(ability.IconName(0, c.includeOther), c.icon) << c.what;
    }
    AbilityAffect resist;
    resist.type = DeckBadStatusRegistance;
    AbilityData ability;
    // Replaces the ability's effects with a single fresh copy on each call, so no rates are left
    // over from the call before.
    const auto icon = [&](std::vector<int32_t> rates) {
        resist.resistBadStatusRate = std::move(rates);
        ability.AllAffect = {std::make_shared<AbilityAffect>(resist)};
        return ability.IconName(0);
    };
    EXPECT_EQ(icon({}), "15100000");
    // With rates at 4 and 6 the icon ends in the first of the two indexes. With all fourteen set
    // it changes to 100.
    EXPECT_EQ(icon({0, 0, 0, 0, 30, 0, 30}), "15100004");
    EXPECT_EQ(icon(std::vector<int32_t>(14, 10)), "15100100");
    // The ability has one effect, so index 1 is past the end and gives an empty name.
    EXPECT_EQ(ability.IconName(1), "");
}

// The numbers grow with luck, and the text marks where.
TEST_F(AbilityTest, TextsForACard) {
    // At luck 60 the first table gives 1.2, the second 2 and the third nothing yet, as it starts
    // at 70.
    luckBoosts = {LuckBoostRow(8, {{20, 100}, {50, 120}}), LuckBoostRow(9, {{1, 100}, {50, 200}, {99, 300}}),
                  LuckBoostRow(10, {{70, 100}})};
    cards = {CardRow(20001)};
    Load();
    auto row = AbilityRow(3, {DeckParamUp, DeckKiller, DeckAddWords, DeckRandAvoid});
    row.ability_detail[0].atkUp = 11;
    row.ability_detail[0].hpUp = 10;
    // The text shows what a killer adds on top of 100, so 150 counts as 50 before luck is applied.
    row.ability_detail[1].killerValue = 150;
    row.ability_detail[2].targetTxt = "かきく";
    for (int32_t i = 0; i < 4; ++i) row.ability_detail[i].abiBoostbyLuck = std::array{8, 8, 9, 10}[i];
    row.name = "福の力";
    // Colour tags that are already in the text are removed, the line break goes, and the wide
    // middle dot becomes a narrow one. A luck mark turns red even if the card has not reached it,
    // as 福70 does at luck 60.
    row.text = "<color=#00ff00>攻撃</color>{0}、HP{1}・\n特効{2}％{9}{x}%s 福1･50･満福で文字、福70に回避";
    const auto card = std::make_shared<Ivra::Http::Card::CardInfo>();
    card->luk = 60;
    const CardData owned(card, store().GetCardBase(20001));
    const AbilityData ability(row);
    const auto red = [](const std::string& text) { return "<color=#ff0000>" + text + "</color>"; };
    // 11 * 1.2 = 13.2, which is rounded up; 10 * 1.2 is exactly 12; 50 * 1.2 = 60. What names no value stays.
    EXPECT_EQ(CharaLuck::ChangeLuckBoostText(&owned, &ability, false),
              "攻撃" + red("14") + "、HP" + red("12") + "･特効" + red("60") + "％{9}{x}%s " + red("福1･50･満福") +
                  "で文字、" + red("福70") + "に回避");
    // The last argument picks the ability's name instead of its text. A 福 without a number is
    // marked there as well.
    EXPECT_EQ(CharaLuck::ChangeLuckBoostText(&owned, &ability, true), red("福") + "の力");
    EXPECT_EQ(CharaLuck::ChangeLuckBoostText(nullptr, &ability, false), "");
}

}  // namespace
