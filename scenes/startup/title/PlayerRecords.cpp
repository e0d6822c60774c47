/*
 * Forgets the mini game's results and clears the deck view's state in one call.
 */
#include "scenes/startup/title/PlayerRecords.h"

#include "scenes/deck/view/DeckView.h"
#include "scenes/minigame/Start.h"

namespace Ivra::Scenes::Title {

void DeletePlayerRecords() {
    MiniGame::Start::ForgetResults();
    Common::DeckView::Clear();  // which screens share
}

}  // namespace Ivra::Scenes::Title
