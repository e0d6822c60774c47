#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/startup/downloads/Downloader.h"
#include "scenes/tutorial/TutorialManager.h"

// What the two downloads of the tutorial have in common: pages that explain the game while the bundles arrive.
namespace Ivra::Scenes::AssetBundle {

class PagesView : public Common::Dialog::View {
public:
    std::function<void()> onClickNextScene;

    using Common::Dialog::View::Setup;
    void Setup();
    void PageNext();
    void OnClickBack();
    void SetActiveBtnNext(bool isShown);
    // How much is there, in percent, until the player may go on; and what it waits for, if anything.
    void ShowProgress(bool isShown, int32_t percent = 0, const std::string& obstacle = "");
    void EnablePageButtons(bool isEnabled);
    bool IsEndSeen() const { return contents_view_end; }
    // How far the reader is, in percent.
    int32_t Share() const { return contents_index * 100 / PageNumber(); }

protected:
    std::vector<Engine::SpriteAsset> setImage;
    std::vector<std::string> setText;  // keys of the text table, one for each picture
    Engine::Ref<Engine::Image> imgContents;
    Engine::Ref<Engine::Text> txtContents, pageText;
    Engine::Ref<Engine::Button> btnNext, btnBack, btnNextScene;
    Engine::Ref<Engine::SceneObject> objProgress;
    Engine::Ref<Engine::Text> txtProgressTitle, txtProgress;
    Engine::Ref<Engine::Image> imgProgress;

public:
    DERIVED_RECORD(PagesView, Common::Dialog::View, setImage, setText, imgContents, txtContents, pageText, btnNext,
                   btnBack, btnNextScene, objProgress, txtProgressTitle, txtProgress, imgProgress)

private:
    int32_t PageNumber() const { return static_cast<int32_t>(std::max<size_t>(setText.size(), 1)); }
    void ShowPage();

    int32_t contents_index = 0;
    bool contents_view_end = false;  // the pages have begun anew
};

class PagesControl : public Common::Dialog::Control {
public:
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override {}  // there is nothing below

protected:
    virtual void OnClickNextScene() = 0;

    // Opens the download; `isShown` with its screen and its question.
    void Download(std::string tag, bool isShown);
    // What has failed is tried again, a few times: whatever is still missing then is fetched where it is needed.
    bool IsDownloaded();
    void StartPages();
    // In each frame. The pages go on by themselves, but not ahead of the download.
    void TurnPages();
    // Goes on with the tutorial, once.
    void Leave(int32_t tutorial_def, int32_t step);

    PagesView& Pages() const { return *OwnView<PagesView>(); }

private:
    static constexpr float wait_time = 4;  // seconds for a page
    static constexpr int32_t kAttempts = 3;

    void OpenDownloader(Downloader::Bundles bundles, bool isAttention);
    void ShowProgress();

    std::string tag_;
    bool isDownloadShown_ = false;
    int32_t attempts_ = 0;
    int32_t percent_ = 0;  // the most that this attempt has reached
    bool download_finished = false;
    float timer = 0;  // since the page was turned
};

}  // namespace Ivra::Scenes::AssetBundle
