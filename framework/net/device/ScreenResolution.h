#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/object/Routine.h"
#include "framework/core/state/Singleton.h"

namespace ZLKIT::Common::ScreenResolution {

// Knows the screen's size as it was at the start, changes how many pixels are drawn, and tells where nothing covers
// them. Rectangles are in the screen's pixels, from the lower left corner.
class Manager : public Singleton<Manager> {
public:
    static constexpr float UPDATE_SIZE_WAIT_TIME = 0.2f;  // seconds until the first size can be relied on

    bool isFullScreen = true;       // taken over at the start
    bool iPhoneXEmulation = false;  // as if the screen had the notch of a phone of 1125 by 2436 pixels
    RECORD(Manager, isFullScreen, iPhoneXEmulation)

    Engine::Event<int, int> onScreenResolutionChanged;  // also in the first frame

    static bool IsPortraitNow();
    int OriginalWidth() const { return IsPortraitNow() ? originalLengthShort : originalLengthLong; }
    int OriginalHeight() const { return IsPortraitNow() ? originalLengthLong : originalLengthShort; }
    // Of what was there at the start; 0 until that is known.
    float CurrentWidthScale() const;
    float CurrentHeightScale() const;
    Engine::Rect RenderingArea() const;
    Engine::Rect SafeArea() const;

    void SetResolutionScale(float scale) { SetResolutionScaleAnisotropic(scale, scale); }
    void SetResolutionScaleAnisotropic(float widthScale, float heightScale);

protected:
    void OnSingletonAwake() override;
    void OnFrame() override;

private:
    Engine::Routine RecordSize();
    Engine::Routine ChangeResolution(float widthScale, float heightScale);
    Engine::Rect Scaled(const Engine::Rect& native) const;

    int originalLengthShort = 0, originalLengthLong = 0;
    bool isInitialized = false;
    int prevScreenWidth = 0, prevScreenHeight = 0;
};

}  // namespace ZLKIT::Common::ScreenResolution
