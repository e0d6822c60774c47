#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "framework/core/state/Mode.h"
#include "scenes/home/TapInfoView.h"
#include "scenes/home/View.h"

namespace IVKT::Sound {
class SoundResource;
}
namespace Ivra::Http::EventPortal {
struct GetEventPortalListResponse;
}

// The scene "Home", to which the hub brings the player unless he is under way on a map. It first runs what has been
// queued for his arrival, then opens what he had open when he left.
namespace Ivra::Scenes::Home {

class Scene;

class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, EventManager, AddScene, Term)
    using MAP_STATUS = Util::IDataRepository::MAP_STATUS;

    std::shared_ptr<Model> model_;

    void OnInit();
    void OnStart();
    void StartControl();
    // Whether the screen, the main menu and the header's neighbours take taps.
    void SetUIEnable(bool isEnabled);
    void OnBackScene();
    void OnOverrideDestroy();

    // Goes to the adventure that runs now, also from other screens.
    static void ChangeAdventureMap();
    // The list of trials, once its data are there; closed ones are in it on an event's page.
    static void CallbackRequestQuestData_Trial(bool listUnplayableTrials);

protected:
    void OnCreate() override;
    void OnFrame() override;

private:
    void None_Proc();
    void EventManager_Init();
    void EventManager_Proc();
    void AddScene_Init();
    void Term_Init();
    // Nothing is on its way to him or to another screen.
    bool IsAtRest() const;
    void QueueNotices();
    // Opens what was to open again after a battle.
    bool HasResevedScene();
    void ReopenEventPortal(int32_t portalId);

    // See Entrances.cpp.
    void ChangeScene(MAP_STATUS status);
    void OnClickNormal();
    void ShowChapters();
    static void OnClickStoryMap(const Model::MapPtr& map);
    void OnClickEventList();
    void OnClickFunction(FunctionButton& entrance);
    void OnPressFunction(FunctionButton& entrance, bool isDown);
    static void CallbackRequestQuestData_Tower();
    static void CallbackRequestGetEventPortalListData(const Http::EventPortal::GetEventPortalListResponse& answer);
    static void AddSceneQuestSelect(MAP_STATUS status, int32_t eventType, const char* helpKey);
    // Something that was open a moment ago.
    static void SayOver(bool returnsToHub);

    // The leader's lines; see Leader.cpp.
    Engine::Routine LoadVoiceData(std::shared_ptr<Common::CardData> card);
    // He is there only while nothing covers the screen.
    void CheckCharaActive();
    void ClearVoiceData() { voiceResources.clear(); }
    void OnClickCharaIlluct();
    static std::shared_ptr<Common::CardData> Leader();

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Engine::Ref<View> view_;
    Engine::Ref<HomeTapInfoView> tapInfoView;
    std::deque<Common::CardData::VoiceMessage> serifQueue;
    int32_t currentCardBaseId = 0;
    Engine::RoutineHandle arrival_;  // of the leader, with his voice
    bool isActiveChara = true;
    std::vector<std::shared_ptr<IVKT::Sound::SoundResource>> voiceResources;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnBackScene() override { control_->OnBackScene(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
};

}  // namespace Ivra::Scenes::Home
