#pragma once

#include <array>

#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Map.Quest.Multi.Join.Filter": which of the open rooms the list shows. What is chosen counts, however the
// dialog is closed.
namespace Ivra::Scenes::Map::Quest::Multi::Join::Filter {

struct Argument : Engine::Boxed {
    // A bit for each RoomLevel; none: all rooms.
    using Close = std::function<void(int32_t selectRoomCondition, bool weakFlag)>;

    Argument(int32_t selectRoomCondition, bool weakFlag, Close close)
        : selectRoomCondition(selectRoomCondition), weakFlag(weakFlag), close(std::move(close)) {}

    int32_t selectRoomCondition;
    bool weakFlag;  // only rooms that want players who are good against the quest's element
    Close close;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    using Toggle = Engine::Ref<IVKT::GUI::CustomToggle>;
    Toggle toggle01, toggle02, toggle03, toggle04;  // by RoomLevel
    Toggle toggleWeak;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDecide, btnClear;
    DERIVED_RECORD(View, Common::Dialog::View, toggle01, toggle02, toggle03, toggle04, toggleWeak, btnDecide, btnClear)

    static View* Create();
    void SetContents(int32_t levels, bool isWeak);
    int32_t Levels() const;

private:
    std::array<Toggle, 4> LevelToggles() const { return {toggle01, toggle02, toggle03, toggle04}; }
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join::Filter
