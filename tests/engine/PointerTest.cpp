#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/ScrollView.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A canvas in the middle of the screen's 720 by 1280 pixels.
class PointerTest : public testing::Test {
protected:
    static constexpr Vector2 kMiddle{360, 640};

    PointerTest() { canvas = AddCanvas(0); }
    void TearDown() override {
        Input::Reset();
        Runtime::Instance().Shutdown();
    }
    Canvas* AddCanvas(int order) {
        auto* added = SceneObject::Create("canvas")->AddComponent<Canvas>();
        added->sortingOrder = order;
        return added;
    }
    Graphic* AddGraphic(const std::string& name, Transform* parent, Vector2 size = {100, 100}) {
        auto* graphic = SceneObject::Create(name, parent)->AddComponent<Graphic>();
        graphic->transform->SetSizeDelta(size);
        return graphic;
    }
    Button* AddButton(const std::string& name, Transform* parent) {
        auto* button = AddGraphic(name, parent)->gameObject->AddComponent<Button>();
        button->onClick.Add([this, name] { log.push_back(name); });
        return button;
    }
    void Step() { Runtime::Instance().Step(1 / 30.f); }
    void Drag(std::initializer_list<Vector2> way) {
        Input::Press(*way.begin());
        Step();
        for (const Vector2 point : way) {
            Input::Move(point);
            Step();
        }
        Input::Release(*(way.end() - 1));
        Step();
    }
    std::string HitName(Vector2 point = kMiddle) {
        const SceneObject* hit = EventSystem::ObjectAt(point);
        return hit ? hit->name : "";
    }

    Canvas* canvas;
    std::vector<std::string> log;
};

TEST_F(PointerTest, WhatIsDrawnLastIsHitFirst) {
    Canvas* upper = AddCanvas(5);
    Graphic* below = AddGraphic("below", canvas->transform);
    Graphic* above = AddGraphic("above", canvas->transform, {50, 50});
    EXPECT_EQ(HitName(), "above");
    EXPECT_EQ(HitName({360 + 40, 640}), "below");
    EXPECT_EQ(HitName({360 + 60, 640}), "");

    above->isTouchTarget = false;
    EXPECT_EQ(HitName(), "below");
    Graphic* cover = AddGraphic("cover", upper->transform);
    EXPECT_EQ(HitName(), "cover");
    upper->sortingOrder = -1;
    EXPECT_EQ(HitName(), "below");

    // Masks clip, groups let touches through.
    auto* mask = SceneObject::Create("mask", canvas->transform)->AddComponent<RectMask>();
    mask->transform->SetSizeDelta({20, 20});
    AddGraphic("masked", mask->transform);
    EXPECT_EQ(HitName(), "masked");
    EXPECT_EQ(HitName({360 + 20, 640}), "below");
    auto* group = mask->gameObject->AddComponent<CanvasGroup>();
    group->blocksTouches = false;
    EXPECT_EQ(HitName(), "below");
    below->gameObject->SetActive(false);
    EXPECT_EQ(HitName(), "cover");
    cover->SetEnabled(false);
    EXPECT_EQ(HitName(), "");
}

TEST_F(PointerTest, ATiltedRectangleIsHitThroughItsCamera) {
    auto* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->transform->SetPosition({0, 0, -10});
    canvas->camera = camera;
    canvas->planeDistance = 20;
    Step();
    Graphic* tilted = AddGraphic("tilted", canvas->transform, {200, 200});
    tilted->transform->SetLocalAngles({0, 60, 0});
    tilted->transform->SetLocalScale({1, 1, 0});
    Vector2 local;
    const Vector3 corner = tilted->transform->ToWorldPoint({90, 90});
    ASSERT_TRUE(ScreenToLocal(*tilted->transform, Vector2(camera->WorldToScreen(corner)), camera, local));
    EXPECT_NEAR(local.x, 90, 0.05);
    EXPECT_NEAR(local.y, 90, 0.05);
    EXPECT_EQ(HitName(kMiddle + Vector2{50, 0}), "tilted");
    EXPECT_EQ(HitName(kMiddle + Vector2{80, 0}), "");  // 200 units wide, but seen from the side
}

