#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/lottery/summon/Argument.h"
#include "scenes/lottery/summon/GachaDrop.h"

// The scene "Gacha.Summon": plays the last draw, which lies in the data store. The tree of words sways; the player's
// tap shakes it, the better the draw the longer it glows, and then the capsules fall. What follows depends on them: one
// thing is handed over at once, more are shown by "Gacha.ResultMulti". At the end the scene leads back to where the
// draw was made.
namespace Ivra::Scenes::Gacha::Summon {

// Where a tap at the tree makes sparks, for one way of playing it.
struct effectRoot {
    std::vector<Engine::Ref<Engine::Transform>> ainmRoot;
    Engine::Ref<Engine::Transform> root;
    RECORD(effectRoot, ainmRoot, root)
};

class Model : public IVKT::Scene::ModelBase {
public:
    std::string returnPlace;
};

// The stage. It is one animator, whose states lead on by themselves up to those in which the draw decides how it goes
// on: "dummy0", "dummy1", "gacha_tap_stay" (and the player), "dummy2", "gacha_tap_up03_01", "gacha_tap_wood_gold_in".
class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickNext, onClickSkip;  // the stage is over; the player has seen enough

    Engine::Ref<Engine::SceneObject> effectObj;
    Engine::Ref<Engine::Animator> anim;
    Engine::Ref<IVKT::Animation::EventReceiver> animEvent;
    std::vector<effectRoot> effectRootList;
    std::vector<Engine::TemplateAsset> effectPrefab;  // for all ways, and then one for each
    Engine::Ref<Engine::Button> btnTap;               // the whole stage
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext, btnSkip;
    RECORD(View, effectObj, anim, animEvent, effectRootList, effectPrefab, btnTap, btnNext, btnSkip)

    static View* Create();
    void Setup();
    // Ends the stage; the tree goes.
    void EndStage();

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    int32_t Effect(size_t step) const { return effect_types[step]; }
    void SetType(int32_t type, const char* ending = "");
    void OnTap();
    void CreateEffects();

    std::vector<int32_t> effect_types;  // empty until it begins
    bool isMultiGacha = true;
    bool isAllAnimEnd = false;
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();

private:
    void Play();
    void Drop();
    void Skip();
    void HandOver();
    void HandOverItem(const Common::CapsuleView::Prize& prize);
    void HandOverCard(const Common::CapsuleView::Prize& prize);
    void AfterCard();
    void ShowAll();
    std::function<void()> Leave();
    Engine::Routine LateSceneChange();

    Engine::Ref<View> view_;
    Engine::Ref<GachaDrop> gachaDrop;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override { ZLKIT::Scene::Manager::ClearStack(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnOverrideDestroyScene() override;

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->returnPlace = argument->ReturnPlace;
    }
};

}  // namespace Ivra::Scenes::Gacha::Summon
