#pragma once

#include <vector>

#include "scenes/map/select/released/Scene.h"

// The overlay "Map.Quest.NextQuestSelect": where the story goes on, a quest for each land. The map turns to the one
// that the player touches.
namespace Ivra::Scenes::Map::Quest::NextQuestSelect {

using Quests = std::vector<std::shared_ptr<Common::QuestData>>;
using ReleaseQuestSelect::QuestBtnView;

struct Argument : Engine::Boxed {
    Argument(Quests questDataList, Common::Dialog::Closed closed)
        : questDataList(std::move(questDataList)), closed(std::move(closed)) {}

    Quests questDataList;
    Common::Dialog::Closed closed;
};

class Model : public Common::Dialog::Model {
public:
    Quests questDataList;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Transform> root;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    Engine::Ref<Engine::SceneObject> objTextNone;
    DERIVED_RECORD(View, Common::Dialog::View, root, btnClose, objTextNone)

    static View* Create();
    void CreateQuestList(const Quests& quests);

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

// Opens the dialog on arrival at the map. Until then nobody touches the quests there.
class NextQuestEvent : public Connection::RoutineEvent {
public:
    RECORD(NextQuestEvent)

    void Init() override;

protected:
    Engine::Routine Run() override;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::NextQuestSelect
