#pragma once

#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"

// The scene "Guild.PreGuild": what lies behind the guild tab of a player without a guild. He can look for one, found
// one, or read about guilds; and he hears here, once, that he has lost his own.
namespace Ivra::Scenes::Guild::PreGuild {

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnSearch, btnBuild, btnHelp;
    RECORD(View, btnSearch, btnBuild, btnHelp)
};

class Control : public IVKT::Scene::ControlBase {
public:
    void OnInit();
    void OnStart();
    void StartControl();
    void StopControl();
    void OnOverrideDestroy();

private:
    void Setup();
    void SetupUI(bool isEnabled);
    void OpenKickDialog();
    void OpenDissolutionDialog();

    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override { control_->OnInit(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnBackScene() override { ChangeSceneTransition("Connection", {}, nullptr, {}, true); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
};

}  // namespace Ivra::Scenes::Guild::PreGuild
