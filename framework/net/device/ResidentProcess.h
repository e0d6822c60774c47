#pragma once

#include <memory>

#include "framework/core/state/Mode.h"
#include "framework/core/state/Singleton.h"

namespace ZLKIT::Common::ResidentProcess {

// Finds out whether the game was opened with an address: at the start, whenever the player comes back to it, and now
// and then in between, since a desktop says nothing.
class Manager : public Singleton<Manager> {
public:
    STATES(State, None, Init, Wait, Resume, CustomSchemeAnalyze)
    struct Verbose : Common::Verbose<Verbose> {};

protected:
    void OnSingletonAwake() override;
    void OnFrame() override { mode_->proc(); }
    void OnPause(bool isPaused) override;

private:
    void Init_Init() { mode_->set(State::CustomSchemeAnalyze); }
    void Resume_Init() { mode_->set(State::CustomSchemeAnalyze); }
    void CustomSchemeAnalyze_Proc();
    void Wait_Proc();

    std::unique_ptr<Mode> mode_;
    float untilNextLook_ = 0;
};

}  // namespace ZLKIT::Common::ResidentProcess
