#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>

#include "scenes/common/dialog/Scene.h"
#include "scenes/detail/info/Argument.h"
#include "scenes/detail/info/View.h"

// The overlay "Common.Charadetail.Info": a character at large. He speaks when he is tapped. For a card of the player's
// the form that is chosen here is the one whose picture it shows everywhere; the server hears of it at the end.
namespace Ivra::Scenes::Common::Charadetail::Info {

class Model : public Dialog::Model {
public:
    std::shared_ptr<CardData> card, MetamorphoseCardData;
    bool IsMetamorphose = false;
};

class Control : public Dialog::Control {
public:
    enum class EVOLVE_STATE : int32_t { NONE, BEFORE, AFTER };

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override;
    void OnOverrideDestroy() override;
    void Setup() override;

private:
    void SetupUIEvent(bool isBound);
    // Offers the forms that this one has, and shows the one that was chosen last.
    void SetTab(const CardData& card);
    void OnValueChangedBeforeTab();
    void OnValueChangedAfterTab();
    void Show(const std::shared_ptr<CardData>& card);
    void ChoosePicture(const CardData& card, bool isAfter);
    void CallbackSetupCardData(std::shared_ptr<CardData> card);
    // The next line. After the last one he is silent once, then begins anew.
    void OnPlayVoice();
    void OnClickMetamorphose();

    EVOLVE_STATE current_disp_type = EVOLVE_STATE::NONE;
    std::deque<CardData::VoiceMessage> serifQueue;
    std::shared_ptr<CardData> viewCardData;
    bool isUserCard = false;
    int32_t defaultId = 0;  // the picture that the server knows of,
    int32_t chosenId_ = 0;  // and the one that is chosen here
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Charadetail::Info
