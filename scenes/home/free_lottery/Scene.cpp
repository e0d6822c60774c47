#include "scenes/home/free_lottery/Scene.h"

#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/hub/events/EventManager.h"

namespace Ivra::Scenes::Home::FreeGachaNoticeDialog {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;

Engine::Routine Event::Run() {
    if (isPutOff) co_return;
    const int32_t lottery = std::exchange(Context::data().homeFreeGachaGuideGachaId, 0);
    if (lottery < 1) co_return;
    Connection::Reply hasClosed;
    const auto argument = std::make_shared<Argument>();
    argument->gachaId = lottery;
    argument->callbackCloseDialog = hasClosed.Callback();
    ZLKIT::Scene::Manager::AddScene("Home.FreeGachaNoticeDialog", argument);
    co_await hasClosed.Wait();
}

std::string View::BannerOf(int32_t gachaId) { return Engine::Format("gacha_banner_{0:0000000}_b.png", {gachaId}); }

void View::Setup(int32_t gachaId) {
    Setup(TextTable::GetText("map_beginner_free_gacha_info_title"),
          TextTable::GetText("map_beginner_free_gacha_info_msg"), {}, Dialog::Size::Default, {});
    SetupButton(*buttomBtn, "map_beginner_free_gacha_info_button", onClickButtomButton);
    SetEnabledWallTap(false);
    Util::ImageResourceManager::LoadFromAB(BannerOf(gachaId), imgBanner);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/_Common/Dialog/free_gacha_notice_dialog",
                                    [this](View& view) { view.Setup(Own<Model>().gachaId); });
    OwnView<View>()->onClickButtomButton = [] {
        // What else waits at home would open above the lotteries.
        Connection::EventManager::RemoveAllEvent();
        IVKT::Scene::SceneBase::ChangeSceneTransition("GachaList", {}, nullptr, {}, true);
    };
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().gachaId = argument->gachaId;
    model_->closed = [closed = argument->callbackCloseDialog](int32_t) {
        if (closed) closed();
    };
}

}  // namespace Ivra::Scenes::Home::FreeGachaNoticeDialog

REGISTER_COMPONENT(Ivra::Scenes::Home::FreeGachaNoticeDialog::Event)
REGISTER_COMPONENT(Ivra::Scenes::Home::FreeGachaNoticeDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/free_gacha_notice_dialog", Ivra::Scenes::Home::FreeGachaNoticeDialog::View)
REGISTER_SCENE(Ivra::Scenes::Home::FreeGachaNoticeDialog)
