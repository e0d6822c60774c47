#pragma once

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Map.Quest.Multi.Room.Confirm": some members aren't ready, and the host is asked whether to start without
// them. The button counts those who would go, as they are now.
namespace Ivra::Scenes::Map::Quest::Multi::Room::Confirm {

struct Argument : Engine::Boxed {
    explicit Argument(Common::Dialog::Closed closed) : closed(std::move(closed)) {}
    Common::Dialog::Closed closed;  // 1: start
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnStart, btnClose;
    DERIVED_RECORD(View, Common::Dialog::View, btnStart, btnClose)

    static View* Create();
    void SetBtnStartText(int32_t readyNum);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

protected:
    void OnFrame() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Confirm
