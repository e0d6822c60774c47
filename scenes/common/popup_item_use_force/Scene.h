#pragma once

#include "scenes/common/dialog/Scene.h"

// The scene "Common.PopupItemUseForce": shows an item that is used now. There is only one way on.
namespace Ivra::Scenes::Common::PopupItemUseForce {

struct Notice {
    int32_t itemId = 0;
    std::string msg, btnMsg;
    std::function<void()> closed;  // however the player has closed it
};

struct Argument : Engine::Boxed, Notice {
    explicit Argument(Notice notice) : Notice(std::move(notice)) {}
};

class Model : public Dialog::Model {
public:
    Notice notice;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> txtName, txtDesc;
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnConfirm;
    DERIVED_RECORD(View, Dialog::View, txtName, txtDesc, imgIcon, btnConfirm)

    static View* Create();
    using Dialog::View::Setup;
    void Setup(const Notice& notice);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnClosed(int32_t index) override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::PopupItemUseForce
