#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/shell/update_info/Argument.h"

// The scene "Map.UpdateInfoDialog": what is new in this version of the client. Its picture leads to a page about it.
namespace Ivra::Scenes::Map::UpdateInfoDialog {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    std::string url;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> bottomText;
    Engine::Ref<Engine::Button> btnBanner;
    Engine::Ref<Engine::Image> imgBanner;
    DERIVED_RECORD(View, Dialog::View, bottomText, btnBanner, imgBanner)

    using Dialog::View::Setup;
    void Setup(const std::string& message);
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

}  // namespace Ivra::Scenes::Map::UpdateInfoDialog
