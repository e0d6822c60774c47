#include "scenes/quest_rooms/RoomEntry.h"

#include "api/battle/BattleEntry.h"
#include "api/master/Quest.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "data/store/IDataRepository.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/common/requests/Shortage.h"
#include "scenes/quest_rooms/room/Argument.h"
#include "scenes/quest_rooms/setting/Scene.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"

namespace Ivra::Scenes::Map::Quest::Multi {

using Util::Context;

namespace {

// The quest that the player had chosen is over; so is the map that he knows.
void LeaveForHub() {
    MainMenuView::Close();
    PlayerInfoManager::Close();
    const std::function<void()> leave = [] {
        IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", {}, nullptr, {}, true);
    };
    Util::RoutineHostObj::GetRoutineHost()->StartRoutine(Context::DelayFrame(1, leave));
}

}  // namespace

void RoomEntry::Check(int32_t questId, std::function<void(bool mayEnter)> answered) {
    const auto explain = [answered](const auto& answer, int32_t code, const std::string& message) {
        answered(answer != nullptr);
        if (answer) return;
        switch (code) {
            case ResCode::USER_STAMINA_LESS:
            case ResCode::USER_MAX_STAMINA_LESS:
                return Common::Shortage::OpenStaminaShortage(code, message, nullptr);
            case ResCode::USER_STAMINA_LESS_HAVE_AP_ITEM:
            case ResCode::USER_STAMINA_LESS_HAVE_CP:
                return Common::Shortage::OpenStaminaRecovery(nullptr);
            default:
                break;
        }
        // The quest's time is over, or there is another reason that the server names.
        const std::string text = message.empty() ? ZLKIT::Text::Manager::GetText("quest_timeover_msg") : message;
        Common::Dialog::Closed closed;
        if (code == ResCode::QUEST_START_CANNOT_TERM) closed = [](int32_t) { LeaveForHub(); };
        ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                             "", text, closed, Common::Dialog::Size::Medium,
                                                             Common::Dialog::Buttons{Common::Dialog::Button::Close()}));
    };
    Common::Connect::RequestBattleEntryCheck(questId, true, Context::data().selectedDeckNo(), explain, false, true);
}

void RoomEntry::Check(std::function<void()> enter) {
    const auto& battle = Context::data().selectedBattleData;
    if (!battle || !battle->questData) return;
    Check(battle->questData->master->quest_id, [enter = std::move(enter)](bool mayEnter) {
        if (mayEnter) enter();
    });
}

void RoomEntry::OpenRoom(const std::shared_ptr<Common::QuestSelect>& quest) {
    const auto& setting = Context::data().getMultiRoomSetting();
    const auto room = std::make_shared<Room::Argument>();
    room->quest_select = quest;
    if (setting.isPass) room->passWord = setting.passWord;
    room->level = setting.level;
    room->element = setting.isWeek ? 1 : 0;
    room->isGuild = setting.isGuild;
    room->isNear = setting.isNear;
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room", room);
}

void RoomEntry::OpenOwnRoom(const std::shared_ptr<Common::QuestSelect>& quest) {
    Check([quest] {
        ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Room.Setting",
                                        std::make_shared<Room::Setting::Argument>(quest));
    });
}

}  // namespace Ivra::Scenes::Map::Quest::Multi
