#pragma once

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Map.Quest.Multi.Room.Ready": a guest has kept the others waiting, and is asked whether he is ready while a
// number counts down.
namespace Ivra::Scenes::Map::Quest::Multi::Room::Ready {

struct Argument : Engine::Boxed {
    // 1: ready, 0: not yet, -1: no answer in time.
    using Callback = std::function<void(int32_t answer)>;

    explicit Argument(Callback callback) : callback(std::move(callback)) {}
    Callback callback;
};

class Model : public Common::Dialog::Model {
public:
    Argument::Callback callback;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnJoin, btnClose;
    Engine::Ref<Engine::Text> txtCounter;  // begins with the first number
    Engine::Ref<Engine::Animator> aniCounter;
    Engine::Ref<IVKT::Animation::EventReceiver> aniCounterEventReceiver;
    DERIVED_RECORD(View, Common::Dialog::View, btnJoin, btnClose, txtCounter, aniCounter, aniCounterEventReceiver)

    static View* Create();
    void CountAnimInit() { aniCounter->SetTrigger("count"); }
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void OnClickClose() override { Answer(0); }

protected:
    void OnFrame() override;

private:
    void OnCounterAnimeEnd();
    void Answer(int32_t answer);
    View& Shown() const { return *OwnView<View>(); }
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Ready
