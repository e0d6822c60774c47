/*
 * Opens and closes a card list and keeps the game's OpenDeckWindow flag and the hands button in
 * step with it; Fill supplies the contents.
 */
#include "battle/hand/CardListWindow.h"

#include "battle/damage/Surroundings.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleMenuButtonView.h"

namespace Ivra::Scenes::Battle {

void CardListWindow::OpenWindow() {
    GameManager& game = Game();
    if (game.IsTutorial || game.isDisconnectActionProcessing || IsOpenWindow()) return;
    gameObject->SetActive(true);
    game.OpenDeckWindow = true;
    game.view->foreView->CloseDetailWindow();
    game.view->foreView->MenuBtnView->HandsBtnImageChange(true);
    Fill();
}

void CardListWindow::CloseWindow() {
    // Closing a closed window must not clear the flag while another list is open.
    if (!IsOpenWindow()) return;
    gameObject->SetActive(false);
    Game().OpenDeckWindow = false;
    Game().view->foreView->MenuBtnView->HandsBtnImageChange(false);
}

}  // namespace Ivra::Scenes::Battle
