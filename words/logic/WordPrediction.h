#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "words/kana/Kana.h"

namespace Ivra {

class WordManager;

// What the word prediction asks of the battle around it.
class IPredictedBattle {
public:
    virtual ~IPredictedBattle() = default;

    virtual bool IsTutorial() const = 0;
    virtual bool EnableWordHint() const = 0;  // in a tutorial battle
    virtual bool IsHint() const = 0;          // the player wants hints
    virtual bool IsAutoPlay() const = 0;
    virtual bool IsSoloDeck() const = 0;
    virtual bool IsTimerPaused() const = 0;

    virtual const WordManager* GetWordManager() const = 0;
    // The row and a player's hand are on the screen.
    virtual bool IsRowShown() const = 0;
    // For each card of the shown hand, the letters that it can bear.
    virtual std::vector<std::vector<Kana>> HandLetters() const = 0;

    // Shows the prediction as a hint, takes the hint away, or places the predicted cards, where the battle's settings
    // ask for it.
    virtual void OnPredictSetCard() = 0;
    virtual void OnPredictClearCard() = 0;
    virtual void OnAutoSetCard() = 0;
};

// Finds a good way to play the hand: which cards to put into which empty slots. It serves the hint that a player gets
// after hesitating, and automatic play.
class WordPrediction : public Engine::Component {
public:
    static constexpr float PredictWaitTime = 20.0f;      // seconds before the search
    static constexpr float AutoPredictWaitTime = 19.8f;  // how much of that automatic play skips
    static constexpr int32_t HandNum = 4;                // cards a placement uses at most

    // One letter of a row that is tried out.
    struct PredictWord {
        int32_t targetIndex = -1;  // the slot
        int32_t handIndex = -1;    // the card's place in the hand; -1 - slot for a letter that lies there already
        char16_t kana = 0;
        int32_t elem = 0;
        int32_t evaluation = 0;  // the weight of the slot's gimmick

        bool IsFromHand() const { return handIndex >= 0; }
        // Letters are equal when they come from the same card.
        bool operator==(const PredictWord& other) const { return IsFromHand() && handIndex == other.handIndex; }
    };

    // A word that a placement forms.
    struct PredictWordTable {
        int32_t wordId = 0;
        int32_t maxWordCount = 0;  // words of the whole row
        int32_t evaluation = 0;    // the sum of the slots' weights
        std::vector<PredictWord> predictWords;
    };

    Engine::Ref<IPredictedBattle> battle;

    // Starts the wait, when the battle's settings ask for a prediction.
    void StartPrediction();
    // Ends the wait and takes the hint away.
    void StopPrediction();
    // The hand letters of the best placement, in the order of the slots.
    const std::vector<PredictWord>& finalResult() const { return finalResult_; }

    // The search itself: the best word among all placements of the hand's letters.
    static std::vector<PredictWord> FindBestPlacement(const WordManager& row,
                                                      const std::vector<std::vector<Kana>>& hand);

private:
    Engine::Routine PredictWordProc();
    void CheckWordProc();
    static std::vector<PredictWord> ListCandidates(const std::vector<std::vector<Kana>>& hand);
    static const PredictWordTable& Choose(std::vector<PredictWordTable>& tables);

    static inline float predictWait = PredictWaitTime;
    bool stopProc = true;
    std::vector<PredictWord> finalResult_;
    Engine::RoutineHandle routine_;
};

}  // namespace Ivra
