#pragma once

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle {

// The buttons at the foot of the screen. The flow decides what they do.
class BattleMenuButtonView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> MenuButton;
    Engine::Ref<Engine::SceneObject> MultiRoot;  // what only battles with others have
    Engine::Ref<Engine::Button> HandsBtn;
    Engine::Ref<Engine::Button> StampWindowButton;
    Engine::Ref<Engine::Text> StampWindowOffTxt;

    void DispMenuButton(bool enable) { MenuButton->gameObject->SetActive(enable); }
    // Their windows are open, or not.
    void HandsBtnImageChange(bool isClick);
    void StampWindowButtonImageChange(bool isClick);

protected:
    Engine::Ref<Engine::Image> handsBtnOnImg, handsBtnOffImg;
    Engine::Ref<Engine::Image> stampWindowOnImg, stampWindowOffImg;

public:
    RECORD(BattleMenuButtonView, MenuButton, MultiRoot, HandsBtn, StampWindowButton, StampWindowOffTxt, handsBtnOnImg,
           handsBtnOffImg, stampWindowOnImg, stampWindowOffImg)
};

}  // namespace Ivra::Scenes::Battle
