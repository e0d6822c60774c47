/*
 * Declares a dialog overlay in the usual parts: an argument that arrives with the scene, a model,
 * a view with the widgets and a control that goes through the states None, Init, Wait and Term.
 * The view offers the click on its recalculation button as a callback and leaves the handling to
 * the control.
 */
#pragma once

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "widgets/CheckButton.h"

// The overlay "Setting.Option.Performance": the player's graphics options. Every choice counts at once.
namespace Ivra::Scenes::Setting::Option::Performance {

struct Argument : Engine::Boxed {
    bool isDisableAuto_;  // the device can't be measured again from here
    // Explicit, so that a bare bool never turns into an Argument unnoticed. The title's option
    // menu passes true.
    explicit Argument(bool isDisableAuto) : isDisableAuto_(isDisableAuto) {}
};

class Model : public Common::Dialog::Model {
public:
    bool isDisableAuto = false;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickReCalc;

    static View* Create(bool isDisableAuto);

protected:
    void OnDestroy() override;

    Engine::Ref<Engine::Toggle> high_toggle, normal_toggle, low_toggle, lowest_toggle;
    Engine::Ref<Common::CheckButton> enemyAnim, playerAnim, cutinAnim, mapEffects;
    Engine::Ref<Engine::Toggle> effect_high_toggle, effect_low_toggle, stage_high_toggle, stage_low_toggle;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnReCalc;

public:
    // Repeats the thirteen widget fields from above by name, so whoever renames or removes one has
    // to change this list as well.
    DERIVED_RECORD(View, Common::Dialog::View, high_toggle, normal_toggle, low_toggle, lowest_toggle, enemyAnim,
                   playerAnim, cutinAnim, mapEffects, effect_high_toggle, effect_low_toggle, stage_high_toggle,
                   stage_low_toggle, btnReCalc)

private:
    using Common::Dialog::View::Setup;
    // An overload hides the base's functions of the same name; the using-declaration above keeps
    // them callable.
    void Setup(bool isDisableAuto);
    // `button` switches the option `key`, and what the game reads.
    void SetupCheck(Common::CheckButton& button, const char* key, bool initially, bool& value);
};

class Control : public Common::Dialog::Control {
public:
    STATES(State, None, Init, Wait, Term)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

protected:
    void OnCreate() override;

private:
    void OnClickReCalc();
    void Term_Init();

    std::string nextScene;
    Engine::Value nextSceneArg;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Setting::Option::Performance
