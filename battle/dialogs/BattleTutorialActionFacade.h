#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "battle/flow/TutorialActionTiming.h"
#include "engine/base/Event.h"
#include "engine/object/Routine.h"

namespace Ivra::Scenes::Battle::BattleTutorial {

// What a scripted battle allows for the time being.
struct BattleTutorialSetting {
    bool CanOpenKanaWindow = true;
    bool CanCloseKanaWindow = true;
    bool CanChangeTargetEnemy = true;
    bool EnableWordHint = true;
};

// The first battles of the game are scripted: they show the player one move after the other and let him make only that.
// A script is a list of actions. The battle says what moment has come, and the first action runs if it waits for that
// moment; the next one is on when it has ended. TutorialScripts.cpp has the scripts.
class BattleTutorialActionFacade {
public:
    BattleTutorialSetting Setting;

    // Takes the script of GameManager::TutorialSequence; other battles have none.
    void Initialize(int32_t sequence);
    bool HasAction(TutorialActionTiming timing) const {
        return !_actions.empty() && _actions.front()->timing == timing;
    }
    // Nobody waits for the action. What it does before its first wait is done when this returns.
    void StartAction(TutorialActionTiming timing);
    Engine::Routine StartActionAsync(TutorialActionTiming timing);

    // The player has placed a card, tapped one, or chosen another letter.
    void CompleteMoveAction() { Moved.Invoke(); }
    void CompleteCardTapAction() { Tapped.Invoke(); }
    void CompleteKanaChangeAction() { KanaChanged.Invoke(); }

private:
    using Do = std::function<Engine::Routine()>;
    struct Action {
        TutorialActionTiming timing;
        Do act;
    };

    void CreateTutorialActionFirst();
    void CreateTutorialActionSecond();
    void CreateTutorialActionThird();
    // One thing, or several in a row; each counts as a step.
    void Add(TutorialActionTiming timing, Do act) {
        _actions.push_back(std::make_shared<Action>(timing, std::move(act)));
    }
    void Add(TutorialActionTiming timing, std::vector<Do> group);

    // What scripts are made of.
    Do CardDrawAction(int32_t cardId);
    Do CardExchangeAction(std::vector<int32_t> cardIds);  // for the whole hand
    Do CardMoveAction(int32_t handIndex, int32_t wordIndex);
    Do CardTapAction(int32_t handIndex);
    Do KanaChangeAction(int32_t optionIndex);
    Do LockCardAction(bool isLock);
    Do PopupOpenAction(int32_t tutorialId, int32_t stepId);
    Do ShowPictureAction(std::string name, float seconds);
    Do TargetChangeEnableAction(bool isEnabled) { return Set(&BattleTutorialSetting::CanChangeTargetEnemy, isEnabled); }
    Do HintEnableAction(bool isEnabled) { return Set(&BattleTutorialSetting::EnableWordHint, isEnabled); }
    Do Set(bool BattleTutorialSetting::*what, bool isOn);
    // The next check of words finds only these in the row.
    Do WordFixedAction(std::string row, std::vector<int32_t> wordIds);

    static Engine::Routine WaitFor(Engine::Event<>& event);

    std::deque<std::shared_ptr<Action>> _actions;
    Engine::Event<> Moved, Tapped, KanaChanged;
};

}  // namespace Ivra::Scenes::Battle::BattleTutorial
