#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/context/PlatformServices.h"
#include "engine/base/Log.h"
#include "framework/ui/widgets/Indicator.h"

namespace Ivra::Util {

// What the data model needs of the libraries above it. Each of them fills in its part at start.
struct ScreenServices {
    // The scene "Common.Dialog".
    struct Button {
        enum class Color { Blue, Red, Brown };
        std::string text;
        Color color = Color::Brown;
        std::function<void()> onClick;  // before the dialog closes
    };
    struct Dialog {
        static constexpr int32_t DefaultSize = 0, MediumSize = 380;

        std::string title, msg;
        std::vector<Button> buttons;  // of medium size
        int32_t size = DefaultSize;
        bool hasBaseDeco = true;
        bool isCloseBtn = true;
        std::function<void(int32_t button)> closed;
    };
    std::function<void(const Dialog&)> openDialog = [](const Dialog& dialog) {
        Engine::Log::Fault("No dialog can be opened to say: " + dialog.msg);
    };

    // Shows that the player has to wait.
    std::function<void(bool infinity)> startIndicator = &IVKT::Scene::UI::Indicator::Start;
    std::function<void(bool reset)> stopIndicator = &IVKT::Scene::UI::Indicator::Stop;
    // Nothing is to cover the screen the next time that the loading display is shown.
    std::function<void()> hideLoadingBackground = [] {};

    // Takes the place that a look for the device has found, and -1 while there is none; for requests of rooms.
    std::function<void(const LocationReading& place, int64_t h3_index)> storeLocation = [](const LocationReading&,
                                                                                           int64_t) {};

    // Filters the player's cards, sorts them by this key and rebuilds the shared list of their icons.
    std::function<void(int32_t sortType)> rebuildCardIcons = [](int32_t) {};
    // No series of lotteries is running, whatever was before.
    std::function<void()> resetLotteryResult = [] {};

    static ScreenServices current;
};

}  // namespace Ivra::Util
