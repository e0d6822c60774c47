#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/object/Routine.h"

namespace Ivra::Scenes::Battle {

// Lets a routine wait for callbacks. They may come at once, late or after the routine's end.
//
//   Reply hasEnded;
//   view->Play(hasEnded.Callback());
//   co_await hasEnded.Wait();
class Reply {
public:
    // One more call to wait for.
    std::function<void()> Callback() {
        ++*open_;
        return [open = open_] { --*open; };
    }
    Engine::Routine Wait() const { return WaitFor(open_); }

private:
    static Engine::Routine WaitFor(std::shared_ptr<int32_t> open) {
        while (*open > 0) co_await Engine::NextFrame{};
    }

    std::shared_ptr<int32_t> open_ = std::make_shared<int32_t>(0);
};

}  // namespace Ivra::Scenes::Battle
