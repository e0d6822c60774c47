#pragma once

#include <vector>

#include "engine/object/Component.h"

namespace ZLKIT::Scene {

// Whoever wants to be told about the back key.
class IBackKey {
public:
    virtual ~IBackKey() = default;
    virtual void OnBackKey() = 0;
};

// Turns the device's back key, or a press asked for by code, into a call on the receiver that registered last.
class BackKey : public Engine::Component {
public:
    static void Mount(Engine::Ref<IBackKey> receiver);
    static void Unmount(const IBackKey* receiver);
    // Asks for a press; it is dropped when a finger touches the screen in the next frame.
    static void Entry() { isInput = true; }

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    static inline Engine::Ref<BackKey> instance;
    static inline std::vector<Engine::Ref<IBackKey>> backKeyList;
    static inline bool isInput = false;
};

}  // namespace ZLKIT::Scene
