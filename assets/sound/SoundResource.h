#pragma once

#include <memory>
#include <string>

#include "engine/object/Routine.h"

namespace IVKT::Sound {

// A screen's hold on a cue sheet that comes from a bundle. The sheet is loaded once for all its holders, in the
// background, and taken away after the last of them.
class SoundResource {
public:
    static constexpr int RESUEST_COUNT_MAX = 4;  // sheets loaded at the same time

    // The load begins with the next frame. Nothing for an empty name.
    static std::shared_ptr<SoundResource> Request(const std::string& cueSheetName);
    ~SoundResource() { Dispose(); }

    // The load has ended, well or not.
    bool IsDone() const;
    Engine::Routine CheckDone();
    void Dispose();

    static void Update();
    // Forgets all sheets. What is still being loaded ends without a sheet.
    static void Cleanup();

    class SoundAsset;

private:
    std::shared_ptr<SoundAsset> _asset;
};

}  // namespace IVKT::Sound
