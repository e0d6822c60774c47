#pragma once

#include <vector>

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/View.h"
#include "scenes/quest_rooms/room/Seat.h"

namespace Ivra {
class MultiplayManager;
}
namespace Ivra::Scenes::Common {
class QuestData;
}

namespace Ivra::Scenes::Map::Quest::Multi::Room {

// The room as its members see it: the quest, four places, and the one button that matters to the player now.
class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Text> txtStageName, txtTotalHp, txtPassword;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBattleStart, btnGuestReady, btnGuestRelease, btnOpenRoom, btnPassCopy;
    Engine::Ref<Engine::SceneObject> objPassRoot;
    std::vector<Engine::Ref<Seat>> seats;
    DERIVED_RECORD(View, Common::Dialog::View, txtStageName, txtTotalHp, txtPassword, btnBattleStart, btnGuestReady,
                   btnGuestRelease, btnOpenRoom, btnPassCopy, objPassRoot, seats)

    static View* Create();
    void SetHeaderInfo(const Common::QuestData& quest);
    void ShowMembers(MultiplayManager& room);
    // A guest's buttons, and the host's, which counts who is ready.
    void SetReadyOkay(bool isOkay);
    void SetBattleStartButton(MultiplayManager& room);
    // Draws the eye to the ready button.
    void SetWarningButton();
    // The password, for the host to pass on; an empty one hides the line.
    void ShowPassword(const std::string& password);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
