#pragma once

#include "tests/play/Road.h"

// A new player is led through the first three battles. This one does what the screen marks, and nothing else.
class TutorialRoad : public Road {
protected:
    TutorialRoad() : Road(Tutorial::IsAhead) {}

    // From the first screen to the first battle, and from the last drama to home, with all that is downloaded.
    void GoToTheFirstLesson();
    void GoHomeFromTheLastTalk();

    void FightAsShown();
    void GoFromTheSecondBattleToTheFirstDraw();

    static void MoveAsShown();

private:
    // One card of the party gives way to another.
    void ChangePartyAsShown();
    // From the last battle's result to the cards of the first draw.
    void DrawAsShown();

    int battle_ = 1, pages_ = 0;
};
