/*
 * Works the FitGUI widgets and the log overlay as a user would, with taps, keys and shakes. A test
 * hands Show a lambda, AnyPanel runs it when the GUI is drawn, and the widgets' results land in
 * the test's locals, to be read after the next tap. Show, Tap and PressKey each wait a moment at
 * the end, because drawing and input need frames to take effect. LogWindowTest starts with a fresh
 * log and no overlay mode, since both are static and outlive a test.
 */
#include "devtools/Keys.h"
#include "devtools/Motion.h"
#include "devtools/gui/FitGUI.h"
#include "devtools/log/AppLog.h"
#include "devtools/log/DevGuiCtrl.h"
#include "tests/framework_ui/UiTest.h"

using Engine::EventSystem;
using ZLKIT::Common::FitGUI;

namespace {

// Shows whatever a test wants.
class AnyPanel : public Gui::Panel {
public:
    std::function<void()> show;

protected:
    void OnGUI() override { show(); }
};

class PanelTest : public UiTest {
protected:
    PanelTest() {
        FitGUI::Initialize();
        Keys::Listen();
    }
    // The probe is static too, and the one in OneShakeCountsOnce refers to a local that is gone by
    // now.
    ~PanelTest() override { Motion::SetProbe({}, {}); }

    AnyPanel* Show(std::function<void()> show) {
        auto* const panel = Engine::SceneObject::Create("panel")->AddComponent<AnyPanel>();
        // Must be set before the Wait below, since OnGUI calls show and an empty std::function
        // throws.
        panel->show = std::move(show);
        Wait(0.1f);
        return panel;
    }
    void Tap(const std::string& name) {
        EXPECT_EQ(EventSystem::Tap(name), "");
        Wait(0.2f);
    }
    void PressKey(char letter) {
        Keys::Press(letter);
        Wait(0.1f);
    }
    static float HeightOf(const std::string& name) { return EventSystem::Find(name)->transform->AnchoredPosition().y; }
};

TEST_F(PanelTest, LengthsGrowWithTheScreenAndNeverShrink) {
    // A width of 1280 gives 1280 / 640 = 2. 320 would give 0.5 but the ratio stays at 1, and
    // height alone changes nothing. GetWidth has no such floor: 64 becomes 128, 32 and 64.
    const struct {
        int width, height, fontSize;
        float ratio;
    } screens[] = {{1280, 2272, 30, 2}, {320, 568, 15, 1}, {640, 2272, 15, 1}};
    for (const auto& screen : screens) {
        FitGUI::CalcScreenFitRatio(screen.width, screen.height);
        EXPECT_EQ(FitGUI::ratio, screen.ratio);
        EXPECT_EQ(FitGUI::LabelStyle().fontSize, screen.fontSize);
        EXPECT_EQ(FitGUI::GetWidth(64), 64 * static_cast<float>(screen.width) / 640);
    }
}

TEST_F(PanelTest, AFingerWorksItsWidgets) {
    const FitGUI::Texts texts = {{3, "three"}, {5, "five"}, {9, "nine"}};
    std::vector<bool> flags;
    int index = 0, chosen = 0, pushes = 0;
    bool isOn = false;
    float value = 0.2f;
    std::string text = "before";
    Show([&] {
        const Gui::Column box(FitGUI::BoxStyle("green"));
        // Starts as false in each frame, so one push adds just 1 to pushes although Tap waits for
        // several frames.
        bool isPushed = false;
        index = FitGUI::SelectLRPush("left or right", index, texts, isPushed, 200);
        pushes += isPushed;
        FitGUI::ButtonLabel("a switch", isOn, 200);
        FitGUI::SelecMulitList("any of them", flags, texts, 100, 4);
        chosen = FitGUI::SelectionGrid(chosen, {"first", "second", "third"}, 2);
        value = FitGUI::HorizontalSlider(value, 0, 1);
        text = FitGUI::TextField(text, 300, 60);
    });
    // From 0 the index wraps back to 2, then forward to 0. A further step leaves it at 1, which
    // puts five on the label to push.
    Tap("＜");
    EXPECT_EQ(index, 2);
    Tap("＞");
    EXPECT_EQ(index, 0);
    Tap("＞");
    Tap("five");
    EXPECT_EQ(pushes, 1);
    Tap("OFF");
    EXPECT_TRUE(isOn);
    Tap("AllON");
    Tap("■ three");
    EXPECT_EQ(flags, (std::vector<bool>{false, true, true}));
    EXPECT_EQ(HeightOf("■ five"), HeightOf("AllON"));
    // nine has no room left beside AllON and moves to another row.
    EXPECT_LT(HeightOf("■ nine"), HeightOf("AllON"));
    Tap("third");
    EXPECT_EQ(chosen, 2);
    EXPECT_EQ(value, 0.2f);
    Tap("slider");
    EXPECT_NEAR(value, 0.5f, 0.05f);
    Tap("field");
    Engine::Input::Type("!");
    Wait(0.1f);
    EXPECT_EQ(text, "before!");
}

TEST_F(PanelTest, ChoosingFromOneThingOrNothingIsHarmless) {
    int one = 0, none = 0;
    Show([&] {
        one = FitGUI::SelectLR("one", one, {{1, "it"}}, 100);
        none = FitGUI::SelectLR("none", none, {}, 100);
    });
    // A single entry wraps onto itself, and with no entries the index stays as it was.
    for (const char* arrow : {"＜", "＞"}) Tap(arrow);
    EXPECT_EQ(one, 0);
    EXPECT_EQ(none, 0);
}

class LogWindowTest : public PanelTest {
protected:
    LogWindowTest() {
        DevTools::AppLog::Destroy();
        DevTools::DevGuiCtrl::mode = DevTools::DevGuiCtrl::Mode::NONE;
    }
    static DevTools::AppLog& Log() { return DevTools::AppLog::GetInstance(); }
    static bool IsShown(const char* name) { return EventSystem::Find(name); }
    void MakeOverlay() {
        Engine::SceneObject::Create("overlay")->AddComponent<DevTools::DevGuiCtrl>();
        Wait(0.1f);
    }
};

TEST_F(LogWindowTest, TheLatestMessagesAreKeptAndRead) {
    // These are 201 messages, so message 0 drops out; the 7 set below pushes out message 1 as
    // well.
    for (int i = 0; i <= 200; ++i)
        Log().Set(Engine::Value("message " + std::to_string(i)), false, DevTools::AppLog::TYPE::INFO);
    EXPECT_EQ(Log().LogList.size(), 200u);
    EXPECT_EQ(DevTools::AppLog::TextOf(Log().LogList.front().log), "message 1");
    Log().Set(Engine::Value(7), false, DevTools::AppLog::TYPE::ERROR);

    MakeOverlay();
    EXPECT_FALSE(IsShown("Next"));
    PressKey('d');
    EXPECT_FALSE(IsShown("message 2"));
    Tap("Next");
    EXPECT_TRUE(IsShown("no message"));
    Tap("message 4");
    EXPECT_TRUE(IsShown("Send Mail"));
    EXPECT_FALSE(IsShown("CLEAR"));
    // A second tap on the same message leaves its details and brings CLEAR back.
    Tap("message 4");
    Tap("CLEAR");
    EXPECT_TRUE(Log().LogList.empty());
    Tap("Next");
    EXPECT_FALSE(IsShown("CLEAR"));
    EXPECT_TRUE(IsShown("Next"));
}

TEST_F(LogWindowTest, OneShakeCountsOnce) {
    float speed = 0;
    Motion::SetProbe([&speed] { return Engine::Vector3{speed, 0, 0}; }, {});
    MakeOverlay();
    // The first 9 opens the overlay and 20 still belongs to that shake. 5 is not low enough to end
    // it, so the next 9 changes nothing; 3 ends it, and the last 9 closes the overlay.
    const std::pair<float, bool> shakes[] = {{7.9f, false}, {9, true}, {20, true}, {5, true},
                                             {9, true},     {3, true}, {9, false}};
    for (const auto& [radians, isShown] : shakes) {
        speed = radians;
        Wait(0.2f);
        EXPECT_EQ(IsShown("Next"), isShown) << radians;
    }
}

}  // namespace
