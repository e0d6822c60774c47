#include "scenes/home/Home.h"

#include <algorithm>

#include "api/eventportal/EventPortal.h"
#include "api/user/User.h"
#include "assets/sound/SoundResource.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/util/SceneReserver.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/home/Connect.h"
#include "scenes/home/event_portal/Scene.h"
#include "scenes/hub/WorldRequests.h"
#include "scenes/hub/events/Contests.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/hub/events/Notices.h"
#include "scenes/hub/events/Rewards.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Home {

using Connection::EventManager;
using Map::MainMenuView;
using Map::PlayerInfoManager;
using Setting::PrefsManager;
using Tutorial::TutorialManager;
using Util::Context;

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnFrame() {
    CheckCharaActive();
    mode_->proc();
}

void Control::OnInit() {
    model_->SetSavedLastSelectedMapId(PrefsManager::GetInt(PrefsManager::Home::LAST_SELECTED_MAP_ID, Model::NoMap));
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    MainMenuView& menu = *MainMenuView::Create();
    menu.SetState(MainMenuView::State::Map);
    menu.mapMenu().SetActiveBtnAdvHowto(false);
    menu.setMapMenuMask(true);
    menu.footerMenu().SetEnableFooterMenu(false);
    menu.footerMenu().goToFirstPage = [view = view_] {
        if (view && Context::data().SavePageNum != Top) view->ChangePage(Top, true);
    };
    PlayerInfoManager::Show(PlayerInfoManager::Type::Home);
    view_->SetEnableEventButton(Context::data().eventOpenStatus);
    view_->ChangePage(Model::LoadPageNum(), false, {}, true);
}

void Control::StartControl() {
    if (PrefsManager::GetBool(PrefsManager::FAVORITE_CHARA_UPDATE, false)) {
        view_->UpdateDispChara();
        auto* const header = PlayerInfoManager::Show(PlayerInfoManager::Type::Home);
        dynamic_cast<Map::PlayerInfoHomeView&>(*header).SetLeaderIcon();
        PrefsManager::SetBool(PrefsManager::FAVORITE_CHARA_UPDATE, false);
    }
    view_->SetLockButtons();
    view_->SetEventBadgeStatus();
    view_->SetAmuletBadgeStatus();
    view_->SetTrialBadgeStatus();
    if (MainMenuView* const menu = MainMenuView::GetInstance()) {
        menu->setMapMenuMask(true);
        menu->footerMenu().SetEnableFooterMenu(false);
        menu->mapMenu().SetupBadge();
        menu->mapMenu().SetupMenuBadge();
    }
    QueueNotices();
    if (const auto leader = Leader()) {
        // Home may be in front again since the files are there for which it waits.
        if (!arrival_.IsRunning()) arrival_ = StartRoutine(LoadVoiceData(leader));
    } else {
        mode_->set(State::EventManager);
    }
}

void Control::QueueNotices() {
    using enum EventManager::Event_State;
    Util::IDataRepository& store = Context::data();
    EventManager& events = EventManager::instance();
    const auto& boards = store.panelMissionNotices();
    if (!boards.empty() && boards.front() && boards.front()->reward_num > 0) {
        events.AddEventComponent<Connection::EventNoticePannelMissionClear>(Last);
    }
    if (!events.Contains<Connection::EventBattlePassAD>() && store.BattlePassRepository().IsShowPremiumADDialog()) {
        events.Add<Connection::EventBattlePassAD>(Normal);
    }
    if (store.CompetitionRepository().IsShowCompetitionDialog()) {
        events.AddEventComponent<Connection::EventCompetitionDialog>(Last);  // it may lead away from home
    }
}

// A day may begin while he looks on, sleeps or has other pages open above: home begins it with him.
void Control::None_Proc() {
    const bool isChoosing = Context::data().SavePageNum == ChapterSelect;
    if (!IsAtRest() || isChoosing || !Connection::WorldRequests::IsHomeOutdated()) return;
    Context::data().SaveMapStatus = MAP_STATUS::TOP;
    SetUIEnable(false);
    mode_->set(State::Term);
}

bool Control::IsAtRest() const {
    return TutorialManager::IsTutorialMainComplete() && EventManager::instance().GetEnd() && view_ &&
           view_->onClickNormal && !ZLKIT::Scene::Manager::isKeptWaiting();
}

void Control::EventManager_Init() {
    EventManager::instance().Init();
    EventManager::instance().Exec();
}

