#pragma once

#include "scenes/lottery_rooms/Arguments.h"
#include "scenes/rooms/RoomList.h"

// The scene "Gacha.Multi.RoomList": the rooms in which others wait to draw the same lottery.
namespace Ivra::Scenes::Gacha::Multi::RoomList {

class Model : public Common::Dialog::Model {
public:
    int32_t GachaId = 0;
};

class Control : public Common::RoomList::Control {
protected:
    Common::RoomList::View* CreateView() override;
    void Request(std::function<void(const Answer& answer)> answered) override;
    Common::RoomListRow* CreateRow(const Room& room, Engine::Transform* parent) override;
    void OnClickJoin(const Room& room) override;
    void OnClickCreate() override;
    std::string EmptyComment() const override;
    const char* HelpPage() const override { return "help_multigacha"; }

private:
    // What the player looks for; empty for rooms without one.
    std::string GetPassword() const;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().GachaId = argument->GachaId;
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::RoomList
