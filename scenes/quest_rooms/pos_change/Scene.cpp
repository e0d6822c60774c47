#include "scenes/quest_rooms/pos_change/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/detail/Argument.h"
#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

using Common::MultiDeckMemberView;
using Common::Dialog::Button;
using Mode = Common::MultiDeckMemberPosChange::Mode;
using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateOnce<View>(
        "Prefabs/Multi/multi_pos_change",
        [](View& view) {
            view.Setup(TextTable::GetText("multi_pos_change_title"), "", {}, Common::Dialog::Size::Default, false, {});
            for (const auto& seat : view.seats) seat->multiDeckMemberPosChange->SetActive(true);
        },
        "Room.PosChange");
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Show();
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    View& view = Shown();
    view._buttonOK->onClick = [this] { OnClickOK(); };
    view._buttonViewChange->onClick = [this] { OnClickViewChange(); };
    for (size_t place = 0; place < view.seats.size(); ++place) {
        view.seats[place]->onClickDeck = [this, place] { OnClickPlayer(place); };
        view.seats[place]->onLongClickIcon = [](const auto& leader) {
            const Common::Charadetail::Options options{
                .card = leader, .disableModeShift = true, .enableInfoButton = true};
            ZLKIT::Scene::Manager::AddScene("Common.Charadetail",
                                            std::make_shared<Common::Charadetail::Argument>(options));
        };
    }
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    Shown()._buttonOK->onClick = Shown()._buttonViewChange->onClick = nullptr;
    for (const auto& seat : Shown().seats) seat->onClickDeck = nullptr;
}

// Members come and go meanwhile.
void Control::OnFrame() {
    Common::Dialog::Control::OnFrame();
    if (view_ && members_ != MultiplayManager::PlayersOrNone().size()) Show();
}

void Control::Show() {
    const auto& members = MultiplayManager::PlayersOrNone();
    members_ = members.size();
    for (size_t place = 0; place < from_.size(); ++place) {
        const auto member = members.find(from_[place]);
        MultiDeckMemberView& seat = *Shown().seats[place];
        member == members.end() ? seat.Clear() : seat.SetDeckData(*member->second);
    }
}

void Control::OnClickPlayer(size_t place) {
    const auto mark = [this](size_t seat) -> auto& { return *Shown().seats[seat]->multiDeckMemberPosChange; };
    const int32_t first = std::exchange(selectedIndex_, -1);
    if (first < 0) {
        selectedIndex_ = static_cast<int32_t>(place);
        return mark(place).SetMode(Mode::Selected);
    }
    const auto other = static_cast<size_t>(first);
    const auto& members = MultiplayManager::PlayersOrNone();
    const bool isAnyTaken = members.contains(from_[other]) || members.contains(from_[place]);
    if (other == place || !isAnyTaken) return mark(other).SetMode(Mode::Normal);
    std::swap(from_[other], from_[place]);
    for (const size_t seat : {other, place}) {
        mark(seat).Trasition([self = Engine::Ref<Control>(this)] {
            if (self && self->view_) self->Show();
        });
    }
}

void Control::OnClickViewChange() {
    infoMode_ = infoMode_ == MultiDeckMemberView::InfoMode::Detail ? MultiDeckMemberView::InfoMode::Deck
                                                                   : MultiDeckMemberView::InfoMode::Detail;
    for (const auto& seat : Shown().seats) seat->ChangeMode(infoMode_);
}

void Control::OnClickOK() {
    MultiplayManager& room = MultiplayManager::Instance();
    const auto change = MultiPosChangeData::Create(room.Players(), from_);
    if (change.IsChange()) {
        room.SendGameData(MultiplayManager::Constants::TARGET_ALL, "Ivra.Scenes.Map.Quest.Multi.Room.Control",
                          "SendAll_PosChange", change);
    }
    Common::Dialog::Control::OnClickClose();
}

void Control::OnClickClose() {
    if (!MultiPosChangeData::Create(MultiplayManager::PlayersOrNone(), from_).IsChange())
        return Common::Dialog::Control::OnClickClose();
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t index) {
        if (self && index == 1) self->Common::Dialog::Control::OnClickClose();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Common::Dialog::Argument>(TextTable::GetText("multi_pos_change_title"),
                                                   TextTable::GetText("multi_pos_change_closedialog_text"), closed,
                                                   Common::Dialog::Size::Medium, true, false, Button::OkCancel()));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().closed = [closed = argument->closed](int32_t) { closed(); };
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Room::PosChange::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_pos_change", Ivra::Scenes::Map::Quest::Multi::Room::PosChange::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Room::PosChange)