void Control::EventManager_Proc() {
    if (!EventManager::instance().GetEnd()) return;
    Context::data().BattlePassRepository().SaveBeforeBattlePassRank();
    if (MainMenuView* const menu = MainMenuView::GetInstance()) menu->setMapMenuMask(false);
    SetUIEnable(true);
    EventTracking::Wrapper::TrackWithoutTutorial(EventTracking::TrackName::HOME_TOP);
    const auto& front = ZLKIT::Scene::Manager::CurrentScene();
    const bool isInFront = front && front->sceneId.name == "Home";
    const bool isTaught =
        isInFront && (TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_FIRST) ||
                      TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_PANEL_MISSION));
    mode_->set(isTaught ? State::None : State::AddScene);
}

void Control::AddScene_Init() {
    if (!HasResevedScene()) {
        MAP_STATUS& last = Context::data().SaveMapStatus;
        ChangeScene(std::exchange(last, MAP_STATUS::TOP));
    }
    mode_->set(State::None);
}

bool Control::HasResevedScene() {
    constexpr const char* kPortal = "Home.EventPortal";
    Util::SceneReserver& reserver = Context::data().SceneReserver();
    if (reserver.AddScene("Common.Dialog")) return true;
    const auto portal = reserver.GetArgument(kPortal).As<EventPortal::Argument>();
    reserver.Cancel(kPortal);  // one try: an event that is over must not keep other things from opening
    if (portal) ReopenEventPortal(portal->PortalDetail->event_portal_id);
    return portal != nullptr;
}

// The battle may have changed what its page shows.
void Control::ReopenEventPortal(int32_t portalId) {
    SetUIEnable(false);
    Connect::RequestGetEventPortalListData([self = Engine::Ref<Control>(this), portalId](const auto& answer) {
        const auto& portals = answer.event_portal_list;
        const auto portal = std::ranges::find(portals, portalId, [](const auto& one) { return one->event_portal_id; });
        if (portal != portals.end()) {
            Map::Entrance::Open("Home.EventPortal", std::make_shared<EventPortal::Argument>(*portal));
        } else if (self) {
            self->SetUIEnable(true);
        }
    });
}

void Control::Term_Init() { IVKT::Scene::SceneBase::ChangeSceneTransition("Connection"); }

void Control::SetUIEnable(bool isEnabled) {
    if (!view_) return;
    const auto bind = [isEnabled](auto& action, auto handler) {
        action = nullptr;
        if (isEnabled) action = std::move(handler);
    };
    bind(view_->onClickNormal, [this] { OnClickNormal(); });
    bind(view_->onClickMulti, [] { Map::Entrance::Open("Map.Quest.Multi.Join"); });
    bind(view_->onClickTrial, [this] { ChangeScene(MAP_STATUS::TRIAL); });
    bind(view_->onClickEventList, [this] { OnClickEventList(); });
    bind(view_->onClickStoryMap, [](const Model::MapPtr& map) { OnClickStoryMap(map); });
    bind(view_->onClickFunction, [this](FunctionButton& entrance) { OnClickFunction(entrance); });
    bind(view_->onClickOtherQuest, [this] { view_->ChangePage(Quests, true); });
    view_->onPressFunction = [this](FunctionButton& entrance, bool isDown) { OnPressFunction(entrance, isDown); };
    view_->onClickCharaIllust = [this] { OnClickCharaIlluct(); };
    if (MainMenuView* const menu = MainMenuView::GetInstance()) menu->mapMenu().SetUIStatus_MapMenu(isEnabled);
    MainMenuView::SetEnableMenus(isEnabled);
}

void Control::OnBackScene() {
    if (!IsAtRest()) return;
    Util::IDataRepository& store = Context::data();
    const auto event = store.getEventProgress();
    if (!event || !event->isEvent()) return Context::ApplicationQuit({});
    event->setAdventureMap(false);
    store.GetQuestProgress()->updateStageID(MapElement::Event, store.GetQuestProgress()->AdvEnterStageID());
    Engine::Settings::Flush();
    mode_->set(State::Term);
}

void Control::OnOverrideDestroy() {
    EventManager::RemoveAllEvent();  // what was meant for home has no place elsewhere
    PlayerInfoManager::Close();
    ClearVoiceData();
}

void Scene::OnInitScene() {
    ZLKIT::Scene::Manager::ClearStack();
    control_->OnInit();
}

void Scene::OnStartControl() {
    enableBack = true;
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->SetUIEnable(false);
}

}  // namespace Ivra::Scenes::Home

REGISTER_SCENE(Ivra::Scenes::Home)
