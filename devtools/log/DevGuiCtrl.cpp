/*
 * Decides which panels of the overlay are enabled. A key press or a shake flips visibility and the
 * button advances the mode; both just raise isModeChange, and OnFrame then applies the new state
 * through SetDevGUI.
 */
#include "devtools/log/DevGuiCtrl.h"

#include <utility>

#include "devtools/Keys.h"
#include "devtools/Motion.h"
#include "engine/frame/Screen.h"

namespace DevTools {

Engine::Matrix DevCommon::GetScreenFitGUIMatrix() {
    constexpr float kWidth = 1136, kHeight = 640;
    const auto width = static_cast<float>(Engine::Screen::Width()),
               height = static_cast<float>(Engine::Screen::Height());
    // The smaller of the two ratios, so that nothing is cut off. On 1920 by 1080 the quotient is
    // 0.998, so the scale is 1080 / 640 = 1.6875; the area is 1917 wide and starts at x = 1.5.
    const float scale = height * kWidth / (width * kHeight) > 1 ? width / kWidth : height / kHeight;
    const Engine::Vector3 corner{(width - kWidth * scale) / 2, (height - kHeight * scale) / 2};
    return Engine::Matrix::Place(corner, {}, {scale, scale, 1});
}

void DevCommon::OnGUI() {
    Gui::SetMatrix(GetScreenFitGUIMatrix());
    Gui::Style style = Gui::Skin::Current().button;
    style.fontSize = 18;
    if (Gui::Button({936, 540, 200, 50}, "Next", style)) DevGuiCtrl::nextMode();
}

void DevGuiCtrl::nextMode() {
    // Wraps before MAX: NONE, APP_LOG, then NONE again.
    mode = static_cast<Mode>((static_cast<int>(mode) + 1) % static_cast<int>(Mode::MAX));
    isModeChange = true;
}

void DevGuiCtrl::SetVisible(bool enable) {
    if (!m_instance) return;
    m_instance->isVisible = enable;
    isModeChange = true;
}

void DevGuiCtrl::ToggleDevMode() { SetVisible(!isVisible); }

void DevGuiCtrl::OnCreate() {
    if (m_instance) {
        SetEnabled(false);
        Engine::SceneObject::Destroy(gameObject);
        return;
    }
    m_instance = this;
    // SetDevGUI relies on this order.
    devGUIList = {gameObject->AddComponent<DevCommon>(), gameObject->AddComponent<AppLogGUI>()};
    SetDevGUI();
}

void DevGuiCtrl::OnDestroy() {
    // A second one that destroys itself must not clear the first one's entry.
    if (m_instance == this) m_instance = nullptr;
}

void DevGuiCtrl::OnEnable() {
    useGyro = Motion::HasGyroscope();
    if (useGyro) Motion::SetGyroscope(true);
}

void DevGuiCtrl::OnDisable() { Motion::SetGyroscope(false); }

void DevGuiCtrl::OnFrame() {
    if (Keys::IsPressed('d')) ToggleDevMode();
    const Engine::Vector3 motion = useGyro ? Motion::RotationRate() : Motion::Acceleration();
    // The squared length, so the limits are squares too: 64 stands for a rate of 8, and 16 for 4.
    const float strength = Engine::Dot(motion, motion);
    useGyro ? Shake(strength, 64, 16) : Shake(strength, 2, 1.2f);
    if (std::exchange(isModeChange, false)) SetDevGUI();
}

void DevGuiCtrl::Shake(float strength, float least, float rest) {
    // With limits 64 and 16, the strengths 70, 30, 70 toggle once; only a value below 16 lets the
    // next shake count.
    if (strength > least && !std::exchange(acc_on, true)) ToggleDevMode();
    if (strength < rest) acc_on = false;
}

void DevGuiCtrl::SetDevGUI() {
    devGUIList[0]->SetEnabled(isVisible);
    devGUIList[1]->SetEnabled(isVisible && mode == Mode::APP_LOG);
}

}  // namespace DevTools
