#pragma once

#include "engine/base/Settings.h"
#include "engine/ui/Slider.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Setting.Option.Volume": how loud music, sounds and voices are. A change can be heard at once.
namespace Ivra::Scenes::Setting::Option::Volume {

namespace Dialog = Common::Dialog;

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Slider> bgmSlider, seSlider, voiceSlider;
    DERIVED_RECORD(View, Dialog::View, bgmSlider, seSlider, voiceSlider)

    using Dialog::View::Setup;
    void Setup();

protected:
    void OnDestroy() override { Engine::Settings::Flush(); }
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Setting::Option::Volume
