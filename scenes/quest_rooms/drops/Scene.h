#pragma once

#include "engine/ui/LayoutGroup.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/items/DropItemPart.h"

namespace Ivra::Scenes::Common {
class QuestData;
}

// The scene "Map.Quest.Multi.Room.Drop": what the room's quest can bring to this member.
namespace Ivra::Scenes::Map::Quest::Multi::Room::Drop {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::QuestData> quest, bool isOwner, bool isFirst)
        : quest(std::move(quest)), isOwner(isOwner), isFirst(isFirst) {}

    std::shared_ptr<Common::QuestData> quest;
    bool isOwner;  // he hosts the room
    bool isFirst;  // the first victory is still to come
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::GridLayout> gridDropItems;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    DERIVED_RECORD(View, Common::Dialog::View, gridDropItems, btnClose)

    static View* Create(const std::string& quest);
    void SetDropItems(const std::vector<std::shared_ptr<Common::QuestRewardData>>& rewards);
    // Whether taps tell about the things.
    void SetDropItemPartEvent(bool isActive);

private:
    std::vector<Engine::Ref<Common::DropItemPart>> dropItemPart;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Drop
