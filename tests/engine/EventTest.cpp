#include "engine/base/Event.h"

#include <gmock/gmock.h>

#include "engine/frame/Runtime.h"
#include "engine/object/SceneObject.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

TEST(EventTest, ListenersMayChangeTheEventWhileItRuns) {
    std::vector<std::string> calls;
    auto event = std::make_unique<Event<int>>();
    ListenerId second = 0;
    event->Add([&](int) {
        calls.push_back("first");
        event->Remove(second);
        for (int i = 0; i < 20; ++i) event->Add([&](int) { calls.push_back("new"); });
    });
    second = event->Add([&](int) { calls.push_back("second"); });
    event->Add([&calls, &event, text = std::string("a text too long for the small buffer")](int value) {
        event.reset();
        calls.push_back(text.substr(0, 6) + std::to_string(value));
    });
    event->Add([&](int) { calls.push_back("after the end"); });
    event->Invoke(5);
    EXPECT_THAT(calls, ElementsAre("first", "a text5"));
}

TEST(EventTest, ListenersEndWithTheirOwner) {
    SceneObject* owner = SceneObject::Create("owner");
    Event<> event;
    int calls = 0;
    event.AddListener(owner, [&] { ++calls; });
    event.Invoke();
    SceneObject::Destroy(owner);
    Runtime::Instance().Step(0);
    EXPECT_FALSE(event.HasListeners());
    event.Invoke();
    EXPECT_EQ(calls, 1);
}

}  // namespace
