#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

// A button that shows whether something is on. Its owner switches it: the button itself only tells of the tap.
class CheckButton : public Engine::Component {
public:
    Engine::Button& btn() const { return *btn_; }
    // Shown from the next SetBtnStat on.
    void SetBtnText(const std::string& on, const std::string& off);
    void SetBtnStat(bool isOn);
    bool GetBtnStat() const { return btnStat_; }

protected:
    Engine::Ref<Engine::Button> btn_;
    Engine::Ref<Engine::Image> imgBtn_;
    Engine::Ref<Engine::Text> txtBtn_;
    Engine::Ref<Engine::Image> imgCheck_;
    Engine::SpriteAsset spriteBtnOn, spriteBtnOff;

public:
    RECORD(CheckButton, btn_, imgBtn_, txtBtn_, imgCheck_, spriteBtnOn, spriteBtnOff)

private:
    bool btnStat_ = false;
    std::string onText = "ON", offText = "OFF";
};

}  // namespace Ivra::Scenes::Common
