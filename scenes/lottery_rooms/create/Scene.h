/*
 * Declares the dialog in which a room is set up before it is opened. Scene puts the lottery's
 * number into Model, Control reads it when the create button is pressed, and View holds the
 * inputs. The choices aren't members here, as Control keeps them in MultiGachaManager.
 */
#pragma once

#include "engine/ui/InputField.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/lottery_rooms/Arguments.h"

// The scene "Gacha.Multi.RoomCreate": who may find the room that the player is about to open. It opens above this
// dialog.
namespace Ivra::Scenes::Gacha::Multi::RoomCreate {

class Model : public Common::Dialog::Model {
public:
    int32_t GachaId = 0;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::GUI::CustomToggle> PassBtn, NearBtn;
    Engine::Ref<Engine::InputField> iFieldPass;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCreate;
    DERIVED_RECORD(View, Common::Dialog::View, PassBtn, NearBtn, iFieldPass, btnCreate)

    static View* Create();
    void SetInputPassword(const std::string& password) { iFieldPass->SetText(password); }
    void SetPassBtnIsOn(bool isOn) { PassBtn->SetOnSilently(isOn); }
    void SetNearBtnIsOn(bool isOn) { NearBtn->SetOnSilently(isOn); }
    // A masked toggle is a disabled one, so the flag is turned round.
    void SetNearMask(bool isMasked) { NearBtn->Enable(!isMasked); }
    void SetEnableBtnCreate(bool isEnabled) { btnCreate->EnableButton(isEnabled); }
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;
    void Setup() override;

private:
    void OnLocated(bool isFound);
    void OnPass(bool isOn);
    void OnEditEndPass(const std::string& text);
    void OnClickCreate();
    // Needs the view that OnStart makes. Callbacks that can come after its end, such as
    // OnEditEndPass, must test view_ first.
    View& Shown() const { return *OwnView<View>(); }
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        // Only the number is kept; the argument's Callback isn't taken over.
        Own<Model>().GachaId = argument->GachaId;
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::RoomCreate
