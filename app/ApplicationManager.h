#pragma once

#include "engine/object/Component.h"

namespace IVKT {

// The first of the client to run: starts the assets and the sound, and steps both once per frame for the whole run.
class ApplicationManager : public Engine::Component {
public:
    static void Initialize();
    static bool Initialized() { return _initialized; }
    // Switched off, the engine's log shows exceptions only.
    static void SetLogEnabled(bool enable);

protected:
    void OnFrame() override;
    void OnDestroy() override { _initialized = false; }

private:
    static inline bool _initialized = false;
};

}  // namespace IVKT
