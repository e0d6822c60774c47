/*
 * Keeps track of the screen's size and turns the device's rectangles into the engine's. Shortly
 * after the start RecordSize stores the size as the original; the scales compare the current size
 * with it, and Scaled applies them to the drawing and safe areas. OnFrame tells listeners when the
 * size has changed. A change of resolution waits until the original is known.
 */
#include "framework/net/device/ScreenResolution.h"

#include <algorithm>

#include "engine/frame/Screen.h"
#include "engine/frame/Window.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/device/NativePlugin.h"

namespace ZLKIT::Common::ScreenResolution {

using Engine::Rect;
using Engine::Screen;
using NativePlugin::ScreenInfo;

void Manager::OnSingletonAwake() {
    if (Engine::Window::IsOpen()) Engine::Window::SetFullScreen(isFullScreen);
    StartRoutine(RecordSize());
}

Engine::Routine Manager::RecordSize() {
    co_await Engine::Seconds{UPDATE_SIZE_WAIT_TIME};
    // Stored as short and long side, so the record is the same whichever way the screen is turned.
    std::tie(originalLengthShort, originalLengthLong) = std::minmax({Screen::Width(), Screen::Height()});
    isInitialized = true;
}

void Manager::OnFrame() {
    const int width = Screen::Width(), height = Screen::Height();
    if (width == prevScreenWidth && height == prevScreenHeight) return;
    onScreenResolutionChanged.Invoke(width, height);
    prevScreenWidth = width;
    prevScreenHeight = height;
}

bool Manager::IsPortraitNow() { return Screen::Width() < Screen::Height(); }

float Manager::CurrentWidthScale() const {
    // Zero until the size is recorded, so areas asked for earlier have no extent.
    return isInitialized ? static_cast<float>(Screen::Width()) / static_cast<float>(OriginalWidth()) : 0;
}

float Manager::CurrentHeightScale() const {
    return isInitialized ? static_cast<float>(Screen::Height()) / static_cast<float>(OriginalHeight()) : 0;
}

// The device counts from the upper left corner.
Rect Manager::Scaled(const Rect& native) const {
    const float x = CurrentWidthScale(), y = CurrentHeightScale();
    const float top = native.y * y, height = native.height * y;
    // The result counts from the lower edge: at scale 1 on a screen 1080 high, a native y of 100
    // and height of 200 give 1080 - 300 = 780.
    return {native.x * x, static_cast<float>(Screen::Height()) - (top + height), native.width * x, height};
}

Rect Manager::RenderingArea() const {
    return Scaled({static_cast<float>(ScreenInfo::GetNativeRenderScreenX()),
                   static_cast<float>(ScreenInfo::GetNativeRenderScreenY()),
                   static_cast<float>(ScreenInfo::GetNativeRenderScreenWidth()),
                   static_cast<float>(ScreenInfo::GetNativeRenderScreenHeight())});
}

Rect Manager::SafeArea() const {
    if (!iPhoneXEmulation) return Scaled(ScreenInfo::GetNativeSafeArea());
    const Rect area = RenderingArea();
    const float w = area.width, h = area.height;
    // The margins are shares of the area, so they fit any size: a height of 2436 gives y 102 and
    // height 2202.
    if (IsPortraitNow()) return {0, h * 102 / 2436, w, h - h * 234 / 2436};
    return {w * 132 / 2436, h * 63 / 1125, w - w * 264 / 2436, h - h * 63 / 1125};
}

void Manager::SetResolutionScaleAnisotropic(float widthScale, float heightScale) {
    StartRoutine(ChangeResolution(widthScale, heightScale));
}

Engine::Routine Manager::ChangeResolution(float widthScale, float heightScale) {
    while (!isInitialized) co_await Engine::NextFrame{};
    // The scales apply to the original size, not the current one, so asking for 0.5 twice still
    // gives half.
    Screen::SetSize(static_cast<int>(static_cast<float>(OriginalWidth()) * widthScale),
                    static_cast<int>(static_cast<float>(OriginalHeight()) * heightScale));
}

}  // namespace ZLKIT::Common::ScreenResolution

REGISTER_COMPONENT(ZLKIT::Common::ScreenResolution::Manager)
