#pragma once

#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

// A window that lists cards during a battle. The menu's hands button shows whether one is open.
class CardListWindow : public Engine::Component {
public:
    // Not in scripted battles, nor while the room is being lost.
    void OpenWindow();
    void CloseWindow();
    bool IsOpenWindow() const { return gameObject->IsActive(); }
    // Brings it up to date; nothing happens while it is closed.
    void UpdateWindow() {
        if (IsOpenWindow()) Fill();
    }

protected:
    virtual void Fill() = 0;
};

}  // namespace Ivra::Scenes::Battle
