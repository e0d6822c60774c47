#include "scenes/startup/downloads/TutorialPages.h"

#include "engine/frame/Time.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::AssetBundle {

// View

void PagesView::Setup() {
    Setup(std::nullopt, "", {}, Common::Dialog::Size::Default, {});
    btnNext->onClick.AddListener(this, [this] { PageNext(); });
    btnBack->onClick.AddListener(this, [this] { OnClickBack(); });
    btnNextScene->onClick.AddListener(this, [this] {
        if (const auto callback = onClickNextScene) callback();
    });
    SetActiveBtnNext(false);
    ShowProgress(false);
    ShowPage();
}

void PagesView::PageNext() {
    if (++contents_index == PageNumber()) {
        contents_index = 0;
        contents_view_end = true;
    }
    ShowPage();
}

void PagesView::OnClickBack() {
    if (--contents_index < 0) contents_index = PageNumber() - 1;
    ShowPage();
}

void PagesView::ShowPage() {
    const auto index = static_cast<size_t>(contents_index);
    if (index < setImage.size()) imgContents->SetSprite(setImage[index]);
    if (index < setText.size()) txtContents->SetText(ZLKIT::Text::Manager::GetText(setText[index]));
    pageText->SetText(std::to_string(contents_index + 1) + "/" + std::to_string(PageNumber()));
}

void PagesView::SetActiveBtnNext(bool isShown) {
    btnNextScene->gameObject->SetActive(isShown);
    if (isShown) ShowProgress(false);
}

void PagesView::ShowProgress(bool isShown, int32_t percent, const std::string& obstacle) {
    objProgress->SetActive(isShown && !btnNextScene->gameObject->IsActive());
    const char* const title = percent < 100 ? "common_assetbundle_downloading" : "common_assetbundle_preparing";
    txtProgressTitle->SetText(obstacle.empty() ? ZLKIT::Text::Manager::GetText(title) : obstacle);
    txtProgress->SetText(percent < 100 ? std::to_string(percent) + "％" : "");
    imgProgress->SetFillAmount(static_cast<float>(percent) / 100);
}

void PagesView::EnablePageButtons(bool isEnabled) {
    btnNext->SetInteractable(isEnabled);
    btnBack->SetInteractable(isEnabled);
}

// Control

void PagesControl::StartControl() {
    Common::Dialog::Control::StartControl();
    Pages().onClickNextScene = [this] { OnClickNextScene(); };
}

void PagesControl::StopControl() {
    Common::Dialog::Control::StopControl();
    if (view_) Pages().onClickNextScene = nullptr;
}

void PagesControl::Download(std::string tag, bool isShown) {
    tag_ = std::move(tag);
    isDownloadShown_ = isShown;
    OpenDownloader(Downloader::Missing(tag_), isShown);
}

void PagesControl::OpenDownloader(Downloader::Bundles bundles, bool isAttention) {
    ++attempts_;
    percent_ = 0;
    download_finished = false;
    const auto finished = [self = Engine::Ref<PagesControl>(this)] {
        if (self) self->download_finished = true;
    };
    ZLKIT::Scene::Manager::AddScene(
        "AssetBundle.Downloader",
        std::make_shared<Downloader::Argument>(std::move(bundles), isDownloadShown_, isAttention, nullptr, finished));
}

bool PagesControl::IsDownloaded() {
    if (!download_finished || attempts_ == kAttempts) return download_finished;
    Downloader::Bundles missing = Downloader::Missing(tag_);
    if (missing.empty()) {
        attempts_ = kAttempts;
    } else {
        OpenDownloader(std::move(missing), false);
    }
    return download_finished;
}

void PagesControl::StartPages() {
    Pages().EnablePageButtons(false);
    timer = 0;
}

// A download that shows itself has a bar of its own at the same place.
void PagesControl::ShowProgress() {
    const Downloader::View* const download = Downloader::View::GetInstance();
    if (download) percent_ = std::max(percent_, download->GetProgress());
    Pages().ShowProgress(!(isDownloadShown_ && download), download_finished ? 100 : percent_,
                         download ? download->GetErrorText() : "");
}

void PagesControl::TurnPages() {
    ShowProgress();
    timer += Engine::Time::Delta();
    if (timer < wait_time) return;
    const Downloader::View* const download = Downloader::View::GetInstance();
    if (download && Pages().Share() >= download->GetProgress()) return;
    timer = 0;
    Pages().PageNext();
}

void PagesControl::Leave(int32_t tutorial_def, int32_t step) {
    using Tutorial::TutorialManager;
    Pages().onClickNextScene = nullptr;
    if (!TutorialManager::CheckStartTutorialMain(tutorial_def, step)) TutorialManager::RestartTutorial();
}

}  // namespace Ivra::Scenes::AssetBundle
