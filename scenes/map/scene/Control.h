#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/map/scene/Connect.h"
#include "scenes/map/scene/Model.h"

namespace Ivra::Util {
class IDataRepository;
}

// The scene "Map": the world, and before it the lists through which the player picks a land and then a stage. The hub
// opens it when the player's state is up to date. On every arrival, and whenever a dialog above the map has closed, it
// first plays what has been queued for the player to see.
namespace Ivra::Scenes::Map {

class MapStageListView;
class MapView;
class Scene;

// Maps of the world or of an adventure, or else the areas of one story map.
struct Argument : Engine::Boxed {
    Argument(std::optional<std::vector<int32_t>> mapIdList, std::optional<Model::StoryAreas> storyAreaList)
        : mapIdList(std::move(mapIdList)), storyAreaList(std::move(storyAreaList)) {}

    std::optional<std::vector<int32_t>> mapIdList;
    std::optional<Model::StoryAreas> storyAreaList;
};

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Wait, ReadyMap, ReadyStageList, EventManager, Term)

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;

    void OnInit();
    void OnStart();
    void StartControl() { mode->set(State::EventManager); }
    void StopControl() { SetupUIEvent(false); }
    void OnOverrideDestroy();
    void OnBackScene();

protected:
    void OnCreate() override;
    void OnFrame() override { mode->proc(); }

private:
    void ReadyMap_Init();
    void ReadyStageList_Init();
    void EventManager_Init();
    void EventManager_Proc();
    void Wait_Init();
    void Term_Init();

    void OpenClouds();
    void PlayMusic();
    void OnEventsEnd();
    void FocusCamera();
    // Whether the list's buttons lead anywhere.
    void SetupUIEvent(bool status);
    void OnMapBack();
    void OnClickMapSelect(const AreaButtonData& area);
    void OnClickQuestSelect(const StageButtonData& stage);
    void OnClickPresent();
    void OnClickMenu();
    void ShowStoryStages(int32_t storyAreaId);

    std::unique_ptr<ZLKIT::Common::Mode> mode;
    Util::IDataRepository* repository = nullptr;
    Engine::Ref<MapView> map_view;
    Engine::Ref<MapStageListView> mapStageListView;
    std::string nextScene;
    bool firstSceneTransition = false;
    bool isStoryAreaProduct = false;  // the opening or completion of a story area is about to be played
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    const uint32_t Progress_MapOnInit = calcHash("map_init");

    void OnInitScene() override;
    void OnStartScene() override;
    void OnStartControl() override { control_->StartControl(); }
    void OnStopControl() override;
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
    void OnBackScene() override { control_->OnBackScene(); }
    void OnNextScene(const std::string& sceneId, Engine::Value arg, int32_t fade);

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map
