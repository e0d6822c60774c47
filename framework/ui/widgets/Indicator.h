#pragma once

#include <cstdint>

namespace IVKT::Scene::UI {

// Shows the loading display while something that the player waits for is going on. Each Start needs a Stop; an infinite
// one ends only with a Stop that resets.
class Indicator {
public:
    static void Start(bool infinity = false);
    static void Stop(bool reset = false);
    // Whether an infinite one has started, and no Stop has reset it.
    static bool IsInfinite();

    // Shows it as long as this lives: for routines, which may end anywhere.
    struct Shown {
        Shown() { Start(); }
        ~Shown() { Stop(); }
        Shown(const Shown&) = delete;
        Shown& operator=(const Shown&) = delete;
    };

private:
    static inline int32_t counter = 0;
};

}  // namespace IVKT::Scene::UI
