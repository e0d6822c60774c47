#include "scenes/map/scene/Control.h"

#include <utility>

#include "api/quest/QuestInfo.h"
#include "api/tutorial/TutorialDef.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/MapRecorder.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/map/entry/Model.h"
#include "scenes/map/scene/WorldOfHub.h"
#include "scenes/map/stagelist/MapStageListView.h"
#include "scenes/map/world/MapView.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using SceneManager = ZLKIT::Scene::Manager;
using Tutorial::TutorialManager;
using Util::Context;
using Util::IDataRepository;
using MAP_STATUS = IDataRepository::MAP_STATUS;
using Hub = Connection::EventManager;
namespace Dialog = Common::Dialog;

namespace {

bool IsCleared(const std::shared_ptr<Common::QuestData>& quest) {
    return quest && quest->individual && quest->individual->is_clear;
}

}  // namespace

void Control::OnCreate() {
    mode = ZLKIT::Common::Mode::create<State>(this);
    mode->set(State::None);
}

void Control::OnInit() {
    repository = &Context::data();
    WorldOfHub::Open();
    firstSceneTransition = true;
    OpenClouds();
    scene_->addProgress(scene_->Progress_MapOnInit);
    const Util::MapRecorder& recorder = repository->MapRecorder();
    isStoryAreaProduct = recorder.ReleaseSotryAreaInfo || recorder.CompleteStoryAreaInfo;
    mode->set(State::ReadyMap);
}

// The world lies open to whoever has been through the tutorial.
void Control::OpenClouds() {
    using Common::QuestProgress;
    if (!TutorialManager::IsTutorialMainComplete() || QuestProgress::prefsCloudOpen()) return;
    if (IsCleared(repository->GetQuestData(QuestProgress::TreeOpeningQuestId))) QuestProgress::SetPrefsCloudOpen(true);
}

void Control::ReadyMap_Init() {
    if (map_view) return;
    map_view = MapView::Create(scene_->sceneId.name);
    const auto done = [self = Engine::Ref<Control>(this)] {
        if (self) self->mode->set(State::ReadyStageList);
    };
    const auto& selected = repository->MapRecorder().SelectedMapDetail;
    if (model_->IsStoryMap() && selected) {
        map_view->SetupMapView(model_, *selected, done);
    } else {
        map_view->SetupMapView(model_, model_->LoadAreaIdList(), done);
    }
}

void Control::ReadyStageList_Init() {
    repository->makeClearQuestList();
    if (!TutorialManager::IsTutorialMainComplete()) {
        constexpr float kTutorialSize = 120, kRange = 10;
        map_view->ResetCamera();
        map_view->MoveCamera({}, {});
        map_view->ZoomCamera(kTutorialSize, kRange);
        for (const int32_t lesson : {TutorialDef::TUTORIAL_CONVERSATION_1, TutorialDef::TUTORIAL_DECK_UPDATE}) {
            if (!TutorialManager::CheckStartTutorialMain(lesson, TutorialManager::Step0)) continue;
            map_view->SetupStageIcon_MainTutorial();
            break;
        }
    } else if (!mapStageListView) {
        mapStageListView = MapStageListView::Create();
        mapStageListView->SetupMapList(model_);
        mapStageListView->SetBadge();
        const bool isInWorld = !model_->IsStoryMap() && !model_->IsAdventure();
        mapStageListView->eventShortcut->init(isInWorld ? EventShortcutIcon::Running() : std::nullopt);
    }
    scene_->setDoneProgress(scene_->Progress_MapOnInit, true);
}

void Control::OnStart() {
    IVKT::Scene::UI::Indicator::Stop();
    PlayerInfoManager::Show(PlayerInfoManager::Type::Simple);
    Hub::setEnableScreenTouch(true);
    PlayMusic();
}

void Control::PlayMusic() {
    const std::string music = model_->BgmName();
    Util::SceneResourceContainer::DownloadNotExistAsset({music + ".acb", music + ".awb"},
                                                        [music] { BgmPlayer::Play(music, 0.5f); });
}

