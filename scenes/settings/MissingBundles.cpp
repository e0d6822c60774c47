#include "scenes/settings/MissingBundles.h"

#include "assets/bundles/Manager.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/startup/downloads/DownloadNotice.h"

namespace Ivra::Scenes::Setting {

using Bundles = ZLKIT::Ab::Manager;
using TextTable = ZLKIT::Text::Manager;

void FetchMissingBundles(const std::vector<std::string>& tags, const std::vector<std::string>& categories) {
    AssetBundle::Downloader::Bundles missing;
    for (const std::string& tag : tags) {
        for (const std::string& category : categories) {
            for (const auto& data : Bundles::GetDataCategoryTag(category, tag)) {
                if (!Bundles::Exists(data)) missing.push_back(data);
            }
        }
    }
    Map::MainMenuView::Close();
    Map::PlayerInfoManager::Close();
    IVKT::Scene::SceneBase::ChangeSceneTransition(
        "AssetBundle.WebView", std::make_shared<AssetBundle::WebView::Argument>(
                                   Util::Context::data().GetWebViewURLBase("setting_asset_dl"), std::move(missing)));
}

void OfferBatchDownload() {
    using namespace Common::Dialog;
    Buttons buttons = Button::OkCancel();
    buttons[1].text = TextTable::GetText("batch_ab_download_btn");
    const auto answered = [](int32_t index) {
        if (index == 1)
            FetchMissingBundles({"init_download", "main_download", "add_download", "release_download"}, {""});
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Argument>(TextTable::GetText("batch_ab_download_title"),
                                   TextTable::GetText("batch_ab_download_msg"), answered, Size::Default, buttons));
}

}  // namespace Ivra::Scenes::Setting
