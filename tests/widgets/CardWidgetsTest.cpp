#include <algorithm>

#include "api/result/Result.h"
#include "assets/bundles/Manager.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/common/items/DropItemPart.h"
#include "tests/framework_ui/UiTest.h"
#include "widgets/CharaIconView.h"

using namespace Ivra::Scenes;
using Common::AbilityType;
using Common::CharaIconView;
using Gallery::Cast;

namespace {

class CardWidgetsTest : public UiTest {
protected:
    CardWidgetsTest() {
        ZLKIT::Text::Manager::Initialize("cus");
        Cast::Load();
    }
    ~CardWidgetsTest() override { Ivra::Util::Context::DeleteRepository(); }

    void Tap(const Engine::Component& widget) {
        Press(PointOf(widget));
        Release(PointOf(widget));
    }
    // Pictures come from another thread.
    void WaitForPictures() {
        for (int i = 0; i < 10; ++i) {
            Engine::Resources::FinishLoading();
            Step();
        }
    }
    // The sprites that show below an object, by name.
    static std::vector<std::string> Shown(const Engine::SceneObject& object, std::string_view beginning) {
        std::vector<std::string> names;
        for (const auto* image : object.GetComponentsInChildren<Engine::Image>()) {
            if (!image->IsEnabled() || !image->GetSprite()) continue;
            if (image->GetSprite()->name.starts_with(beginning)) names.push_back(image->GetSprite()->name);
        }
        return names;
    }
};

TEST_F(CardWidgetsTest, NumberStandsWhereItsAlignmentWants) {
    struct Case {
        int32_t number;
        const char* alignment;
        std::string digits;  // from the ones on
        std::vector<float> places;
    };
    // Digits are 13 wide; behind the thousands there is a space of 7.
    const Case cases[] = {
        {0, "_Right", "0", {-13}},
        {-5, "_Right", "0", {-13}},
        {42, "_Center", "24", {0, -13}},
        {42, "_Left", "24", {13, 0}},
        {1000, "_Right", "0001", {-13, -26, -39, -59}},
        {12345, "_Right", "9999", {-13, -26, -39, -59}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.number) + c.alignment);
        const std::string panel =
            R"({ "template": "Prefabs/_Common/UI/chara_param", "changes": { "objPosLv/numDispLv": {
            "components": { "Ivra.Scenes.CardNumDisp.CardNumDisp": { "alignType": ")" +
            std::string(c.alignment) + R"(" } } } } })";
        const auto* place = Make(panel)->transform->Find("objPosLv/numDispLv");
        auto* number = place->gameObject->GetComponent<CardNumDisp::CardNumDisp>();
        const auto* digits = place->Find("digits");
        number->setNum(c.number, "#00FF00FF");
        std::string shown;
        std::vector<float> places;
        for (const auto* digit : digits->Children()) {
            const auto* image = digit->gameObject->GetComponent<Engine::Image>();
            if (!image->IsEnabled()) continue;
            shown += image->GetSprite()->name.back();
            places.push_back(digit->AnchoredPosition().x);
            EXPECT_EQ(image->GetColor(), (Engine::Color{0, 1, 0, 1}));
        }
        EXPECT_EQ(shown, c.digits);
        EXPECT_EQ(places, c.places);
        number->setActive(false);
        const auto* ones = digits->Child(0)->gameObject->GetComponent<Engine::Image>();
        EXPECT_EQ(ones->GetColor(), (Engine::Color{0, 0.5f, 0, 1}));
    }
}

// Three abilities against two gimmicks, one of them in its stronger form, and one that has nothing to do with any.
TEST_F(CardWidgetsTest, IconShowsTheBestAbilityAgainstEachGimmick) {
    const auto chara = std::make_shared<Common::CharaData>(Cast::Make(2010001, 10, 3));
    const auto ability = [](AbilityType type, int32_t strength) {
        auto made = std::make_shared<Common::AbilityData>();
        made->isRelease = made->isGet = true;
        made->AllAffect = {std::make_shared<Common::AbilityAffect>()};
        made->AllAffect[0]->type = type;
        made->AllAffect[0]->dBoostValue = strength;
        return made;
    };
    chara->normalAbilities = {ability(AbilityType::BlockSpikeGuard, 0), ability(AbilityType::CellChangeGuard, 0),
                              ability(AbilityType::BlockSpikeGuard, 5), ability(AbilityType::DeckRandAvoid, 0)};
    chara->limitBonusAbilities = {};
    auto* icon = CharaIconView::Create(canvas->transform, "", CharaIconView::DisplayType::DISPLAY_TYPE_F);
    icon->SetCharaData(chara);
    WaitForPictures();
    EXPECT_THAT(Shown(*icon->gameObject, "spr_icon_ability"),
                testing::ElementsAre("spr_icon_ability19030001", "spr_icon_ability19020000"));
}

