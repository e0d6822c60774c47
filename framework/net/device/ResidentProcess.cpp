/*
 * Runs a small state machine that takes over left addresses once after the start and after each
 * resume, then rests in Wait and looks again about every second.
 */
#include "framework/net/device/ResidentProcess.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/device/NativePlugin.h"

namespace ZLKIT::Common::ResidentProcess {

void Manager::OnSingletonAwake() {
    Verbose::Enabled = true;
    mode_ = Mode::create<State>(this);
    mode_->enabledChangeStateLog = true;
    mode_->set(State::Init);
}

void Manager::OnPause(bool isPaused) {
    if (!isPaused) mode_->set(State::Resume);
}

void Manager::CustomSchemeAnalyze_Proc() {
    if (NativePlugin::CustomScheme::AnalyzeCustomScheme()) mode_->set(State::Wait);
}

void Manager::Wait_Proc() {
    constexpr float kPause = 1;
    // Unscaled time keeps the looks coming even when the game's own time is slowed or stopped.
    untilNextLook_ -= Engine::Time::UnscaledDelta();
    if (untilNextLook_ > 0) return;
    untilNextLook_ = kPause;
    NativePlugin::CustomScheme::AnalyzeCustomScheme();
}

}  // namespace ZLKIT::Common::ResidentProcess

REGISTER_COMPONENT(ZLKIT::Common::ResidentProcess::Manager)
