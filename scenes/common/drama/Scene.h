#pragma once

#include <string>

#include "assets/sound/SoundResource.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/widgets/Wall.h"
#include "scenes/common/dialog/Model.h"

// The scene "Common.Drama": the mascot talks to the player, line after line, during the main tutorial.
namespace Ivra::Scenes::Common::Drama {

struct Argument : Engine::Boxed {
    int32_t serif;  // which talk: 1, 2 or 3
    std::function<void()> callback;
    Argument(int32_t serif, std::function<void()> callback) : serif(serif), callback(std::move(callback)) {}
};

class Model : public Dialog::Model {
public:
    int32_t serif = 0;
    std::function<void()> callback;
};

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickNext;

    Engine::Ref<Engine::Image> charaIllust;
    Engine::Ref<Engine::Text> txtDrama;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnNext;  // over the speech bubble
    Engine::OptionalRef<Engine::Canvas> wallCanvas;
    Engine::Ref<IVKT::Scene::UI::Wall> wall;
    RECORD(View, charaIllust, txtDrama, btnNext, wallCanvas, wall)

    static View* Create();
    // Types the line letter by letter.
    void StartText(const std::string& line);
    // Shows the mascot with this expression; `ready` follows at once when it is there already.
    void UpdateCharacterView(int32_t card_id, std::function<void()> ready);

private:
    void Setup();
    void OnClickNext();
    Engine::Routine Type();

    static inline Engine::Ref<View> instance;
    int32_t card_id = 0;
    std::string drama_scenario;
    Engine::RoutineHandle textAnimation;
};

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Term)
    // The mascot's expressions, by the number of their picture.
    enum LOOK_TYPE : int32_t { NONE = 0, NORMAL = 4010001, ANGRY = 4010002, JOY = 4010004, SCARE = 4010010 };

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;

    void OnStart();
    void StartControl();
    void StopControl();
    void OnEnd();
    void OnOverrideDestroy();
    void OnClickNext();

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void Term_Init();
    Engine::Routine SetupScenario();
    bool SetupNextScenarioData();
    void NextScenario();
    // The player can't tap through the lines unseen.
    Engine::Routine ListenLater();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Engine::Ref<View> view_;
    size_t scenario_index = 0;
    std::string scenario_text;
    int32_t scenario_card_id = NONE;
    size_t play_voice_id = 0;
    std::shared_ptr<IVKT::Sound::SoundResource> voiceResource;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnEndScene() override { control_->OnEnd(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
    void OnBackScene() override { control_->OnClickNext(); }

    using SceneBase::OnNextScene;
    void OnNextScene(const std::string& sceneId, std::shared_ptr<ZLKIT::Scene::Attribute> attribute);

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Drama
