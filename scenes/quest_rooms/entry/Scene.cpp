#include "scenes/quest_rooms/entry/Scene.h"

#include "api/master/Quest.h"
#include "data/cards/QuestData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/quest_rooms/RoomEntry.h"
#include "scenes/quest_rooms/join/Scene.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::Quest::Multi {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateOnce<View>("Prefabs/Multi/multi_room_dialog", [](View& view) {
        view.Setup(TextTable::GetText("multi_room_title"), "", {}, Common::Dialog::Size::Medium, false, {});
    });
}

void View::SetActiveCaution(const std::string& text) {
    objCautionRoot->SetActive(!text.empty());
    textCaution->SetText(text);
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
    const auto& select = Own<Model>().quest_select;
    const bool isForNeighbours = select && select->GetQuestData() && select->GetQuestData()->IsOnlyGpsOnMulti();
    OwnView<View>()->SetActiveCaution(isForNeighbours ? TextTable::GetText("multi_room_dialog_near") : "");
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->btnJoin->onClick = [this] { OnClickJoin(); };
    OwnView<View>()->btnCreate->onClick = [this] { OnClickCreate(); };
    using Tutorial::TutorialManager;
    TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_MULTI_MAKE_ROOM, [] {
        TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_MULTI_NAME_INPUT);
    });
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->btnJoin->onClick = OwnView<View>()->btnCreate->onClick = nullptr;
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    if (const auto& callback = Own<Model>().callback) callback();
}

void Control::OnClickJoin() {
    auto argument = std::make_shared<Join::Argument>();
    argument->quest_select = Own<Model>().quest_select;
    OnClosed(0);
    ZLKIT::Scene::Manager::AddScene("Map.Quest.Multi.Join", argument);
}

void Control::OnClickCreate() { RoomEntry::OpenOwnRoom(Own<Model>().quest_select); }

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().quest_select = argument->quest_select;
    Own<Model>().callback = argument->callback;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_room_dialog", Ivra::Scenes::Map::Quest::Multi::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi)
