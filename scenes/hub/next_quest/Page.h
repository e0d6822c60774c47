#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Ivra::Util {
class IDataRepository;
}

// The scene "Connection.NextQuest" stands in for the home screen and the world map where this client has none: it runs
// what has been queued for the player's arrival and leads to the first quest.
namespace Ivra::Scenes::Connection::NextQuest {

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::SceneObject> contents;  // hidden while the tutorial leads the player
    Engine::Ref<Engine::Text> txtName, txtRank, txtStamina;
    Engine::Ref<Engine::Image> gaugeStamina;
    Engine::Ref<Engine::RawImage> imgLeader;
    Engine::Ref<Engine::Text> txtQuestName, txtQuestDesc, txtQuestCost;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnPlay, btnMap;
    RECORD(View, contents, txtName, txtRank, txtStamina, gaugeStamina, imgLeader, txtQuestName, txtQuestDesc,
           txtQuestCost, btnPlay, btnMap)

    void ShowPlayer(const Util::IDataRepository& store);
    void ShowQuest(int32_t questId);
};

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, Wait, EventManager)

    static constexpr int32_t FirstQuest = 100000101;

    void OnStart();
    void StartControl() { mode_->set(State::EventManager); }

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void EventManager_Init();
    void EventManager_Proc();
    void Wait_Init();
    void OnClickPlay();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override { enableBack = false; }
    void OnBackScene() override;
};

}  // namespace Ivra::Scenes::Connection::NextQuest