TEST_F(CardWidgetsTest, IconTakesTapsOnceItShowsItsCard) {
    auto* icon = CharaIconView::Create(canvas->transform);
    int taps = 0;
    icon->onClick = [&taps](CharaIconView&) { ++taps; };
    icon->SetCardData(Cast::Make(2010001, 10, 3));
    WaitForPictures();
    Tap(*icon);
    EXPECT_EQ(taps, 1);
    icon->setLoadingCount();  // and nothing is loaded: the wait ends by itself
    Tap(*icon);
    EXPECT_EQ(taps, 1);
    Wait(1.1f);
    Tap(*icon);
    EXPECT_EQ(taps, 2);
    CharaIconView::isClickDisabled = true;
    Tap(*icon);
    CharaIconView::isClickDisabled = false;
    EXPECT_EQ(taps, 2);
}

// It isn't on the device, and the server is gone.
TEST_F(CardWidgetsTest, IconWithoutAFaceTakesTaps) {
    auto* icon = CharaIconView::Create(canvas->transform);
    int taps = 0;
    icon->onClick = [&taps](CharaIconView&) { ++taps; };
    const auto face = ZLKIT::Ab::Manager::GetData("icon_s_2010005.png");
    face->state = ZLKIT::Ab::Data::State::NotExists;
    icon->SetCardData(Cast::Make(2010005, 10, 3));
    WaitForPictures();
    EXPECT_THAT(Shown(*icon->gameObject, "icon_s_"), testing::IsEmpty());
    Tap(*icon);
    EXPECT_EQ(taps, 1);
    icon->SetIconCharaRaycastTarget(false);
    Tap(*icon);
    EXPECT_EQ(taps, 1);

    icon->SetIconCharaRaycastTarget(true);
    icon->SetCardData(nullptr);
    Tap(*icon);
    EXPECT_EQ(taps, 1);
}

// A scrolling list gives its icons new cards faster than pictures come.
TEST_F(CardWidgetsTest, IconNeverShowsAnEarlierCard) {
    auto* icon = CharaIconView::Create(canvas->transform);
    icon->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
    icon->SetCardData(Cast::Make(2010002, 10, 3));
    icon->SetCardData(nullptr);
    WaitForPictures();
    EXPECT_THAT(Shown(*icon->gameObject, "icon_s_"), testing::IsEmpty());
    EXPECT_EQ(icon->paramPart(), nullptr);
    icon->SetCardData(Cast::Make(2010003, 10, 3));
    icon->SetCardData(Cast::Make(2010004, 10, 3));
    WaitForPictures();
    EXPECT_THAT(Shown(*icon->gameObject, "icon_s_"), testing::ElementsAre("icon_s_2010004"));
}

TEST_F(CardWidgetsTest, DropItemShowsWhatEachRewardIs) {
    struct Case {
        int32_t type, id;
        const char *name, *picture;
    };
    // One part for all, as lists do it: nothing of the earlier reward may be left.
    const Case cases[] = {
        {1, 2010001, "くじゃくひめ", "icon_s_2010001"},
        {2, 301001, "おにぎり", "item_icon_301001_01"},
        {6, 603, "", "amulet_icon_003_01"},
        {1, 2010002, "はりねずみ", "icon_s_2010002"},
        {7, 1000001, "スタンプ", "spr_stamp_1000001"},
        {5, 301001, "おにぎり", nullptr},
    };
    auto* part = Make<Common::DropItemPart>(R"({ "template": "Prefabs/Map/drop_item" })");
    for (const Case& c : cases) {
        SCOPED_TRACE(c.id);
        auto item = std::make_shared<Ivra::Http::Result::RewardItem>();
        item->type = c.type;
        item->item_id = c.id;
        item->num = 2;
        part->Set(item);
        WaitForPictures();
        const auto text = [part](const char* name) {
            return part->transform->Find(name)->gameObject->GetComponent<Engine::Text>()->GetText();
        };
        EXPECT_EQ(text("txtNum"), "×2");
        EXPECT_EQ(text("txtName"), c.name);
        std::vector<std::string> pictures;
        for (const char* kind : {"icon_s_", "item_icon", "amulet_icon", "spr_stamp"}) {
            std::ranges::copy(Shown(*part->gameObject, kind), std::back_inserter(pictures));
        }
        EXPECT_EQ(pictures, c.picture ? std::vector<std::string>{c.picture} : std::vector<std::string>{});
    }
}

}  // namespace
