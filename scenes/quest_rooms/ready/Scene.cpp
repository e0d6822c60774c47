/*
 * Puts a question to a guest while a number counts down, and hands the caller one answer.
 * ReceiveArgument stores the callback in the model, and until then Answer does nothing. The
 * buttons, the end of the count and a host who is changing seats all lead to Answer.
 */
#include "scenes/quest_rooms/ready/Scene.h"

#include <algorithm>

#include "engine/base/Parse.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::Ready {

View* View::Create() {
    return CreateReady<View>("Prefabs/Multi/multi_starting_confirm_ready_dialog", [](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText("multi_room_ready_question"), "", {}, Common::Dialog::Size::Medium,
                   false, {});
        view.CountAnimInit();
    });
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    Shown().btnJoin->onClick = [this] { Answer(1); };
    Shown().btnClose->onClick = [this] { Answer(0); };
    Shown().aniCounterEventReceiver->onEvent = [this](int32_t) { OnCounterAnimeEnd(); };
}

void Control::OnCounterAnimeEnd() {
    // The label itself holds the count, and each run of the animation takes one off: "3" becomes 2
    // and starts another run, "1" becomes 0 and answers -1. Text that isn't a number counts as 0
    // and ends it too.
    const int32_t left = Engine::ParseNumber<int32_t>(Shown().txtCounter->GetText()).value_or(0) - 1;
    if (left < 1) return Answer(-1);
    Shown().txtCounter->SetText(std::to_string(left));
    Shown().CountAnimInit();
}

void Control::Answer(int32_t answer) {
    // Taken out before anything else, so that a second tap or the next OnFrame finds none and
    // can't answer again.
    const auto callback = std::exchange(Own<Model>().callback, nullptr);
    if (!callback) return;
    OnClosed(0);
    callback(answer);
}

// While the host changes the seats, nobody is waited for.
void Control::OnFrame() {
    Common::Dialog::Control::OnFrame();
    constexpr auto kChanging = static_cast<int32_t>(MultiplayManager::PlayerStatus::POS_CHANGE);
    const auto isChanging = [](const auto& seat) { return seat.second->isMaster && seat.second->status == kChanging; };
    if (view_ && std::ranges::any_of(MultiplayManager::PlayersOrNone(), isChanging)) Answer(0);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().callback = argument->callback;
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Ready

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::Ready::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_starting_confirm_ready_dialog", Ivra::Scenes::Map::Quest::Multi::Room::Ready::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::Ready)
