#pragma once

#include "engine/ui/InputField.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/quest_rooms/join/RoomListView.h"

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

// The scene "Map.Quest.Multi.Join": the open rooms, for one quest or, opened without an argument, for any. A tap on one
// leads into it. The list stays open below the room and is asked for anew when the player comes back.
namespace Ivra::Scenes::Map::Quest::Multi::Join {

struct Argument : Engine::Boxed {
    std::shared_ptr<Common::QuestSelect> quest_select;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::QuestSelect> quest_select;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnUpdate, btnCreate;
    Engine::Ref<Engine::InputField> iFieldPass;
    Engine::Ref<Engine::Text> txtComment;
    Engine::Ref<Engine::ScrollView> list;
    DERIVED_RECORD(View, Common::Dialog::View, btnUpdate, btnCreate, iFieldPass, txtComment, list)

    static View* Create();
    // Without rooms a comment says what can be done.
    void SetNoRoomList(const std::string& comment);
};

class Control : public Common::Dialog::Control {
public:
    STATES(State, None, Connect, SetUp, Wait)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

protected:
    void OnCreate() override { mode_ = ZLKIT::Common::Mode::create<State>(this); }

private:
    void Connect_Init();
    void SetUp_Init();
    void RefreshList();
    void OnUpdateClick();
    void OnClickCreate();
    void OnClickJoin(const std::shared_ptr<Http::ActRoom::ActRoom>& room);
    void OpenMultiRoom(const std::shared_ptr<Http::ActRoom::ActRoom>& room);
    void OnValueChangedPass(const std::string& text);
    int32_t QuestId() const;  // 0: any
    View& Shown() const { return *OwnView<View>(); }

    std::vector<std::shared_ptr<Http::ActRoom::ActRoom>> room_list;
    std::vector<Engine::Ref<RoomListView>> roomListView;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join
