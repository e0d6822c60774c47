#pragma once

#include <array>
#include <memory>
#include <tuple>
#include <vector>

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/quest_rooms/pos_change/MultiPosChangeData.h"
#include "scenes/quest_rooms/seats/MultiDeckMemberView.h"

// The scene "Map.Quest.Multi.Room.PosChange": the host gives the members of his room other seats, which decide the
// order of their turns. Two taps exchange two seats; nobody hears of it before he confirms.
namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> onCloseCallback) : onCloseCallback(std::move(onCloseCallback)) {}
    std::function<void()> onCloseCallback;
};

class View : public Common::Dialog::View {
public:
    static constexpr size_t kSeats = 4;

    std::array<Engine::Ref<Common::MultiDeckMemberView>, kSeats> _multiDeckMemberViews;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _buttonOK, _buttonViewChange;
    DERIVED_RECORD(View, Common::Dialog::View, _multiDeckMemberViews, _buttonOK, _buttonViewChange)

    static View* Create();
    Common::MultiDeckMemberView& GetMultiDeckMemberView(int32_t seat) const;  // from 1
    void ViewChange(Common::MultiDeckMemberView::InfoMode mode);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override;

protected:
    void OnFrame() override;

private:
    static constexpr int32_t UNSELECTED_VALUE = -1;
    // What changes of him while the dialog is open: his number at the relay, his status, his deck.
    using Member = std::tuple<int32_t, int32_t, std::shared_ptr<Common::DeckData>>;

    static std::vector<Member> Members();
    void SetUserData();
    void SelectedMultiDeckMemberView(int32_t seat);
    void OnClickViewChange();
    void OnClickOKEvent();
    void OnCloseEvent() { Common::Dialog::Control::OnClickClose(); }
    MultiPosChangeData GenerateMultiPosChangeData() const;
    View& Shown() const { return *OwnView<View>(); }

    std::vector<Member> members_;               // as they are shown
    int32_t _selectedIndex = UNSELECTED_VALUE;  // the first seat that was tapped
    Common::MultiDeckMemberView::InfoMode _infoMode = Common::MultiDeckMemberView::InfoMode::Detail;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange
