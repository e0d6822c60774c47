#include "api/master/Card.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardElement.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/detail/Scene.h"
#include "tests/scenes/SceneTest.h"
#include "tests/words/Fixtures.h"
#include "words/logic/WordLogic.h"

using namespace Ivra::Scenes::Common;
using Gallery::Cast;

namespace {

class CardDetailTest : public SceneTest {
protected:
    CardDetailTest() { Cast::Load(); }
    ~CardDetailTest() override { Ivra::Util::Context::DeleteRepository(); }

    static void OpenDetail(Charadetail::Options options) {
        Open("Common.Charadetail", std::make_shared<Charadetail::Argument>(std::move(options)));
        Wait(1.2f);
    }
    static Charadetail::View& Detail() { return *Charadetail::View::Create(); }
};

TEST_F(CardDetailTest, TellsWhatACardCanDo) {
    int closed = 0;
    OpenDetail({.card = Cast::Make(2010001, 5, 3), .closed = [&closed](int32_t) { ++closed; }});
    Show("card-detail");
    EXPECT_TRUE(Detail().txtLevel->GetText().starts_with("Lv 5 /"));
    EXPECT_EQ(Detail().txtCautionStatement->GetText(), "");
    Tap("leaderAbilityView");
    ASSERT_EQ(Current(), "Common.Charadetail.AbilityDetail");
    Show("card-detail-ability");
    Tap("closeButton");
    Wait(0.5f);
    ASSERT_EQ(Current(), "Common.Charadetail");
    // Words with the card's letter that set its skill off.
    Ivra::WordLogic::Instance()->Build(
        WordFixtures::MakeDictionary(std::vector<const char*>{"くじら", "くるま", "さくら", "いぬ", "くま"}));
    EXPECT_EQ(Engine::EventSystem::Tap("NomalSkillView"), "");
    ASSERT_TRUE(StepUntil([] { return Current() == "Common.Charadetail.Skill"; }));
    Wait(1);
    Show("card-detail-skill");
    const auto* text = Engine::SceneObject::Find("txtMsg")->GetComponent<Engine::Text>();
    EXPECT_THAT(text->GetText(),
                testing::AllOf(testing::HasSubstr("さくら"), testing::Not(testing::HasSubstr("くま"))));
    Tap("closeButton");
    Wait(0.5f);
    Tap("closeButton");
    Wait(0.5f);
    EXPECT_EQ(Current(), "Empty");
    EXPECT_EQ(closed, 1);
}

TEST_F(CardDetailTest, ShowsASampleAtItsBest) {
    const auto card = Cast::Make(2010004, 1, 1);
    OpenDetail({.card = card, .isSampleChara = true});
    Show("card-detail-sample");
    EXPECT_NE(Detail().txtCautionStatement->GetText(), "");
    EXPECT_FALSE(Detail().txtLevel->GetText().starts_with("Lv 1 /"));
}

// Every row has its place.
TEST_F(CardDetailTest, AllAbilitiesFit) {
    Charadetail::View& view = Detail();
    for (const auto& [id, row] : Ivra::Util::Context::data().CardBaseDataList())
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
