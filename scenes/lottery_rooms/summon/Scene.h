#pragma once

#include "api/multigacha/MultiGachaCalls.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/lottery/summon/GachaDrop.h"
#include "scenes/lottery_rooms/summon/Argument.h"

// The scene "Gacha.Multi.Summon": each player of a common draw is here on his own. The tree of words asks for a lineup,
// and shows whom it offers; a tap shakes the chosen one out of it. The draw is paid: it ends here with a character, or
// goes on here after the next login.
namespace Ivra::Scenes::Gacha::Multi::Summon {

class Model : public IVKT::Scene::ModelBase {
public:
    std::shared_ptr<Argument> argument;
    std::vector<int32_t> CandidateCardBaseIds;
};

// The stage is the one of other draws; see Ivra::Scenes::Gacha::Summon::View. Here it waits at "dummy1" for the lineup,
// and at "gacha_tap_stay" for the character and then for the player's tap.
class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> openTypeSelectDialog, openCharaSelectDialog, onClickNext;

    Engine::Ref<Engine::SceneObject> effectObj;
    Engine::Ref<Engine::Animator> anim;
    Engine::Ref<Engine::SceneObject> hint;  // that the tree wants to be shaken
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    std::vector<Engine::Ref<Engine::Transform>> effectRoot;  // where a tap makes sparks
    Engine::TemplateAsset effectPrefab;
    Engine::Ref<Engine::Button> tapButton;  // the whole stage
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> nextButton;
    RECORD(View, effectObj, anim, hint, eventReceiver, effectRoot, effectPrefab, tapButton, nextButton)

    static View* Create();
    void Setup();
    void ConfirmSelectType();
    void ConfirmSelectChara();
    // The choice hasn't counted: the same dialog opens again.
    void AskAgain() { isAsking_ = false; }
    void EndStage();

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    void Ask(const std::function<void()>& open);
    void OnClickTap();

    bool isAsking_ = false;  // the present state's dialog is open, or its answer on the way
    bool isCharaSelected_ = false;
    bool _isAllAnimEnd = false;
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();

private:
    void OpenTypeSelectDialog();
    void ConfirmSelectTypeCallback(int32_t lineupId);
    void OpenCharaSelectDialog();
    void ConfirmCharaSelectCallback(int32_t cardBaseId);
    void RequestExecMultigachaCallback(const Http::MultiGacha::ExecMultiGachaResponse& answer);
    void RequestChooseMultiGachaCandidateCallback(const Http::MultiGacha::ChooseMultiGachaCandidateResponse& answer);
    void OnRefused(int32_t code);
    void OnClickNext();
    void ReturnScene() { StartRoutine(LateSceneChange()); }
    Engine::Routine LateSceneChange();
    int32_t Session() const { return static_cast<int32_t>(model_->argument->MultiGachaSessionId); }

    Engine::Ref<View> view_;
    Engine::Ref<Gacha::Summon::GachaDrop> _gachaDrop;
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
        model_->argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::Summon