TEST_F(PointerTest, AButtonIsClickedWhenTheFingerLeavesAboveIt) {
    Button* button = AddButton("ok", canvas->transform);
    AddGraphic("label", button->transform, {80, 20});
    Drag({kMiddle, kMiddle + Vector2{30, 0}});  // a clumsy tap
    EXPECT_THAT(log, ElementsAre("ok"));
    Drag({kMiddle, kMiddle + Vector2{100, 0}});
    Input::Press(kMiddle);
    Step();
    EXPECT_LT(button->TargetGraphic()->Tint().r, 1);  // feedback in the frame of the press
    Input::Cancel();
    Step();
    button->SetInteractable(false);
    Drag({kMiddle});
    EXPECT_EQ(log.size(), 1u);
    EXPECT_THAT(EventSystem::Tap("canvas/ok"), HasSubstr("switched off"));
    button->SetInteractable(true);
    button->SetEnabled(false);
    EXPECT_THAT(EventSystem::Tap("canvas/ok"), HasSubstr("switched off"));
    button->SetEnabled(true);
    EXPECT_EQ(EventSystem::Tap("canvas/ok"), "");
    Step();
    Step();
    EXPECT_EQ(log.size(), 2u);
    AddGraphic("wall", canvas->transform);
    EXPECT_THAT(EventSystem::Tap("ok"), HasSubstr("covered by wall"));
    EXPECT_THAT(EventSystem::Tap("cancel"), HasSubstr("no cancel"));
}

// A tap opens or closes something, and the finger comes down again where it was, or somewhere else.
TEST_F(PointerTest, OnlyWhatHasBeenInFrontForAMomentIsPressed) {
    struct Case {
        double opensAfter, pressAfter;
        Vector2 place;
        bool isMeant;
    };
    const Vector2 elsewhere = kMiddle + Vector2{0, 200};
    for (const Case& c : {Case{0, 0.1, kMiddle, false}, Case{0, 0.5, kMiddle, false}, Case{0, 0.6, kMiddle, false},
                          Case{0.5, 0.6, kMiddle, false}, Case{0, 0.9, kMiddle, true}, Case{0, 0.2, elsewhere, false},
                          Case{0, 0.5, elsewhere, true}, Case{1, 1.2, kMiddle, false}, Case{1, 1.5, kMiddle, true}}) {
        SCOPED_TRACE(std::to_string(c.opensAfter) + ", " + std::to_string(c.pressAfter));
        const auto wait = [this](double seconds) {
            while (seconds > 0) seconds -= 1 / 30., Step();
        };
        wait(2);
        log.clear();
        Button* first = AddButton("first", canvas->transform);
        Drag({kMiddle});
        SceneObject::Destroy(first->gameObject);
        wait(c.opensAfter);
        Button* next = AddButton("next", canvas->transform);
        next->transform->SetSizeDelta({500, 500});
        EventSystem::NoteNewFront();
        wait(c.pressAfter - c.opensAfter);
        if (c.place == kMiddle) {
            EXPECT_EQ(EventSystem::Tap("next").empty(), c.isMeant);
        } else {
            EXPECT_EQ(EventSystem::IsBackMeant(), c.isMeant);  // it has no place where something else can lie
        }
        Input::Reset();
        Drag({c.place});
        EXPECT_EQ(log.size(), c.isMeant ? 2u : 1u);
        SceneObject::Destroy(next->gameObject);
    }
}

TEST_F(PointerTest, QuickPressesOnOneThingAllCount) {
    Button* plus = AddButton("plus", canvas->transform);
    for (int i = 0; i < 4; ++i) Drag({kMiddle});
    EXPECT_EQ(log.size(), 4u);
    // A row takes the place of the one that the first tap has taken out.
    SceneObject::Destroy(plus->gameObject);
    AddButton("row", canvas->transform);
    Drag({kMiddle});
    EXPECT_EQ(log.size(), 4u);
}

