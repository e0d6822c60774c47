#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>

namespace Ivra::Scenes::Common {

// What the shared dialogs need of other screens, which fill it in at start.
struct CommonServices {
    // Ivra::Scenes::Loading::NowLoading: the loading display is showing.
    std::function<bool()> isLoadingShown = [] { return false; };
    // Ivra::Scenes::Map::MainMenuView and PlayerInfoManager.
    std::function<void()> closeMenus = [] {};
    // Ivra::Scenes::Setting::Option::Performance::QualityManager::ResolutionSet: takes over the stored resolution.
    std::function<void()> applyResolution = [] {};
    // Shows the contact page; the game goes on when the player has closed it.
    std::function<void(std::function<void()> closed)> openContactPage = [](const auto& closed) {
        if (closed) closed();
    };
    // ZLKIT::InAppPurchase::Manager::SetAgeRestriction: tells the server when the player was born. `done` is false when
    // that failed; the player knows why then.
    using AgeAnswer = std::function<void(bool done, int32_t code, int32_t limit)>;
    std::function<void(int32_t year, int32_t month, int32_t day, AgeAnswer answer)> setAgeRestriction =
        [](int32_t, int32_t, int32_t, const AgeAnswer& answer) { answer(false, 0, 0); };

    // Other applications on a phone. Without a way to hand them a picture, players share texts alone.
    std::function<bool(const std::string& name)> isPackageInstalled = [](const std::string&) { return false; };
    std::function<void(const std::string& text, const std::string& url, const std::filesystem::path& picture)>
        sharePicture;

    static CommonServices current;
};

// Gives the libraries below their dialogs. The client calls it once, before the first frame.
void Start();

}  // namespace Ivra::Scenes::Common
