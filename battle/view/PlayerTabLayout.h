/*
 * Declares the row of player tabs and the stamps that belong to them by index. The battle's code
 * addresses a player by that index, and the methods check it against the lists before they touch a
 * tab. The references come from the layout's data, while names, colours and button actions are set
 * during the battle.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/object/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// The players' tabs over the hand: who they are, who thinks, whose hand is shown, and the stamps that they send.
class PlayerTabLayout : public Engine::Component {
public:
    struct Tab {
        Engine::Ref<Engine::Button> button;
        Engine::Ref<Engine::Image> frame;
        Engine::Ref<Engine::Text> playerName;
        Engine::Ref<Engine::SceneObject> thinking;
        // Leaves out ownColor, which is filled through SetOwnColor.
        RECORD(Tab, button, frame, playerName, thinking)
        Engine::Color ownColor;  // of the name that the player of this device has here
    };
    struct StampObject {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::Image> image;
        void SetActive(bool flag) const { root->SetActive(flag); }
        RECORD(StampObject, root, image)
    };

    void SetTabSprite(int32_t thinkingIndex, int32_t activeIndex);
    void EnableThinking(int32_t index, bool flag);
    void SetNameText(int32_t index, const std::string& name, bool isLocalPlayer);
    void SetDisConnectNameText(int32_t index, const std::string& name);
    void SetOwnColor(int32_t index, const Engine::Color& color);
    void SetButtonAction(int32_t index, std::function<void()> action);
    // Gives nullptr when either list is too short for the index, so callers must check. The
    // pointer leads into the vector and lasts only as long as its elements stay in place.
    StampObject* GetStampObject(int32_t index) {
        return IsTab(index) && index < std::ssize(stampObjects) ? &stampObjects[index] : nullptr;
    }

protected:
    // Four is only the starting size; the checks and loops go by the real one.
    std::vector<Tab> infoTab = std::vector<Tab>(4);
    std::vector<StampObject> stampObjects = std::vector<StampObject>(4);
    Engine::Ref<Engine::Transform> thinkingFrame;
    // Maps the slide's elapsed share, 0 to 1, to the share of the way covered.
    Engine::Curve curve = Engine::Curve::EaseInOut(0, 0, 1, 1);

public:
    RECORD(PlayerTabLayout, infoTab, stampObjects, thinkingFrame, curve)

private:
    bool IsTab(int32_t index) const { return index >= 0 && index < std::ssize(infoTab); }
    Engine::Routine Slide(Engine::Ref<Engine::Transform> tab);
};

}  // namespace Ivra::Scenes::Battle
