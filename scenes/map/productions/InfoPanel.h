#pragma once

#include <functional>
#include <string>

#include "data/cards/MapElement.h"
#include "engine/animation/Animator.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Map {

// What the panels over the map share: a title and a button that fills them.
struct InfoPanel {
    Engine::Ref<Engine::SceneObject> root;
    Engine::Ref<Engine::Button> clickButton;
    Engine::Ref<Engine::Text> Title;
    Engine::Ref<Engine::Animator> anim;
    RECORD(InfoPanel, root, clickButton, Title, anim)

    // The animation for a map: "openFire", "openNewWater".
    static std::string OpenTrigger(MapElement map) {
        const char* const name = Engine::EnumName(map);
        return std::string("open") + (name ? name : "");
    }
    void setParam(const std::string& title, const std::string& trigger) {
        Title->SetText(title);
        anim->SetTrigger(trigger);
    }
};

// The back key as a tap on a panel: each panel takes it once.
class BackKeyTap {
public:
    void initBackKey() {
        isBackKey = false;
        Engine::EventSystem::NoteNewFront();
    }
    void procBackKey(const std::function<void()>& tap) {
        if (isBackKey || !Engine::Input::IsBackReleased() || !Engine::EventSystem::IsBackMeant()) return;
        isBackKey = true;
        tap();
    }

private:
    bool isBackKey = false;
};

}  // namespace Ivra::Scenes::Map
