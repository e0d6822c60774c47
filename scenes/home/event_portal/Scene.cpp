#include "scenes/home/event_portal/Scene.h"

#include "api/event/Event.h"
#include "api/eventportal/EventPortal.h"
#include "api/master/Banner.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/exchange/Argument.h"
#include "scenes/fortune/Gang.h"
#include "scenes/fortune/WaterDivination.h"
#include "scenes/home/Connect.h"
#include "scenes/home/Home.h"
#include "scenes/map/entry/Model.h"
#include "scenes/map/select/Argument.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/missions/Argument.h"

namespace Ivra::Scenes::Home::EventPortal {

using Common::WebViewDialog::OpenPage;
using Map::Entrance;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Map/quest_select_event_portal",
        [](View& view) { view.Setup(std::string(), "", {}, Dialog::Size::Default, {}); }, "EventPortal");
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    view.SetupContents(Own<Model>());
    view.closeBtn->Setup(TextTable::GetText("common_close"), [this] { OnClickClose(); });
    view.howToPlayButton->Setup(TextTable::GetText("event_portal_howto"), [this] { OnClickHowToPlay(); });
    view.buttonExchange->Setup(TextTable::GetText("menu_exchange"), [this] { OnClickExchange(); });
    view.buttonPanel->Setup(TextTable::GetText("event_portal_panel"), [this] { OnClickPanel(); });
    view.buttonMission->Setup(TextTable::GetText("menu_mission"), [this] { OnClickMission(); });
    const auto bind = [this](Engine::Button& button, void (Control::*click)()) {
        button.onClick.AddListener(this, [this, click] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            (this->*click)();
        });
    };
    bind(*view.bannerButton, &Control::OnClickHowToPlay);
    bind(*view.buttonTrial, &Control::OnClickTrial);
    bind(*view.buttonWaterDivinationResult, &Control::OnClickWaterDivinationResult);
    bind(*view.buttonEventResult, &Control::OnClickEventResult);
    view.onClickRelationBanner = &Control::OnClickRelationBanner;
    view.onClickQuestBtnView = &Control::OnClickQuest;
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    if (!view_) return;
    OwnView<View>()->ShowRelationalItems(Own<Model>());
    OwnView<View>()->UpdateHomeworkNotice();
}

void Control::OnClickHowToPlay() { OpenPage(Portal().how_to_play_webview, Portal().title); }

void Control::OnClickExchange() {
    Entrance::Open("Map.Exchange.ExchangeList",
                   std::make_shared<Map::Exchange::ExchangeList::Argument>(Portal().event_portal_id));
}

void Control::OnClickPanel() {
    namespace Board = Map::Mission::Pannel;
    Entrance::Open("Map.Mission.Pannel", std::make_shared<Board::Argument>(Board::kEventBoard));
    OwnView<View>()->noticePanel.isActive(false);
}

void Control::OnClickMission() {
    constexpr int32_t kOfEvents = 3;
    const auto missions = std::make_shared<Map::Mission::Argument>();
    missions->type = kOfEvents;
    missions->filterSubCategoryId = Portal().homework_sub_category_id;
    Entrance::Open("Map.Mission", missions);
}

void Control::OnClickTrial() {
    constexpr int32_t kTrials = 1;
    Connect::RequestGetTrialEventData(kTrials, Portal().event_portal_id,
                                      [] { Home::Control::CallbackRequestQuestData_Trial(true); });
}

// Whoever hasn't asked the water yet is led to it.
void Control::OnClickWaterDivinationResult() {
    namespace Water = Common::Collabo::WaterDivination;
    Model& model = Own<Model>();
    if (!model.WaterDevineQuest()->is_clear) {
        if (const SelectPtr quest = model.WaterDevineQuestSelect()) OnClickQuest(quest);
        return;
    }
    const Water::MindForceType type = Water::GetMindForceType(Context::data().user->user_id);
    SceneManager::AddScene("Common.Collabo.WaterDivination", std::make_shared<Water::Argument>(Water::Describe(type)));
}

void Control::OnClickEventResult() {
    using Common::Fortunetelling::GangDefine;
    const GangDefine::CorpsNo corps = GangDefine::LotteryCorpsNo(Context::data().user->user_id);
    SceneManager::AddScene("Common.Fortunetelling.Result", std::make_shared<Common::Fortunetelling::Result::Argument>(
                                                               GangDefine::CreateGangResult(corps)));
}

void Control::OnClickRelationBanner(const Http::BannerBase& banner) {
    enum Jump : int32_t { Page = 1, Lotteries = 2, Shop = 3 };
    if (banner.jump == Page) return OpenPage(banner.url, banner.caption1);
    if (banner.jump == Lotteries)
        return IVKT::Scene::SceneBase::ChangeSceneTransition("GachaList", {}, nullptr, {}, true);
    if (banner.jump == Shop) IVKT::Scene::SceneBase::ChangeSceneTransition("Shop", {}, nullptr, {}, true);
}

void Control::OnClickQuest(const SelectPtr& quest) {
    using Map::Quest::Select::MAP_STATUS;
    if (!quest->HasQuest()) {
        Entrance::Open("Map.Quest.SelectEvent",
                       std::make_shared<Map::Quest::Select::Argument>(MAP_STATUS::EVENTLIST, quest));
        return;
    }
    Util::IDataRepository& store = Context::data();
    store.selectedBattleData = std::make_shared<Common::BattleData>(quest->GetQuestData(), quest->GetTrialData());
    store.selectedBattleQuestId = quest->questId;
    SceneManager::AddScene("Map.Quest.Entry", std::make_shared<Map::Quest::Entry::Argument>(quest));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().PortalDetailBase = argument->PortalDetail;
}

}  // namespace Ivra::Scenes::Home::EventPortal

REGISTER_SCENE(Ivra::Scenes::Home::EventPortal)
