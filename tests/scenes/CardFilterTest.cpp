#include "api/card/Card.h"
#include "api/home/Home.h"
#include "data/cards/CardData.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "scenes/cards/FilterConditionTool.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/filter/Scene.h"
#include "scenes/cards/filter/detail/Scene.h"
#include "tests/scenes/SceneTest.h"

using namespace Ivra;
using namespace Ivra::Scenes::Common;
using namespace Ivra::Scenes::Common::CardFilter;
using enum FilterType;
using testing::ElementsAre;
using Util::Context;

namespace {

using Ids = std::vector<int32_t>;
using Choice = std::pair<FilterType, int64_t>;

constexpr int64_t Bit(int32_t value) { return int64_t{1} << value; }

// A player with the cards 1 to 12, each of which can do one thing.
class CardFilterTest : public SceneTest {
protected:
    CardFilterTest() {
        Load("ability_luck_boosts", R"([
            {"boost_id": 1, "rarity4": [{"luck_lv": 1, "value": 100}, {"luck_lv": 50, "value": 200}]},
            {"boost_id": 2, "rarity4": [{"luck_lv": 1, "value": 99}, {"luck_lv": 50, "value": 100}]}])");
        // Killer of dragons; the letters か and き, the first of them in fire; against spikes; against shields; through
        // barriers, and only after a trigger; turns into card 7; a heal core; against poison; a table's defence; makes
        // the whole hand stronger; keeps poison off.
        Load("abilities", R"([
            {"uniq_id": 1, "ability_detail": [{"type": 104000, "races": [0, 0, 0, 0, 1]}]},
            {"uniq_id": 2, "ability_detail": [
                {"type": 174000, "targetTxt": "かき", "attrs": [1, 3], "abiBoostbyLuck": 1}]},
            {"uniq_id": 3, "ability_detail": [{"type": 190300}]},
            {"uniq_id": 4, "ability_detail": [{"type": 190402}]},
            {"uniq_id": 5, "ability_detail": [{"type": 290000}, {"type": 162000}]},
            {"uniq_id": 6, "ability_detail": [{"type": 176000, "targetCard": 7}]},
            {"uniq_id": 7, "ability_detail": [{"type": 192000, "abiBoostbyLuck": 2}]},
            {"uniq_id": 8, "ability_detail": [{"type": 110000, "resist": [0, 20]}]},
            {"uniq_id": 9, "ability_detail": [{"type": 116000}]},
            {"uniq_id": 10, "ability_detail": [{"type": 105000}]},
            {"uniq_id": 11, "ability_detail": [{"type": 113000, "resist": [0, 100]}]}])");
        // Strikes twice; one of three; heals and strikes; weakens enemies; all together; makes enemies strike less
        // hard, and friends harder.
        Load("skills", R"([
            {"uniq_id": 1, "skill_detail": [{"type": 101000, "target": 1, "count": 1},
                                            {"type": 101000, "target": 1, "count": 1}]},
            {"uniq_id": 2, "skill_detail": [{"type": 110000, "target": 1}, {"type": 101000, "target": 1, "count": 3}]},
            {"uniq_id": 3, "skill_detail": [{"type": 102000, "target": 4}, {"type": 101000, "target": 2, "count": 1}]},
            {"uniq_id": 4, "skill_detail": [{"type": 103001, "target": 2, "buff_decre_damage_rate": -10}]},
            {"uniq_id": 5, "skill_detail": [{"type": 120000, "target": 1}]},
            {"uniq_id": 6, "skill_detail": [{"type": 103000, "target": 2, "buff_atk_add_rate": -20}]},
            {"uniq_id": 7, "skill_detail": [{"type": 103000, "target": 6, "buff_atk_add_rate": 20}]}])");
        Load("skill_triggers", R"([{"uniq_id": 1, "min": 4, "init_val": "あか"},
                                   {"uniq_id": 2, "theme_id": 3, "final_val": "ん"}])");
        Load("card_groups", R"([{"card_group_id": 9, "card_group_name": "nine"},
                                {"card_group_id": 4, "card_group_name": "four"}])");
        Load("cards", R"([
            {"base_id": 1, "element": 1, "rarity": 4, "species": 1, "abilities": [1], "card_groups": [9], "skill_id": 6},
            {"base_id": 2, "element": 2, "rarity": 4, "species": 4, "abilities": [2], "base_word": 12354},
            {"base_id": 3, "element": 3, "rarity": 1, "species": 2, "abilities": [3]},
            {"base_id": 4, "element": 3, "rarity": 2, "species": 2, "abilities": [3, 4]},
            {"base_id": 5, "element": 7, "rarity": 4, "species": 2, "abilities": [5]},
            {"base_id": 6, "element": 5, "rarity": 4, "species": 2, "abilities": [6]},
            {"base_id": 7, "element": 5, "rarity": 4, "species": 2, "abilities": [7], "skill_id": 5},
            {"base_id": 8, "element": 5, "rarity": 4, "species": 2, "abilities": [8], "skill_id": 1,
             "skill_trigger_id": 1},
            {"base_id": 9, "element": 5, "rarity": 4, "species": 2, "skill_id": 2, "skill_trigger_id": 2, "abilities": [11]},
            {"base_id": 10, "element": 5, "rarity": 4, "species": 2, "skill_id": 3, "abilities": [9]},
            {"base_id": 11, "element": 5, "rarity": 4, "species": 2, "skill_id": 4},
            {"base_id": 12, "element": 6, "rarity": 6, "species": 7, "card_type": 1, "evolve_base_id": 12, "skill_id": 7,
             "abilities": [10]},
            {"base_id": 13, "element": 6, "rarity": 6, "species": 7, "card_type": 1, "evolve_base_id": 12},
            {"base_id": 20, "element": 6, "rarity": 6, "species": 7, "card_type": 1, "evolve_base_id": 20},
            {"base_id": 21, "element": 6, "rarity": 6, "species": 7, "card_type": 1, "evolve_base_id": 20},
            {"base_id": 22, "element": 6, "rarity": 6, "species": 7, "card_type": 2, "evolve_base_id": 22},
            {"base_id": 23, "element": 6, "rarity": 6, "species": 7, "card_type": 5, "evolve_base_id": 23}])");
        Util::Records<Http::Card::CardInfo> cards;
        for (int32_t id = 1; id <= 12; ++id) {
            auto card = std::make_shared<Http::Card::CardInfo>();
            card->card_id = card->base_id = id;
            card->luk = 10;
            card->get_date = 1;
            cards.push_back(std::move(card));
        }
        Context::data().UpdateUserCardDataList(cards);
    }
    ~CardFilterTest() override { Context::DeleteRepository(); }

    static void Load(const char* table, const char* rows) { Util::LoadMasterTable(Context::data(), table, rows); }
    static void ShowFunction(int32_t type) {
        auto flag = std::make_shared<Http::Home::AvailableFunctionFlag>();
        flag->type = type;
        flag->status = 1;
        Context::data().AvailableFunctionList.push_back(std::move(flag));
    }
    static Ids Filtered() {
        Ids ids;
        for (const auto& card : FilterConditionTool::GetFilteredCardList()) ids.push_back(card->baseId());
        return ids;
    }
};

