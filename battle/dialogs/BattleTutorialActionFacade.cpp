#include "battle/dialogs/BattleTutorialActionFacade.h"

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattleTutrialSequenceControler.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/Reply.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "engine/base/Utf.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle::BattleTutorial {

using Engine::Routine;

namespace {

PlayerDeck& Deck() { return Party().LocalPlayer()->Deck(); }

}  // namespace

void BattleTutorialActionFacade::Initialize(int32_t sequence) {
    using Sequence = GameManager::TutorialSequence;
    switch (static_cast<Sequence>(sequence)) {
        case Sequence::Normal:
            CreateTutorialActionFirst();
            break;
        case Sequence::Change:
            CreateTutorialActionSecond();
            break;
        case Sequence::SuperSkill:
            CreateTutorialActionThird();
            break;
        default:
            break;
    }
    Setting = {};
}

void BattleTutorialActionFacade::StartAction(TutorialActionTiming timing) {
    Game().StartRoutine(StartActionAsync(timing));
}

Routine BattleTutorialActionFacade::StartActionAsync(TutorialActionTiming timing) {
    if (!HasAction(timing)) co_return;
    const std::shared_ptr<Action> action = _actions.front();
    co_await action->act();
    std::erase(_actions, action);
    Game().BattleTutorialSequence->IncrementSequenceIndex();
}

void BattleTutorialActionFacade::Add(TutorialActionTiming timing, std::vector<Do> group) {
    Add(timing, [group = std::move(group)]() -> Routine {
        for (const Do& act : group) {
            co_await act();
            Game().BattleTutorialSequence->IncrementSequenceIndex();
        }
    });
}

Routine BattleTutorialActionFacade::WaitFor(Engine::Event<>& event) {
    const auto hasCome = std::make_shared<bool>(false);
    const Engine::ListenerId listener = event.Add([hasCome] { *hasCome = true; });
    while (!*hasCome) co_await Engine::NextFrame{};
    event.Remove(listener);
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::CardDrawAction(int32_t cardId) {
    return [cardId]() -> Routine {
        Deck().SelectCardFromAll(cardId);
        co_return;
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::CardExchangeAction(std::vector<int32_t> cardIds) {
    return [cardIds = std::move(cardIds)]() -> Routine {
        for (size_t hand = 0; hand < cardIds.size(); ++hand)
            Deck().ExchangeCard(static_cast<int32_t>(hand), cardIds[hand]);
        co_await Deck().SetupCanvas();
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::CardMoveAction(int32_t handIndex, int32_t wordIndex) {
    return [this, handIndex, wordIndex]() -> Routine {
        Game().CreateTutorialFinger(handIndex, wordIndex, false, false);
        Setting.CanOpenKanaWindow = false;
        co_await WaitFor(Moved);
        Game().DeleteTutorialFinger();
        Game().TutorialCardDragDisableAll();
        Game().TutorialWordEnableAll();
        Setting.CanOpenKanaWindow = true;
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::CardTapAction(int32_t handIndex) {
    return [this, handIndex]() -> Routine {
        Game().CreateTutorialFinger(handIndex, 0, false, true);
        co_await WaitFor(Tapped);
        Game().DeleteTutorialFinger();
        Game().TutorialCardDragEnableAll();
        Game().cardManager->ResetCollision(false, false);
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::KanaChangeAction(int32_t optionIndex) {
    return [this, optionIndex]() -> Routine {
        Game().CreateTutorialFinger(optionIndex, 0, true, false);
        Setting.CanCloseKanaWindow = false;
        co_await WaitFor(KanaChanged);
        Game().DeleteTutorialFinger();
        Game().TutorialCardDragEnableAll();
        Game().TutorialKanaOptionDragEnableAll();
        Setting.CanCloseKanaWindow = true;
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::LockCardAction(bool isLock) {
    return [isLock]() -> Routine {
        if (isLock)
            Game().TutorialCardDragDisableAll();
        else
            Game().TutorialCardDragEnableAll();
        co_return;
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::PopupOpenAction(int32_t tutorialId, int32_t stepId) {
    return [tutorialId, stepId]() -> Routine {
        Game().TutorialCardDragDisableAll();
        Reply isClosed;
        Game().OpenTutorialPopup(
            tutorialId, stepId, [done = isClosed.Callback()](int32_t) { done(); }, false, false);
        co_await isClosed.Wait();
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::ShowPictureAction(std::string name, float seconds) {
    return [name = std::move(name), seconds]() -> Routine {
        Game().TutorialCardDragDisableAll();
        Reply isClosed;
        BattleServices::current.showPicture(name, seconds, isClosed.Callback());
        co_await isClosed.Wait();
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::Set(bool BattleTutorialSetting::*what, bool isOn) {
    return [this, what, isOn]() -> Routine {
        Setting.*what = isOn;
        co_return;
    };
}

BattleTutorialActionFacade::Do BattleTutorialActionFacade::WordFixedAction(std::string row,
                                                                           std::vector<int32_t> wordIds) {
    return [row = std::move(row), wordIds = std::move(wordIds)]() -> Routine {
        WordManager::Results results = Game().wordManager->CheckText(Engine::ToUtf16(row));
        for (const auto& result : results) {
            result->homonyms = result->homonyms.Where([&wordIds](const WordMaster::Param& word) {
                return std::ranges::find(wordIds, word.id) != wordIds.end();
            });
        }
        std::erase_if(results, [](const auto& result) { return result->homonyms.empty(); });
        Game().wordManager->UpdateFixedWord(std::move(results));
        co_return;
    };
}

}  // namespace Ivra::Scenes::Battle::BattleTutorial
