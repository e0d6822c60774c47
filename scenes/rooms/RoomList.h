#pragma once

#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/Scene.h"
#include "widgets/RoomListRow.h"

namespace Ivra::Http::ActRoom {
struct GetActRoomListResponse;
}

// What the lists of open rooms share, for quests and for lotteries. The list stays open below the room that it leads
// to, and is asked for anew whenever the player comes back to it.
namespace Ivra::Scenes::Common::RoomList {

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnUpdate, btnCreate;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnHelp;
    Engine::Ref<IVKT::GUI::CustomToggle> PassBtn;  // only rooms with the password in the field
    Engine::Ref<Engine::InputField> iFieldPass;
    Engine::Ref<Engine::Text> txtComment;
    Engine::Ref<Engine::ScrollView> list;
    DERIVED_RECORD(View, Dialog::View, btnUpdate, btnCreate, btnHelp, PassBtn, iFieldPass, txtComment, list)

    void SetupList(const std::string& title);
    void SetInputPassword(const std::string& text) { iFieldPass->SetText(text); }
    void SetPassBtnIsOn(bool isOn) { PassBtn->SetOnSilently(isOn); }
    void EnableUpdate(bool isEnabled) { btnUpdate->EnableButton(isEnabled); }
    // Without rooms a comment says what can be done.
    void SetNoRoomList(const std::string& comment);
};

class Control : public Dialog::Control {
public:
    STATES(State, None, Location, Connect, Update, SetUp)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

    // Four digits, not all 0; they are what a host can choose.
    static bool IsEnableInputText(const std::string& text);
    // Tells what a password is.
    static void errorDialog();

protected:
    using Room = RoomListRow::Room;
    using Answer = std::shared_ptr<Http::ActRoom::GetActRoomListResponse>;

    void OnCreate() override { mode_ = ZLKIT::Common::Mode::create<State>(this); }

    virtual View* CreateView() = 0;
    // The callback gets nothing when the player has been told of an error.
    virtual void Request(std::function<void(const Answer& answer)> answered) = 0;
    virtual RoomListRow* CreateRow(const Room& room, Engine::Transform* parent) = 0;  // nullptr: not in this list
    virtual void OnClickJoin(const Room& room) = 0;
    virtual void OnClickCreate() = 0;
    virtual std::string EmptyComment() const = 0;
    virtual const char* HelpPage() const = 0;
    // In the order of the list.
    virtual std::vector<Room> Rooms() const;
    // The player looks for the password in the field now, or does no longer.
    virtual void OnPass(bool isPass) { isPass_ = isPass; }

    void RefreshList();
    void OnUpdateClick();
    static bool IsNear(const Room& room);

    std::vector<Room> room_list, guild_room_list;
    bool isPass_ = false;
    bool isNear_ = false;  // it is known where the device is

private:
    void Connect_Init();
    void Update_Init();
    void SetUp_Init();
    void SearchFor(const std::string& text);
    void OnTogglePass(bool isOn);
    void OnValueChangedPass(const std::string& text);
    void OnClickHelp();
    Engine::Routine LockUpdate();
    View& Shown() const { return *OwnView<View>(); }

    std::vector<Engine::Ref<RoomListRow>> rows_;
    bool hasFailed_ = false;  // the player is just reading why
};

}  // namespace Ivra::Scenes::Common::RoomList
