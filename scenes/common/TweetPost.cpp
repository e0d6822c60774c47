/*
 * Shares a text through the browser, or cuts a part of the screen into a PNG and hands it to the
 * platform's share function. PostWithScreenshot chooses the way: it falls back to Post without a
 * picture, stops at a dialog when the application isn't there, and otherwise switches the screen
 * to PictureMode, waits, and calls SavePicture. SavePicture turns the trim area into pixels with
 * GetScreenPointTrimArea and has Cut copy them out.
 */
#include "scenes/common/TweetPost.h"

#include <cstring>
#include <filesystem>

#include "data/context/PlatformServices.h"
#include "data/context/TapEffect.h"
#include "data/settings/PrefsManager.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/frame/Screen.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Browser.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common {

using IVKT::Common::Browser;
using Prefs = Setting::PrefsManager;

namespace {

constexpr const char* kIntent = "https://twitter.com/intent/tweet?text=";
constexpr const char* kPackage = "com.twitter.android";
constexpr const char* kStorePage = "https://play.google.com/store/apps/details?id=com.twitter.android";
constexpr int32_t kLastLevelWithPictures = 29;  // later systems don't let applications hand files over like this
constexpr float kSettleTime = 1.5f;             // seconds until the screen shows its full resolution

// One fixed name for all pictures, so each new one takes the place of the last.
std::filesystem::path PicturePath() { return Engine::Files::TemporaryFolder() / "ss.png"; }

// The screen as a picture shows it best. Whatever ends the posting gives the player the old one back.
class PictureMode {
public:
    // level_ has its value before this body runs, so the player's level is known before ShowAt(0)
    // changes anything.
    PictureMode() {
        IVKT::Scene::UI::Indicator::Start();
        ShowTaps(TapEffectManager::Type::None);
        ShowAt(0);
    }
    PictureMode(const PictureMode&) = delete;
    // Undoes the constructor in reverse order. The tap effect goes back to Basic, whatever it was
    // before.
    ~PictureMode() {
        ShowAt(level_);
        ShowTaps(TapEffectManager::Type::Basic);
        IVKT::Scene::UI::Indicator::Stop();
    }

private:
    static void ShowTaps(TapEffectManager::Type type) {
        if (auto* taps = TapEffectManager::Instance()) taps->ChangeTapEffect(type);
    }
    // The player's own choice stays stored, in case that the game ends meanwhile.
    void ShowAt(int32_t level) const {
        // The level reaches applyResolution through the preference, so it is written just for that
        // call and then put back. With a stored level of 2, the constructor writes 0, applies it
        // and writes 2 again.
        Prefs::SetInt(Prefs::OptionPrefs::RESOLUTION_LEVEL, level);
        CommonServices::current.applyResolution();
        Prefs::SetInt(Prefs::OptionPrefs::RESOLUTION_LEVEL, level_);
    }

    const int32_t level_ =
        Prefs::GetInt(Prefs::OptionPrefs::RESOLUTION_LEVEL, Prefs::OptionPrefs::DEFAULT_RESOLUTION_LEVEL);
};

// `bottom` counts upwards from the lower edge, while the rows in memory start at the top. In a
// picture 1000 high, an area with bottom 100 and height 300 starts at row 1000 - 100 - 300 = 600.
// The area must lie wholly inside the picture, since nothing is checked here.
Engine::TextureAsset Cut(const Engine::Texture& picture, int left, int bottom, int width, int height) {
    auto part = std::make_shared<Engine::Texture>(width, height);
    uint8_t* to = part->Edit();
    const int top = picture.Height() - bottom - height;
    for (int row = 0; row < height; ++row) {
        // Four bytes for each pixel. Row 600, left 50 and a picture width of 800 give (600 * 800 +
        // 50) * 4 = 1920200.
        const size_t from = (static_cast<size_t>(top + row) * picture.Width() + left) * 4;
        std::memcpy(to + static_cast<size_t>(row) * width * 4, picture.Pixels() + from, static_cast<size_t>(width) * 4);
    }
    return part;
}

}  // namespace

// Escaped, because a bare & or # in the text would end the query value early.
void TweetPost::Post(const std::string& tweetText) { Browser::Open(kIntent + Browser::Escaped(tweetText)); }

bool TweetPost::CheckInstalledPackage(const std::string& packageName) {
    return CommonServices::current.isPackageInstalled(packageName);
}

