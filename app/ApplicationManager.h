#pragma once

#include "engine/object/Component.h"

namespace IVKT {

// The first of the client to run: starts the assets and the sound, and steps both once per frame for the whole run.
// What the player has set until then is on the device when he leaves.
class ApplicationManager : public Engine::Component {
public:
    static void Initialize();
    static bool Initialized() { return _initialized; }
    // Switched off, the engine's log shows exceptions only.
    static void SetLogEnabled(bool enable);

protected:
    void OnFrame() override;
    void OnPause(bool isPaused) override;
    void OnDestroy() override;

private:
    static inline bool _initialized = false;
};

}  // namespace IVKT
