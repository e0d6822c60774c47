#pragma once

#include <functional>
#include <memory>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonAnimation.h"

namespace Ivra::Http::ActRoom {
struct ActRoom;
}

namespace Ivra::Scenes::Common {

class CharaIconView;

// One room of a list: its host with his leader, the free places and how old it is. Rooms of players nearby, and
// those of the player's guild, have grounds of their own.
class RoomListRow : public Engine::Component {
public:
    using Room = std::shared_ptr<Http::ActRoom::ActRoom>;

    std::function<void(const Room& room)> onNextClick;

    void Init(const Room& room, bool isNear);

protected:
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnNext;
    Engine::Ref<Engine::Image> bg, imgRank;
    Engine::Ref<Engine::Text> txtName, txtRank, txtMemberNum, txtTime;
    Engine::Ref<Engine::Transform> objCard;

public:
    RECORD(RoomListRow, btnNext, bg, imgRank, txtName, txtRank, txtMemberNum, txtTime, objCard)

private:
    static constexpr int64_t ROOM_MAX_MIN = 99;  // the oldest that is shown
    static constexpr double ALLOW_TIME = 2;      // seconds between two taps

    void SetupTime(int64_t createdAt);
    void OnNextClick(const Room& room);

    double lastTapAt_ = -ALLOW_TIME;
    Engine::Ref<CharaIconView> icon_;
};

}  // namespace Ivra::Scenes::Common
