#pragma once

#include <array>

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/quest_rooms/seats/MultiDeckMemberView.h"

// The scene "Map.Quest.Multi.Room.PosChange": the host gives the members of his room other seats, which decide the
// order of their turns. Two taps exchange two seats; nobody hears of it before he confirms.
namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> closed) : closed(std::move(closed)) {}
    std::function<void()> closed;
};

class Model : public Common::Dialog::Model {};

class View : public Common::Dialog::View {
public:
    static constexpr size_t kSeats = 4;

    std::array<Engine::Ref<Common::MultiDeckMemberView>, kSeats> seats;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _buttonOK, _buttonViewChange;
    DERIVED_RECORD(View, Common::Dialog::View, seats, _buttonOK, _buttonViewChange)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override { OnClickClose(); }
    void OnClickClose() override;

protected:
    void OnFrame() override;

private:
    void Show();
    void OnClickPlayer(size_t place);
    void OnClickViewChange();
    void OnClickOK();
    View& Shown() const { return *OwnView<View>(); }

    std::vector<int32_t> from_ = {1, 2, 3, 4};  // where those who would sit on each seat are now
    size_t members_ = 0;
    int32_t selectedIndex_ = -1;
    Common::MultiDeckMemberView::InfoMode infoMode_ = Common::MultiDeckMemberView::InfoMode::Detail;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange
