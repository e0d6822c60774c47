#pragma once

#include <array>

#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/View.h"
#include "scenes/quest_rooms/room/ErrorToast.h"
#include "scenes/quest_rooms/seats/MultiDeckMemberView.h"
#include "scenes/stamps/StampWindowView.h"

namespace Ivra {
class MultiplayManager;
}
namespace Ivra::Scenes::Common {
class QuestData;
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
    Button btnDropInfo, btnChange, _btnPosChange, btnStamp;
    Button btnBattleStart, btnGuestReady, btnGuestRelease;
    std::array<Engine::Ref<Common::MultiDeckMemberView>, kSeats> seats;
    Engine::Ref<Common::Stamp::StampWindowView> StampWindow;
    Engine::Ref<ErrorToast> errorToast;
    Engine::Ref<Engine::Image> imgStampBtn;

    // Whom the host's room is closed to, and the way to open it.
    Object objPassRoot, passCheckRoot, nearCheckRoot;
    Button btnPassCopy, btnOpenRoom;  // the first shows the password
    Engine::Ref<IVKT::GUI::CustomToggle> passCheckBtn, nearCheckBtn;
    Engine::Ref<Engine::Text> passCheckTxt;
    DERIVED_RECORD(View, Common::Dialog::View, txtStageName, txtTotalHp, txtBonus, imgClear, imgNew, objBonus,
                   btnDropInfo, btnChange, _btnPosChange, btnStamp, btnBattleStart, btnGuestReady, btnGuestRelease,
                   seats, StampWindow, errorToast, imgStampBtn, objPassRoot, passCheckRoot, nearCheckRoot, btnPassCopy, btnOpenRoom,
                   passCheckBtn, nearCheckBtn, passCheckTxt)

    static View* Create();
    void SetHeaderInfo(const Common::QuestData& quest, bool isMaster);
    // Seats, the party's strength, and the host's button, which counts who is ready.
    void ShowMembers(MultiplayManager& room);
    void SetChangeViewMode();
    // A guest's button.
    void SetReadyOkay(bool isOkay);
    // Draws the eye to the ready button.
    void SetWarningButton();
    // What the host's room still asks for.
    void ShowConditions(const std::string& password, bool isGuild, bool isNear);
    // The stamp goes after two seconds without a new one.
    void DisplayStamp(int32_t stamp, int32_t seat);

protected:
    void OnFrame() override;

private:
    void EnableOpenRoom();
    void SetTotalHp(MultiplayManager& room);
    void SetBonus(MultiplayManager& room);
    void SetBattleStartButton(MultiplayManager& room);

    bool hasLuckBonus_ = false;
    Common::MultiDeckMemberView::InfoMode infoMode_ = Common::MultiDeckMemberView::InfoMode::Detail;
    double stampsUntil_ = 0;
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
