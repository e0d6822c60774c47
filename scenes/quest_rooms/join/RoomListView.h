#pragma once

#include "widgets/RoomRow.h"

namespace Ivra::Scenes::Map::Quest::Multi::Join {

// One room of the quests' list: besides the host, his quest and whom he wants to have.
class RoomListView : public Common::RoomRow {
public:
    static RoomListView* Create(Engine::Transform* parent, const std::string& groupName);
    void Init(const Room& room, bool isNear);

protected:
    Engine::Ref<Engine::Text> txtStageName, txtQuestLevel, txtLevel;
    Engine::Ref<Engine::Image> imgBoss;  // of the quest's element, or the face of its event
    Engine::Ref<Engine::SceneObject> imgWeakElement, objKey, objGuildMember;
    // What the room promises.
    Engine::Ref<Engine::SceneObject> objBonus;
    Engine::Ref<Engine::Image> imgBonus;
    Engine::Ref<Engine::Text> textBonus;

public:
    DERIVED_RECORD(RoomListView, Common::RoomRow, txtStageName, txtQuestLevel, txtLevel, imgBoss, imgWeakElement,
                   objKey, objGuildMember, objBonus, imgBonus, textBonus)
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join
