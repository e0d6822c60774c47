#include "battle/row/SkillWordFixView.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void SkillWordFixView::ShowSkill(bool isShow) {
    imgGlowFrame->SetEnabled(isShow);
    objSkillRoot->SetActive(isShow);
}

void SkillWordFixView::ShowSuperSkill(bool isShow) {
    ShowSkill(isShow);
    objSuperSkillRoot->SetActive(isShow);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::SkillWordFixView)
