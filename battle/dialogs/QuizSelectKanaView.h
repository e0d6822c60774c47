#pragma once

#include <array>
#include <functional>

#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "words/kana/Kana.h"

namespace Ivra::Scenes::Battle::Quiz {

// In quiz battles a card may take any letter: this window offers them all, in four forms. A battle has one, which is
// made when it is first needed.
class QuizSelectKanaView : public Engine::Component {
public:
    using Closed = std::function<void(const Kana* kana)>;  // nullptr: the card keeps its letter

    static QuizSelectKanaView* Create(Closed callback);
    static void Close();
    // The countdown of the turn's time moves aside while the window is open, and back.
    static void MoveTimer();
    void MoveTimerPosition(bool isOpen);

protected:
    Engine::Ref<Engine::Toggle> tglNormal;
    Engine::Ref<Engine::Toggle> tglLittleDashes;
    Engine::Ref<Engine::Toggle> tglLittleCircle;
    Engine::Ref<Engine::Toggle> tglLittleWord;
    Engine::Ref<Engine::Button> btnClose;
    Engine::Ref<Engine::Button> btnWall;
    Engine::Ref<Engine::Transform> trsKanaItemRoot;
    Engine::Ref<Engine::Transform> trsTimer;

public:
    RECORD(QuizSelectKanaView, tglNormal, tglLittleDashes, tglLittleCircle, tglLittleWord, btnClose, btnWall,
           trsKanaItemRoot, trsTimer)

private:
    struct BtnChar {
        Engine::Ref<Engine::Text> txtWord;
        Engine::Ref<Engine::Button> btnWord;
        char16_t letter = KanaConfig::Empty;  // what a tap chooses; none while the letter lacks the form
    };

    void Setup();
    void Open(Closed callback);
    void ChangeDispMode(int32_t option);
    void CloseWith(const Kana* kana);

    static inline Engine::Ref<QuizSelectKanaView> instance;
    std::array<BtnChar, KanaConfig::Count> btns;  // by the letter's id
    Closed closed;
    Engine::Vector3 timerPosition_;  // of the countdown before it was moved
};

}  // namespace Ivra::Scenes::Battle::Quiz
