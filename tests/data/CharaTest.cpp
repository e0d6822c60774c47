/*
 * Checks how a battle card turns its row, its abilities and its bad states into bonuses, targets,
 * letters and skills. A test edits the row vectors inherited from World, calls Load, and then
 * builds cards from the store, so the order of these three matters. Tables of cases hold the
 * worked numbers, while tests on a single card build up its state line by line. Lists of elements
 * are mostly read by position: index 1 speaks of fire and index 2 of water.
 */
#include <gtest/gtest.h>

#include "data/cards/AttackerBase.h"
#include "data/cards/CharaData.h"
#include "data/cards/EnemyData.h"
#include "data/cards/SkillData.h"
#include "data/util/Random.h"
#include "tests/data/MasterRows.h"
#include "words/facts/WordCheckResult.h"

using namespace Ivra::Scenes::Common;
using namespace MasterRows;
using Engine::Decimal;
using Ivra::Kana;
using Ivra::Scenes::Battle::AbilityTargets;
using Ivra::Scenes::Battle::BadStatusData;
using Ivra::Scenes::Battle::BadStatusSkillAffect;
using Ivra::Util::Random;
using enum Ivra::Scenes::Battle::BadStateType;

namespace {

class CharaTest : public World {
protected:
    std::shared_ptr<CharaData> Make(int32_t baseId) {
        return std::make_shared<CharaData>(std::make_shared<CardData>(Owned(baseId), store().GetCardBase(baseId)));
    }
    // Three cards of fire and one of water, of which the first belongs to a group.
    CharaDatas MakeDeck() {
        // The rows have to be complete before Load, as Make reads the store and not these vectors.
        // The null in the result is an empty slot that counting has to step over; it moves the
        // water card to index 4.
        cards = {CardRow(20001), CardRow(20002), CardRow(20003), CardRow(20004)};
        cards[3].element = 2;
        cards[0].card_groups = {77};
        Load();
        return {Make(20001), Make(20002), Make(20003), nullptr, Make(20004)};
    }
};

// One value goes into attack, HP, critical rate and critical damage alike, so the same effect can
// be handed to each calculation and the type decides which of them answers. What the elements mean
// depends on the type too: marks, needed counts, or one element for each letter.
AbilityAffect Effect(AbilityType type, int32_t value = 0, std::vector<int32_t> elements = {}) {
    AbilityAffect affect;
    affect.type = type;
    affect.atkUp = affect.hpUp = affect.criticalRate = affect.criticalUp = value;
    affect.attrs = std::move(elements);
    return affect;
}

TEST_F(CharaTest, WhatAbilitiesAdd) {
    const CharaDatas deck = MakeDeck();
    const std::vector<int32_t> fire = {0, 1, 0};  // three of the deck
    struct Case {
        const char* what;
        AbilityType atk, hp;
        int32_t value;
        int32_t hundredths;  // of the luck boost
        int32_t base, wave;
        int32_t atkAdded, hpAdded;
    };
    using enum AbilityType;
    // Fixed kinds give value * luck, times three where fire cards are counted: 50 * 3 * 1.2 = 180.
    // Percent kinds take a share of base and round up. In the wave case 5 percent of 901 is 45.05,
    // and wave 5 yields two steps: attack rounds first, 46 * 2 = 92, while HP rounds the sum of
    // 90.1 to 91. In the last row neither effect is of the kind that is asked for, so both add 0.
    for (const Case& c : {
             Case{"a fixed number", DeckAtkUp, DeckHpUp, 50, 100, 900, 0, 50, 50},
             Case{"10 * 1.1 is exactly 11", DeckParamUp, DeckParamUp, 10, 110, 900, 0, 11, 11},
             Case{"for each fire card", DeckAtkUp2, DeckHpUp2, 50, 120, 900, 0, 180, 180},
             Case{"98.7 is rounded up", DeckAtkUp3, DeckHpUp3, 10, 100, 987, 0, 99, 99},
             Case{"987 * 0.1 * 1.5 = 148.05", DeckParamUp7, DeckParamUp7, 10, 150, 987, 0, 149, 149},
             Case{"percent for each fire card", DeckAtkUp5, DeckHpUp5, 10, 100, 987, 0, 297, 297},
             Case{"no wave behind it", DeckParamWaveUp1, DeckParamWaveUp1, 5, 100, 901, 0, 0, 0},
             Case{"attack is rounded for each wave", DeckParamWaveUp1, DeckParamWaveUp1, 5, 100, 901, 5, 92, 91},
             Case{"luck sleeps", DeckAtkUp, DeckHpUp, 50, 0, 900, 0, 0, 0},
             Case{"other effects", DeckKiller, DeckAtkUp, 50, 100, 900, 0, 0, 0},
         }) {
        AbilityAffect atk = Effect(c.atk, c.value, fire);
        AbilityAffect hp = Effect(c.hp, c.value, fire);
        atk.conditionNum = hp.conditionNum = 3;
        // Decimal keeps 1.1 exact. As results are rounded up, a binary fraction a hair above 11
        // would already give 12.
        const Decimal luck = Decimal::Scaled(c.hundredths, 2);
        EXPECT_EQ(CharaData::GetAddAtk(atk, c.base, luck, deck, c.wave), c.atkAdded) << c.what;
        EXPECT_EQ(CharaData::GetAddHp(hp, c.base, luck, deck, c.wave), c.hpAdded) << c.what;
    }
    const Decimal luck = Decimal::Scaled(11, 1);
    // Three fire cards at 3 percent with a luck of 1.1 make 9.9. The rate is rounded up to a whole
    // number, while the damage keeps its fraction as 0.099.
    EXPECT_EQ(CharaData::GetAddCriticalRate(Effect(DeckCriticalRateUp2, 3, fire), luck, deck), 10);  // 9.9
    EXPECT_EQ(CharaData::GetAddCriticalDamage(Effect(DeckCriticalDamageUp2, 3, fire), luck, deck),
              Decimal::Scaled(99, 3));
}

TEST_F(CharaTest, BonusesOfEachKind) {
    CharaDatas deck = MakeDeck();
    CharaData& target = *deck[0];
    target.baseAtk = 1000;
    EXPECT_EQ(target.TotalCrtRate(), 2);
    EXPECT_EQ(target.TotalCrtDmg(), Decimal::Scaled(15, 1));

    auto help = std::make_shared<AbilityAffect>(Effect(AbilityType::DeckAtkUp3, 10));
    help->target = AffectTarget::FriendAll;
    CharaData::SetOthersAbilityStatusUp(target, deck, {help, help});
    auto ability = std::make_shared<AbilityData>();
    // The list mixes an effect for all friends with one that has no such target. As a leader's
    // ability just the first reaches the target card, with 100; as the card's own ability just the
    // second does, with 7.
    ability->AllAffect = {help, std::make_shared<AbilityAffect>(Effect(AbilityType::DeckAtkUp, 7))};
    deck[1]->leaderAbility = ability;
    CharaData::SetLeaderAbilityStatusUp(deck[1].get(), target, deck);
    target.additionalAbility.AddAbilityData(ability);
    CharaData::SetAbilityStatusUp(target, deck);  // what is for everyone is no bonus of its own
    // The slots are the leader's share, the card's own, one that stays 0 here, and the help of
    // others, where the effect listed twice counts twice. As each source has its own slot,
    // dropping the leader below takes away 100 and leaves the rest.
    EXPECT_EQ(target.BonusAtkUp, (std::array{100, 7, 0, 200}));
    EXPECT_EQ(target.TotalAtk(), 1307);
    CharaData::SetLeaderAbilityStatusUp(nullptr, target, deck);
    EXPECT_EQ(target.TotalAtk(), 1207);
    CharaData::ResetAbilityStatusUp(target);
    EXPECT_EQ(target.TotalAtk(), 1000);
}

TEST_F(CharaTest, WhomAnEffectIsMeantFor) {
    const CharaDatas deck = MakeDeck();  // fire, race 1, letter か, rarity 5
    const CharaData& card = *deck[0];
    struct Case {
        const char* what;
        // An empty list, an empty text or a 0 sets no condition, so a case tests just what it
        // fills in.
        std::vector<int32_t> elements, races;
        std::string text;
        int32_t cardId, rarity, group;
        bool isMeant;
    };
    // The list {1} ends before fire and marks index 0, which names no element, so it shuts nobody
    // out. The letter has to match the whole text, which is why か fails against かき. The family
    // case asks for card, rarity and group at once, and all three fit.
    for (const Case& c : {
             Case{"everyone", {0, 0}, {}, "", 0, 0, 0, true},
             Case{"fire", {0, 1}, {}, "", 0, 0, 0, true},
             Case{"water", {0, 0, 1}, {}, "", 0, 0, 0, false},
             Case{"a list without fire", {1}, {}, "", 0, 0, 0, true},
             Case{"race 2", {}, {0, 0, 1}, "", 0, 0, 0, false},
             Case{"its letter", {}, {}, "か", 0, 0, 0, true},
             Case{"its letter among others", {}, {}, "かき", 0, 0, 0, false},
             Case{"its family", {}, {}, "", 20001, 5, 77, true},
             Case{"another family", {}, {}, "", 20002, 0, 0, false},
             Case{"another rarity", {}, {}, "", 0, 4, 0, false},
             Case{"another group", {}, {}, "", 0, 0, 78, false},
         }) {
        AbilityAffect affect = Effect(AbilityType::DeckKiller, 0, c.elements);
        affect.races = c.races;
        affect.targetTxt = c.text;
        affect.targetCard = c.cardId;
        affect.targetRare = c.rarity;
        if (c.group) affect.groups = {{c.group, 1}};
        EXPECT_EQ(AbilityTargets::CheckAbilityTarget(affect, card, &deck, false), c.isMeant) << c.what;
    }
    EXPECT_FALSE(deck[1]->GroupCheck({77}));

    // Under pollution the letter's element counts, unless it is to be ignored.
    deck[0]->SetBadState(Pollution, 2, 0);
    // The second argument is the element: the letter is still か, but now of water. card refers to
    // the same object and sees the change.
    deck[0]->Change(Kana(u'か', 2));
    const AbilityAffect water = Effect(AbilityType::DeckKiller, 0, {0, 0, 1});
    EXPECT_TRUE(card.CheckAbilityTarget(water, true, false));
    EXPECT_FALSE(card.CheckAbilityTarget(water, true, true));
}

TEST_F(CharaTest, WhatAnEffectAsksOfTheDeck) {
    const CharaDatas deck = MakeDeck();
    using enum AbilityType;
    const auto holds = [&](AbilityType type, std::vector<int32_t> elements) {
        return AbilityTargets::CheckAbilityTarget(Effect(type, 0, std::move(elements)), *deck[4], &deck, false);
    };
    // For this type the entries are needed counts. Three of fire and one of water are in the deck,
    // but not two of water.
    EXPECT_TRUE(holds(DeckAtkUp6, {0, 3, 1}));
    EXPECT_FALSE(holds(DeckAtkUp6, {0, 3, 2}));
    // Behind the first entry, a mark asks for a card of that element. Fire and water are there,
    // element 3 is not.
    EXPECT_TRUE(holds(DeckParamUp7, {4, 1, 1}));
    EXPECT_FALSE(holds(DeckParamUp7, {4, 1, 0, 1}));
    EXPECT_TRUE(holds(DeckParamUp5, {0, 0, 0, 1}));
    EXPECT_FALSE(AbilityTargets::CheckAbilityTarget(Effect(DeckAtkUp6), *deck[4], nullptr, false));

    // Two of fire are asked for and three are there. A group is asked for on top of that, so one
    // that no card has turns the answer.
    AbilityAffect trigger = Effect(DeckConditionTrigger, 0, {0, 2});
    EXPECT_TRUE(AbilityTargets::CheckConditionTrigger(trigger, deck));
    trigger.groups = {{78, 1}};
    EXPECT_FALSE(AbilityTargets::CheckConditionTrigger(trigger, deck));
}

TEST_F(CharaTest, ResistancesToBadStates) {
    const CharaDatas deck = MakeDeck();
    using enum AbilityType;
    struct Case {
        AbilityType type;
        int32_t rate, tenths, wave, expected;
    };
    // DeckParamUp counts just the luck above 1: 20 * (1.5 - 1) = 10, and nothing at 1.0.
    // DeckParamUp4 does so for each of the three fire cards: 10 * 3 * (2 - 1) = 30. DeckParamUp2
    // and DeckBadStatusRegistance take the full luck, and 21 * 1.5 = 31.5 becomes 32. The wave
    // kind gives one step of 10 * 1.2 = 12 at wave 1 and two at wave 7.
    for (const Case& c :
         {Case{DeckParamUp, 20, 10, 0, 0}, Case{DeckParamUp, 20, 15, 0, 10}, Case{DeckParamUp2, 20, 15, 0, 30},
          Case{DeckBadStatusRegistance, 21, 15, 0, 32}, Case{DeckParamUp4, 10, 20, 0, 30},
          Case{DeckParamWaveUp1, 10, 12, 0, 0}, Case{DeckParamWaveUp1, 10, 12, 1, 12},
          Case{DeckParamWaveUp1, 10, 12, 7, 24}, Case{DeckAtkUp, 10, 10, 0, 0}}) {
        AbilityAffect affect = Effect(c.type, 0, {0, 1, 0});
        affect.conditionNum = 3;
        // Rates are read by the number of the bad state; the fifth entry belongs to Sleep.
        affect.resistBadStatusRate = {0, 0, 0, 0, c.rate};
        const auto values = BadStatusData::GetRegistValue(affect, deck, Decimal::Scaled(c.tenths, 1), c.wave);
        EXPECT_EQ(values[static_cast<size_t>(Sleep)], c.expected)
            << static_cast<int>(c.type) << " " << c.tenths << " " << c.wave;
    }
    auto help = std::make_shared<AbilityAffect>(Effect(DeckBadStatusRegistance));
    help->resistBadStatusRate = {0, 0, 0, 0, 30};
    // Two helpers add up to 60. The second call starts again from nothing, so it leaves 30 and not
    // 90.
    deck[0]->SetBadStatusData(nullptr, deck, {help, help});
    EXPECT_EQ(deck[0]->BadStatus.GetAffectRegistValue(Sleep), 60);
    deck[0]->SetBadStatusData(nullptr, deck, {help});
    EXPECT_EQ(deck[0]->BadStatus.GetAffectRegistValue(Sleep), 30);
}

TEST_F(CharaTest, BadStatesAndTheDice) {
    // Chances of 0 and 100 are settled without a draw, and 50 costs exactly one. This matters
    // because a needless draw would shift the later results of the same seed. What comes out for
    // 50 is not checked, as it depends on the seed.
    Random::InitState(1, true);
    const int32_t before = Random::random_cnt();
    EXPECT_FALSE(BadStatusSkillAffect::IsAddBadStatus(0));
    EXPECT_TRUE(BadStatusSkillAffect::IsAddBadStatus(100));
    EXPECT_EQ(Random::random_cnt(), before);
    BadStatusSkillAffect::IsAddBadStatus(50);
    EXPECT_EQ(Random::random_cnt(), before + 1);

    BadStatusData states;
    states.SetState(Poison, 2, 100);
    states.SetState(Sleep, 1, 0);
    // Laying Poison again replaces its value and moves it behind Sleep, instead of adding a second
    // entry.
    states.SetState(Poison, 3, 250);
    EXPECT_EQ(states.BadStateTypeOrderList, (std::vector{Sleep, Poison}));
    EXPECT_EQ(states.GetBadStatusValue(Poison), 250);
    states.SetState(BadStatusSkillAffect{});  // a skill that lays none
    states.RemoveState(Sleep);
    EXPECT_EQ(states.ValidatedBadStateTypes(), std::vector{Poison});
    states.RemoveStateAll();
    EXPECT_FALSE(states.IsBadStatus());
    EXPECT_EQ(states.GetBadStatusValue(Poison), 0);
}

// Curse changes the letter, Pollution its element; each is taken back by itself.
TEST_F(CharaTest, LettersUnderBadStates) {
    MakeDeck();
    const auto made = Make(20001);
    CharaData& chara = *made;
    // Applies the effect without laying the state, and returns the resulting letter. A word names
    // the new letter, a count moves along the row, and with neither the letter is drawn at random.
    const auto curse = [&](const std::string& word, int32_t count) {
        BadStatusSkillAffect affect;
        affect.type = Curse;
        affect.changeWord = word;
        affect.changeCount = count;
        chara.ChangedSkillAffect(affect);
        return chara.Kana.String();
    };
    struct Shift {
        char16_t from;
        int32_t count;
        const char* to;
    };
    // Behind や comes ゆ, behind わ comes ん, and behind ん the row begins again.
    for (const Shift& shift :
         {Shift{u'か', 1, "き"}, Shift{u'が', 2, "く"}, Shift{u'や', 1, "ゆ"}, Shift{u'わ', 1, "ん"},
          Shift{u'ん', 1, "あ"}, Shift{u'ん', 45, "ん"}, Shift{u'か', 2000000000, "は"}}) {
        // Setting the letter anew keeps the cases apart. The row has 45 letters, so 45 steps from
        // ん lead back to ん. A voiced letter starts from its plain one: が and two steps give く.
        // Huge counts wrap: 2000000000 mod 45 is 20, which leads from か, the 6th letter, to は, the
        // 26th.
        chara.Change(Kana(shift.from, 1));
        EXPECT_EQ(curse("", shift.count), shift.to) << shift.count;
    }
    EXPECT_EQ(curse("ら", 0), "ら");
    // A text that is no kana is ignored, and the letter from the call before stays.
    EXPECT_EQ(curse("x", 0), "ら");

    chara.SetBadState(Curse, 2, 0);
    chara.SetBadState(Pollution, 2, 0);
    BadStatusSkillAffect pollution;
    pollution.type = Pollution;
    pollution.changeElement = {1, 0, 0, 1};
    chara.ChangedSkillAffect(pollution);
    EXPECT_EQ(chara.KanaElement(), 1);  // the first mark stands for no element
    pollution.changeElement = {0, 0, 0, 1};
    chara.ChangedSkillAffect(pollution);
    EXPECT_EQ(chara.KanaElement(), 3);
    // Taking Curse away gives back the card's own letter but has to keep the foreign element,
    // which goes with Pollution.
    chara.RemoveBadState(Curse);
    EXPECT_EQ(chara.Kana.String(), "か");
    EXPECT_EQ(chara.KanaElement(), 3);
    chara.RemoveBadState(Pollution);
    EXPECT_EQ(chara.KanaElement(), 1);

    // Every plain letter can come, and nothing else.
    std::vector<int32_t> list(Random::ChangeNum);
    // A list that counts up makes the draws walk through the letter table slot by slot, so the
    // random choice becomes a fixed sequence.
    for (int32_t i = 0; i < Random::ChangeNum; ++i) list[i] = i;
    Random::InitState(1, 0, 0);
    Random::SetChangeList(list);
    std::string letters;
    // 46 draws pass the table once. The や row has five places, and its two gaps hold わ and ん. So わ
    // comes twice, in the gap and at the end, and を does not come at all.
    for (int i = 0; i < 46; ++i) letters += curse("", 0);
    EXPECT_EQ(letters, "あいうえおかきくけこさしすせそたちつてとなにぬねのはひふへほまみむめもやわゆんよらりるれろわ");
}

TEST_F(CharaTest, LettersToChooseFrom) {
    cards = {CardRow(20001)};
    cards[0].abilities = {1};
    auto words = AbilityRow(1, {AbilityType::DeckAddWords, AbilityType::CellChangeGuard});
    words.ability_detail[0].targetTxt = "まみまむめも";
    // Here attrs holds one element for each letter of targetTxt, not marks by index: six letters,
    // six times water.
    words.ability_detail[0].attrs = {2, 2, 2, 2, 2, 2};
    words.ability_detail[1].targetTxt = "や";  // there is no such gimmick
    abilities = {words};
    Load();
    const auto made = Make(20001);
    CharaData& chara = *made;
    const auto offered = [&] {
        std::string text;
        for (const Kana& kana : chara.GetChangeKanaList()) text += kana.String();
        return text;
    };
    // か and its voiced form come first, then the added letters in their order. The second ま is
    // skipped, and も would be the seventh.
    EXPECT_EQ(offered(), "かがまみむめ");        // no more than six, and none twice
    EXPECT_TRUE(chara.ElementCheck({0, 0, 1}));  // as it can carry a letter of water
    EXPECT_FALSE(chara.ElementCheck({0, 0, 1}, true));
    // Under Curse the added letters give way to the card's own pair. Letters of different elements
    // count as different, so the pair stays in the list twice.
    chara.SetBadState(Curse, 1, 0);
    EXPECT_EQ(offered(), "かがかが");  // in its own element and in water
}

TEST_F(CharaTest, SkillsAndWhatSetsThemOff) {
    cards = {CardRow(20001)};
    cards[0].skill_id = 1;
    cards[0].skill_trigger_id = 11;
    cards[0].super_skill_id = 2;
    cards[0].super_skill_trigger_ids = {12, 13};
    cards[0].abilities = {1};
    abilities = {AbilityRow(1, AbilityType::TableComboFever)};
    abilities[0].ability_detail[0].conditionCombo = 5;
    skills = {SkillRow(1), SkillRow(2), SkillRow(3)};
    Load();
    const auto made = Make(20001);
    CharaData& chara = *made;
    using Ids = std::vector<int32_t>;
    chara.ComboCount = 4;
    EXPECT_EQ(chara.SuperSkillTriggerIds(), (Ids{12, 13}));
    chara.ComboCount = 6;
    EXPECT_EQ(chara.SuperSkillTriggerIds(), Ids{2});
    // The value of TuneUp is the trigger that takes over, even though the combo is still high
    // enough for the fever.
    chara.SetBadState(TuneUp, 1, 31);
    EXPECT_EQ(chara.SuperSkillTriggerIds(), Ids{31});
    // Using the fever takes its 5 combos off: 6 - 5 = 1.
    chara.ConsumeComboCount();
    EXPECT_EQ(chara.ComboCount, 1);

    // The value is the id of the skill that takes over, and UpdateMutationData brings it in. The
    // super skill is gone meanwhile. Removing the state is enough to get skill 1 and its trigger
    // back, without another update.
    chara.SetBadState(Mutation, 1, 3);
    chara.UpdateMutationData();
    EXPECT_EQ(chara.skill()->id, 3);
    EXPECT_FALSE(chara.superSkill());
    EXPECT_EQ(chara.SkillTriggerId(), 4);
    EXPECT_EQ(chara.modelId(), 4021104);
    chara.RemoveBadState(Mutation);
    EXPECT_EQ(chara.skill()->id, 1);
    EXPECT_EQ(chara.SkillTriggerId(), 11);
}

// A trigger effect holds back the effect listed behind it in the same ability until its condition
// is met, while the trigger itself stays released.
TEST_F(CharaTest, TriggersSwitchTheEffectsBehindThem) {
    cards = {CardRow(20001), CardRow(20002)};
    cards[0].abilities = {1, 2};
    abilities = {AbilityRow(1, {AbilityType::DeckConditionTrigger, AbilityType::DeckAtkUp}),
                 AbilityRow(2, {AbilityType::DrawTriggerEnhanceSkill, AbilityType::DeckHpUp})};
    abilities[0].ability_detail[0].attrs = {0, 1};  // one more card of fire
    Load();
    const auto chara = Make(20001);
    const auto has = [&](AbilityType type) { return chara->HasReleasedAbility(type, GetAbilityFlags::None); };
    chara->UpdateDeckConditionTrigger({chara, Make(20002)});
    EXPECT_TRUE(has(AbilityType::DeckAtkUp));
    // The card does not count itself: it is of fire too, yet alone it leaves the trigger off. An
    // update can thus also take back an effect that was released before.
    chara->UpdateDeckConditionTrigger({chara});
    EXPECT_FALSE(has(AbilityType::DeckAtkUp));
    EXPECT_TRUE(has(AbilityType::DeckConditionTrigger));

    EXPECT_FALSE(has(AbilityType::DeckHpUp));
    chara->enableAbilityFlagDictionary[2] = true;
    chara->UpdateDrawTriggerEnhanceSkill();
    EXPECT_TRUE(has(AbilityType::DeckHpUp));
}

TEST_F(CharaTest, OnlyTheBestEffectAgainstAGimmickIsShown) {
    MakeDeck();
    const auto made = Make(20001);
    CharaData& chara = *made;
    auto ability = std::make_shared<AbilityData>();
    AbilityAffect guard = Effect(AbilityType::BlockSpikeGuard);
    AbilityAffect strong = guard;
    strong.dBoostValue = 5;
    for (const AbilityAffect& affect :
         {guard, Effect(AbilityType::DeckAtkUp), strong, Effect(AbilityType::DeckAtkUp)}) {
        ability->AllAffect.push_back(std::make_shared<AbilityAffect>(affect));
    }
    ability->AllAffect.erase(ability->AllAffect.begin());
    chara.additionalAbility.AddAbilityData(ability);
    EXPECT_EQ(chara.GetReleasedAbilityAffects(GetAbilityFlags::None).size(), 4u);
    // With the second argument, effects against the same gimmick compete and the one with the
    // highest boost stays, so four become three. The two DeckAtkUp effects are not against a
    // gimmick and both remain. The strong guard stands first, although a DeckAtkUp was pushed
    // before it.
    const auto shown = chara.GetReleasedAbilityAffects(GetAbilityFlags::None, true);
    ASSERT_EQ(shown.size(), 3u);
    EXPECT_EQ(shown[0]->dBoostValue, 5);
}

TEST_F(CharaTest, ConditionsOfASkill) {
    MakeDeck();
    Ivra::Scenes::Battle::AttackerBase attacker;
    attacker.charaData = Make(20001);
    attacker.element = 3;
    // Sets one field through a pointer to member and leaves the others at their defaults, so one
    // condition is tested at a time.
    const auto with = [](auto SkillAffect::*field, auto value) {
        SkillAffect affect;
        affect.*field = value;
        return affect;
    };
    struct HpCase {
        int32_t ratio;
        int64_t hp, maxHp;
        bool isActive;
    };
    // A positive ratio asks for at least that percentage, a negative one for at most, and 0 asks
    // for nothing. The bound itself belongs to both ranges. The percentage is not cut to a whole
    // number, or 1 of 3 would pass as 33. With a maximum of 0 the share counts as 0 percent, so
    // "at least 50" fails and "at most 50" holds.
    for (const HpCase& c :
         {HpCase{0, 0, 0, true}, HpCase{30, 300, 1000, true}, HpCase{30, 299, 1000, false},
          HpCase{-30, 300, 1000, true}, HpCase{-30, 301, 1000, false}, HpCase{-33, 1, 3, false},  // 33.3 percent
          HpCase{50, 5, 0, false}, HpCase{-50, 5, 0, true}}) {
        EXPECT_EQ(with(&SkillAffect::activate_hp_ratio, c.ratio).IsActivateHpRatio(c.hp, c.maxHp), c.isActive)
            << c.ratio << " " << c.hp;
    }
    // One fitting letter in the text is enough here, unlike for abilities, where か fails against
    // かき. The voiced が is a letter of its own.
    EXPECT_TRUE(with(&SkillAffect::target_text, std::string("きか")).IsActivateWord(attacker));
    EXPECT_FALSE(with(&SkillAffect::target_text, std::string("が")).IsActivateWord(attacker));
    EXPECT_FALSE(with(&SkillAffect::activate_combo_cnt, 3).IsActivateComboCnt(2));
    EXPECT_FALSE(with(&SkillAffect::activate_ability_id, 6).IsActivateEnableAbility(attacker));
    EXPECT_FALSE(with(&SkillAffect::activate_word_cnt, 4).IsActivateWordCnt(attacker));
    auto word = std::make_shared<Ivra::WordCheckResult>();
    word->length = 4;
    attacker.relatedWords = {word};
    EXPECT_TRUE(with(&SkillAffect::activate_word_cnt, 4).IsActivateWordCnt(attacker));
    EXPECT_FALSE(with(&SkillAffect::activate_theme_no, 7).IsActivateThemeNo(attacker));

    // Uses are counted under the target skill, here 9. One use of two leaves room, the second
    // reaches the limit.
    SkillAffect limited = with(&SkillAffect::count_max, 2);
    limited.target_skill = 9;
    attacker.charaData->useSkillCountDictionary[9] = 1;
    EXPECT_TRUE(limited.IsActivateUseCount(attacker));
    attacker.charaData->useSkillCountDictionary[9] = 2;
    EXPECT_FALSE(limited.IsActivateUseCount(attacker));

    SkillData skill(SkillRow(1));
    // Without Pollution this changes nothing. With it, the second call writes the attacker's
    // element, 3, and not the card's fire, into the skill that was passed in.
    SkillData::ChangeSkillElementBadStatus(&skill, attacker);
    EXPECT_EQ(skill.mainAffect()->element, 0);
    attacker.charaData->SetBadState(Pollution, 1, 0);
    SkillData::ChangeSkillElementBadStatus(&skill, attacker);
    EXPECT_EQ(skill.mainAffect()->element, 3);
}

TEST_F(CharaTest, SkillIcons) {
    auto partner = SkillRow(2, SkillCategory::Heal);
    auto combination = SkillRow(3, SkillCategory::CombinationAttack);
    combination.skill_detail.push_back({.targetSkill = 2});
    auto loop = SkillRow(4, SkillCategory::CombinationAttack);
    // This skill names itself as its partner. The search has to end with a fallback icon instead
    // of going round for ever.
    loop.skill_detail.push_back({.targetSkill = 4});
    skills = {partner, combination, loop};
    Load();
    EXPECT_EQ(store().GetSkillData(3)->IconName(), "1020");
    EXPECT_EQ(store().GetSkillData(4)->IconName(), "0000");

    auto row = SkillRow(1, SkillCategory::DamageFix);
    row.skill_detail[0].count = 3;
    row.skill_detail[0].target = static_cast<int32_t>(AffectTarget::EnemyAll);
    EXPECT_EQ(SkillData(row).IconName(), "1013");
    row = SkillRow(1, SkillCategory::BuffHeal);
    row.skill_detail[0].buff_hp_recovery_rate = -1;
    EXPECT_EQ(SkillData(row).IconName(), "1042");
    row.skill_detail.clear();
    EXPECT_EQ(SkillData(row).IconName(), "0000");
    // The given element goes last, behind the others in rising order. There are just five places,
    // so 6, which lies outside 1 to 5, takes the last one and pushes 5 out.
    EXPECT_EQ(SkillData::GetSkillFiveElementAttackOrder(3), (std::array{1, 2, 4, 5, 3}));
    EXPECT_EQ(SkillData::GetSkillFiveElementAttackOrder(6), (std::array{1, 2, 3, 4, 6}));
}

// Data can be lacking in three ways: no card at all, a CardData without a base, or a null
// CardData. The getters have to answer each with null, an empty value or 0.
TEST_F(CharaTest, ACardThatIsNotKnownHasNoLetterAndNoSkill) {
    Load();
    for (const CharaData& chara :
         {CharaData(), CharaData(std::make_shared<CardData>(Owned(5), nullptr)), CharaData(nullptr)}) {
        EXPECT_TRUE(chara.Kana.Empty());
        EXPECT_FALSE(chara.skill());
        EXPECT_EQ(chara.TotalHp(), 0);
        EXPECT_EQ(chara.KanaElement(), 0);
        EXPECT_TRUE(chara.SkillTriggerTexts().empty());
        EXPECT_TRUE(chara.GetAllKanas(true).empty());
    }
}

}  // namespace
