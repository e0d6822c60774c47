#pragma once

#include "engine/ui/Button.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.PictureDialog": a picture over the whole screen. A tap closes it once it has been there for a
// while; a hint shows when that is.
namespace Ivra::Scenes::Common::PictureDialog {

struct Picture {
    std::string pictureName;
    float waitDuration = 0;  // seconds
    std::function<void()> closed;
    std::string touchInfoImageName;  // another picture for the hint; empty keeps the template's
};

struct Argument : Engine::Boxed, Picture {
    Argument(std::string pictureName, float durationTime, std::function<void()> onClosed,
             std::string touchInfoImageName = "")
        : Picture{std::move(pictureName), durationTime, std::move(onClosed), std::move(touchInfoImageName)} {}
};

class Model : public Dialog::Model {
public:
    Picture picture;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Image> _picture;
    Engine::Ref<Engine::Image> _touchInfoImage;
    Engine::Ref<Engine::Button> _button;  // over the picture
    DERIVED_RECORD(View, Dialog::View, _picture, _touchInfoImage, _button)

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
    void SetUp(const Picture& shown);

private:
    Engine::Routine AllowClosing(float seconds);
    void ShowHint();

    bool isHintLoading_ = false, isWaitOver_ = false;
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

}  // namespace Ivra::Scenes::Common::PictureDialog
