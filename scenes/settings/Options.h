#pragma once

#include "engine/base/Settings.h"
#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/settings/Menu.h"

// The overlay "Setting.Option": what the player can adjust, a button each.
namespace Ivra::Scenes::Setting::Option {

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Transform> buttons;
    Engine::TemplateOf<BtnView> btn;
    DERIVED_RECORD(View, Common::Dialog::View, buttons, btn)
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {};

// The overlay "Setting.Option.Voice": whether the characters' voices are on the device. The choice counts when the
// dialog is closed.
namespace Voice {

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Toggle> toggleOn, toggleOff;
    Engine::Ref<Engine::Text> txtContent2;
    DERIVED_RECORD(View, Common::Dialog::View, toggleOn, toggleOff, txtContent2)

protected:
    void OnDestroy() override { Engine::Settings::Flush(); }
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void OnClickClose() override;

private:
    void FetchVoices();
    void RemoveVoices();

    bool isLeaving_ = false;
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Voice

}  // namespace Ivra::Scenes::Setting::Option
