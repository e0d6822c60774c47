#pragma once

#include <functional>

#include "framework/ui/factory/Manager.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Battle {

// What the dialogs over a battle have in common: the battle below them, and the ways out of it.
class BattleDialog {
public:
    using Scene = Scenes::Common::Dialog::Scene;

    template <class View>
    static View* Create(const char* path) {
        auto* view = ZLKIT::GUI::Manager::Create<View>(path, nullptr, "Battle");
        if (view) view->Setup();
        return view;
    }

    // Closes the windows of the battle, and keeps them closed.
    static void CloseWindows();
    static void AllowWindows();

    // Gives the battle up. `retired` comes once the server has agreed: the room is left then, and nothing stored of the
    // battle. After a refusal, which the player has read, all is as it was.
    static void Retire(bool isMulti, std::function<void()> retired);
    // Opens the advice that follows a lost battle.
    static void OpenHint();
    // To the hub, or to the result for a player who wants to be offered another try.
    static void Leave(Scene& dialog);
};

}  // namespace Ivra::Scenes::Battle
