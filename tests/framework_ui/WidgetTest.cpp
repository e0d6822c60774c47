/*
 * Tests buttons, walls, long presses, the loading indicator and the scroll bar by touching them as
 * a user would. Callbacks, sounds and the loading display all write words into one log, so a
 * single comparison checks what happened, how often and in which order. Most checks take the log
 * and empty it, and thus cover only the time since the check before. The last test builds a view
 * that has no template of its own and uses its widgets through the same paths.
 */
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/TextWithIcon.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/ContinuousLongPressEvent.h"
#include "framework/ui/widgets/CustomButton.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "framework/ui/widgets/Indicator.h"
#include "framework/ui/widgets/PageView.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "framework/ui/widgets/ScrollRectHelper.h"
#include "framework/ui/widgets/Wall.h"
#include "framework/ui/widgets/WidgetServices.h"
#include "tests/framework_ui/UiTest.h"

using namespace IVKT::Scene::UI;
using Engine::Vector2;
using testing::ElementsAre;

namespace {

class WidgetTest : public UiTest {
protected:
    WidgetTest() {
        // The sound hooks are static, so they are redirected to this fixture for each test. A cue
        // may be one of several enums; its name is logged, whichever it is.
        WidgetServices::playSound = [this](const WidgetServices::Cue& cue) {
            log.push_back(std::visit([](auto id) { return std::string(Engine::EnumName(id)); }, cue));
        };
        WidgetServices::showLoading = [this](bool isShown) { log.push_back(isShown ? "loading" : "ready"); };
    }
    ~WidgetTest() override {
        // The hooks captured this fixture and must be replaced before the log is gone. The base
        // destructor shuts the runtime down only afterwards, and widgets that still call a hook
        // then reach these empty functions.
        WidgetServices::playSound = [](const WidgetServices::Cue&) {};
        WidgetServices::showLoading = [](bool) {};
    }
    std::function<void()> Say(const std::string& what) {
        // The word is captured by copy, because callers pass temporaries that are gone before the
        // callback runs.
        return [this, what] { log.push_back(what); };
    }
    std::vector<std::string> TakeLog() { return std::exchange(log, {}); }

