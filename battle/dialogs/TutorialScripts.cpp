// The scripts of the first battles. Cards are named by their base ids, popups by tutorial and step.

#include "battle/dialogs/BattleTutorialActionFacade.h"

namespace Ivra::Scenes::Battle::BattleTutorial {

namespace {

constexpr auto Target = &BattleTutorialSetting::CanChangeTargetEnemy;
constexpr auto Hints = &BattleTutorialSetting::EnableWordHint;

}  // namespace

// Cards make words.
void BattleTutorialActionFacade::CreateTutorialActionFirst() {
    using enum TutorialActionTiming;
    Add(WaveStart, LockCards(true));
    Add(TurnStart, {Set(Target, false), Set(Hints, false), Popup(3, 0)});
    Add(CardChoice, Move(0, 3));
    Add(CardChoice, {Popup(3, 1), Move(1, 1)});
    Add(CardChoice, Move(3, 5));
    Add(CardChoice, Move(2, 6));
    Add(WordCheck, FixWords("かさぞうみつき", {20500030, 26300002, 20200034, 23100017, 21700013}));
    Add(TurnStart, {Popup(3, 2), Exchange({2010004, 2010024, 2010007, 2010005})});
    Add(CardChoice, Move(0, 3));
    Add(NextCardDraw, Draw(2010021));
    Add(CardChoice, Move(0, 1));
    Add(NextCardDraw, Draw(2010012));
    Add(CardChoice, Move(0, 5));
    Add(NextCardDraw, Draw(2010010));
    Add(CardChoice, Move(0, 6));
    Add(WordCheck, FixWords("かこぞうみかん", {20500026, 30901172, 26300002, 20200034, 33100062, 20500103}));
    Add(PlayerOneAttackAfter, Popup(3, 3));
}

// Longer words, and skills.
void BattleTutorialActionFacade::CreateTutorialActionSecond() {
    using enum TutorialActionTiming;
    Add(WaveStart, LockCards(true));
    Add(TurnStart, {Set(Target, false), Set(Hints, false), Popup(6, 0), ShowPicture("tutorial_ui_6_0.png", 2)});
    Add(CardChoice, Move(0, 3));
    Add(NextCardDraw, Draw(2010012));
    Add(CardChoice, {Popup(6, 1), Move(3, 1)});
    Add(NextCardDraw, Draw(2010021));
    Add(CardChoice, Move(1, 4));
    Add(NextCardDraw, Draw(2010010));
    Add(CardChoice, Move(1, 5));
    Add(WordCheck, FixWords("かいぞうさんか", {20500002, 40500246, 30100295, 26300002, 36300012, 46300031, 20200061,
                                               30200087, 21000044, 31000409}));
    Add(WaveEnd, Popup(6, 2));
    Add(TurnStart, {Popup(6, 3), Exchange({2020004, 2010024, 2010012, 2010008}), Set(Target, true), LockCards(false)});
    for (const int32_t card : {2010010, 2010021, 2010007, 2010005}) Add(NextCardDraw, Draw(card));
}

// Letters can be changed.
void BattleTutorialActionFacade::CreateTutorialActionThird() {
    using enum TutorialActionTiming;
    Add(WaveStart, LockCards(true));
    Add(TurnStart, {Set(Hints, false), Set(Target, false), Popup(10, 0)});
    Add(CardChoice, Move(3, 0));
    Add(CardChoice, {Popup(10, 1), Tap(2), ChangeKana(1), Move(2, 2)});
    Add(CardChoice, {Tap(1), ChangeKana(1), Move(1, 3)});
    Add(CardChoice, Move(0, 4));
    Add(WordCheck, FixWords("かいじゅうたん", {20500002, 30500099, 40500223, 50500162, 20100021, 30100008, 40100428,
                                               36000355, 56000764, 20200019, 30200133}));
    Add(WaveEnd, Popup(10, 2));
    Add(TurnStart, {Popup(10, 3), Popup(10, 4), Exchange({2020004, 2010003, 2010009, 2010012}), Set(Target, true),
                    LockCards(false)});
    for (const int32_t card : {2010020, 2010021, 2010039, 2010007}) Add(NextCardDraw, Draw(card));
    Add(EnemyResurrection, {Popup(10, 5), LockCards(false)});
}

}  // namespace Ivra::Scenes::Battle::BattleTutorial
