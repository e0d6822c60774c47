/*
 * Declares a component whose effects are made once and then played on request; CreateQuizEffect
 * belongs before either of the play methods.
 */
#pragma once

#include "battle/dialogs/QuizQuestVoice.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Battle {

// The large mark after an answer, and the reward that a right one earns.
class QuizCorrectEffectView : public Engine::Component {
public:
    void CreateQuizEffect();
    // Ends when the mark has been hidden again, so a caller can await it before going on. The
    // voice is not waited for.
    Engine::Routine PlayQuizCorrectEffect(bool isCorrect);
    void PlayRewardEffect();

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Transform> quizCorrectEffectRoot_;

public:
    RECORD(QuizCorrectEffectView, quizCorrectEffectRoot_)

private:
    Engine::Animator* CreateEffect(const char* path);
    // Static, with its own Ref to the effect, so the running routine touches no member of the
    // view.
    static Engine::Routine Show(Engine::Ref<Engine::Animator> effect);
    static Engine::Routine PlayVoice(Quiz::QuizQuestVoice::Type type);

    Engine::Ref<Engine::Animator> animQuizCorrectEffect;
    Engine::Ref<Engine::Animator> animQuizIncorrectEffect;
    Engine::Ref<Engine::Animator> animQuizRewardEffect;
};

}  // namespace Ivra::Scenes::Battle
