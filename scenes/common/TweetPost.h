#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/base/Math.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"

namespace Ivra::Scenes::Common {

// Lets the player share a result on Twitter: a text that opens there ready to be sent, or a picture of the screen where
// the device can hand one over.
class TweetPost {
public:
    static void Post(const std::string& tweetText);
    // For the caller to start. `callback` runs once, however it ends. `trimArea` is the part of the screen to show.
    static Engine::Routine PostWithScreenshot(std::string tweetText, std::string tweetURL,
                                              Engine::Ref<Engine::Transform> trimArea, bool isPostImage,
                                              std::function<void()> callback);

    // Without the application a dialog offers to get it; `callback` runs when that has closed.
    static bool CheckTwitterInstalled(std::function<void()> callback);
    static bool CheckInstalledPackage(const std::string& packageName);
    // Lower left, upper left, upper right and lower right, in pixels.
    static std::array<Engine::Vector2, 4> GetScreenPointTrimArea(const Engine::Transform& rect);

private:
    static bool SavePicture(const Engine::Transform& trimArea);
};

}  // namespace Ivra::Scenes::Common
