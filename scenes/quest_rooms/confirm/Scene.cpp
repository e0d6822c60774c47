#include "scenes/quest_rooms/confirm/Scene.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::Confirm {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>("Prefabs/Multi/multi_starting_confirm_dialog", [](View& view) {
        view.Setup(TextTable::GetText("common_confirm"), TextTable::GetText("multi_room_start_without"), {},
                   Common::Dialog::Size::Medium, false, {});
    });
}

void View::SetBtnStartText(int32_t readyNum) {
    btnStart->txt->SetText(TextTable::GetText("multi_room_run_btn", {readyNum}));
    btnStart->EnableButton(readyNum > 1);
}

void Control::OnStart() {
    buttonClickedIndex = 0;
    if (!view_) view_ = View::Create();
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->btnStart->onClick = [this] { OwnView<View>()->Close(1); };
    OwnView<View>()->btnClose->onClick = [this] { OnClickClose(); };
}

void Control::OnFrame() {
    Common::Dialog::Control::OnFrame();
    constexpr auto kReady = static_cast<int32_t>(MultiplayManager::PlayerStatus::READY);
    const auto ready = std::ranges::count_if(MultiplayManager::PlayersOrNone(),
                                             [](const auto& seat) { return seat.second->status == kReady; });
    if (view_) OwnView<View>()->SetBtnStartText(static_cast<int32_t>(ready));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    model_->closed = argument->closed;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Confirm

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Confirm::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_starting_confirm_dialog", Ivra::Scenes::Map::Quest::Multi::Room::Confirm::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::Confirm)
