// From a mission that isn't done to where it can be done.

#include <algorithm>

#include "api/homework/HomeworkCalls.h"
#include "api/user/User.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/MapRecorder.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/events/library/Argument.h"
#include "scenes/home/Home.h"
#include "scenes/map/select/QuestRules.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/MissionNotices.h"
#include "scenes/shell/missions/Scene.h"
#include "scenes/shell/missions/detail/Scene.h"

namespace Ivra::Scenes::Map::Mission {

namespace Library = EventListDialog::TrialLibrary;
using Util::Context;
using MAP_STATUS = Util::IDataRepository::MAP_STATUS;
using TextTable = ZLKIT::Text::Manager;

void Control::OnClickMissionYet(const MissionPtr& mission) {
    const auto closed = [self = Engine::Ref<Control>(this), mission](int32_t button) {
        if (self && button > 0) self->ChallengeMission(mission);
    };
    if (mission->group_id > 0) {
        const auto argument = std::make_shared<Detail::Argument>(mission, ButtonLabel(mission->move_id), closed);
        return ZLKIT::Scene::Manager::AddScene("Map.Mission.Detail", argument);
    }
    if (!IsOffered(mission->move_id)) return Dialog::Tell("mission_not_transition_title", "mission_not_transition_msg");
    Dialog::Button go;
    go.color = Dialog::Button::Color::Blue;
    go.text = ButtonLabel(mission->move_id);
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(TextTable::GetText("mission_transition_title"),
                                           TextTable::GetText("mission_transition_msg"), closed, Dialog::Size::Medium,
                                           Dialog::Buttons{Dialog::Button::Cancel(), go}));
}

void Control::ChallengeMission(const MissionPtr& mission) {
    constexpr int32_t kGrowthRank = 10;
    switch (mission->move_id) {
        case 3:
            return Leave("BringUp");
        case 4:
            return MoveMap(static_cast<int32_t>(mission->move_param));
        case 6:
            return Leave("GachaList");
        case 12:
            return MoveCollectWord(mission);
        case 13:
            return MoveAdventure();
        case 14:
            return SwitchMap(static_cast<int32_t>(MAP_STATUS::TOWER), QuestRules::kTowerRank);
        case 15:
            return SwitchMap(static_cast<int32_t>(MAP_STATUS::TRIAL), 0);
        case 16:
            return Leave("Setting");
        case 17:
        case 18:
            return SwitchMap(static_cast<int32_t>(MAP_STATUS::BRING_UP), kGrowthRank);
        case 19:
            return RequestOpenBrowser(mission);
        case 20:
            return OnClickClose();  // the way to the story stands on the home screen
        case 21:
            Entrance::Open("Map.EventListDialog.TrialLibrary",
                           std::make_shared<Library::Argument>(Library::TabStatus::LIBRARY));
            return;
        default:
            return;
    }
}

void Control::Leave(const std::string& nextScene) {
    if (!Entrance::Exists(nextScene)) return Entrance::SayClosed();
    SetupUI(false);
    scene_->OnNextScene(nextScene, {});
}

void Control::MoveMap(int32_t quest_id) {
    if (!QuestRules::ReserveSortie(quest_id))
        return Dialog::Tell("mission_event_missing_title", "mission_event_missing_msg");
    Leave("Connection");
}

void Control::SwitchMap(int32_t status, int32_t rank) {
    Util::IDataRepository& store = Context::data();
    if (!store.user || store.user->rank < rank)
        return Dialog::Tell("mission_quest_missing_title", "mission_quest_missing_msg");
    const bool isOnMap = store.SaveMapStatus == MAP_STATUS::NORMAL || store.SaveMapStatus == MAP_STATUS::ADVENTURE;
    store.SaveMapStatus = static_cast<MAP_STATUS>(status);
    store.MapRecorder().LastStoryMapId = 0;
    isOnMap ? Leave("Connection") : OnClickClose();
}

void Control::MoveCollectWord(const MissionPtr& mission) {
    const auto event = Context::data().GetCollectWordData(static_cast<int32_t>(mission->move_param));
    if (!event || ZLKIT::Common::Time::Manager::clientTime() > event->master->end_ts)
        return Dialog::Tell("mission_event_missing_title", "mission_event_missing_msg");
    Entrance::Open("Map.EventDetail.EventCollectDialog", std::make_shared<Dialog::Argument>());
}

void Control::MoveAdventure() {
    if (Context::data().SaveMapStatus == MAP_STATUS::ADVENTURE) return OnClickClose();
    if (!Context::data().GetAdventureBaseData())
        return Dialog::Tell("mission_event_missing_title", "mission_event_missing_msg");
    Home::Control::ChangeAdventureMap();
}

void Control::RequestOpenBrowser(const MissionPtr& mission) {
    const auto page = static_cast<int32_t>(mission->move_param);
    SetupUI(false);
    const auto answered = [self = Engine::Ref<Control>(this), page](const auto& answer, int32_t, const std::string&) {
        if (self) self->SetupUI(true);
        if (!answer) return;
        TakeMissionNotices(*answer);
        Common::WebViewDialog::OpenPage("homework_" + std::to_string(page), TextTable::GetText("menu_info"));
        if (self) self->OnClickClose();
    };
    IVKT::Common::Connect::Request(Http::Homework::HomeworkBrowserOpenRequest::Create(page), answered, true);
}

}  // namespace Ivra::Scenes::Map::Mission
