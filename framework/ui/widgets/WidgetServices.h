#pragma once

#include <functional>
#include <variant>

#include "framework/ui/widgets/SoundCues.h"

namespace IVKT::Scene::UI {

// What the widgets need of the libraries above this one, which fill it in at start.
struct WidgetServices {
    using Cue = std::variant<Ivra::Sound::COMMON, Ivra::Sound::SIM, Ivra::Sound::BATTLE>;

    // Ivra::SePlayer::Play, with the battle's sounds at pitch 0.
    static inline std::function<void(const Cue& cue)> playSound = [](const Cue&) {};
    // Ivra::Scenes::Loading::NowLoading::Enable.
    static inline std::function<void(bool isShown)> showLoading = [](bool) {};
};

}  // namespace IVKT::Scene::UI
