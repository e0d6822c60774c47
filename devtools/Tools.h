#pragma once

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "devtools/gui/Gui.h"
#include "devtools/log/AppLog.h"

// What developers have beside the running game. The key M opens the menu of all tools, D the log; a button in the
// corner opens the menu, too, once it was open. None of it is in the released game.
namespace DevTools {

// The menu: a row for each tool.
class Menu : public Gui::Panel {
protected:
    void OnEnable() override;
    void OnGUI() override;
    int Depth() const override { return 2; }

private:
    void ShowSwitches();
    void ShowScreens();
    void ShowBattle();

    Engine::Vector2 position_;
    float span_ = 0.2f;  // seconds between random taps
    bool isLogged_ = false;
};

class Tools : public Engine::Component {
public:
    // Puts them into the scene; they last until the run's end.
    static void Start();
    static void ToggleMenu();
    // Sends a picture of the screen to the developers' collection, if this developer has named one.
    static void Report();

protected:
    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;

private:
    // Other threads write into the engine's log, too.
    void TakeLog();

    static inline Engine::Ref<Tools> instance;

    Menu* menu_ = nullptr;
    std::mutex lock_;
    std::vector<std::pair<AppLog::TYPE, std::string>> lines_;  // under the lock
};

}  // namespace DevTools
