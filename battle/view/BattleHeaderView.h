#pragma once

#include <cstdint>
#include <functional>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Ivra::Scenes::Battle {

// The strip at the top: the wave, the turn, what has dropped, a quiz's progress, and the button that tells about the
// field.
class BattleHeaderView : public Engine::Component {
public:
    void Setup();
    void SetQuizProgress(int32_t crnt);
    void UpdateWaveCount();
    void UpdateTurnCount();
    void SetActiveFieldButton(bool active, std::function<void()> onClick);
    void SetEnableFieldButton(bool enable);

    // On the header of the running battle: counts the drops anew, and draws the eye to them.
    static void UpdateInfo();
    static void Open();

protected:
    Engine::Ref<Engine::Text> waveText;
    Engine::Ref<Engine::Animator> headerAnimator;
    Engine::Ref<Engine::Text> wordlingText;  // cards among the drops
    Engine::Ref<Engine::Text> turnText;
    Engine::Ref<Engine::Text> treasureText;  // the other drops
    Engine::Ref<Engine::SceneObject> quizProgress;
    Engine::Ref<Engine::Text> quizProgressText;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> fieldButton;

public:
    RECORD(BattleHeaderView, waveText, headerAnimator, wordlingText, turnText, treasureText, quizProgress,
           quizProgressText, fieldButton)

private:
    static BattleHeaderView* Current();
    void CountDrops();
};

}  // namespace Ivra::Scenes::Battle