// True means go on, and `callback` is left to the caller. False means the dialog has taken it
// over, so the caller must not run it as well.
bool TweetPost::CheckTwitterInstalled(std::function<void()> callback) {
    if (CheckInstalledPackage(kPackage)) return true;
    using ZLKIT::Text::Manager;
    auto buttons = Dialog::Button::OkCancel();
    std::swap(buttons[0], buttons[1]);
    buttons[0].onClick = [] { Browser::Open(kStorePage); };
    // The result is ignored, so `callback` runs whichever button closes the dialog.
    const auto closed = [callback = std::move(callback)](int32_t) {
        if (callback) callback();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Dialog::Argument>(Manager::GetText("common_twitter_install_confirm_title"),
                                                            Manager::GetText("common_twitter_install_confirm_msg"),
                                                            closed, Dialog::Size::Large, false, true, buttons));
    return false;
}

std::array<Engine::Vector2, 4> TweetPost::GetScreenPointTrimArea(const Engine::Transform& rect) {
    const Engine::Rect area = rect.GetRect();
    const Engine::Camera* camera = Engine::Camera::Main();
    const auto onScreen = [&](float x, float y) {
        const Engine::Vector3 world = rect.ToWorldPoint({x, y, 0});
        // Without a main camera all four corners become (0, 0), which SavePicture turns down.
        const Engine::Vector3 point = camera ? camera->WorldToScreen(world) : Engine::Vector3();
        return Engine::Vector2{point.x, point.y};
    };
    return {onScreen(area.x, area.y), onScreen(area.x, area.Top()), onScreen(area.Right(), area.Top()),
            onScreen(area.Right(), area.y)};
}

bool TweetPost::SavePicture(const Engine::Transform& trimArea) {
    const auto picture = Engine::Screen::TakePicture();
    const auto corners = GetScreenPointTrimArea(trimArea);
    // Corners 0 and 2 are opposite ones, so they are enough for an upright rectangle. Fractions
    // are dropped before the subtraction: 10.7 to 110.2 becomes x = 10 and width = 100.
    const int x = static_cast<int>(corners[0].x), y = static_cast<int>(corners[0].y);
    const int width = static_cast<int>(corners[2].x) - x, height = static_cast<int>(corners[2].y) - y;
    if (!picture || x < 1 || y < 1 || width < 1 || height < 1) return false;
    // Keeps the copying in Cut within the pixels. In a picture 1080 wide, x = 980 allows a width
    // of 100 but not 101.
    if (x + width > picture->Width() || y + height > picture->Height()) return false;
    return Engine::Files::WriteWhole(PicturePath(), Cut(*picture, x, y, width, height)->ToPng());
}

// The strings, the reference and the callback are taken by value because the routine outlives the
// call that starts it.
Engine::Routine TweetPost::PostWithScreenshot(std::string tweetText, std::string tweetURL,
                                              Engine::Ref<Engine::Transform> trimArea, bool isPostImage,
                                              std::function<void()> callback) {
    const auto& share = CommonServices::current.sharePicture;
    // Level 29 still shares a picture; 30 gets the text alone.
    if (!isPostImage || !share || Util::PlatformServices::current.sdkVersion() > kLastLevelWithPictures) {
        Post(tweetText);
        if (callback) callback();
        co_return;
    }
    // The callback is passed as a copy: the dialog runs its own when this returns false, and ours
    // is still there for the end when it returns true.
    if (!CheckTwitterInstalled(callback)) co_return;
    {
        const PictureMode mode;
        std::error_code fault;
        // With an error code, a file that isn't there doesn't throw. An old picture doesn't stay
        // behind if this attempt fails.
        std::filesystem::remove(PicturePath(), fault);
        co_await Engine::Seconds{kSettleTime};
        // The picture is taken only when the frame has been drawn, after the new resolution has
        // had its time to settle.
        co_await Engine::EndOfFrame{};
        // The area may have been destroyed during the wait, so it is checked only now.
        if (trimArea && SavePicture(*trimArea)) {
            share(tweetText, tweetURL, PicturePath());
        } else {
            Engine::Log::Warning("The picture to share could not be made");
            ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Dialog::Argument>(
                                                                 "エラー", "投稿に失敗しました", nullptr,
                                                                 Dialog::Size::Large, false, true, Dialog::Buttons{}));
        }
    }
    // PictureMode has ended with the block above, so the callback finds the player's resolution
    // restored and the indicator stopped. After a failure it doesn't wait for the error dialog.
    if (callback) callback();
}

}  // namespace Ivra::Scenes::Common
