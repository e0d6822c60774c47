#pragma once

// The keys that open developers' tools. They don't count while a text is being edited.
namespace Keys {

void Listen();
// Whether the key of this letter went down since the last frame.
bool IsPressed(char letter);
// What the window reports, or a test does.
void Press(char letter);

}  // namespace Keys
