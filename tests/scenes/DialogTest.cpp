#include "engine/object/ClassRegistry.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/dialog_error/Scene.h"
#include "scenes/common/dialog_error/View.h"
#include "tests/scenes/SceneTest.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace Ivra::Scenes::Common {
namespace {

class DialogTest : public SceneTest {
protected:
    std::shared_ptr<Dialog::Argument> Question(Dialog::Buttons buttons, bool isCloseBtn = true) {
        return std::make_shared<Dialog::Argument>(
            "ようこそ", "紙とことばの世界へ出かけますか?", [this](int32_t index) { closed.push_back(index); },
            Dialog::Size::Medium, true, isCloseBtn, std::move(buttons));
    }
    std::vector<int32_t> closed;
};

TEST_F(DialogTest, TellsWhichWayItWasClosed) {
    struct Way {
        const char* name;
        void (*close)();
        std::vector<int32_t> closed;
        bool isCloseBtn = true;
    };
    const auto tapBeside = [] { TapAt({360, 60}); };
    const auto tapCross = [] { Tap("closeButton"); };
    const auto pressBack = [] { PressBack(); };
    for (const Way& way : {Way{"first button", [] { TapButton("common_cancel"); }, {0}},
                           Way{"second button", [] { TapButton("common_ok"); }, {1}}, Way{"cross", tapCross, {-1}},
                           Way{"beside the panel", tapBeside, {-1}}, Way{"back key", pressBack, {-1}},
                           Way{"no cross", tapCross, {}, false}, Way{"not to be waved away", tapBeside, {}, false}}) {
        closed.clear();
        Open("Common.Dialog", Question(Dialog::Button::OkCancel(), way.isCloseBtn));
        ASSERT_EQ(Current(), "Common.Dialog") << way.name;
        Show("dialog");
        way.close();
        EXPECT_EQ(closed, way.closed) << way.name;
        EXPECT_EQ(Current(), way.closed.empty() ? "Common.Dialog" : "Empty") << way.name;
        if (way.closed.empty()) PressBack();
    }
}

TEST_F(DialogTest, RunsTheClickBeforeItClosesAndLooksRightInAllSizes) {
    std::vector<std::string> events;
    auto buttons = Dialog::Button::Buy();
    buttons.push_back(Dialog::Button::Close());
    buttons[2].onClick = [&] { events.push_back("clicked"); };
    buttons[0].isClose = false;
    for (const auto size : {Dialog::Size::Default, Dialog::Size::MediumLarge, Dialog::Size::Large}) {
        const auto argument = Question(buttons);
        argument->size = size;
        argument->closed = [&](int32_t) { events.push_back("closed"); };
        Open("Common.Dialog", argument);
        Show("dialog_" + std::to_string(static_cast<int>(size)));
        TapButton("common_stop");
        EXPECT_THAT(events, IsEmpty());
        TapButton("common_close");
        EXPECT_THAT(events, ElementsAre("clicked", "closed"));
        events.clear();
    }
}

TEST_F(DialogTest, SleepsBeneathAnother) {
    const auto openError = [] {
        Open("Common.DialogError",
             std::make_shared<DialogError::Argument>("通信エラー", "とどきませんでした。", nullptr, nullptr, 1001,
                                                     Dialog::Size::Medium, Dialog::Button::Close()));
    };
    Open("Common.Dialog", Question(Dialog::Button::OkCancel()));
    auto* view = Engine::SceneObject::Find("dialog")->GetComponent<Dialog::View>();
    auto* cancel = Button("common_cancel");
    auto* ok = Button("common_ok");
    ok->SetEnabled(false);
    openError();
    EXPECT_FALSE(cancel->IsEnabled() || ok->IsEnabled());
    TapButton("common_close");
    EXPECT_TRUE(cancel->IsEnabled());
    EXPECT_FALSE(ok->IsEnabled());

    openError();
    view->Close(1);
    Wait(0.6f);
    EXPECT_EQ(Current(), "Common.DialogError");
}

TEST_F(DialogTest, AFailureIsToldWithItsCodeAndActsOnce) {
    int pressed = 0;
    Open("Common.DialogError",
         std::make_shared<DialogError::Argument>(
             "通信エラー", "とどき<br>ませんでした。", [&] { ++pressed; },
             [this](int32_t index) { closed.push_back(index); }, 1001, Dialog::Size::Medium, Dialog::Button::Retry()));
    Show("error");
    auto* view = DialogError::View::GetInstance();
    ASSERT_TRUE(view);
    EXPECT_EQ(view->txtMsg->GetText(),
              "とどき\nませんでした。(" + ZLKIT::Text::Manager::GetText("error_code", {1001}) + ")");
    TapAt({360, 60});
    EXPECT_EQ(DialogError::View::GetInstance(), view);
    const auto point = Engine::EventSystem::ScreenPoint(*Button("error_connect_retry_btn")->gameObject);
    for (int i = 0; i < 2; ++i) {
        Engine::Input::Press(point);
        Step();
        Engine::Input::Release(point);
        Step();
    }
    EXPECT_THAT(closed, IsEmpty());
    Wait(0.6f);
    EXPECT_EQ(pressed, 1);
    EXPECT_THAT(closed, ElementsAre(0));
    EXPECT_FALSE(DialogError::View::GetInstance());
}

TEST_F(DialogTest, LeadsBackToAMainScreen) {
    for (const char* id : {"Map", "Deck", "Deck.Edit"}) {
        ZLKIT::Scene::SceneClass::Add(
            {std::string("Ivra.Scenes.") + id + ".Scene", [] { return std::make_shared<ZLKIT::Scene::Base>(); }});
        Open(id, nullptr);
    }
    Open("Common.Dialog", Question({Dialog::Button::Close()}));
    Dialog::Control::CloseAllPopUp();
    TapButton("common_close");
    EXPECT_EQ(Current(), "Map");
}

// Nobody has drawn a template for this one.
struct UndrawnView : Dialog::View {
    Engine::Ref<Engine::Text> txtNote;
    DERIVED_RECORD(UndrawnView, Dialog::View, txtNote)
};

TEST_F(DialogTest, ADerivedViewStandsOnTheSharedFrame) {
    Engine::ClassRegistry::Register<UndrawnView>("Test::UndrawnView");
    Engine::Template::RegisterView("Prefabs/Test/undrawn", "Test::UndrawnView");
    auto* view = ZLKIT::GUI::Manager::Create<UndrawnView>("Prefabs/Test/undrawn");
    ASSERT_TRUE(view && view->txtNote && view->txtTitle && view->closeButton);
    view->Setup("題", "本文", {}, Dialog::Size::Default, Dialog::Button::OkCancel());
    Wait(0.3f);
    Show("undrawn");
    EXPECT_TRUE(Button("common_ok"));
}

}  // namespace
}  // namespace Ivra::Scenes::Common
