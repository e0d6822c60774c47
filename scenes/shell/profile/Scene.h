#pragma once

#include <cstdint>

#include "engine/ui/InputField.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/shell/profile/Argument.h"

// The scene "Map.Profile": the player's name, and the character that stands for him.
namespace Ivra::Scenes::Map::Profile {

namespace Dialog = Common::Dialog;

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> txtCaution, txtCharaName;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnUpdate, btnCancel;
    Engine::Ref<Engine::InputField> txtName;
    Engine::Ref<Engine::Image> charaImg;
    Engine::Ref<Engine::Button> btnChara, btnArrow;
    DERIVED_RECORD(View, Dialog::View, txtCaution, txtCharaName, btnUpdate, btnCancel, txtName, charaImg, btnChara,
                   btnArrow)

    using Dialog::View::Setup;
    void Setup();
    // As home would show this leader.
    void SetCharaIcon(int32_t baseId);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void OnClickUpdate();
    void OnClickCharaBtn();

    int32_t charaBaseId = 0;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Profile
