#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/events/library/Argument.h"
#include "scenes/map/select/QuestBtnView.h"

// The overlay "Map.EventListDialog.TrialLibrary.TrialLibraryOpen": one closed trial, its character, what it brings, and
// the points for which it opens for a while. The hub then leads the player to the list of trials.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    std::shared_ptr<TrialLibraryData> trial_library_data;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Button> btnBanner;
    Engine::Ref<Engine::Image> imageTrialBanner;
    Quest::Select::TrialBossInfo cardInfo;
    Engine::Ref<Engine::SceneObject> objLuckInfo;
    Engine::Ref<Engine::Text> txtLuck, txtQuestDesc, txtTriapPoint;
    Engine::Ref<Engine::Button> btnStory;
    Engine::Ref<Engine::Transform> gridDropItems;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnOpen;
    Engine::Ref<Engine::Text> txtCostNum;
    DERIVED_RECORD(View, Dialog::View, btnBanner, imageTrialBanner, cardInfo, objLuckInfo, txtLuck, txtQuestDesc,
                   txtTriapPoint, btnStory, gridDropItems, btnOpen, txtCostNum)

    static View* Create();
    void SetupTrialData(const Http::Event::EventBase& event);
    void UpdateLibraryPointInfo();

private:
    void SetupTrialCardData(const Http::Event::EventBase& event);
    void SetupLibraryOpenButton(const Http::Event::EventBase& event);
    void SetupQuestRewordList(int32_t questId);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;

private:
    const Http::Event::EventBase& Event() const;
    void OnClickBanner();
    void OnClickTrialStory();
    void OnClickOpenTrial();
    void CallbackRecoveryLibraryPoint();
    void RequestLibraryOpen();
    void CallbackRequestLibraryOpen(bool isOpen, int32_t code);
    void GoToTrials();

    bool isAsking_ = false;  // the call is under way
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().trial_library_data = argument->trial_library_data;
        Own<Model>().closed = argument->closed;
    }
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen
