#pragma once

#include "battle/dialogs/Arguments.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Battle.ExtraEncount": after a victory, an event has shown itself that the player may visit now.
namespace Ivra::Scenes::Battle::ExtraEncount {

namespace Dialog = Scenes::Common::Dialog;

class Model : public Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Image> image;  // the event's banner
    Engine::Ref<Engine::Text> confirm;
    DERIVED_RECORD(View, Dialog::View, image, confirm)

    using Dialog::View::Setup;
    void Setup();
    void Show(const Scenes::Common::BattleData& battle);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnOverrideDestroy() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Battle::ExtraEncount
