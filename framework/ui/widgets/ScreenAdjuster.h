#pragma once

#include "engine/object/OptionalRef.h"
#include "engine/ui/Canvas.h"

namespace ZLKIT::GUI {

// Enlarges an object that was drawn for a screen of one size until it covers the canvas, once, before its first frame.
class ScreenAdjuster : public Engine::Component {
public:
    // Which canvases count: all, or those that are wider or higher than the design.
    MEMBER_ENUM(ScalingMode, BothCase, LongerWidthCase, LongerHeightCase)

    Engine::OptionalRef<Engine::Canvas> canvas;  // the topmost one above the object, unless another is set
    float baseWidth = 640, baseHeight = 1136;
    ScalingMode scaleMode = ScalingMode::BothCase;
    RECORD(ScreenAdjuster, canvas, baseWidth, baseHeight, scaleMode)

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
};

}  // namespace ZLKIT::GUI
