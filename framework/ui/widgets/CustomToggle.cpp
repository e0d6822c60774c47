#include "framework/ui/widgets/CustomToggle.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/widgets/WidgetServices.h"

namespace IVKT::GUI {

void CustomToggle::Enable(bool enable) {
    SetEnabled(enable);
    if (disableImage) disableImage->gameObject->SetActive(!enable);
}

void CustomToggle::OnPointerClick(Engine::PointerEvent& event) {
    if (const auto callback = onPointerClick) callback();
    Toggle::OnPointerClick(event);
    Scene::UI::WidgetServices::playSound(Ivra::Sound::COMMON::SE_DECISION);
}

}  // namespace IVKT::GUI

REGISTER_COMPONENT(IVKT::GUI::CustomToggle)
