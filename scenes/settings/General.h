#pragma once

#include "engine/base/Settings.h"
#include "scenes/common/dialog/Scene.h"
#include "widgets/CheckButton.h"

// The scene "Setting.Option.General": small habits of the game that the player switches on and off.
namespace Ivra::Scenes::Setting::Option::General {

namespace Dialog = Common::Dialog;

class View : public Dialog::View {
public:
    Engine::Ref<Common::CheckButton> btlHint, btlMsg, questConform, defeatRetry, bringupPowerUpSkip, vibMultiTurnStart,
        vibMultiRoomJoin;
    DERIVED_RECORD(View, Dialog::View, btlHint, btlMsg, questConform, defeatRetry, bringupPowerUpSkip,
                   vibMultiTurnStart, vibMultiRoomJoin)

    using Dialog::View::Setup;
    void Setup();

protected:
    void OnDestroy() override { Engine::Settings::Flush(); }

private:
    void Bind(Common::CheckButton& check, const char* key, bool isOnAtFirst, bool& inUse);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Setting::Option::General
