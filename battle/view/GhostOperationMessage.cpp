#include "battle/view/GhostOperationMessage.h"

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

void GhostOperationMessage::Show(int32_t selectedIndex) const {
    using Pattern = Common::InfoScrollView::ColorPattern;
    const Player* active = Game().battleUIManager->ActivePlayer;
    if (!ticker) return;
    if (!Game().IsMultiplay() || !active) return ticker->SetText("");
    const Player* selected = Party().GetPlayer(selectedIndex);
    const char* key;
    Pattern pattern = Pattern::PATTERN_4;
    if (active->IsLocalPlayerMove) {
        if (selected == active) return ticker->SetText("");
        key = "message_bord_myturn_other_player";
    } else if (selected == active) {
        key = "message_bord_otherturn_current_player";
        pattern = Pattern::PATTERN_3;
    } else if (selected && selected->IsLocalPlayer && Game().IsLocalPlayerActivatedCnt < Party().GetLocalPlayerActiveCount()) {
        key = "message_bord_otherturn_local_player_a";
        pattern = Pattern::PATTERN_3;
    } else {
        key = "message_bord_otherturn_local_player_b";
    }
    ticker->SetText(ZLKIT::Text::Manager::GetText(key), pattern);
}

}  // namespace Ivra::Scenes::Battle
