/*
 * Plays the effects that follow a quiz answer. CreateQuizEffect makes them in advance and leaves
 * them inactive; Show then switches one on for the length of its animation. PlayQuizCorrectEffect
 * joins a sound, a delayed voice and the mark, while PlayRewardEffect only starts its effect.
 * CreateQuizEffect has to come first, since Show ends at once for an effect that isn't there.
 */
#include "battle/dialogs/QuizCorrectEffectView.h"

#include "assets/sound/SePlayer.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::QuizCorrectEffectView)
VIEW_TEMPLATE("Prefabs/Battle/Quiz/quiz_correct_effect", Ivra::Scenes::Battle::QuizCorrectEffectView)

namespace Ivra::Scenes::Battle {

using Quiz::QuizQuestVoice;

void QuizCorrectEffectView::OnCreate() { gameObject->SetActive(false); }

void QuizCorrectEffectView::CreateQuizEffect() {
    gameObject->SetActive(true);
    animQuizCorrectEffect = CreateEffect("Prefabs/Battle/Quiz/quiz_anime_answer_correct");
    animQuizIncorrectEffect = CreateEffect("Prefabs/Battle/Quiz/quiz_anime_answer_incorrect");
    animQuizRewardEffect = CreateEffect("Prefabs/Battle/Quiz/quiz_anime_reward");
}

Engine::Animator* QuizCorrectEffectView::CreateEffect(const char* path) {
    const auto effect = Engine::Resources::LoadTemplate(path);
    // A missing prefab costs only the picture: Show passes over nullptr, and the sound and the
    // voice still come.
    if (!effect) return nullptr;
    Engine::SceneObject* made = effect->Instantiate(quizCorrectEffectRoot_);
    made->SetActive(false);
    return made->GetComponent<Engine::Animator>();
}

Engine::Routine QuizCorrectEffectView::PlayQuizCorrectEffect(bool isCorrect) {
    SePlayer::Play(isCorrect ? Sound::BATTLE::SE_QUIZ_CORRECT_ANSWER : Sound::BATTLE::SE_QUIZ_WRONG_ANSWER);
    // Started as a routine of its own, so the voice's delay runs beside the mark and adds nothing
    // to the caller's wait.
    StartRoutine(PlayVoice(isCorrect ? QuizQuestVoice::Type::correct : QuizQuestVoice::Type::incorrect));
    co_await Show(isCorrect ? animQuizCorrectEffect : animQuizIncorrectEffect);
}

void QuizCorrectEffectView::PlayRewardEffect() { StartRoutine(Show(animQuizRewardEffect)); }

Engine::Routine QuizCorrectEffectView::Show(Engine::Ref<Engine::Animator> effect) {
    if (!effect) co_return;
    effect->gameObject->SetActive(true);
    co_await Engine::Seconds{effect->CurrentLength()};
    // Tested again because the effect can be destroyed during the wait.
    if (effect) effect->gameObject->SetActive(false);
}

Engine::Routine QuizCorrectEffectView::PlayVoice(QuizQuestVoice::Type type) {
    co_await Engine::Seconds{0.4f};
    QuizQuestVoice::Play(type);
}

}  // namespace Ivra::Scenes::Battle
