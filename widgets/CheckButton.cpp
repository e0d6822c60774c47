#include "widgets/CheckButton.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common {

void CheckButton::SetBtnText(const std::string& on, const std::string& off) {
    onText = on;
    offText = off;
}

void CheckButton::SetBtnStat(bool isOn) {
    btnStat_ = isOn;
    imgBtn_->SetSprite(isOn ? spriteBtnOn : spriteBtnOff);
    imgCheck_->SetEnabled(isOn);
    txtBtn_->SetText(isOn ? onText : offText);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CheckButton)
