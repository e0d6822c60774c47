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
}

namespace Ivra::Scenes::Map::Quest::Multi::Join {

// One room of the list: its quest, its host with his leader, the free places and how old it is.
class RoomListView : public Engine::Component {
public:
    std::function<void(const std::shared_ptr<Http::ActRoom::ActRoom>& room)> onNextClick;

    static RoomListView* Create(Engine::Transform* parent, const std::string& groupName);
    void Init(const std::shared_ptr<Http::ActRoom::ActRoom>& room);

protected:
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnNext;
    Engine::Ref<Engine::Text> txtName, txtRank, txtMemberNum, txtStageName, txtTime, txtQuestLevel;
    Engine::Ref<Engine::Image> imgBoss;
    Engine::Ref<Engine::SceneObject> imgWeakElement, objKey;
    Engine::Ref<Engine::Transform> objCard;

public:
    RECORD(RoomListView, btnNext, txtName, txtRank, txtMemberNum, txtStageName, txtTime, txtQuestLevel, imgBoss,
           imgWeakElement, objKey, objCard)

private:
    static constexpr int64_t ROOM_MAX_MIN = 99;  // the oldest that is shown
    static constexpr double allowTime = 2;       // seconds between two taps

    void SetupTime(int64_t createdAt);
    void OnNextClick(const std::shared_ptr<Http::ActRoom::ActRoom>& room);

    double lastTapAt_ = -allowTime;
    Engine::Ref<Common::CharaIconView> icon_;
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join
