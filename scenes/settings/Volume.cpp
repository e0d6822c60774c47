#include "scenes/settings/Volume.h"

#include "assets/sound/SoundManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Setting::Option::Volume {

using IVKT::Sound::SoundManager;

void View::Setup() {
    const auto bind = [this](Engine::Slider& slider, float volume, void (*change)(float)) {
        slider.SetValueSilently(volume);
        slider.onValueChanged.AddListener(this, change);
    };
    bind(*bgmSlider, SoundManager::Bgm::GetMasterVolume(), &SoundManager::Bgm::SetMasterVolume);
    bind(*seSlider, SoundManager::Se::GetMasterVolume(), &SoundManager::Se::SetMasterVolume);
    bind(*voiceSlider, SoundManager::Voice::GetMasterVolume(), &SoundManager::Voice::SetMasterVolume);
    Setup(ZLKIT::Text::Manager::GetText("setting_option_volume"), "", {}, Dialog::Size::Default, true, true, {});
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/Option/option_volume", [](View& view) { view.Setup(); });
}

}  // namespace Ivra::Scenes::Setting::Option::Volume

REGISTER_COMPONENT(Ivra::Scenes::Setting::Option::Volume::View)
VIEW_TEMPLATE("Prefabs/Setting/Option/option_volume", Ivra::Scenes::Setting::Option::Volume::View)
REGISTER_SCENE(Ivra::Scenes::Setting::Option::Volume)
