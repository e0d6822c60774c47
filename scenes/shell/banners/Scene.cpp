#include "scenes/shell/banners/Scene.h"

#include <algorithm>
#include <limits>

#include "api/gacha/Gacha.h"
#include "api/infodata/InfoData.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"

namespace Ivra::Scenes::Map {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;
using ZLKIT::Scene::Manager;

namespace HomeBannerDialog {

std::vector<BannerPtr> Model::BannersOf(int64_t now) {
    constexpr int32_t kAnnouncement = 1, kHome = 1;
    std::vector<BannerPtr> banners;
    for (const auto& info : Context::data().infoDataList) {
        if (info->type != kAnnouncement) continue;
        const auto banner = std::make_shared<Http::BannerBase>();
        banner->banner_img = "home_banner_9999999.png";
        banner->caption1 = info->text;
        banner->url = info->url;
        banner->priority = std::numeric_limits<int32_t>::max();
        banners.push_back(banner);
    }
    for (const auto& banner : Context::data().GetBannerBase(kHome)) {
        const bool isComing = banner->start_ts != 0 && now < banner->start_ts;
        const bool isOver = banner->end_ts != 0 && banner->end_ts < now;
        if (!isComing && !isOver) banners.push_back(banner);
    }
    std::ranges::stable_sort(banners, std::greater(), [](const BannerPtr& banner) { return banner->priority; });
    return banners;
}

BannerCellView* BannerCellView::Create(const Http::BannerBase& banner, Engine::Transform* parent) {
    auto* const cell = ZLKIT::GUI::Manager::Create<BannerCellView>("Prefabs/Map/home_banner_cell", parent);
    cell->txtTitle->SetText(banner.caption1);
    ImageResourceManager::LoadFromAB(banner.banner_img, cell->bannerImage);
    ImageResourceManager::AddRemoveRequestLoadedIcon(banner.banner_img);
    cell->buttonBanner->onClick.AddListener(cell, [page = banner.url] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        Common::WebViewDialog::OpenPage(page, TextTable::GetText("event_list_detail"));
    });
    return cell;
}

void View::Setup() {
    Setup(TextTable::GetText("info_title"), "", {}, Dialog::Size::Default, false, true, {});
    cancelBtn->Setup(TextTable::GetText("common_close"), [this] {
        if (const auto callback = onClosed) callback(0);
    });
    for (const BannerPtr& banner : Model::BannersOf(ZLKIT::Common::Time::Manager::clientTime())) {
        BannerCellView::Create(*banner, contentBanner_);
    }
}

void Control::OnStart() {
    if (!view_) view_ = View::CreateReady<View>("Prefabs/Map/home_banner_window", [](View& view) { view.Setup(); });
}

void Control::OnOverrideDestroy() {
    ImageResourceManager::FlushRemoveLoadedIcon();
    Dialog::Control::OnOverrideDestroy();
}

}  // namespace HomeBannerDialog

namespace InfoDialog {

Engine::Routine EventInfoDialog::Run() {
    if (Context::IsFirst) co_return;
    Connection::Reply hasClosed;
    const auto dialog = std::make_shared<Common::Dialog::Argument>();
    dialog->closed = [done = hasClosed.Callback()](int32_t) {
        Context::IsFirst = true;
        done();
    };
    Manager::AddScene("Map.HomeBannerDialog", dialog, {}, true);
    co_await hasClosed.Wait();
}

}  // namespace InfoDialog

PickUpBanner* PickUpBanner::Create(const Http::Gacha::PickUp& pickUp, Engine::Transform* parent) {
    auto* const banner = ZLKIT::GUI::Manager::Create<PickUpBanner>("Prefabs/Gacha/gacha_pickup_banner", parent);
    banner->Refresh(pickUp);
    return banner;
}

void PickUpBanner::Refresh(const Http::Gacha::PickUp& pickUp) {
    ImageBanner->SetSprite(
        Context::data().resourcesContainer().LoadSprite("Gacha/Banner/banner_" + std::to_string(pickUp.item_id)));
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::HomeBannerDialog::BannerCellView)
VIEW_TEMPLATE("Prefabs/Map/home_banner_cell", Ivra::Scenes::Map::HomeBannerDialog::BannerCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::HomeBannerDialog::View)
VIEW_TEMPLATE("Prefabs/Map/home_banner_window", Ivra::Scenes::Map::HomeBannerDialog::View)
REGISTER_COMPONENT(Ivra::Scenes::Map::PickUpBanner)
VIEW_TEMPLATE("Prefabs/Gacha/gacha_pickup_banner", Ivra::Scenes::Map::PickUpBanner)
REGISTER_SCENE(Ivra::Scenes::Map::HomeBannerDialog)
REGISTER_COMPONENT(Ivra::Scenes::Map::InfoDialog::EventInfoDialog)
