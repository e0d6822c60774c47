/*
 * Picks the line for a shared battle's ticker from who is active and whose tab is selected, then
 * shows it in its colour.
 */
#include "battle/view/GhostOperationMessage.h"

#include <utility>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

void GhostOperationMessage::Show(int32_t selectedIndex) const { SetMessage(Choose(selectedIndex)); }

GhostOperationMessage::MessageType GhostOperationMessage::Choose(int32_t selectedIndex) {
    using enum MessageType;
    const Player* active = Game().battleUIManager->ActivePlayer;
    // NONE empties the ticker, so a message from before does not stay.
    if (!Game().IsMultiplay() || !active) return NONE;
    const Player* selected = Party().GetPlayer(selectedIndex);
    if (active->IsLocalPlayerMove) return selected == active ? NONE : MYTURN_OTHER_PLAYER;
    if (selected == active) return OTHERTURN_CURRENT_PLAYER;
    // With two active local players and a count of 1, one turn is still to come; at 2 none is.
    const bool isStillToCome = Game().IsLocalPlayerActivatedCnt < Party().GetLocalPlayerActiveCount();
    return selected && selected->IsLocalPlayer && isStillToCome ? OTHERTURN_LOCAL_PLAYER_A : OTHERTURN_LOCAL_PLAYER_B;
}

void GhostOperationMessage::SetMessage(MessageType type) const {
    using Pattern = Common::InfoScrollView::ColorPattern;
    // Rows stand in the order of MessageType, whose value is the index. NONE has no row, so it
    // must stay last in the enum and return before the lookup.
    constexpr std::pair<const char*, Pattern> kMessages[] = {
        {"message_bord_myturn_other_player", Pattern::PATTERN_4},
        {"message_bord_otherturn_current_player", Pattern::PATTERN_3},
        {"message_bord_otherturn_local_player_a", Pattern::PATTERN_3},
        {"message_bord_otherturn_local_player_b", Pattern::PATTERN_4}};
    if (!ticker) return;
    if (type == MessageType::NONE) return ticker->SetText("");
    const auto& [key, pattern] = kMessages[static_cast<size_t>(type)];
    ticker->SetText(ZLKIT::Text::Manager::GetText(key), pattern);
}

}  // namespace Ivra::Scenes::Battle
