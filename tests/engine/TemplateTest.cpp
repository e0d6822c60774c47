#include "engine/assets/Template.h"

#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/object/ClassRegistry.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Hearer : public Component, public AnimationListener {
public:
    std::vector<int> heard;
    void OnAnimationEvent(int id) override { heard.push_back(id); }
    RECORD(Hearer)
};

class Row : public Component {
public:
    Ref<Text> txtName;
    Ref<Component> owner;
    RECORD(Row, txtName)
};

struct Header {
    Ref<Text> txtTitle;
    Ref<Button> btnBack;
    RECORD(Header, txtTitle, btnBack)
};

// A view as screens write them.
class ShopView : public Component {
public:
    Ref<Animator> animator;
    Ref<Hearer> eventReceiver;
    Ref<Button> btnBuy_;
    OptionalRef<Button> btnExtra;
    Ref<ScrollView> list;
    Ref<SceneObject> objNew;
    Header header;
    std::array<Ref<Image>, 3> stars;
    std::vector<Ref<Row>> rows;
    TemplateOf<Row> rowTemplate;
    std::string title;
    Color tint;
    Vector2 offset;
    int32_t count = 0;
    RECORD(ShopView, animator, eventReceiver, btnBuy_, btnExtra, list, objNew, header, stars, rows, rowTemplate, title,
           tint, offset, count)

    std::vector<std::string> hooks;
    void OnCreate() override { hooks.push_back(btnBuy_ ? "create complete" : "create too early"); }
    void OnEnable() override { hooks.push_back("enable"); }
};

// Lies in what it is declared by, and refers back to it.
class Inner;
class Outer : public Component {
public:
    Ref<Inner> inner;
    RECORD(Outer, inner)
};
class Inner : public Component {
public:
    Ref<Outer> outer;
    RECORD(Inner, outer)
};

class TemplateTest : public testing::Test {
protected:
    void SetUp() override {
        Log::SetListener([this](Log::Level level, std::string_view text) {
            if (level >= Log::Level::Error) faults_.emplace_back(text);
        });
    }
    void TearDown() override {
        Runtime::Instance().Shutdown();
        Log::SetListener(nullptr);
    }
    template <class T = SceneObject>
    T* Make(std::string_view json, Transform* parent = nullptr) {
        const TemplateAsset made = Template::Parse(json, "test/view");
        if (!made) return nullptr;
        SceneObject* object = made->Instantiate(parent);
        if constexpr (std::same_as<T, SceneObject>)
            return object;
        else
            return object->GetComponent<T>();
    }

    std::vector<std::string> faults_;
};

TEST_F(TemplateTest, BuildsTheWholeTreeBeforeAnyHook) {
    auto* view = Make<ShopView>(R"({
        "name": "shop",
        "components": {
            "Canvas": {},
            "ShopView": { "title": "Teas", "tint": "#FF000080", "offset": [3, 4], "count": -2, "btnBuy": "bar/buy", "list": null }
        },
        "children": [
            { "name": "bar", "anchor": "stretch bottom", "size": [0, 100], "layer": "UI", "active": false, "children": [
                { "name": "buy", "at": [10, 0], "size": [200, 80], "components": { "Image": { "type": "Sliced" } } },
                { "name": "ground", "anchor": "stretch" } ] },
            { "name": "stars1", "size": [5, 5], "components": { "Image": { "fillAmount": 0.25 } } },
            { "name": "rows0", "components": { "Row": {} } }
        ] })");
    ASSERT_NE(view, nullptr);
    EXPECT_THAT(faults_, ElementsAre());
    EXPECT_EQ(view->gameObject->name, "shop(Clone)");
    EXPECT_THAT(view->hooks, ElementsAre("create complete", "enable"));
    EXPECT_EQ(view->title, "Teas");
    EXPECT_EQ(Color32(view->tint), Color32(255, 0, 0, 128));
    EXPECT_EQ(view->offset, (Vector2{3, 4}));
    EXPECT_EQ(view->count, -2);
    EXPECT_EQ(view->list, nullptr);

    Transform* bar = view->transform->Find("bar");
    EXPECT_EQ(view->btnBuy_->transform, bar->Find("buy")) << "an object that is used as a button becomes one";
    EXPECT_FALSE(bar->gameObject->IsActive());
    EXPECT_EQ(bar->gameObject->layer, Layers::Find("UI"));
    EXPECT_EQ(bar->Find("buy")->gameObject->layer, Layers::Find("UI"));
    EXPECT_EQ(bar->Size(), (Vector2{Canvas::kWidth, 100}));
    EXPECT_EQ(bar->Position().y, -Canvas::kHeight / 2) << "a bar at the bottom stands on it";
    EXPECT_EQ(bar->Find("ground")->Position().y, 50 - Canvas::kHeight / 2) << "what fills it lies in its middle";
    EXPECT_EQ(view->stars[1]->FillAmount(), 0.25f);
    EXPECT_EQ(view->rows.size(), 1u);
}

