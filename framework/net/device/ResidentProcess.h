#pragma once

#include <memory>

#include "framework/core/state/Mode.h"
#include "framework/core/state/Singleton.h"

namespace ZLKIT::Common::ResidentProcess {

// Finds out, at the start and whenever the player comes back to the game, whether it was opened with an address.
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

    std::unique_ptr<Mode> mode_;
};

}  // namespace ZLKIT::Common::ResidentProcess
