#include "devtools/display/DebugDisplay.h"

#include "engine/base/Format.h"
#include "engine/base/Settings.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/device/NativePlugin.h"

namespace IVKT {

namespace {

constexpr double kSlow = 25;        // frames a second: fewer are a fault
constexpr int kMuch = 1024 * 1024;  // KiB

void Show(const Engine::Component* widget, bool isShown) {
    if (widget) widget->gameObject->SetActive(isShown);
}

}  // namespace

DebugDisplay* DebugDisplay::Instance() {
    for (size_t i = 0; !instance && i < Engine::SceneObject::Roots().size(); ++i) {
        instance = Engine::SceneObject::Roots()[i]->gameObject->GetComponentInChildren<DebugDisplay>();
    }
    return instance;
}

void DebugDisplay::SetShowDip(bool isShown) {
    showDip_ = isShown;
    Show(DipSwitch, isShown);
}

void DebugDisplay::SetShowFps(bool isShown) {
    if (isShown == showFps_) return;
    showFps_ = isShown;
    Show(_fpsText, isShown);
    Engine::Settings::SetInt(PLAYER_PREFS_KEY_SHOWFPS, isShown);
}

void DebugDisplay::SetShowMemory(bool isShown) {
    if (isShown == showMemory_) return;
    showMemory_ = isShown;
    Show(_memText, isShown);
    Engine::Settings::SetInt(PLAYER_PREFS_KEY_SHOWMEMORY, isShown);
}

void DebugDisplay::OnCreate() {
    showFps_ = Engine::Settings::GetInt(PLAYER_PREFS_KEY_SHOWFPS);
    showMemory_ = Engine::Settings::GetInt(PLAYER_PREFS_KEY_SHOWMEMORY);
    Show(_fpsText, showFps_);
    Show(_memText, showMemory_);
    since_ = Engine::Time::UnscaledNow();
}

void DebugDisplay::OnFrame() {
    if (++frameCount_ < CALCULATE_FRAME_COUNT) return;
    Measure(Engine::Time::UnscaledNow() - since_);
    frameCount_ = 0;
    since_ = Engine::Time::UnscaledNow();
}

void DebugDisplay::Measure(double seconds) {
    if (_fpsText && showFps_ && seconds > 0) {
        const double rate = CALCULATE_FRAME_COUNT / seconds;
        _fpsText->SetText(Engine::Format("{0:F1} FPS", {rate}));
        _fpsText->SetColor(rate < kSlow ? errorColor : defaultColor);
    }
    if (_memText && showMemory_) {
        const int32_t used = ZLKIT::Common::NativePlugin::Memory::UseMemory();
        _memText->SetText(Engine::Format("{0} MB", {used / 1024}));
        _memText->SetColor(used > kMuch ? errorColor : defaultColor);
    }
}

}  // namespace IVKT

REGISTER_COMPONENT(IVKT::DebugDisplay)
