/*
 * Keeps the speech of a scene as one string and shows it in a window that scrolls. Lines can be
 * added while the window is closed; opening it copies them into the visible text.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Ivra::Novel {

// All that has been said in a scene, to be read again.
class BacklogManager : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> window;
    Engine::Ref<Engine::ScrollView> scroll;
    Engine::Ref<Engine::Text> linesText;
    Engine::Ref<Engine::Button> closeButton;
    RECORD(BacklogManager, window, scroll, linesText, closeButton)

    bool IsOpen() const { return window->IsActiveSelf(); }
    void Open();
    void OnBack() { window->SetActive(false); }
    void Add(const std::string& speaker, const std::string& text);
    // Closes the window, too.
    void Clear();

protected:
    void OnCreate() override;

private:
    // What is added while the window is open appears only at the next Open.
    std::string lines;
};

}  // namespace Ivra::Novel
