#pragma once

#include "engine/ui/InputField.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Map.Quest.Multi.Room.Pass": asks for the password of the rooms that the player looks for.
namespace Ivra::Scenes::Map::Quest::Multi::Room::Pass {

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void(const std::string& text)> passwd) : passwd(std::move(passwd)) {}

    std::function<void(const std::string& text)> passwd;  // a valid one; the dialog closes then
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Text> txtMss;
    Engine::Ref<Engine::InputField> iFieldPass;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCreate;
    DERIVED_RECORD(View, Common::Dialog::View, txtMss, iFieldPass, btnCreate)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void OnClickUpdate();
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Pass
