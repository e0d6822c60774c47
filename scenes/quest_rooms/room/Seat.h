#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonAnimation.h"

namespace Ivra {
struct UserProperty;
}
namespace Ivra::Scenes::Common {
class CharaIconView;
}

namespace Ivra::Scenes::Map::Quest::Multi::Room {

// One of the four places of a room: who sits there, with his leader, and whether he is ready.
class Seat : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> objMember, objWanted;
    Engine::Ref<Engine::Transform> iconRoot;
    Engine::Ref<Engine::Text> txtName, txtRank, txtHp, txtStatus;
    Engine::Ref<Engine::Image> imgStatus;
    Engine::Ref<Engine::SceneObject> objHost;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnKick;
    RECORD(Seat, objMember, objWanted, iconRoot, txtName, txtRank, txtHp, txtStatus, imgStatus, objHost, btnKick)

    // Without a member the place is free.
    void Show(const UserProperty* member, bool canKick);

private:
    Engine::Ref<Common::CharaIconView> icon_;
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
