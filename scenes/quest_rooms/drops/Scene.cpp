#include "scenes/quest_rooms/drops/Scene.h"

#include "api/master/Quest.h"
#include "data/cards/QuestData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/QuestDrops.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::Drop {

using Common::QuestDrops;

View* View::Create(const std::string& quest) {
    return CreateReady<View>("Prefabs/Multi/multi_starting_drop_dialog", [&quest](View& view) {
        view.Setup(quest, "", {}, Common::Dialog::Size::Large, false, {});
        view.btnClose->Setup(ZLKIT::Text::Manager::GetText("common_close"), [&view] { view.Close(0); });
    });
}

void View::SetDropItems(const std::vector<std::shared_ptr<Common::QuestRewardData>>& rewards) {
    for (const auto& reward : rewards) {
        auto* part = Common::DropItemPart::Place("Prefabs/Map/drop_item", *reward, gridDropItems->transform);
        if (part) dropItemPart.emplace_back(part);
    }
}

void View::SetDropItemPartEvent(bool isActive) {
    for (const auto& part : dropItemPart) {
        if (part) part->onClickEvent = isActive ? &Common::DropItemTool::OnClickItem : nullptr;
    }
}

void Control::OnStart() {
    if (view_) return;
    const Argument& shown = *Own<Model>().argument;
    View* view = View::Create(shown.quest->master->quest_name);
    view_ = view;
    const auto player = shown.isOwner ? QuestDrops::Player::Host : QuestDrops::Player::Guest;
    view->SetDropItems(QuestDrops::List(*shown.quest, player, shown.isFirst));
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->SetDropItemPartEvent(true);
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->SetDropItemPartEvent(false);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().argument = std::move(argument);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Drop

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Drop::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_starting_drop_dialog", Ivra::Scenes::Map::Quest::Multi::Room::Drop::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::Drop)
