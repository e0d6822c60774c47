#pragma once

#include "scenes/rooms/RoomList.h"

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

// The scene "Map.Quest.Multi.Join": the open rooms, for one quest or, opened without an argument, for any. A tap on one
// leads into it.
namespace Ivra::Scenes::Map::Quest::Multi::Join {

struct Argument : Engine::Boxed {
    std::shared_ptr<Common::QuestSelect> quest_select;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::QuestSelect> quest_select;
};

class View : public Common::RoomList::View {
public:
    // All rooms, those of the player's guild, and those of trials that intrude on others.
    Engine::Ref<IVKT::GUI::CustomToggle> tabAll, tabGuild, tabEx;
    Engine::Ref<Engine::ToggleGroup> tabs;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnFilter;
    Engine::Ref<Engine::SceneObject> objOnBtnFilter;  // something is filtered
    DERIVED_RECORD(View, Common::RoomList::View, tabAll, tabGuild, tabEx, tabs, btnFilter, objOnBtnFilter)

    static View* Create();
    void UpdateBtnFilterCheckMark(bool isOn) { objOnBtnFilter->SetActive(isOn); }
    void UpdateMaskImage(bool isOn) { btnFilter->EnableButton(!isOn); }
    void SetTabBtnsAllEnable(bool hasGuild);
};

class Control : public Common::RoomList::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

protected:
    Common::RoomList::View* CreateView() override { return View::Create(); }
    void Request(std::function<void(const Answer& answer)> answered) override;
    std::vector<Room> Rooms() const override;
    Common::RoomListRow* CreateRow(const Room& room, Engine::Transform* parent) override;
    void OnClickJoin(const Room& room) override;
    void OnClickCreate() override;
    std::string EmptyComment() const override;
    const char* HelpPage() const override { return "help_multi"; }
    void OnPass(bool isPass) override;

private:
    static Engine::Routine RequestGetActRoomList(Engine::Ref<Control> self,
                                                 std::function<void(const Answer& answer)> answered);
    void ConfirmDialog(const Room& room);
    void OpenMultiRoom(const Room& room);
    void OnClickFilter();
    static void CallbackFilter(int32_t selectRoomCondition, bool weakFlag);
    static bool IsAnyFilterConditionSelected();
    void ClearFilterCondition();
    int32_t argQuestId() const;  // 0: any
    View& Shown() const { return *OwnView<View>(); }
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join