TEST_F(CardFilterTest, EachChoiceFindsItsCards) {
    using Keys = Ivra::Scenes::Setting::PrefsManager::Filter;
    struct Case {
        const char* what;
        std::vector<Choice> choices;
        Ids expected;
        std::vector<const char*> options = {};
    };
    const Case cases[] = {
        {"either element", {{FIRE, 1}, {WATER, 1}}, {1, 2}},
        {"an element and a people", {{WOOD, 1}, {GOD, 1}}, {}},
        {"the two lowest rarities share a button", {{N_HN, 1}}, {3, 4}},
        {"an added letter's element", {{FIRE, 1}}, {1, 2}, {Keys::OPTION_SUB_ELEMENT}},
        {"too little luck for the second letter",
         {{WOOD, 1}},
         {3, 4},
         {Keys::OPTION_SUB_ELEMENT, Keys::OPTION_RELEASED_ABILITY_KANA_ONLY}},
        {"its own letter, or an added one", {{OTHER_WORD, Bit(1) | Bit(7)}}, {2}},
        {"き needs more luck", {{OTHER_WORD, Bit(7)}}, {}, {Keys::OPTION_RELEASED_ABILITY_KANA_ONLY}},
        {"groups in the order of their numbers", {{OTHER_GROUP, Bit(1)}}, {1}},
        {"either gimmick", {{SHIELD, 1}, {SPIKE, 1}}, {3, 4}},
        {"both gimmicks", {{SHIELD, 1}, {SPIKE, 1}}, {4}, {Keys::OPTION_GIMMICK_FULL_MATCHING}},
        {"poison", {{POISON, 1}}, {8, 9}},
        {"killers of fire or dragons", {{ABILITY_KILLER, Bit(0) | Bit(10)}}, {1}},
        {"after a trigger", {{ABILITY_BARRIER_PENETRATION, 1}}, {}},
        {"after a trigger, in battle", {{ABILITY_BARRIER_PENETRATION, 1}}, {5}, {Keys::OPTION_VALIDATE_IN_BATTLE}},
        {"a switch is on at 1 alone", {{ABILITY_WORD_CHANGE, 2}, {FIRE, 1}}, {1}},
        {"a core", {{ABILITY_CORE_GIMMICK, 3}}, {7}},
        {"a core that it turns into", {{ABILITY_CORE_GIMMICK, 2}}, {6, 7}, {Keys::OPTION_VALIDATE_IN_BATTLE}},
        {"a luck of 0.99", {{ABILITY_CORE_GIMMICK, 2}}, {}, {Keys::OPTION_RELEASED_ABILITY_KANA_ONLY}},
        {"defence on the table, whatever against", {{TABLE_DEF_UP, 1}}, {10}},
        {"one blow", {{SKILL_ATTACK, Bit(0)}}, {}},
        {"several blows", {{SKILL_ATTACK, Bit(2)}}, {8}},
        {"heals alone", {{SKILL_HEAL, Bit(0)}}, {}},
        {"heals and strikes", {{SKILL_HEAL, Bit(1)}}, {10}},
        {"weak enemies", {{SKILL_BUFF, Bit(2)}}, {11}},
        {"strong friends", {{SKILL_BUFF, Bit(0)}}, {12}},
        {"the whole hand, whatever its elements", {{DRAW_ATK_UP, Bit(3)}}, {12}},
        {"all together, also once it has changed", {{SKILL_COMBINATION, 1}}, {6, 7}},
        {"four letters", {{SKILL_CONDITION_WORD_NUM, Bit(1)}}, {8}},
        {"begins with か", {{SKILL_CONDITION_INITIAL, Bit(6)}}, {8}},
        {"ends with ん, the last letter of all", {{SKILL_CONDITION_END, Bit(51)}}, {9}},
        {"a theme", {{SKILL_CONDITION_THEME, 1}}, {9}},
        {"no group has this number", {{OTHER_GROUP, -1}}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        for (const auto& [type, choice] : c.choices) FilterChoice::Store(type, choice);
        for (const char* option : c.options) Ivra::Scenes::Setting::PrefsManager::SetBool(option, true);
        EXPECT_EQ(Filtered(), c.expected);
        Engine::Settings::DeleteAll();
    }
    EXPECT_EQ(Filtered().size(), 12u);
}

// What the game doesn't show yet can't be undone, either.
TEST_F(CardFilterTest, AHiddenChoiceDoesNotCount) {
    FilterChoice::Store(HEAVEN, 1);
    FilterChoice::Store(ABILITY_KILLER, Bit(6));
    EXPECT_EQ(Filtered().size(), 12u);
    EXPECT_FALSE(FilterConditionTool::CheckIsAnySelected());
    ShowFunction(4);
    EXPECT_THAT(Filtered(), ElementsAre());
    FilterChoice::Store(ABILITY_KILLER, 0);
    EXPECT_THAT(Filtered(), ElementsAre(5));
}

// One sample of each family, and none of enemies and tokens; they can be sorted by what only owned cards have.
TEST_F(CardFilterTest, MissingCardsJoinTheList) {
    FilterChoice::Store(OTHER_NOT_POSSESSION, 1);
    FilterChoice::Store(UR, 1);
    EXPECT_THAT(Filtered(), ElementsAre(12, 20));
    CardSort::SortTool::Store(CardSort::BUTTON_TYPE::LV, true);
    EXPECT_EQ(FilterConditionTool::DoSelect().size(), 2u);
    EXPECT_EQ(Context::data().UserCardDataList.size(), 2u);
}

// One of several values is a mark on a toggle. Only a decision counts, and what isn't shown stays as it was.
TEST_F(CardFilterTest, TheChooserHandsBackWhatWasDecided) {
    namespace SubWindow = CardFilter::SubWindow;
    std::vector<int32_t> decided;
    const auto open = [&decided](FilterType type, int32_t chosen) {
        Open("Common.CardFilter.SubWindow",
             std::make_shared<SubWindow::Argument>(type, chosen, [&](int32_t now) { decided.push_back(now); }));
    };
    const auto tap = [](size_t place) {
        Tap(*Engine::SceneObject::Find("panel")->transform->Children().at(place)->gameObject);
    };
    open(SKILL_ATTACK, 5);
    Show("filter-chooser");
    tap(1);
    PressBack();
    open(SKILL_ATTACK, 5);
    tap(1);
    Tap("closeButton");
    EXPECT_THAT(decided, ElementsAre());
    open(SKILL_ATTACK, 5);
    tap(1);
    TapButton("collection_filter_exec");
    EXPECT_THAT(decided, ElementsAre(7));
    open(ABILITY_KILLER, Bit(6) | Bit(1));
    Show("filter-chooser-elements");
    tap(6);  // the first people, since the last element is missing
    TapButton("collection_filter_exec");
    EXPECT_EQ(decided.back(), Bit(6) | Bit(1) | Bit(7));
}

// Options count as soon as they are switched; the filter below shows that one is on.
TEST_F(CardFilterTest, OptionsAndTabsTellTheirState) {
    FilterChoice::Store(SPIKE, 1);
    FilterChoice::Store(ABILITY_KILLER, Bit(0) | Bit(10));
    Open("Common.CardFilter", std::make_shared<CardFilter::Argument>(FilterConditionTool::Cards(), nullptr));
    Wait(0.5f);
    Show("filter-tabs");
    TapButton("collection_filter_option");
    ASSERT_EQ(Current(), "Common.CardFilter.FilterOption");
    Tap("checkButton");
    Show("filter-options");
    PressBack();
    ASSERT_EQ(Current(), "Common.CardFilter");
    EXPECT_TRUE(OptionFlags::Load().IsOptionGimmickFullMatching);
    EXPECT_TRUE(Engine::SceneObject::Find("imgOption")->IsActive());
    for (const char* tab : {"tabs0", "tabs3", "tabs4"})
        Tap(*Engine::SceneObject::Find(tab)->transform->Find("btnSelectButton")->gameObject);
    Show("filter-open");
    TapButton("collection_filter_reset");
    Tap("closeButton");
    EXPECT_TRUE(FilterConditionTool::IsSelected(SPIKE)) << "nothing was decided";
}

}  // namespace