    std::vector<std::string> log;
};

TEST_F(WidgetTest, OneReleaseIsOneClick) {
    // An EventTrigger or a ScrollView on the same object can also receive the touch, and neither
    // may swallow the click or double it.
    const struct {
        const char* more;  // on the button's object
    } cases[] = {{""}, {R"(, "EventTrigger": {})"}, {R"(, "EventTrigger": {}, "ScrollView": {})"}};
    for (const auto& [more] : cases) {
        auto* button =
            Make<ButtonAnimation>(std::string(R"({ "size": [200, 80], "components": { "Image": {}, "Button": {},
            "IVKT.Scene.UI.ButtonAnimation": {})") +
                                  more + "} }");
        // The callback runs before the sound is played, as the order in the log shows.
        button->onClick = Say("click");
        const Vector2 point = PointOf(*button);
        Press(point);
        Release(point);
        EXPECT_THAT(TakeLog(), ElementsAre("click", "SE_DECISION")) << more;

        // Let go beside the button: a sound, but no click.
        Press(point);
        Release(point + Vector2{0, 100});
        EXPECT_THAT(TakeLog(), ElementsAre("SE_DECISION")) << more;

        // Switched off like this, the button gives neither a click nor a sound.
        button->EnableButton(false, false, true);
        Press(point);
        Release(point);
        EXPECT_THAT(TakeLog(), ElementsAre()) << more;
        Engine::SceneObject::Destroy(button->gameObject);
        Wait(0.8f);  // the next one isn't pressed by a double tap
    }
}

TEST_F(WidgetTest, AButtonInAListScrollsIt) {
    for (const bool hasTrigger : {false, true}) {
        auto* scroll = Make<Engine::ScrollView>(R"({ "size": [400, 400], "components": { "ScrollView": {} } })");
        // The content is five times as high as the view, so there is something to scroll.
        scroll->content->SetSizeDelta({0, 2000});
        auto* button =
            Engine::Template::Parse(
                std::string(R"({ "anchor": "top", "at": [0, 0], "size": [200, 100], "components": { "Image": {},
            "IVKT.Scene.UI.ButtonAnimation": {})") +
                    (hasTrigger ? R"(, "EventTrigger": {})" : "") + "} }",
                "test")
                ->Instantiate<ButtonAnimation>(scroll->content);
        // In the case with an EventTrigger the button is told which view to scroll; without one
        // the drag has to get there by itself.
        if (hasTrigger) button->SetupScroll(scroll);
        button->onClick = Say("click");
        Step();
        const Vector2 point = PointOf(*button);
        Drag(point, point + Vector2{0, 40});
        // The content must follow for more than half of the 40 units; the start of a drag may be
        // lost before it counts as one. A drag is no click and makes no sound.
        EXPECT_GT(scroll->content->AnchoredPosition().y, 20);
        EXPECT_THAT(TakeLog(), ElementsAre());
        // The list may still be gliding. It is halted so that the button stays under the finger,
        // and the button's place is read again because it has moved.
        scroll->StopMovement();
        Press(PointOf(*button));
        Release(PointOf(*button));
        EXPECT_THAT(TakeLog(), ElementsAre("click", "SE_DECISION"));
        Engine::SceneObject::Destroy(scroll->gameObject);
        Wait(0.8f);
    }
}

TEST_F(WidgetTest, AButtonSounds) {
    using Type = ButtonAnimation::TargetSESoundType;
    auto* button = Make<ButtonAnimation>(
        R"({ "size": [200, 80], "components": { "Image": {}, "IVKT.Scene.UI.ButtonAnimation": {} } })");
    const auto sound = [&] {
        Press(PointOf(*button));
        Release(PointOf(*button));
        return TakeLog();
    };
    // The steps build on each other: SIM without a chosen sound is silent, and a chosen one plays.
    // NO_SOUND silences the button although that choice is still stored, and SetOnClickSound
    // brings sound back, taking the kind from its argument's type.
    button->targetSESound = Type::SIM;
    EXPECT_THAT(sound(), ElementsAre());
    button->buttonSoundSim = Ivra::Sound::SIM::SE_STAMP;
    EXPECT_THAT(sound(), ElementsAre("SE_STAMP"));
    button->targetSESound = Type::NO_SOUND;
    EXPECT_THAT(sound(), ElementsAre());
    button->SetOnClickSound(Ivra::Sound::BATTLE::SE_CARD_TAP);
    EXPECT_THAT(sound(), ElementsAre("SE_CARD_TAP"));
    button->SetOnClickSound(Ivra::Sound::COMMON::CANCEL);
    EXPECT_THAT(sound(), ElementsAre("CANCEL"));
}

TEST_F(WidgetTest, AClickMayBlockTheButton) {
    auto* button = ButtonCommon::Create(ButtonCommon::Size::Medium, ButtonCommon::Color::Red, "OK", nullptr);
    ASSERT_NE(button, nullptr);
    EXPECT_EQ(button->txt->GetText(), "OK");
    EXPECT_EQ(button->gameObject->name, "btn_m_red");
    std::function<void()> unblock;
    // The handler is given the function that releases the button. It is kept here, as a slow
    // action would do, and the button stays blocked until it is called.
    button->onClicWithkCallback = [&](std::function<void()> action) { unblock = std::move(action); };
    Press(PointOf(*button));
    Release(PointOf(*button));
    ASSERT_TRUE(unblock);
    EXPECT_FALSE(button->btn->IsInteractable());
    unblock();
    EXPECT_TRUE(button->btn->IsInteractable());

    // The button can look disabled and still take clicks: the animator's flag and the interactable
    // state are separate.
    button->EnableButton(true, true, true);
    EXPECT_TRUE(button->btn->IsInteractable());
    EXPECT_TRUE(button->anim->GetBool("Disabled"));
    Engine::SceneObject::Destroy(button->gameObject);
    Step();
    // The kept function may be called late and more than once, so it must cope with a destroyed
    // button.
    unblock();  // the button is gone
}

// Two walls from the same template must not share their animation state or their clicks. The upper
// one was made later and lies in front, so it gets the touch first.
TEST_F(WidgetTest, EachWallActsOnItsOwn) {
    const char* json = R"({ "anchor": "stretch", "components": { "IVKT.Scene.UI.Wall": {} } })";
    auto* lower = Make<Wall>(json);
    auto* upper = Make<Wall>(json);
    lower->onClick = Say("lower");
    upper->onClick = Say("upper");
    // Only the upper wall changes its kind of animation; the lower one must still enter with the
    // default.
    upper->SetWallAnime(Wall::AnimeType::Alpha0);
    lower->StartAnime();
    upper->StartAnime();
    Wait(0.3f);
    const auto state = [](Wall* wall) {
        return wall->gameObject->GetComponentInChildren<Engine::Animator>()->CurrentState();
    };
    EXPECT_EQ(state(lower), "entry_150");
    EXPECT_EQ(state(upper), "entry_0");
    // Both walls stretch over the whole canvas, so the same point touches either.
    const Vector2 point = PointOf(*lower);
    Press(point);
    Release(point);

    // The upper wall's way out must leave the lower one's state alone. Only when the upper wall is
    // destroyed does the second touch reach the lower.
    upper->StartOut();
    Step();
    EXPECT_EQ(state(lower), "entry_150");
    Engine::SceneObject::Destroy(upper->gameObject);
    Wait(0.8f);
    lower->SetWallEnable(true);
    lower->StartAnime();
    Press(point);
    Release(point);
    // The log wasn't emptied in between, so this covers both touches and shows that the first
    // didn't pass through to the lower wall.
    EXPECT_THAT(log, ElementsAre("upper", "lower"));
}

TEST_F(WidgetTest, TheIndicatorCounts) {
    Indicator::Start();
    Indicator::Start();
    // One of two starts is taken back, so nothing is hidden yet: each Start reports, but a Stop
    // reports only when the count is down to zero.
    Indicator::Stop();
    EXPECT_THAT(TakeLog(), ElementsAre("loading", "loading"));
    Indicator::Stop();
    // A Stop at zero reports once more but doesn't push the count below zero, or the next Start
    // would begin with a debt.
    Indicator::Stop();
    EXPECT_THAT(TakeLog(), ElementsAre("ready", "ready"));
    Indicator::Start();  // a stop too many is forgiven
    EXPECT_THAT(TakeLog(), ElementsAre("loading"));
    Indicator::Start(true);
    Indicator::Start();
    // After Start(true) plain stops have no effect, however many come; only Stop(true) ends the
    // display.
    for (int i = 0; i < 5; ++i) Indicator::Stop();
    EXPECT_THAT(TakeLog(), ElementsAre("loading", "loading"));
    Indicator::Stop(true);
    EXPECT_THAT(TakeLog(), ElementsAre("ready"));
}

TEST_F(WidgetTest, ALongPressIsNoClick) {
    // The "." names the object itself as the one that carries the button.
    auto* press = Make<LongPressEvent>(R"({ "size": [200, 80], "components": { "Image": {}, "Button": {},
        "IVKT.Scene.UI.LongPressEvent": { "button": "." } } })");
    press->onClick.Add(Say("click"));
    press->onLongPress.Add(Say("long"));
    const Vector2 point = PointOf(*press);
    Press(point);
    Release(point);
    EXPECT_THAT(TakeLog(), ElementsAre("click"));
    Press(point);
    Wait(1.2f);
    EXPECT_THAT(TakeLog(), ElementsAre("long"));
    // Nothing may follow from this release after a long press; the empty log at the end of the
    // test covers it.
    Release(point + Vector2{0, 200});
    // Switched off under the finger, it must not go on after the release.
    Press(point);
    press->GetComponent<Engine::Button>()->SetInteractable(false);
    Release(point);
    Wait(1);
    EXPECT_THAT(TakeLog(), ElementsAre());
}

