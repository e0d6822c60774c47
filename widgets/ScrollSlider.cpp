#include "widgets/ScrollSlider.h"

#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Common::ScrollSlider)

namespace Ivra::Scenes::Common {

// The list's first row is at the bar's upper end, 1, and at the slider's beginning, 0.
void ScrollSlider::OnCreate() {
    vscroll->onValueChanged.AddListener(this, [this](float value) { vslider->SetValueSilently(1 - value); });
    vslider->onValueChanged.AddListener(this, [this](float value) { vscroll->SetValue(1 - value); });
}

}  // namespace Ivra::Scenes::Common