TEST_F(PointerTest, ADragGoesToTheScrollViewAndTakesTheClick) {
    auto* view = AddGraphic("view", canvas->transform, {200, 200})->gameObject->AddComponent<ScrollView>();
    view->inertia = false;
    Graphic* content = AddGraphic("content", view->transform, {200, 1000});
    view->content = content->transform;
    Button* button = AddButton("row", content->transform);
    Drag({kMiddle, kMiddle + Vector2{0, 5}});
    EXPECT_THAT(log, ElementsAre("row"));
    EXPECT_EQ(content->transform->AnchoredPosition(), (Vector2{0, 0}));
    Drag({kMiddle, kMiddle + Vector2{0, 10}, kMiddle + Vector2{0, 10 + 45}});
    EXPECT_EQ(log.size(), 1u);
    EXPECT_NEAR(content->transform->AnchoredPosition().y, 45 / Canvas::PlainView().scale, 0.01);
    EXPECT_EQ(button->TargetGraphic()->Tint().a, 1);

    // A trigger on the row keeps the drag, unless it hands it on.
    auto* trigger = button->gameObject->AddComponent<EventTrigger>();
    const Vector2 before = content->transform->AnchoredPosition();
    Drag({kMiddle, kMiddle + Vector2{0, 50}});
    EXPECT_EQ(content->transform->AnchoredPosition(), before);
    trigger->onBeginDrag.Add([view](PointerEvent& event) { view->OnBeginDrag(event); });
    trigger->onDrag.Add([view](PointerEvent& event) { view->OnDrag(event); });
    trigger->onEndDrag.Add([view](PointerEvent& event) { view->OnEndDrag(event); });
    Drag({kMiddle, kMiddle + Vector2{0, 10}, kMiddle + Vector2{0, 50}});
    EXPECT_GT(content->transform->AnchoredPosition().y, before.y + 30);
}

class Logger : public Component,
               public PointerEnterHandler,
               public PointerExitHandler,
               public DragHandler,
               public DropHandler,
               public PointerDownHandler,
               public PointerUpHandler {
public:
    std::vector<std::string>* log = nullptr;
    void Say(const std::string& what) { log->push_back(gameObject->name + " " + what); }
    void OnPointerEnter(PointerEvent& event) override { Say("enter"); }
    void OnPointerExit(PointerEvent& event) override { Say("exit"); }
    void OnPointerDown(PointerEvent& event) override {
        Say("down" + std::to_string(event.clickCount));
        if (gameObject->name == "broken") throw std::runtime_error("broken handler");
    }
    void OnPointerUp(PointerEvent& event) override { Say("up"); }
    void OnBeginDrag(PointerEvent& event) override { Say("begin"); }
    void OnEndDrag(PointerEvent& event) override { Say("end"); }
    void OnDrop(PointerEvent& event) override { Say("drop"); }
};

TEST_F(PointerTest, DragAndDropTellsBothSides) {
    const auto add = [this](const std::string& name, float x) {
        Graphic* graphic = AddGraphic(name, canvas->transform);
        graphic->transform->SetAnchoredPosition({x, 0});
        graphic->gameObject->AddComponent<Logger>()->log = &log;
    };
    add("from", -100);
    add("to", 100);
    Drag({kMiddle - Vector2{112, 0}, kMiddle + Vector2{112, 0}});
    EXPECT_THAT(log, ElementsAre("from enter", "from down1", "from exit", "to enter", "from begin", "from up",
                                 "to drop", "from end", "to exit"));
    log.clear();
    EventSystem::Tap("to");
    for (int i = 0; i < 4; ++i) Step();
    EventSystem::Tap("to");
    Step();
    EXPECT_THAT(log, ElementsAre("to enter", "to down1", "to up", "to exit", "to enter", "to down2"));
}

TEST_F(PointerTest, AFaultyHandlerDoesNotStopOtherFingers) {
    std::vector<std::string> errors;
    Log::SetListener([&](Log::Level, std::string_view text) { errors.emplace_back(text); });
    Graphic* broken = AddGraphic("broken", canvas->transform);
    broken->gameObject->AddComponent<Logger>()->log = &log;
    AddButton("ok", canvas->transform)->transform->SetAnchoredPosition({200, 0});
    Input::Press(kMiddle, 1);
    Input::Press(kMiddle + Vector2{225, 0}, 2);
    Step();
    Input::Release(kMiddle + Vector2{225, 0}, 2);
    Step();
    Log::SetListener(nullptr);
    EXPECT_THAT(errors, ElementsAre(HasSubstr("broken handler")));
    EXPECT_EQ(log.back(), "ok");
}

}  // namespace
