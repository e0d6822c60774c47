// The scripts of the first battles. Cards are named by their base ids, popups by tutorial and step.

#include "battle/dialogs/BattleTutorialActionFacade.h"

namespace Ivra::Scenes::Battle::BattleTutorial {

// Cards make words.
void BattleTutorialActionFacade::CreateTutorialActionFirst() {
    using enum TutorialActionTiming;
    // This script does not lift the lock again, unlike the two after it.
    Add(WaveStart, LockCardAction(true));
    // Target changes and hints are switched off ahead of the popup in the same step.
    Add(TurnStart, {TargetChangeEnableAction(false), HintEnableAction(false), PopupOpenAction(3, 0)});
    // The second numbers of these four moves, 3, 1, 5 and 6, lie within the seven letters of the
    // word fixed below.
    Add(CardChoice, CardMoveAction(0, 3));
    Add(CardChoice, {PopupOpenAction(3, 1), CardMoveAction(1, 1)});
    Add(CardChoice, CardMoveAction(3, 5));
    Add(CardChoice, CardMoveAction(2, 6));
    Add(WordCheck, WordFixedAction("かさぞうみつき", {20500030, 26300002, 20200034, 23100017, 21700013}));
    // The new hand is given card by card, because the moves that follow depend on which card lies
    // where.
    Add(TurnStart, {CardExchangeAction({2010004, 2010024, 2010007, 2010005}), PopupOpenAction(3, 2)});
    Add(CardChoice, CardMoveAction(0, 3));
    // Each of the first three moves is paired with a named draw, so the hand is known before the
    // next move. The last move has none, as the word is checked then.
    Add(NextCardDraw, CardDrawAction(2010021));
    Add(CardChoice, CardMoveAction(0, 1));
    Add(NextCardDraw, CardDrawAction(2010012));
    Add(CardChoice, CardMoveAction(0, 5));
    Add(NextCardDraw, CardDrawAction(2010010));
    Add(CardChoice, CardMoveAction(0, 6));
    Add(WordCheck, WordFixedAction("かこぞうみかん", {20500026, 30901172, 26300002, 20200034, 33100062, 20500103}));
    Add(PlayerOneAttackAfter, PopupOpenAction(3, 3));
}

// Longer words, and skills.
void BattleTutorialActionFacade::CreateTutorialActionSecond() {
    using enum TutorialActionTiming;
    Add(WaveStart, LockCardAction(true));
    Add(TurnStart, {TargetChangeEnableAction(false), HintEnableAction(false), PopupOpenAction(6, 0),
                    ShowPictureAction("tutorial_ui_6_0.png", 2)});
    Add(CardChoice, CardMoveAction(0, 3));
    Add(NextCardDraw, CardDrawAction(2010012));
    Add(CardChoice, {PopupOpenAction(6, 1), CardMoveAction(3, 1)});
    Add(NextCardDraw, CardDrawAction(2010021));
    Add(CardChoice, CardMoveAction(1, 4));
    Add(NextCardDraw, CardDrawAction(2010010));
    Add(CardChoice, CardMoveAction(1, 5));
    // The number of ids does not follow from the word's length: seven letters have ten ids here
    // and five in the first script.
    Add(WordCheck, WordFixedAction("かいぞうさんか", {20500002, 40500246, 30100295, 26300002, 36300012, 46300031,
                                                      20200061, 30200087, 21000044, 31000409}));
    Add(WaveEnd, PopupOpenAction(6, 2));
    // From here the player chooses cards and targets freely. Hints stay off, since nothing in this
    // script turns them back on.
    Add(TurnStart, {CardExchangeAction({2020004, 2010024, 2010012, 2010008}), PopupOpenAction(6, 3),
                    TargetChangeEnableAction(true), LockCardAction(false)});
    // The moves are free now, but the next four draws are still fixed, in this order.
    for (const int32_t card : {2010010, 2010021, 2010007, 2010005}) Add(NextCardDraw, CardDrawAction(card));
}

// Letters can be changed.
void BattleTutorialActionFacade::CreateTutorialActionThird() {
    using enum TutorialActionTiming;
    Add(WaveStart, LockCardAction(true));
    Add(TurnStart, {HintEnableAction(false), TargetChangeEnableAction(false), PopupOpenAction(10, 0)});
    Add(CardChoice, CardMoveAction(3, 0));
    // The tap and the letter change come before the move and concern the same card, 2; the next
    // step does likewise with card 1.
    Add(CardChoice, {PopupOpenAction(10, 1), CardTapAction(2), KanaChangeAction(1), CardMoveAction(2, 2)});
    Add(CardChoice, {CardTapAction(1), KanaChangeAction(1), CardMoveAction(1, 3)});
    Add(CardChoice, CardMoveAction(0, 4));
    Add(WordCheck, WordFixedAction("かいじゅうたん", {20500002, 30500099, 40500223, 50500162, 20100021, 30100008,
                                                      40100428, 36000355, 56000764, 20200019, 30200133}));
    Add(WaveEnd, PopupOpenAction(10, 2));
    // Both popups stand ahead of the unlocking in this list, so the explanations precede the free
    // play.
    Add(TurnStart, {CardExchangeAction({2020004, 2010003, 2010009, 2010012}), PopupOpenAction(10, 3),
                    PopupOpenAction(10, 4), TargetChangeEnableAction(true), LockCardAction(false)});
    for (const int32_t card : {2010020, 2010021, 2010039, 2010007}) Add(NextCardDraw, CardDrawAction(card));
    // This popup waits for an enemy's return and is not bound to a turn.
    Add(EnemyResurrection, {PopupOpenAction(10, 5), LockCardAction(false)});
}

}  // namespace Ivra::Scenes::Battle::BattleTutorial
