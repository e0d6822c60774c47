#pragma once

#include <vector>

#include "devtools/log/AppLogGUI.h"

namespace DevTools {

// The button that switches from one panel of the overlay to the next.
class DevCommon : public Gui::Panel {
public:
    // Fits a screen of 1136 by 640 into the middle of the real one.
    static Engine::Matrix GetScreenFitGUIMatrix();

protected:
    void OnGUI() override;
    int Depth() const override { return 1; }  // the log window fills the screen
};

// Shows and hides the overlay: the key D does, and a shake of the device. One of them is enough; a second one destroys
// its own object.
class DevGuiCtrl : public Engine::Component {
public:
    enum class Mode { NONE, APP_LOG, MAX };
    static inline Mode mode = Mode::NONE;

    static void nextMode();
    static void SetVisible(bool enable);
    static bool isMode(Mode which) { return mode == which; }
    void ToggleDevMode();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnFrame() override;

private:
    void SetDevGUI();
    // One shake counts once, however long it lasts.
    void Shake(float strength, float least, float rest);

    static inline Engine::Ref<DevGuiCtrl> m_instance;
    static inline bool isModeChange = false;

    bool isVisible = false;
    bool useGyro = false;
    std::vector<Engine::Component*> devGUIList;
    bool acc_on = false;  // shaken, and not at rest since
};

}  // namespace DevTools
