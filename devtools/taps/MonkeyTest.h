#pragma once

#include "engine/base/Event.h"
#include "framework/core/state/Singleton.h"

namespace ZLKIT::GUI {

// Somebody who taps the screen at random, at a fixed pace, once Setup has switched him on.
class MonkeyTest : public Common::Singleton<MonkeyTest> {
public:
    using Event = Engine::Event<int, int>;

    Event onClick;  // each tap, in the screen's pixels from the lower left corner

    static void Setup(bool isPlay, float span);
    static bool IsPlaying() { return Instance() && Instance()->isPlay; }
    // One tap. It presses whatever shows there.
    static void Play(int x, int y);

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    bool isPlay = false;
    float span = 0.2f;  // seconds between taps
    double timer = 0;   // of the last tap
};

}  // namespace ZLKIT::GUI
