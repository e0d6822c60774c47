#pragma once

#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "engine/reflect/Record.h"

namespace Ivra::Scenes::Battle {

namespace Stamp {
class StampWindowView;
}
class BattleCutinView;
class BattleForeView;
class BattleUIView;
class BattleWaveView;
class QuizCorrectEffectView;

// The root of all that a battle shows. Its template also holds the battle's managers; the large views under it are
// loaded one after the other and are nullptr until then.
class View : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> stageViewPos;      // where the stage stands
    Engine::Ref<Engine::SceneObject> gameCanvas;        // the views' parent
    Engine::Ref<Engine::SceneObject> StretchPanel;      // keeps clear of notches
    Engine::Ref<Engine::SceneObject> objStoryOnlyWall;  // hides the battle of a quest that is only a story
    Engine::TemplateAsset stampWidowPrefab;
    RECORD(View, stageViewPos, gameCanvas, StretchPanel, objStoryOnlyWall, stampWidowPrefab)

    Engine::Ref<Stamp::StampWindowView> stampWindowView;
    Engine::Ref<BattleUIView> uiView;
    Engine::Ref<BattleForeView> foreView;
    Engine::Ref<BattleCutinView> cutinView;
    Engine::Ref<BattleWaveView> waveView;
    Engine::Ref<QuizCorrectEffectView> quizCorrectEffectView;  // in quiz battles only

    // Begins to load the views; the battle's start waits for what they create.
    void SetupSubView();

private:
    void CallbackViewUI(Engine::SceneObject* made);
    void CallbackViewForce(Engine::SceneObject* made);
    void CallbackViewCutin(Engine::SceneObject* made);
    void CallbackViewWave(Engine::SceneObject* made);
    void Create(const char* path, void (View::*created)(Engine::SceneObject*));
};

}  // namespace Ivra::Scenes::Battle
