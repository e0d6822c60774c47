#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/growth/Arguments.h"
#include "scenes/growth/CharaStage.h"
#include "widgets/KanaFramePart.h"

// The overlay "BringUp.EvolveEffect": a card unfolds into its next form, which then introduces itself. Afterwards the
// card's detail tells what has changed. A tap hurries.
namespace Ivra::Scenes::BringUp::EvolveEffect {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    Argument(CardPtr card, CardPtr evolveCard) : card(std::move(card)), evolveCard(std::move(evolveCard)) {}

    CardPtr card;  // as it was
    CardPtr evolveCard;
};

class Model : public Dialog::Model {
public:
    CardPtr card, evolveCard;
};

class View : public Dialog::View {
public:
    std::function<void()> onClick;

    Engine::Ref<CharaStage> stage;
    Engine::Ref<Engine::Animator> animatorEvolve;
    Engine::Ref<IVKT::Animation::EventReceiver> eventEvolve;
    Engine::Ref<Engine::Text> txtCardName, txtCardDetail, txtCardIntroduction;
    Engine::Ref<Engine::SceneObject> objCardIntroduction;
    std::vector<Engine::Ref<Engine::Image>> objRealityList;
    Engine::Ref<Common::KanaFramePart> kanaframe;
    Engine::Ref<Engine::Button> btnHurry;  // the whole screen
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    DERIVED_RECORD(View, Dialog::View, stage, animatorEvolve, eventEvolve, txtCardName, txtCardDetail,
                   txtCardIntroduction, objCardIntroduction, objRealityList, kanaframe, btnHurry, closeBtn)

    static View* Create();
    void SetupCardDetailData(const CardPtr& evolved);
    void SetEnableCloseButton(bool isEnabled) { closeBtn->gameObject->SetActive(isEnabled); }
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnClickClose() override {}
    void OnEnd() override;

private:
    void OnAnimetionEvent(int32_t id);
    void SwitchEvolveCharactor();
    void StartCharaSpeak();
    Engine::Routine StartPlayVoice();
    void Leave();

    std::shared_ptr<Util::SoundResource> voiceResource;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::BringUp::EvolveEffect
