#pragma once

#include "scenes/common/dialog/Scene.h"

// The overlay "BringUp.LimitBonusTop.LvUp": a card has bought an ability, or raised it.
namespace Ivra::Scenes::BringUp::LimitBonusTop::LvUp {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    explicit Argument(int32_t abilityId) : abilityId(abilityId) {}

    int32_t abilityId;
};

class Model : public Dialog::Model {
public:
    int32_t abilityId = 0;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> itemTxt;
    Engine::Ref<Engine::Image> icon;
    Engine::Ref<Engine::SceneObject> objParticle;
    Engine::Ref<Engine::Button> closeBtn;
    DERIVED_RECORD(View, Dialog::View, itemTxt, icon, objParticle, closeBtn)

    static View* Create(int32_t abilityId);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop::LvUp
