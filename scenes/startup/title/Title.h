#pragma once

#include <functional>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/startup/title/Connect.h"

// The scene "Title": a tap takes the player through registration (once), login and master data to wherever the game
// goes on. New terms of use have to be agreed to first.
namespace Ivra::Scenes::Title {

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickStart, onClickAgree, onClickOption, onTermsOfServiceView;
    std::function<void()> onAnimeStart, onAnimeEnd;  // marks of the title's animation: 1 and 2
    std::string titleBgmName;                        // music of its own

    // From the template that the server has delivered, or the plain one.
    static View* Create(const Engine::TemplateAsset& delivered);
    Engine::Animator* Anim() const { return animator; }

    void ShowStart(bool isShown) { btnStart->gameObject->SetActive(isShown); }
    void ShowTerms(bool isShown);
    void EnableOption(bool isEnabled) { btnOption->SetInteractable(isEnabled); }
    void EnableStartImage() { imageStart->SetEnabled(true); }

protected:
    Engine::Ref<Engine::Button> btnStart, btnTermsOfServiceAgree, btnOption, btnTermsOfServiceView;
    Engine::Ref<Engine::Image> imageStart;
    Engine::Ref<Engine::Text> txtAccountId, txtAccountName, versionText;
    Engine::OptionalRef<Engine::Animator> animator;

public:
    RECORD(View, titleBgmName, btnStart, btnTermsOfServiceAgree, btnOption, btnTermsOfServiceView, imageStart,
           txtAccountId, txtAccountName, versionText, animator)

private:
    void Setup();

    static inline Engine::Ref<View> instance;
};

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Init, Wait, GetURL, Registration, Login, BaseData, Tutorial, AssetBundle, Term)

    static constexpr const char* TITLE_VIEW_FILE = "title_view.prefab";

    std::shared_ptr<Scene> scene_;

    void OnInit();
    void OnStart();
    void StartControl();
    void StopControl();
    void OnOverrideDestroy();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void Init_Init() { mode_->set(State::Wait); }
    void GetURL_Init();
    void Registration_Init();
    void Login_Init();
    void BaseData_Init();
    void Tutorial_Init();
    void AssetBundle_Init();
    void Term_Init();

    // The terms have changed since the player agreed to them.
    bool IsUserPolicyUpdate() const;
    Engine::Routine ShowView();
    void OnAnimeStart();
    void OnAnimeEnd();
    void OnTermsOfServiceView();
    void OnClickStart();
    void OnClickOption();

    // `then` follows a login that has worked. Only a start accepts the terms.
    void LogIn(void (Control::*then)());
    void OnLogin(const std::shared_ptr<Http::LoginResponse>& answer, int32_t code);
    // The device has lost its account, whose file was damaged: the player takes it over anew, or begins with another.
    static void AskForAccount();
    void TakeOver(const Http::LoginResponse& answer) const;
    void OpenOption();
    void LoadBaseData() { mode_->set(State::BaseData); }
    void PurchaseInit();
    void NextScene();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    std::unique_ptr<Connect> connect_;
    Engine::Ref<View> view_;
    std::string nextScene = "Connection";
    Engine::Value nextSceneArg;
    void (Control::*callback_login_action)() = nullptr;
    bool agreesToTerms_ = false;
    bool hasControl_ = false;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override { control_->StartControl(); }
    void OnStopControl() override;
    void OnBackScene() override;
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
};

}  // namespace Ivra::Scenes::Title
