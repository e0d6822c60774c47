#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/reflect/Enum.h"

namespace Engine {

// One finger on the screen during one frame.
struct Touch {
    MEMBER_ENUM(Phase, Began, Moved, Stationary, Ended, Cancelled)

    int id = 0;        // the same from Began to Ended or Cancelled; the mouse is a finger, too
    Vector2 position;  // in the screen's pixels from the lower left corner
    Phase phase = Phase::Began;

    bool IsOver() const { return phase == Phase::Ended || phase == Phase::Cancelled; }
};

// Keys that matter for editing a text.
enum class EditKey { Backspace, Delete, Left, Right, Up, Down, Home, End, Enter, Escape, Paste };

// What the player does, as of this frame. It comes from the window, or from code that plays by itself:
//
//   Input::Press({360, 640});  Step();  Input::Release({360, 640});  Step();
//
// However fast it comes, each touch shows every step of its life: a finger that comes down and leaves between two
// frames has Began in one and Ended in the next.
class Input {
public:
    // The fingers on the screen in the order in which they came down, with those that left in this frame.
    static const std::vector<Touch>& Touches();
    // Where the first finger or the mouse is, or was last.
    static Vector2 PointerPosition();
    // The back key (on a desktop Escape) was let go in this frame.
    static bool IsBackReleased();
    // How far the wheel turned, in notches; up and right are positive.
    static Vector2 Wheel();
    // With multi-touch off only one finger at a time counts.
    static void SetMultiTouch(bool isOn);

    // The file that was dropped on the window; mostly none.
    static const std::string& DroppedFile();

    // Text input. Between the two calls the system shows its keyboard and Escape is an edit key; `place` is the edited
    // rectangle on the screen, which the system keeps free.
    static void StartText(const Rect& place);
    static void StopText();
    static const std::string& TypedText();
    // What an input method shows before the player has chosen.
    static const std::string& UnfinishedText();
    static const std::vector<EditKey>& EditKeys();
    static std::string Clipboard();

    // What the window reports, or a script does; it counts from the next frame on. `finger` is the caller's own number.
    static void Press(Vector2 at, int64_t finger = 0);
    static void Move(Vector2 to, int64_t finger = 0);
    static void Release(Vector2 at, int64_t finger = 0);
    static void Cancel(int64_t finger = 0);
    static void ReleaseBack();
    static void TurnWheel(Vector2 notches);
    static void Drop(std::string_view file);
    static void Type(std::string_view text);
    static void Type(EditKey key);

    // Begins the frame: the engine's own step, before pointer events go out.
    static void Step();
    // Forgets all fingers and keys.
    static void Reset();
};

}  // namespace Engine