TEST_F(WidgetTest, AContinuousPressCounts) {
    auto* press = Make<ContinuousLongPressEvent>(R"({ "size": [200, 80], "components": { "Image": {},
        "IVKT.Scene.UI.ContinuousLongPressEvent": {} } })");
    press->onClick.Add(Say("click"));
    press->onDoubleClick.Add(Say("double"));
    press->onLongPressStart.Add(Say("start"));
    // Logs the counter itself, so the entries tell how far the press had got at each call.
    press->onLongPress.Add([&] { log.push_back(std::to_string(press->continuousCount())); });
    press->onLongPressReleased.Add(Say("end"));
    const Vector2 point = PointOf(*press);
    const auto tap = [&] {
        Press(point);
        Release(point);
    };
    Wait(1);
    Press(point);
    Wait(1.6f);
    Release(point);
    Wait(1);
    // The start stands for the first count, so the numbers begin with 2. Although a second passes
    // after the release, no click follows a long press.
    EXPECT_THAT(TakeLog(), ElementsAre("start", "2", "3", "end"));
    tap();
    // A single tap is held back for a while, because it may turn out to be the first half of a
    // double one.
    Wait(0.3f);
    EXPECT_THAT(TakeLog(), ElementsAre()) << "a second tap may follow";
    Wait(1);
    EXPECT_THAT(TakeLog(), ElementsAre("click"));
    tap();
    Wait(0.2f);
    tap();
    Wait(1);
    EXPECT_THAT(TakeLog(), ElementsAre("double"));
    tap();
    // After half a second the waiting click has been reported, yet the second tap is still early
    // enough to make a double one. That is why both appear here, whereas a gap of 0.2 seconds
    // gives only the double.
    Wait(0.5f);
    tap();
    EXPECT_THAT(TakeLog(), ElementsAre("click", "double"));
}

