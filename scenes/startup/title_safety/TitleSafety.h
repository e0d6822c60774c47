#pragma once

#include <functional>
#include <memory>

#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"

// The scene "TitleSafety": a notice that the player reads while texts and the first asset bundles are fetched, and then
// taps away. Restarts pass through here, too, so it also tidies up what the former run of the game has left.
namespace Ivra::Scenes::TitleSafety {

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickStart;

    static View* Create();
    void objStartButtonSetActive(bool isActive) { objStartButton->SetActive(isActive); }

protected:
    Engine::Ref<Engine::Text> txtSafety;
    Engine::Ref<Engine::SceneObject> objStartButton;
    Engine::Ref<Engine::Button> btnStart;

public:
    RECORD(View, txtSafety, objStartButton, btnStart)

private:
    void Setup();

    static inline Engine::Ref<View> instance;
};

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Init, AssetDownload, InitSEPlayer, Term)

    std::shared_ptr<Scene> scene_;

    void OnInit();
    void OnStart();
    void OnOverrideDestroy();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void Init_Init();
    void AssetDownload_Init() { DownloadTextAssets(); }
    void InitSEPlayer_Init();
    void Term_Init();

    void InitAssetBundle();
    void DownloadTextAssets();
    void DownloadInitialAsset();
    void LetStart();
    void OnClickStart();
    // Says what is missing, a connection or room on the device; closing that tries again.
    void OpenFailure(void (Control::*again)());

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Engine::Ref<View> view_;
    bool error_assetbundle_init = false;  // the player knows, and hasn't tried again yet
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStopControl() override { enableBack = false; }
    void OnBackScene() override;
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

private:
    static Engine::Routine Unload();

    static inline bool isFirstBoot = true;
};

}  // namespace Ivra::Scenes::TitleSafety
