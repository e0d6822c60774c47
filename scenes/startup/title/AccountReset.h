/*
 * Declares the view and control of the account reset. The view keeps its widgets to itself and
 * offers callbacks, a switch for the reset button and a query for the box; the control joins
 * these.
 */
#pragma once

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"

// The overlay "Title.AccountReset": forgets the account on this device, after the player has ticked a box and said so
// again.
namespace Ivra::Scenes::Title::AccountReset {

using Common::Dialog::Argument;
using Common::Dialog::Model;

class View : public Common::Dialog::View {
public:
    // The control sets onClickCancel once in Setup. onClickAccountReset is there only from
    // StartControl to StopControl, as is onToggleCheck below.
    std::function<void()> onClickAccountReset, onClickCancel;
    std::function<void(bool isTicked)> onToggleCheck;

    static View* Create();
    void UpdateButtonActive(bool isEnabled) { btnCommonAccountReset->EnableButton(isEnabled); }
    bool GetToggleCheck() const { return toggleCheck->IsOn(); }

protected:
    Engine::Ref<Engine::Toggle> toggleCheck;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCommonAccountReset, btnCancel;

public:
    DERIVED_RECORD(View, Common::Dialog::View, toggleCheck, btnCommonAccountReset, btnCancel)

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    STATES(State, None, Init, Wait, Term)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void Setup() override;

protected:
    void OnCreate() override;

private:
    // The button follows the box both ways: taking the tick away disables it again.
    void OnToggleCheck(bool isTicked) { OwnView<View>()->UpdateButtonActive(isTicked); }
    void OnClickAccountReset();
    void AccountResset();
    void Term_Init();
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::Title::AccountReset