TEST_F(WidgetTest, CustomButtonKnowsLongClicks) {
    auto* button = Make<IVKT::GUI::CustomButton>(
        R"({ "size": [200, 80], "components": { "Image": {}, "IVKT.GUI.CustomButton": {} } })");
    button->onClick = Say("click");
    button->onLongClick = Say("long");
    const Vector2 point = PointOf(*button);
    Press(point);
    Wait(0.3f);
    Release(point);
    EXPECT_THAT(TakeLog(), ElementsAre("click"));
    Press(point);
    Wait(1.6f);
    Release(point);
    // The long click replaces the ordinary one; letting go adds nothing.
    EXPECT_THAT(TakeLog(), ElementsAre("long"));
    Press(point);
    // The button is 200 wide, so 20 units from its middle is still on it. It is the movement that
    // takes the click away.
    Release(point + Vector2{20, 0});
    EXPECT_THAT(TakeLog(), ElementsAre());
    button->SetInteractable(false);
    Press(point);
    Release(point);
    EXPECT_THAT(TakeLog(), ElementsAre());
}

TEST_F(WidgetTest, TheScrollBarShowsWhileScrolling) {
    auto* scroll = Make<Engine::ScrollView>(R"({ "size": [400, 400], "components": {
        "ScrollView": { "verticalScrollbar": "bar" }, "IVKT.GUI.ScrollRectHelper": {} }, "children": [
            { "name": "bar", "anchor": "right", "size": [12, 400], "components": { "Image": {}, "Scrollbar": {} } } ] })");
    scroll->content->SetSizeDelta({0, 2000});
    auto* bar = scroll->transform->Find("bar")->gameObject->GetComponent<Engine::Image>();
    const auto isHit = [bar] {
        using Engine::EventSystem;
        // Asks for the topmost object at the bar's middle, to make sure that an invisible bar
        // doesn't catch touches.
        return EventSystem::ObjectAt(EventSystem::ScreenPoint(*bar->gameObject)) == bar->gameObject;
    };
    Wait(2);
    EXPECT_EQ(bar->Tint().a, 0);
    EXPECT_FALSE(isHit());
    // Scrolling by code shows the bar just as a finger would. After 0.35 seconds it is half faded
    // and can still be touched; a second later it is gone.
    scroll->SetVerticalNormalisedPosition(0.5f);
    Wait(0.35f);
    EXPECT_NEAR(bar->Tint().a, 0.5f, 0.01f);
    EXPECT_TRUE(isHit());
    Wait(1);
    EXPECT_EQ(bar->Tint().a, 0);
    EXPECT_FALSE(isHit());
}

// A screen's view on the day when only its code is written.
class UndrawnView : public Engine::Component {
public:
    Engine::Ref<ButtonCommon> btnOk;
    Engine::Ref<ButtonAnimation> btnBack;
    Engine::Ref<LongPressEvent> btnCard;
    Engine::Ref<Wall> wall;
    Engine::Ref<ZLKIT::GUI::TextWithIcon> txtMessage;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> list;
    Engine::Ref<ZLKIT::GUI::PageView> pages;
    Engine::Ref<IVKT::GUI::CustomToggle> toggle;
    // Lists the fields under their own names, which are also the names that the test taps below.
    RECORD(UndrawnView, btnOk, btnBack, btnCard, wall, txtMessage, list, pages, toggle)
};

TEST_F(WidgetTest, AnUndrawnViewCanBeUsed) {
    // The template is made from the component's name alone. The fields are used right away without
    // a check, so each of them has to be filled.
    auto* view = Engine::Template::ForComponent("UndrawnView")->Instantiate<UndrawnView>();
    view->btnOk->Setup("OK", Say("ok"));
    view->btnBack->onClick = Say("back");
    view->btnCard->onClick.Add(Say("card"));
    view->toggle->onPointerClick = Say("toggle");
    view->wall->StartAnime();
    view->txtMessage->SetText("Hello");
    const auto page = Engine::Template::Parse(R"({ "size": [200, 100], "components": { "Image": {} } })", "page");
    view->list->Setup(100, page, 0);
    view->pages->Setup(3, page);
    Wait(0.5f);
    for (const char* name : {"btnOk", "btnBack", "btnCard", "toggle"}) {
        // Tap finds the object by name and returns an empty string when it succeeds.
        EXPECT_EQ(Engine::EventSystem::Tap(name), "");
        Wait(0.1f);
    }
    // The card's long press component plays no sound, unlike the buttons and the toggle.
    EXPECT_THAT(TakeLog(), ElementsAre("ok", "SE_DECISION", "back", "SE_DECISION", "card", "toggle", "SE_DECISION"));
    EXPECT_EQ(view->btnOk->txt->GetText(), "OK");
    EXPECT_GT(view->list->ItemList().size(), 5u);
}

}  // namespace

// Makes the class known under its name, which Template::ForComponent needs to find it.
REGISTER_COMPONENT(UndrawnView)
