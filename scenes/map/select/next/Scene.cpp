#include "scenes/map/select/next/Scene.h"

#include <set>

#include "data/cards/QuestData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::Quest::NextQuestSelect {

View* View::Create() {
    return CreateOnce<View>("Prefabs/Map/NextStageDialog/quest_next_stage", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Common::Dialog::View::Setup(ZLKIT::Text::Manager::GetText("quest_next_title"), "", nullptr,
                                Common::Dialog::Size::Default, Common::Dialog::Buttons());
    SetupButton(*btnClose, "common_close", onClickClose);
}

void View::CreateQuestList(const Quests& quests) {
    objTextNone->SetActive(quests.empty());
    std::set<int32_t> shown;
    for (const auto& quest : quests) {
        if (quest && shown.insert(quest->master->quest_id).second) {
            QuestBtnView::Create(*quest, [this] { Close(-1); }, root);
        }
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->CreateQuestList(Own<Model>().questDataList);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().questDataList = argument->questDataList;
    model_->closed = argument->closed;
}

}  // namespace Ivra::Scenes::Map::Quest::NextQuestSelect

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::NextQuestSelect::View)
VIEW_TEMPLATE("Prefabs/Map/NextStageDialog/quest_next_stage", Ivra::Scenes::Map::Quest::NextQuestSelect::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::NextQuestSelect)
