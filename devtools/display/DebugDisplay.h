#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace IVKT {

// Two lines over the game, the frame rate and the memory that the game takes, and a button to the tools. Which lines
// are shown is remembered on the device.
class DebugDisplay : public Engine::Component {
public:
    static constexpr const char* DEBUG_DISPLAY_PATH = "DebugDisplay";
    static constexpr const char* PLAYER_PREFS_KEY_SHOWFPS = "DebugFpsDisp";
    static constexpr const char* PLAYER_PREFS_KEY_SHOWMEMORY = "DebugMemDisp";
    static constexpr int CALCULATE_FRAME_COUNT = 30;  // frames for one measure

    Engine::OptionalRef<Engine::Button> DipSwitch;
    Engine::OptionalRef<Engine::Text> _fpsText, _memText;
    Engine::Color defaultColor{1, 1, 1, 0.5f}, errorColor{1, 0, 0, 0.7f};
    RECORD(DebugDisplay, DipSwitch, _fpsText, _memText, defaultColor, errorColor)

    // The first one in the scene; nullptr when there is none.
    static DebugDisplay* Instance();

    bool ShowDip() const { return showDip_; }
    void SetShowDip(bool isShown);
    bool ShowFps() const { return showFps_; }
    void SetShowFps(bool isShown);
    bool ShowMemory() const { return showMemory_; }
    void SetShowMemory(bool isShown);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void Measure(double seconds);

    static inline Engine::Ref<DebugDisplay> instance;

    bool showDip_ = true, showFps_ = false, showMemory_ = false;
    int frameCount_ = 0;  // since `since_`
    double since_ = 0;
};

}  // namespace IVKT
