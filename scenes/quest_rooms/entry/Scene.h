#pragma once

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/quest_rooms/Argument.h"

// The scene "Map.Quest.Multi": the player has chosen to play a quest with others, and may now look for a room or open
// one of his own.
namespace Ivra::Scenes::Map::Quest::Multi {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::QuestSelect> quest_select;
    std::function<void()> callback;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnJoin, btnCreate;
    Engine::Ref<Engine::SceneObject> objCautionRoot;
    Engine::Ref<Engine::Text> textCaution;
    DERIVED_RECORD(View, Common::Dialog::View, btnJoin, btnCreate, objCautionRoot, textCaution)

    static View* Create();
    void SetActiveCaution(const std::string& text);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void OnClickJoin();
    void OnClickCreate();
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi
