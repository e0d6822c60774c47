#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/lottery_rooms/Arguments.h"

// The scene "Gacha.Multi.HostOrGuest": the player wants to draw with others, and may now look for a room or open one of
// his own.
namespace Ivra::Scenes::Gacha::Multi::HostOrGuest {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnJoin, btnCreate;
    DERIVED_RECORD(View, Common::Dialog::View, btnJoin, btnCreate)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void LeaveTo(const char* scene);
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::HostOrGuest
