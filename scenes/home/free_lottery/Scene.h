#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/hub/events/RoutineEvent.h"

// The scene "Home.FreeGachaNoticeDialog": leads newcomers to a draw that costs nothing.
namespace Ivra::Scenes::Home::FreeGachaNoticeDialog {

namespace Dialog = Common::Dialog;

// Opens it once for each time that the server names such a lottery.
class Event : public Connection::RoutineEvent {
public:
    static inline bool isPutOff = false;  // for scripts that have other things to do

protected:
    Engine::Routine Run() override;
};

struct Argument : Engine::Boxed {
    int32_t gachaId = 0;
    std::function<void()> callbackCloseDialog;
};

class Model : public Dialog::Model {
public:
    int32_t gachaId = 0;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttomBtn;
    Engine::Ref<Engine::Image> imgBanner;
    DERIVED_RECORD(View, Dialog::View, buttomBtn, imgBanner)

    std::function<void()> onClickButtomButton;

    using Dialog::View::Setup;
    void Setup(int32_t gachaId);
    static std::string BannerOf(int32_t gachaId);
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

}  // namespace Ivra::Scenes::Home::FreeGachaNoticeDialog