TEST_F(TemplateTest, MakesWhatAViewDeclares) {
    auto* view = Template::ForComponent("ShopView")->Instantiate<ShopView>();
    Runtime::Instance().Step(0.1f);
    ASSERT_TRUE(view->animator && view->eventReceiver && view->btnBuy_ && view->list && view->objNew);
    EXPECT_EQ(view->btnExtra, nullptr);
    EXPECT_TRUE(view->rows.empty());
    EXPECT_TRUE(view->list->content);
    EXPECT_EQ(view->btnBuy_->GetComponent<Animator>(), nullptr);
    EXPECT_TRUE(view->header.txtTitle && view->header.btnBack);
    EXPECT_TRUE(view->stars[0] && view->stars[2] && view->stars[0] != view->stars[2]);
    EXPECT_TRUE(view->rowTemplate.Instantiate(view->list->content)->txtName);

    // A player can tap every button, and code hears the end of every animation.
    int taps = 0;
    view->btnBuy_->onClick.Add([&taps] { ++taps; });
    view->header.btnBack->onClick.Add([&taps] { ++taps; });
    for (const char* name : {"btnBuy", "btnBack"}) {
        EXPECT_EQ(EventSystem::Tap(name), "");
        for (int i = 0; i < 3; ++i) Runtime::Instance().Step(0.1f);
    }
    EXPECT_EQ(taps, 2);
    EXPECT_GE(view->btnBuy_->transform->Size().y, 80);
    view->animator->SetTrigger("entry");
    for (int i = 0; i < 5; ++i) Runtime::Instance().Step(0.1f);
    EXPECT_THAT(view->eventReceiver->heard, ElementsAre(2));
}

TEST_F(TemplateTest, LinksBackInsteadOfMakingWithoutEnd) {
    auto* outer = Template::ForComponent("Outer")->Instantiate<Outer>();
    EXPECT_EQ(outer->inner->outer, outer);

    // Also to whatever a template's part lies in.
    outer = Make<Outer>(R"({ "components": { "Outer": {} }, "children": [
        { "name": "inner", "components": { "Inner": { "outer": ".." } } } ] })");
    EXPECT_EQ(outer->inner->outer, outer);
    EXPECT_THAT(faults_, ElementsAre());
}

TEST_F(TemplateTest, NamesFaultsAndLoadsTheRest) {
    const struct {
        const char* json;
        const char* fault;
    } cases[] = {
        {R"({ "components": { "ShopView": { "count": "many" } } })", "test/view: ShopView.count: expected a number"},
        {R"({ "components": { "ShopView": { "colour": 1 } } })", "ShopView.colour"},
        {R"({ "components": { "ShopView": { "btnBuy": "bar/none" } } })", "there is no \"bar/none\""},
        {R"({ "components": { "ShopView": { "header": { "btnBack": 7 } } } })",
         "ShopView.header.btnBack: expected the path"},
        {R"({ "components": { "Shop": {}, "ShopView": {} } })", "no component \"Shop\""},
        {R"({ "components": { "ShopView": {} }, "children": [ { "name": "a", "siez": 1 } ] })",
         "test/view/a: an object has no"},
        {R"({ "components": { "ShopView": {}, "Image": { "type": "Round" } } })",
         "Image.type: expected a member of Type"},
        {R"({ "components": { "ShopView": { "stars": [null, null, null, null] } } })", "only 3 places"},
    };
    for (const auto& [json, fault] : cases) {
        faults_.clear();
        auto* view = Make<ShopView>(json);
        ASSERT_NE(view, nullptr) << json;
        EXPECT_TRUE(view->btnBuy_) << json;
        EXPECT_THAT(faults_, ElementsAre(HasSubstr(fault)));
    }
    faults_.clear();
    EXPECT_EQ(Make("{\n \"name\": \n}"), nullptr);
    EXPECT_THAT(faults_, ElementsAre(testing::AllOf(HasSubstr("test/view"), HasSubstr("line 3"))));
}

TEST_F(TemplateTest, CopiesAnObjectWithItsLinksAndAnimations) {
    auto* view = Make<ShopView>(R"({ "name": "shop", "size": [300, 200], "components": { "ShopView": { "rows": 2 } },
        "animations": { "entry": { "events": [[0.05, 7]] } } })");
    view->title = "Teas";
    view->btnBuy_->gameObject->SetActive(false);
    view->header.txtTitle->SetEnabled(false);
    SceneObject* outside = SceneObject::Create("outside");
    view->objNew = outside;

    auto* copy = SceneObject::Instantiate(*view->gameObject)->GetComponent<ShopView>();
    EXPECT_EQ(copy->gameObject->name, "shop(Clone)(Clone)");
    EXPECT_EQ(copy->title, "Teas");
    EXPECT_EQ(copy->objNew, outside);
    ASSERT_EQ(copy->rows.size(), 2u);
    EXPECT_TRUE(copy->rows[1]->transform->IsChildOf(copy->transform));
    EXPECT_TRUE(copy->header.btnBack->transform->IsChildOf(copy->transform));
    EXPECT_FALSE(copy->header.txtTitle->IsEnabled());
    EXPECT_FALSE(copy->btnBuy_->gameObject->IsActiveSelf());
    EXPECT_EQ(copy->transform->Size(), (Vector2{300, 200}));
    EXPECT_EQ(copy->btnBuy_->transform->Size(), view->btnBuy_->transform->Size());

    copy->animator->SetTrigger("entry");
    for (int i = 0; i < 3; ++i) Runtime::Instance().Step(0.1f);
    EXPECT_THAT(copy->eventReceiver->heard, ElementsAre(7));
    EXPECT_THAT(view->eventReceiver->heard, ElementsAre());

    SceneObject* intoItself = SceneObject::Instantiate(*copy->gameObject, copy->transform);
    EXPECT_EQ(intoItself->transform->ChildCount() + 1, copy->transform->ChildCount());
}

}  // namespace

REGISTER_COMPONENT(Hearer)
REGISTER_COMPONENT(Row)
REGISTER_COMPONENT(ShopView)
REGISTER_COMPONENT(Outer)
REGISTER_COMPONENT(Inner)
