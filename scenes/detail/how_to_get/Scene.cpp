#include "scenes/detail/how_to_get/Scene.h"

#include "api/card/EvolveNavi.h"
#include "api/quest/Quest.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/events/library/Argument.h"
#include "scenes/map/select/Argument.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::Common::Charadetail::HowToGet {

using Map::Entrance;
using TextTable = ZLKIT::Text::Manager;
using ZLKIT::Scene::Manager;

namespace {

constexpr const char* kSelectEvent = "Map.Quest.SelectEvent";
constexpr const char* kLibraryOpen = "Map.EventListDialog.TrialLibrary.TrialLibraryOpen";
constexpr const char* kExchange = "Map.Exchange.ExchangeList";

}  // namespace

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Charadetail/how_to_get", [](View& view) { view.Setup(); }, "Charadetail.HowToGet");
}

void View::Setup() {
    Setup("入手経路", "", {}, Dialog::Size::Default, false, {});
    SetupButton(*btnTrial, "chara_detail_get_way_trial", onClickTrial);
    SetupButton(*btnGacha, "chara_detail_get_way_gacha", onClickGacha);
    SetupButton(*btnExchange, "chara_detail_get_way_exchange", onClickExchange);
    SetupButton(*btnShop, "chara_detail_get_way_shop", onClickShop);
}

void View::EnableRoutes(const Http::Card::GetCardObtainRouteResponse& routes) {
    btnTrial->EnableButton(routes.trial != nullptr);
    btnGacha->EnableButton(routes.enabled_gacha);
    btnExchange->EnableButton(routes.enabled_exchange_shop);
    btnShop->EnableButton(routes.enabled_shop);
    trialStartRoot->SetActive(routes.trial_start_ts > 0);
    if (routes.trial_start_ts > 0) {
        txtTrialStartTm->SetText(Util::IvraCommon::GetStartTimeText(routes.trial_start_ts));
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    Model& model = Own<Model>();
    model.EventOpenStaus = Util::IvraCommon::GetEventOpenStatus(model.res->trial.get());
    OwnView<View>()->EnableRoutes(*model.res);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetBtnEnable(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetBtnEnable(false);
}

void Control::SetBtnEnable(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    view->onClickTrial = view->onClickGacha = view->onClickExchange = view->onClickShop = nullptr;
    if (!isEnabled) return;
    view->onClickTrial = [this] { OnClickTrial(); };
    view->onClickGacha = [this] { Leave("GachaList"); };
    view->onClickShop = [this] { Leave("Shop"); };
    view->onClickExchange = [this] {
        if (!Entrance::Exists(kExchange)) return Entrance::SayClosed();
        SetBtnEnable(false);
        Manager::BackSceneResultNothing();
        Manager::AddScene(kExchange);
    };
}

void Control::Leave(const char* scene) {
    if (!Entrance::Exists(scene)) return Entrance::SayClosed();
    SetBtnEnable(false);
    IVKT::Scene::SceneBase::ChangeSceneTransition(scene);
}

// A trial that hasn't begun shows when it will.
void Control::OnClickTrial() {
    switch (Own<Model>().EventOpenStaus) {
        case OpenStatus::InProgress:
            return ChangeSceneSelectEvent();
        case OpenStatus::HasLibrary:
            return OpenLibrary();
        case OpenStatus::NotDefined:
        case OpenStatus::InProgressUnplayable:
            break;
    }
}

void Control::ChangeSceneSelectEvent() {
    if (!Entrance::Exists(kSelectEvent)) return Entrance::SayClosed();
    const auto& trial = Own<Model>().res->trial;
    auto quest = std::make_shared<QuestSelect>();
    quest->eventID = trial->event_id;
    if (!trial->quest_list.empty()) quest->questId = trial->quest_list.front()->quest_id;
    quest->stageID = trial->stage_id;
    quest->SetStageData(repository->GetStageData(trial->stage_id));
    quest->SetTrialData(trial);
    SetBtnEnable(false);
    Manager::BackSceneResultNothing();
    Manager::AddScene(kSelectEvent, std::make_shared<Map::Quest::SelectEvent::Argument>(
                                        Util::IDataRepository::MAP_STATUS::TRIAL, std::move(quest)));
}

void Control::OpenLibrary() {
    using namespace Map::EventListDialog::TrialLibrary;
    const auto& trial = Own<Model>().res->trial;
    auto entry = std::make_shared<TrialLibraryData>();
    entry->SetEventData(repository->GetEventData(trial->event_id));
    entry->SetTrialData(trial);
    Entrance::Open(kLibraryOpen, std::make_shared<TrialLibraryOpen::Argument>(std::move(entry)));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().card = argument->card;
    Own<Model>().res = argument->res;
}

}  // namespace Ivra::Scenes::Common::Charadetail::HowToGet

REGISTER_COMPONENT(Ivra::Scenes::Common::Charadetail::HowToGet::View)
VIEW_TEMPLATE("Prefabs/Charadetail/how_to_get", Ivra::Scenes::Common::Charadetail::HowToGet::View)
REGISTER_SCENE(Ivra::Scenes::Common::Charadetail::HowToGet)
