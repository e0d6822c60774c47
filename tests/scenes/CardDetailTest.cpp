#include "api/card/Card.h"
#include "api/card/EvolveNavi.h"
#include "api/event/Event.h"
#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "api/user/User.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardElement.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/detail/Scene.h"
#include "scenes/detail/ability/View.h"
#include "scenes/detail/how_to_get/Scene.h"
#include "scenes/detail/skill/View.h"
#include "tests/scenes/SceneTest.h"
#include "tests/words/Fixtures.h"
#include "widgets/CharaAuraView.h"
#include "words/logic/WordLogic.h"

using namespace Ivra::Scenes::Common;
using Gallery::Cast;
using Ivra::Util::Context;

namespace {

class CardDetailTest : public SceneTest {
protected:
    CardDetailTest() {
        Cast::Load();
        Context::data().user->tutorial = std::make_shared<Ivra::Http::User::Tutorial>();
        Context::data().user->tutorial->step = Ivra::TutorialDef::TUTORIAL_COMPLETE;
    }
    ~CardDetailTest() override { Context::DeleteRepository(); }

    static void OpenDetail(Charadetail::Options options) {
        Open("Common.Charadetail", std::make_shared<Charadetail::Argument>(std::move(options)));
        Wait(1.2f);
    }
    // The view that lies on top.
    template <class View>
    static View& Newest() {
        View* newest = nullptr;
        for (const Engine::Transform* root : Engine::SceneObject::Roots()) {
            for (auto* view : root->gameObject->GetComponentsInChildren<View>()) newest = view;
        }
        return *newest;
    }
    static Charadetail::View& Detail() { return Newest<Charadetail::View>(); }
    // The foxes' second form is an ability that players buy.
    static Cast::Card Fox(bool isBought) {
        auto fox = Cast::Make(2011337, 50, 80);
        auto bonus = std::make_shared<Ivra::Http::Battle::LimitBonus>();
        *bonus = {6, 264, isBought, isBought, 1};
        fox->individual->limit_bonus.push_back(std::move(bonus));
        fox->UpdateIndividual(fox->individual);
        return fox;
    }
};

TEST_F(CardDetailTest, TellsWhatACardCanDo) {
    int closed = 0;
    OpenDetail({.card = Cast::Make(2010001, 5, 3),
                .enableBringup = true,
                .closed = [&closed](int32_t) { ++closed; },
                .enableInfoButton = true});
    Show("card-detail");
    EXPECT_EQ(Detail().txtLevel->GetText(), "5");
    EXPECT_FALSE(Detail().txtCautionStatement->gameObject->IsActiveSelf());
    Tap("leaderAbilityView");
    ASSERT_EQ(Current(), "Common.Charadetail.AbilityDetail");
    Show("card-detail-ability");
    PressBack();
    ASSERT_EQ(Current(), "Common.Charadetail");
    Wait(0.5f);
    // Words with the card's letter that set its skill off.
    Ivra::WordLogic::Instance()->Build(
        WordFixtures::MakeDictionary(std::vector<const char*>{"くじら", "くるま", "さくら", "いぬ", "くま"}));
    EXPECT_EQ(Engine::EventSystem::Tap("NomalSkillView/panel"), "");
    ASSERT_TRUE(StepUntil([] { return Current() == "Common.Charadetail.Skill"; }));
    Wait(1);
    Show("card-detail-skill");
    Tap("wordTab");
    Show("card-detail-words");
    std::string words;
    for (const auto* cell :
         Engine::SceneObject::Find("rscrV")->GetComponentsInChildren<Charadetail::Skill::SkillWordCell>())
        words += cell->txtWord->GetText() + " ";
    EXPECT_THAT(words, testing::AllOf(testing::HasSubstr("さくら"), testing::Not(testing::HasSubstr("くま"))));
    PressBack();
    PressBack();
    EXPECT_EQ(Current(), "Empty");
    EXPECT_EQ(closed, 1);
}

TEST_F(CardDetailTest, FullValuesHaveTheirMarks) {
    struct Case {
        int32_t baseId, level, luck, points;
        const char *shownLevel, *shownLuck, *plus, *shownPoints;  // nullptr: a mark stands there
    };
    const Case cases[] = {
        {2010001, 69, 89, 999, "69", "89", "", "999"},
        {2010001, 70, 93, 1000, "<color=#00FF00FF>70</color>", "<color=#00FF00FF>90</color>", "(+3)", "999+"},
        {2020001, 99, 105, 0, nullptr, nullptr, "(+6)", "0"}};
    for (const Case& it : cases) {
        const auto card = Cast::Make(it.baseId, it.level, it.luck);
        card->individual->bonus_pt = it.points;
        OpenDetail({.card = card});
        Show("card-detail-level" + std::to_string(it.level));
        const Charadetail::View& view = Detail();
        EXPECT_EQ(view.anmLvFull->gameObject->IsActiveSelf(), !it.shownLevel);
        EXPECT_EQ(view.anmLukFull->gameObject->IsActiveSelf(), !it.shownLuck);
        if (it.shownLevel) {
            EXPECT_EQ(view.txtLevel->GetText(), it.shownLevel);
        }
        if (it.shownLuck) {
            EXPECT_EQ(view.txtLuk->GetText(), it.shownLuck);
        }
        EXPECT_EQ(view.txtLuckPlus->GetText(), it.plus);
        EXPECT_EQ(view.txtLb->GetText(), it.shownPoints);
        PressBack();
    }
}

TEST_F(CardDetailTest, ShowsASampleAtItsBest) {
    OpenDetail(
        {.card = Cast::Make(2010004, 1, 1), .enableHowToGet = true, .isSampleChara = true, .enableInfoButton = true});
    Show("card-detail-sample");
    EXPECT_TRUE(Detail().txtCautionStatement->gameObject->IsActiveSelf());
    EXPECT_NE(Detail().txtLevel->GetText(), "1");
    EXPECT_TRUE(Detail().superSkillToggle->IsOn());
    Tap("btnCharaInfo");
    Wait(1.5f);
    ASSERT_EQ(Current(), "Common.Charadetail.Info");
    Show("card-detail-info");
}

// What was locked before opens before the player's eyes, once.
TEST_F(CardDetailTest, ShowsWhatAnEvolutionHasBrought) {
    Open("Common.Charadetail", std::make_shared<Charadetail::Argument>(Charadetail::Options{
                                   .card = Cast::Make(2020001, 1, 90), .beforeEvolveId = 2010001}));
    const Charadetail::View& view = Detail();
    const float before = view.imgHpFrame->transform->Size().x;
    Show("card-detail-evolved-1");
    EXPECT_TRUE(view.skillToggle->IsOn());
    EXPECT_EQ(view.txtLvUp->GetText(), "+" + std::to_string(view.card()->master()->max_lv - 70));
    Wait(1);
    Show("card-detail-evolved-2");
    Wait(3);
    Show("card-detail-evolved-3");
    EXPECT_GT(view.imgHpFrame->transform->Size().x, before);
    EXPECT_TRUE(view.superSkillToggle->IsOn());
    Tap("leaderAbilityView");
    PressBack();
    Wait(0.5f);
    EXPECT_TRUE(view.superSkillToggle->IsOn());
    EXPECT_FALSE(Engine::SceneObject::Find("SuperSkillView/panel/objSkillLockRoot"));
}

// A form that isn't bought can be looked at, and is forgotten whichever way the player leaves.
TEST_F(CardDetailTest, ABorrowedFormStaysBehind) {
    const auto fox = Fox(false);
    OpenDetail({.card = fox, .enableBringup = true});
    Tap("switchCharaButton");
    Wait(1);
    Show("card-detail-borrowed-form");
    EXPECT_TRUE(Detail().unlockObject->IsActiveSelf());
    EXPECT_NE(Detail().txtTitle->GetText(), fox->BaseMaster->name);
    EXPECT_FALSE(Detail().btnBringUp->gameObject->IsActiveSelf());
    PressBack();
    EXPECT_EQ(Current(), "Empty");
    EXPECT_FALSE(fox->IsModeShifted());

    const auto bought = Fox(true);
    OpenDetail({.card = bought});
    Tap("switchCharaButton");
    Wait(1);
    EXPECT_TRUE(bought->IsModeShifted());
    EXPECT_FALSE(Detail().unlockObject->IsActiveSelf());
    Tap("switchCharaButton");
    Wait(1);
    EXPECT_FALSE(bought->IsModeShifted());
    PressBack();
    OpenDetail({.card = bought, .disableModeShift = true});
    EXPECT_FALSE(Detail().switchCharaButton->gameObject->IsActiveSelf());
}

// The table limits luck by rarity, and rounds its products up.
TEST_F(CardDetailTest, AbilitiesGrowInRangesOfLuck) {
    const auto list = [](int32_t abilityId, int32_t baseId, int32_t luck) {
        std::string text;
        for (const auto& range : Charadetail::AbilityDetail::CellInfo::List(*Context::data().GetAbilityData(abilityId),
                                                                            *Cast::Make(baseId, 1, luck))) {
            text += (range.isReached ? "*" : "") + std::to_string(range.luckMinNum) + "-" +
                    std::to_string(range.luckMaxNum) + " " + range.msg + "\n";
        }
        return text;
    };
    EXPECT_EQ(list(217, 2011529, 50), "0-44 攻撃力＋60\n*45-89 攻撃力＋78\n90-99 攻撃力＋105\n");
    EXPECT_EQ(list(101, 2021529, 99),
              "0-49 攻撃力＋20％　HP＋20％\n50-98 攻撃力＋28％　HP＋28％\n*99-99 攻撃力＋40％　HP＋40％\n");
    EXPECT_EQ(list(262, 2011325, 50), "") << "letters are no numbers";
    OpenDetail({.card = Cast::Make(2011529, 1, 50)});
    Scenes::AddScene("Common.Charadetail.AbilityDetail", std::make_shared<Charadetail::AbilityDetail::Argument>(
                                                             217, Cast::Make(2011529, 1, 50), false, nullptr));
    Wait(0.5f);
    Tap("abilityBoostToggle");
    Show("card-detail-luck");
}

// A trial that hasn't begun leads nowhere, but the other ways stay open.
TEST_F(CardDetailTest, TellsWhereACardCanBeHad) {
    auto routes = std::make_shared<Ivra::Http::Card::GetCardObtainRouteResponse>();
    routes->trial = std::make_shared<Ivra::Http::Event::EventInfo>();
    routes->trial->event_start_ts = routes->trial_start_ts = 4'102'444'800;
    routes->enabled_gacha = true;
    Open("Common.Charadetail.HowToGet",
         std::make_shared<Charadetail::HowToGet::Argument>(Cast::Make(2010004, 1, 1), routes));
    Show("card-detail-how-to-get");
    const auto& view = Newest<Charadetail::HowToGet::View>();
    EXPECT_TRUE(view.trialStartRoot->IsActiveSelf());
    Tap("btnTrial");
    EXPECT_EQ(Current(), "Common.Charadetail.HowToGet");
    EXPECT_TRUE(view.onClickGacha);
    EXPECT_FALSE(view.btnShop->btn->IsInteractable());
}

// Every row has its place.
TEST_F(CardDetailTest, AllAbilitiesFit) {
    OpenDetail({.card = Cast::Make(2010001, 1, 1)});
    const Charadetail::View& view = Detail();
    for (const auto& [id, row] : Context::data().CardBaseDataList())
        EXPECT_LE(CardData(nullptr, row).NormalAbilities().size(), view.abilityViewList.size()) << id;
}

// Its animations are known by these names; a rarity that doesn't exist leaves them as they are.
TEST_F(CardDetailTest, TheAuraTellsElementAndRarity) {
    using Ivra::CardElement;
    auto* aura = Ivra::Scenes::Battle::CharaAuraView::Create(nullptr);
    const auto on = [aura] {
        std::string names;
        for (const char* part : {"animAttribute", "animRarity"}) {
            const auto* animator =
                aura->transform->Find("effectRoot/" + std::string(part))->gameObject->GetComponent<Engine::Animator>();
            for (const char* name :
                 {"Fire", "Water", "Wood", "Light", "Dark", "Mei", "Heaven", "RarityHigh", "RaritySuper"}) {
                if (animator->GetBool(name)) names += std::string(name) + " ";
            }
        }
        return names;
    };
    const struct {
        CardElement element;
        int32_t rarity;
        const char* shown;
    } cases[] = {{CardElement::Dark, 4, "Dark RarityHigh "},
                 {CardElement::Heaven, 6, "Heaven RarityHigh RaritySuper "},
                 {CardElement::Fire, 7, "Fire RarityHigh RaritySuper "},
                 {CardElement::None, 3, ""}};
    for (const auto& [element, rarity, shown] : cases) {
        aura->SetRarity(rarity);
        aura->SetAttribute(element);
        EXPECT_EQ(on(), shown);
    }
    Engine::SceneObject::Destroy(aura->gameObject);
}

}  // namespace
