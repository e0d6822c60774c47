#pragma once

#include <functional>
#include <string>

#include "engine/draw/Painter.h"

union SDL_Event;

namespace Engine {

// The desktop window around the screen, and the loop that keeps it moving. The upright screen fills the window's height
// and stands in its middle. Tests and tools open none and call Runtime::Step themselves.
class Window {
public:
    // False when there is no display. Throws std::runtime_error when there is one that shows no window.
    static bool Open(const std::string& title);
    static void Close();
    static bool IsOpen();
    // In a small window of its own, until the player closes that. Nothing happens when there is no display.
    static void ShowMessage(const std::string& title, const std::string& text);
    // The player looks at it, and at no other program's. So he does where there is no window.
    static bool IsInFront();
    static void SetFullScreen(bool isFullScreen);  // so does the key F11

    // Runs frames, 30 a second, until Runtime::Quit; then ends the scene. Works without a window, too.
    static void Run();

    // What the player does in the window: listeners get every event before the frame's first step.
    using Listener = std::function<void(const SDL_Event& event)>;
    static void AddListener(Listener listener);
    static void Tell(const SDL_Event& event);
    // The screen's pixel under a point of the window, as mouse events give it.
    static Vector2 ToScreen(Vector2 windowPoint);
    // The window's own pixels that the screen fills.
    static const PixelRect& ShownAt();
};

}  // namespace Engine
