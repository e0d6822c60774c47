#pragma once

#include <chrono>
#include <functional>
#include <future>

#include "engine/frame/Window.h"

namespace Engine {

// Work on another thread that its owner looks at once per frame. Without a window frames may run faster than real time;
// the look then waits, so that the work takes the same number of frames every time.
template <class T>
class Background {
public:
    Background() = default;
    explicit Background(std::function<T()> work) : future_(std::async(std::launch::async, std::move(work))) {}

    // Between the start and Take.
    bool IsStarted() const { return future_.valid(); }
    bool IsDone() const {
        if (!Window::IsOpen()) future_.wait();
        return future_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
    T Take() { return future_.get(); }

private:
    std::future<T> future_;
};

}  // namespace Engine