void Control::EventManager_Init() {
    Hub::instance().Init();
    Hub::instance().Exec();
}

void Control::EventManager_Proc() {
    if (!Hub::instance().GetEnd()) return;
    mode->set(State::Wait);
    if (TutorialManager::IsTutorialMainComplete()) OnEventsEnd();
}

void Control::OnEventsEnd() {
    constexpr int32_t kLessons[] = {34, 36, 43, 45};
    for (const int32_t lesson : kLessons) {
        if (TutorialManager::CheckStartTutorial(lesson)) return;
    }
    if (repository->AddAppointmentScene("Common.Dialog")) return;
    if (repository->SaveMapStatus == MAP_STATUS::ADVENTURE) {
        EventTracking::Wrapper::TrackWithoutTutorial(EventTracking::TrackName::ADV_MAP_TOP);
    } else if (repository->SaveMapStatus == MAP_STATUS::NORMAL) {
        EventTracking::Wrapper::TrackWithoutTutorial(EventTracking::TrackName::MAIN_MAP_TOP);
    }
}

void Control::Wait_Init() {
    if (firstSceneTransition) {
        for (const int32_t lesson :
             {TutorialDef::TUTORIAL_CONVERSATION_1, TutorialDef::TUTORIAL_EVOLVED, TutorialDef::TUTORIAL_DECK_UPDATE}) {
            if (TutorialManager::CheckStartTutorialMain(lesson, TutorialManager::Step1)) break;
        }
        FocusCamera();
    }
    SetupUIEvent(true);
    if (map_view) map_view->SetPlayerPieceBossRateInfo();
    firstSceneTransition = false;
}

void Control::FocusCamera() {
    if (!mapStageListView) return;
    if (model_->IsStoryMap()) {
        if (!isStoryAreaProduct && model_->IsFocusStoryStage()) {
            ShowStoryStages(repository->MapRecorder().LastStoryAreaId);
        }
        map_view->ResetTarget();
    } else if (!model_->IsAdventure() && IsCleared(model_->LastQuestElementalMap())) {
        map_view->ResetTarget();
    } else {
        mapStageListView->FocusLatestStage();
    }
}

void Control::SetupUIEvent(bool status) {
    MapStageListView* const list = mapStageListView;
    if (!list) return;
    list->onMapBack = list->onClickHelpAdv = list->onClickPresent = list->onClickExchange = list->onClickMenu = nullptr;
    list->onClickMapSelect = nullptr;
    list->onClickQuestSelect = nullptr;
    list->SetBackButtonEnable(status);
    list->eventShortcut->SetEnableEventShortCutIcon(status);
    if (!status) return;
    list->onMapBack = [this] { OnMapBack(); };
    list->onClickMapSelect = [this](const AreaButtonData& area) { OnClickMapSelect(area); };
    list->onClickQuestSelect = [this](const StageButtonData& stage) { OnClickQuestSelect(stage); };
    list->onClickHelpAdv = [] {
        Entrance::Open("Map.EventDetail.EventAdventureDialog", std::make_shared<Dialog::Argument>());
    };
    list->onClickPresent = [this] { OnClickPresent(); };
    list->onClickExchange = [] { Entrance::Open("Map.Exchange.ExchangeList"); };
    list->onClickMenu = [this] { OnClickMenu(); };
}

void Control::OnMapBack() {
    repository->SaveMapStatus = MAP_STATUS::TOP;
    repository->GetQuestProgress()->eventProgress->setAdventureMap(false);
    nextScene = "Connection";
    mode->set(State::Term);
}

void Control::OnClickMapSelect(const AreaButtonData& area) {
    if (area.buttonStatus == AreaButtonData::BUTTON_STATUS::LOCK) return;
    if (model_->IsStoryMap()) return ShowStoryStages(area.storyAreaId);
    mapStageListView->SetupStageList(model_->GetStageButtonDataList(area.mapId));
}

