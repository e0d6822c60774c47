#pragma once

#include <array>

#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/View.h"
#include "scenes/quest_rooms/room/ErrorToast.h"
#include "scenes/quest_rooms/seats/MultiDeckMemberView.h"
#include "scenes/stamps/StampWindowView.h"

namespace Ivra::Scenes::Common {
class QuestData;
}
namespace Ivra::Scenes::Map::Quest::Multi::Room::PosChange {
struct MultiPosChangeData;
}

namespace Ivra::Scenes::Map::Quest::Multi::Room {

// The room as its members see it: the quest, four seats, and the one button that matters to the player now.
class View : public Common::Dialog::View {
public:
    static constexpr size_t kSeats = 4;
    using Button = Engine::Ref<IVKT::Scene::UI::ButtonCommon>;
    using Object = Engine::Ref<Engine::SceneObject>;

    Engine::Ref<Engine::Text> txtStageName, txtTotalHp, txtBonus;
    Object imgClear, imgNew, objBonus;
    Engine::Ref<Engine::Image> imgBoss, imgElement;
    Object objAlone;  // says what the quest has for a single player only
    Button btnDropInfo, btnChange, _btnPosChange, btnStamp;
    Button btnBattleStart, btnGuestReady, btnGuestRelease;
    std::array<Engine::Ref<Common::MultiDeckMemberView>, kSeats> deckViews;  // by their seats; the first is 1
    Engine::Ref<Common::Stamp::StampWindowView> StampWindow;
    Engine::Ref<ErrorToast> _errorToast;
    Engine::Ref<Engine::Image> imgStampBtn;

    // Whom the host's room is closed to, and the way to open it.
    Object objPassRoot, passCheckRoot, nearCheckRoot;
    Button btnPassCopy, btnOpenRoom;  // the first shows the password
    Engine::Ref<IVKT::GUI::CustomToggle> passCheckBtn, nearCheckBtn;
    Engine::Ref<Engine::Text> passCheckTxt;
    DERIVED_RECORD(View, Common::Dialog::View, txtStageName, txtTotalHp, txtBonus, imgClear, imgNew, objBonus, imgBoss,
                   imgElement, objAlone, btnDropInfo, btnChange, _btnPosChange, btnStamp, btnBattleStart, btnGuestReady,
                   btnGuestRelease, deckViews, StampWindow, _errorToast, imgStampBtn, objPassRoot, passCheckRoot,
                   nearCheckRoot, btnPassCopy, btnOpenRoom, passCheckBtn, nearCheckBtn, passCheckTxt)

    static View* Create();
    void SetHeaderInfo(const Common::QuestData& quest, bool isMaster);

    Common::MultiDeckMemberView* GetMultiDeckMemberViewByIndex(int32_t index) const;  // nullptr: no such seat
    void PlayerDeckInit(int32_t index);  // somebody has come, of whom nothing is known yet
    void SetDeckData(const std::shared_ptr<UserProperty>& member);
    void SetPlayerStatus(const UserProperty& member);
    void ClearDeckData(int32_t index);
    void UpdateDeckView();  // all seats, as their members sit now
    void SetChangeViewMode();
    // It leaves out a member or a seat.
    bool IsErrorValidateDeckView(const PosChange::MultiPosChangeData& change) const;
    void ShowErrorToastPosChange();

    // The host's button, which counts who is ready.
    void SetBattleStartButton();
    void EnableBtnStart(bool isEnabled) { btnBattleStart->EnableButton(isEnabled); }
    // A guest's button.
    void SetReadyOkay(bool isOkay);
    // Draws the eye to the ready button, for as long as this is called.
    void SetWarningButton();

    // What the host's room still asks for. An empty password is none.
    void SetEnableRoomPassword(const std::string& password, bool isGuild, bool isNear);
    // Which of it the host wants to lift.
    bool IsPassCheckOn() const { return passCheckRoot->IsActiveSelf() && passCheckBtn->IsOn(); }
    bool IsNearCheckOn() const { return nearCheckRoot->IsActiveSelf() && nearCheckBtn->IsOn(); }
    void EnableBtnOpen(bool isEnabled) { btnOpenRoom->EnableButton(isEnabled); }

    // The stamp goes after two seconds without a new one.
    void DisplayStamp(int32_t stamp, int32_t index);

protected:
    void OnFrame() override;

private:
    void SetTotalHp();
    void SetBonus();
    void UpdatePosChangeButtonStatus();

    bool hasLuckBonus_ = false;
    Common::MultiDeckMemberView::InfoMode infoMode_ = Common::MultiDeckMemberView::InfoMode::Detail;
    double stampsUntil_ = 0;
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
