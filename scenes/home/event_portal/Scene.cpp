#include "scenes/home/event_portal/Scene.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/event/Event.h"
#include "api/eventportal/EventPortal.h"
#include "api/master/Banner.h"
#include "api/master/Event.h"
#include "api/quest/Quest.h"
#include "api/result/Result.h"
#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/net/time/UnixTime.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/events/list/Argument.h"
#include "scenes/exchange/Argument.h"
#include "scenes/fortune/Gang.h"
#include "scenes/fortune/WaterDivination.h"
#include "scenes/home/Connect.h"
#include "scenes/map/entry/Model.h"
#include "scenes/map/select/Argument.h"
#include "scenes/map/select/QuestBtnView.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/missions/Argument.h"

namespace Ivra::Scenes::Home::EventPortal {

using Common::WebViewDialog::OpenPage;
using Map::Entrance;
using Map::Quest::Select::QuestBtnView;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;

namespace {

constexpr int32_t kAmulets = 9;  // a type of events
constexpr int32_t kAmuletRank = 60;
constexpr int32_t kWaterQuest = 531051101, kFestivalQuest = 539050601;

void OpenBanner(const Http::BannerBase& banner) {
    enum Jump : int32_t { Page = 1, Lotteries = 2, Shop = 3 };
    if (banner.jump == Page) return OpenPage(banner.url, banner.caption1);
    if (banner.jump == Lotteries)
        return IVKT::Scene::SceneBase::ChangeSceneTransition("GachaList", {}, nullptr, {}, true);
    if (banner.jump == Shop) IVKT::Scene::SceneBase::ChangeSceneTransition("Shop", {}, nullptr, {}, true);
}

void OpenQuest(const SelectPtr& select) {
    if (select->HasQuest()) {
        Context::data().selectedBattleData =
            std::make_shared<Common::BattleData>(select->GetQuestData(), select->GetTrialData());
        return SceneManager::AddScene("Map.Quest.Entry", std::make_shared<Map::Quest::Entry::Argument>(select));
    }
    using Map::Quest::Select::MAP_STATUS;
    Entrance::Open("Map.Quest.SelectEvent",
                   std::make_shared<Map::Quest::Select::Argument>(MAP_STATUS::EVENTLIST, select));
}

int32_t TypeOf(const Http::Event::EventInfo& event) {
    const auto row = Context::data().GetEventData(event.event_id);
    return row ? row->master->event_type : event.type;
}

}  // namespace

// Model

bool Model::CanPlayAmuletQuest() {
    const auto& user = Context::data().user;
    return user && user->rank >= kAmuletRank;
}

std::vector<SelectPtr> Model::AllQuestSelects() const {
    Util::IDataRepository& store = Context::data();
    std::vector<SelectPtr> selects;
    const auto add = [&](const std::shared_ptr<Http::Event::EventInfo>& event,
                         std::shared_ptr<Common::QuestData> quest) {
        const auto select = std::make_shared<Common::QuestSelect>();
        select->eventID = event->event_id;
        select->stageID = Util::IDataRepository::GetStageIdByEventType(TypeOf(*event));
        select->SetStageData(store.GetStageData(select->stageID));
        select->SetTrialData(event);
        if (quest) select->questId = quest->master->quest_id;
        select->SetQuestData(std::move(quest));
        selects.push_back(select);
    };
    const auto& events = portal->event_list;
    const bool isSingle = events.size() == 1 && events.front() && portal->trial_ids.empty() &&
                          (TypeOf(*events.front()) != kAmulets || CanPlayAmuletQuest());
    for (const auto& event : events) {
        if (!event) continue;
        if (!isSingle) {
            add(event, nullptr);
            continue;
        }
        for (const auto& state : event->quest_list) {
            const auto quest = state ? store.GetQuestData(state->quest_id) : nullptr;
            if (!quest) continue;
            quest->UpdateIndividual(state);
            add(event, quest);
        }
    }
    return selects;
}

std::string Model::EndTimeText() const {
    if (portal->end_ts < 0) return "";
    if (portal->end_ts < ZLKIT::Common::Time::Manager::clientTime()) return TextTable::GetText("event_portal_finished");
    return TextTable::GetText("event_portal_end_time", {ZLKIT::Common::Time::UnixTime::ConvertDateTimeString(
                                                           portal->end_ts, "yyyy.MM.dd HH:mm")});
}

std::shared_ptr<Http::Quest::QuestInfo> Model::FindQuest(int32_t questId) const {
    for (const auto& event : portal->event_list) {
        if (!event) continue;
        for (const auto& quest : event->quest_list) {
            if (quest && quest->quest_id == questId) return quest;
        }
    }
    return nullptr;
}

// View

void View::Setup(const Model& model) {
    const auto& portal = *model.portal;
    Setup(portal.title, "", {}, Dialog::Size::Default, {});
    SetupButton(*closeBtn, "common_close", onClickClose);
    textTime->SetText(model.EndTimeText());
    if (const auto banner = Context::data().GetBannerBaseData(portal.banner_id))
        ImageResourceManager::LoadFromAB(banner->banner_img, imageBanner);
    BindEntrances(model);
    ShowQuests(model);
    ShowBanners(model);
    ShowFortune(model);
}

void View::BindEntrances(const Model& model) {
    const PortalPtr portal = model.portal;
    const auto bind = [](const Button& button, const char* label, bool isShown, std::function<void()> open) {
        button->gameObject->SetActive(isShown);
        button->Setup(TextTable::GetText(label), std::move(open));
    };
    bind(howToPlayButton, "event_portal_howto", !portal->how_to_play_webview.empty(),
         [portal] { OpenPage(portal->how_to_play_webview, portal->title); });
    bind(buttonExchange, "menu_exchange", !portal->exchange_shop_ids.empty(), [portal] {
        Entrance::Open("Map.Exchange.ExchangeList",
                       std::make_shared<Map::Exchange::ExchangeList::Argument>(portal->event_portal_id));
    });
    bind(buttonPanel, "event_portal_panel", portal->is_available_event_panel,
         [] { Entrance::Open("Map.Mission.Pannel", std::make_shared<Map::Mission::Pannel::Argument>(1)); });
    bind(buttonMission, "menu_mission", portal->homework_sub_category_id > 0, [portal] {
        constexpr int32_t kOfEvents = 3;
        const auto missions = std::make_shared<Map::Mission::Argument>();
        missions->type = kOfEvents;
        missions->filterSubCategoryId = portal->homework_sub_category_id;
        Entrance::Open("Map.Mission", missions);
    });
    bind(buttonTrial, "event_portal_trial", !portal->trial_ids.empty() && Entrance::Exists("Map.EventListDialog"),
         [portal] {
             constexpr int32_t kTrials = 1;
             Home::Connect::RequestGetTrialEventData(kTrials, portal->event_portal_id, [] {
                 namespace List = Map::EventListDialog;
                 using Setting::PrefsManager;
                 PrefsManager::SetInt(PrefsManager::Home::TRIAL, Context::data().trialBadgeHash);
                 Entrance::Open("Map.EventListDialog", std::make_shared<List::Argument>(List::EventListType::Trial, true));
             });
         });
}

void View::ShowRelationalItems(const Model& model) {
    for (Engine::Transform* const old : std::vector(relationItems->Children()))
        Engine::SceneObject::Destroy(old->gameObject);
    std::vector<Common::RewardData> items;
    for (const int32_t id : model.portal->relation_item_ids) {
        if (Context::data().GetItemData(id))
            items.emplace_back(Server::Define::Game::PRIZE_TYPE_ITEM, id, Util::ItemUtil::GetItemPossessionNum(id));
    }
    relationItems->gameObject->SetActive(!items.empty());
    Common::DropItemPart::Fill(relationItems, items, &Common::DropItemTool::OnClickItem);
}

void View::ShowQuests(const Model& model) {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    bool isLocked = false;
    for (const SelectPtr& select : model.AllQuestSelects()) {
        QuestBtnView* const button = QuestBtnView::Create(quests);
        if (!button) return;
        button->questSelect = select;
        button->Setup();
        const auto& event = *select->GetTrialData();
        const bool isAmuletLocked = TypeOf(event) == kAmulets && !Model::CanPlayAmuletQuest();
        isLocked |= isAmuletLocked;
        if (isAmuletLocked) {
            button->SetEventMask(true, false, 0);
        } else if (now < event.event_start_ts) {
            button->SetEventMask(true, false, event.event_start_ts);
        }
        button->onClick = [](QuestBtnView& touched) { OpenQuest(touched.questSelect); };
    }
    lockText->gameObject->SetActive(isLocked);
    lockText->SetText(TextTable::GetText("map_release", {kAmuletRank}));
}

void View::ShowBanners(const Model& model) {
    for (const int32_t id : model.portal->relation_banner_ids) {
        const auto banner = Context::data().GetBannerBaseData(id);
        if (!banner) continue;
        Engine::SceneObject* const page = bannerPrefab->Instantiate(relationBanners);
        ImageResourceManager::LoadFromAB(banner->banner_img, page->GetComponent<Engine::Image>());
        page->GetComponent<Engine::Button>()->onClick.AddListener(this, [banner] { OpenBanner(*banner); });
    }
}

// Two festivals tell fortunes. Whoever has cleared its quest may read his again.
void View::ShowFortune(const Model& model) {
    const auto water = model.FindQuest(kWaterQuest), festival = model.FindQuest(kFestivalQuest);
    const bool hasWater = water && water->is_clear, hasFestival = festival && festival->is_clear;
    buttonEventResult->gameObject->SetActive(hasWater || hasFestival);
    buttonEventResult->Setup(TextTable::GetText("event_portal_fortune"), [hasFestival] {
        const int64_t player = Context::data().user->user_id;
        namespace Water = Common::Collabo::WaterDivination;
        using Gang = Common::Fortunetelling::GangDefine;
        if (hasFestival) {
            SceneManager::AddScene("Common.Fortunetelling.Result",
                                   std::make_shared<Common::Fortunetelling::Result::Argument>(
                                       Gang::CreateGangResult(Gang::LotteryCorpsNo(player))));
        } else {
            SceneManager::AddScene("Common.Collabo.WaterDivination",
                                   std::make_shared<Water::Argument>(Water::Describe(Water::GetMindForceType(player))));
        }
    });
}

// Control

void Control::OnStart() {
    if (!view_)
        view_ = View::CreateOnce<View>(
            "Prefabs/Map/quest_select_event_portal", [this](View& view) { view.Setup(Own<Model>()); }, "EventPortal");
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    if (view_) OwnView<View>()->ShowRelationalItems(Own<Model>());
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().portal = argument->PortalDetail;
}

}  // namespace Ivra::Scenes::Home::EventPortal

REGISTER_COMPONENT(Ivra::Scenes::Home::EventPortal::View)
VIEW_TEMPLATE("Prefabs/Map/quest_select_event_portal", Ivra::Scenes::Home::EventPortal::View)
REGISTER_SCENE(Ivra::Scenes::Home::EventPortal)
