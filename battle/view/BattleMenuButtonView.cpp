#include "battle/view/BattleMenuButtonView.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

namespace {

void Switch(Engine::Image& on, Engine::Image& off, bool isOn) {
    on.gameObject->SetActive(isOn);
    off.gameObject->SetActive(!isOn);
}

}  // namespace

void BattleMenuButtonView::HandsBtnImageChange(bool isClick) { Switch(*handsBtnOnImg, *handsBtnOffImg, isClick); }
void BattleMenuButtonView::StampWindowButtonImageChange(bool isClick) {
    Switch(*stampWindowOnImg, *stampWindowOffImg, isClick);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleMenuButtonView)
