/*
 * Holds the parts of one tab and gives the screen that owns it small calls to change them: the
 * frame's sprite by state, the sign for thinking and the colour of the name. Clicks go the other
 * way, out through `onTabClick`.
 */
#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// One player's tab above a battle of several players.
class DispPlayerInfoTabController : public Engine::Component {
public:
    // The values are the indexes into `sprTabFrame`, so DARK picks the third sprite. Their order
    // must match the sprites, and another state needs a larger array.
    enum class TabState : int32_t { BRIGHT, BRIGHT_SELECTED, DARK, DARK_SELECTED };

    Engine::Ref<Engine::Image> Frame;
    std::array<Engine::SpriteAsset, 4> sprTabFrame;  // by TabState
    Engine::Ref<Engine::Text> txtPlayerName, txtOtherPlayerName, txtDisConnectPlayerName;
    Engine::Ref<Engine::SceneObject> thinking;
    Engine::Ref<Engine::Button> button;
    RECORD(DispPlayerInfoTabController, Frame, sprTabFrame, txtPlayerName, txtOtherPlayerName, txtDisConnectPlayerName,
           thinking, button)

    std::function<void()> onTabClick;

    void SetTabSprite(TabState state) { Frame->SetSprite(sprTabFrame[static_cast<size_t>(state)]); }
    void EnableThinking(bool isOn) { thinking->SetActive(isOn); }
    // Fades `txtPlayerName` only; the other two names keep their colour.
    void CrossFadeColor(const Engine::Color& color, float duration, bool ignoreTimeScale, bool useAlpha) {
        txtPlayerName->CrossFadeColor(color, duration, ignoreTimeScale, useAlpha);
    }
    Engine::Text* PlayerName() const { return txtPlayerName; }
    Engine::Text* OtherPlayerName() const { return txtOtherPlayerName; }
    Engine::Text* DisConnectPlayerName() const { return txtDisConnectPlayerName; }

protected:
    void OnCreate() override;
};