void Control::ShowStoryStages(int32_t storyAreaId) {
    Util::MapRecorder& recorder = repository->MapRecorder();
    recorder.LastStoryAreaId = storyAreaId;
    recorder.LastAreaName.clear();
    for (const auto& area : *model_->StoryAreaList) {
        if (area->story_area_id == storyAreaId) recorder.LastAreaName = area->name;
    }
    if (!model_->IsNeedGetStoryStage(storyAreaId)) {
        return mapStageListView->SetupStageList(model_->GetStageButtonDataList(storyAreaId));
    }
    const auto answered = [self = Engine::Ref<Control>(this), storyAreaId](const auto& answer) {
        if (!self || !answer || !self->mapStageListView) return;
        self->model_->StoryStageList = answer->story_stage_list;
        self->mapStageListView->SetupStageList(self->model_->GetStageButtonDataList(storyAreaId));
    };
    Connect::RequestStoryStageList(answered, storyAreaId);
}

// Until the sortie is open, nothing else opens.
void Control::OnClickQuestSelect(const StageButtonData& stage) {
    SetupUIEvent(false);
    scene_->enableBack = false;  // until the sortie has closed again
    PlayerInfoManager::Show(PlayerInfoManager::Type::Simple)->SetUIEvent(false);
    repository->selectedBattleData = std::make_shared<Common::BattleData>(stage.questData);
    map_view->SetPlayerCircle(stage.mapId, stage.stageId);
    const auto arrived = [quest = stage.questData] {
        PlayerInfoManager::Show(PlayerInfoManager::Type::Simple)->SetUIEvent(true);
        if (!Entrance::Exists("Map.Quest.Entry")) {
            return TutorialManager::GetInstance().BattleStart(quest->master->quest_id, false);
        }
        SceneManager::AddScene("Map.Quest.Entry", std::make_shared<Quest::Entry::Argument>(quest));
    };
    map_view->SetTargetQuest(stage, arrived);
    map_view->SetPlayerPieceBonusObjSize(PlayerPiece::InfoBonusSize::small);
}

void Control::OnClickPresent() {
    const auto closed = [list = mapStageListView](int32_t) {
        if (list) list->SetBadge();
    };
    const auto argument = std::make_shared<Dialog::Argument>();
    argument->closed = closed;
    Entrance::Open("Map.PresentBoxDialog", argument);
}

void Control::OnClickMenu() {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    mapStageListView->ActivateMainMenu();
}

void Control::Term_Init() {
    Hub::RemoveAllEvent();
    scene_->OnNextScene(nextScene, {}, 1);
}

void Control::OnOverrideDestroy() {
    Hub::RemoveAllEvent();
    WorldOfHub::Close();
    if (map_view) Engine::SceneObject::Destroy(map_view->gameObject);
    if (mapStageListView) Engine::SceneObject::Destroy(mapStageListView->gameObject);
    const auto& progress = repository->GetQuestProgress();
    const bool isInWorld = TutorialManager::IsTutorialMainComplete() && !progress->eventProgress->isEvent();
    if (isInWorld && progress->ClearQuest) progress->ClearQuest->quest_id = 0;
    repository->RemoveAppointmentScene("");
}

void Control::OnBackScene() {
    if (!TutorialManager::IsTutorialMainComplete() || !Hub::instance().GetEnd()) return;
    const MainMenuView* const menu = MainMenuView::GetInstance();
    if (menu && menu->closeBtn->gameObject->IsActive()) return menu->closeBtn->onClick.Invoke();
    Context::ApplicationQuit({});
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    model_->Initialize(Context::data(), argument->mapIdList, argument->storyAreaList);
}

void Scene::OnInitScene() {
    SceneManager::ClearStack();
    control_->OnInit();
}

void Scene::OnStartScene() {
    enableBack = true;
    control_->OnStart();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

void Scene::OnNextScene(const std::string& sceneId, Engine::Value arg, int32_t fade) {
    if (fade == 1) {
        ChangeSceneTransition(sceneId, std::move(arg), nullptr, {}, true);
    } else {
        ChangeSceneTransition_NoFade(sceneId, std::move(arg), nullptr, {}, true);
    }
}

}  // namespace Ivra::Scenes::Map

REGISTER_SCENE(Ivra::Scenes::Map)
