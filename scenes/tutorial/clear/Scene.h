#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Tutorial.Clear": a picture with tips for a player who has cleared a stage. A tap closes it.
namespace Ivra::Scenes::Tutorial::Clear {

using Common::Dialog::Model;

struct Argument : Engine::Boxed {
    std::function<void(int32_t)> closed;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::RawImage> bgImg;
    Engine::Ref<Engine::Button> closeBtn;
    DERIVED_RECORD(View, Common::Dialog::View, bgImg, closeBtn)

    static View* Create();

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void OnClickClose() override { OnClosed(0); }
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Tutorial::Clear
