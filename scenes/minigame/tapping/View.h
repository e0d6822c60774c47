#pragma once

#include <memory>
#include <vector>

#include "assets/sound/SoundSinglePlayer.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/ui/Button.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/minigame/tapping/ObjectPool.h"

namespace Ivra::Scenes::MiniGame::Tapping {

namespace Dialog = Common::Dialog;

// A button of the pad. While it is lit, it counts its taps down and goes out after the last one.
class MashingButton : public Engine::Component, public Engine::PointerDownHandler, public Engine::PointerUpHandler {
public:
    Engine::SpriteAsset sprSingle, sprDouble, sprDisable;
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Animator> animator;  // "Highlighted" while it is lit, else "Normal"
    Engine::Ref<Engine::Image> imgButton;
    Engine::Ref<Engine::SceneObject> goActiveEffects;
    RECORD(MashingButton, sprSingle, sprDouble, sprDisable, button, animator, imgButton, goActiveEffects)

    Engine::Event<MashingButton&> onTap;  // lit or not
    Engine::Event<> onDefeat;             // its last tap

    bool IsLit() const { return active; }
    void Activate(int32_t count);
    void Deactivate();
    void SetDoubleMode();  // from now on taps count twice

    void OnPointerDown(Engine::PointerEvent&) override;
    void OnPointerUp(Engine::PointerEvent&) override;

protected:
    void OnCreate() override;

private:
    void OnClick();
    void ShowSprite();

    int32_t countLeft = 0;
    bool active = false, isDouble = false;
};

// The pad, the time and the count.
class View : public Dialog::View {
public:
    std::vector<Engine::Ref<MashingButton>> mashingButtons;
    Engine::Ref<Engine::Text> txtCounter, txtTimer;
    Engine::Ref<Engine::SceneObject> maxText, objTimeLeft;
    Engine::TemplateAsset minusEffect;
    Engine::Ref<Engine::Transform> effectNode;   // the climax is shown here
    Engine::Ref<Engine::SceneObject> startView;  // until the first tap; touches pass through it
    Engine::Ref<Engine::Transform> resultRoot;
    DERIVED_RECORD(View, Dialog::View, mashingButtons, txtCounter, txtTimer, maxText, objTimeLeft, minusEffect,
                   effectNode, startView, resultRoot)

    using Dialog::View::Setup;
    void Setup();
    void SetCounter(int32_t count, int32_t maxCount);
    void SetLeftSeconds(float seconds);
    void SetDoubleMode();
    void Finish();

    void InstantiateAssets(const Util::SceneResourceContainer& assets, const char* climaxEffect);
    Engine::Routine PlayDoubleModeEffect();
    void PlayMinusEffect();

private:
    Engine::Ref<Engine::Animator> climaxEffectAnim;
    std::unique_ptr<ObjectPool> minusEffectPool;
    SoundSinglePlayer sSP;
};

}  // namespace Ivra::Scenes::MiniGame::Tapping
