#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "data/cards/MapElement.h"
#include "engine/ui/Image.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "scenes/map/productions/InfoPanel.h"
#include "scenes/map/productions/OpenTree.h"

// What is played over the map when the player's progress has opened something.
namespace Ivra::Scenes::Map::StageOpen {

// A panel with a picture that fills the screen.
struct AllClearDisp {
    Engine::Ref<Engine::SceneObject> root;
    Engine::Ref<Engine::Button> clickButton;
    Engine::Ref<Engine::RawImage> Image;
    RECORD(AllClearDisp, root, clickButton, Image)

    int32_t clearLevel = 0;
    void setImage(Engine::TextureAsset texture) {
        if (Image) Image->SetTexture(std::move(texture));
    }
};

// Tells that a map is complete, lets the word tree grow and go, and shows pictures with advice. Whoever plays it hears
// through callbacks that a step is over; each one comes when nothing of the step is in the way any more.
class View : public Engine::Component {
public:
    using Done = std::function<void()>;
    STATES(State, ClearInfo, TalkInfo, AllClearInfo, TreeOpenLoad, TreeOpen, StageOpenWait, TreeOut, Wait,
           TreeOpenInfoLoadWait, TreeOpenInfoLoad, TreeOpenInfo, End)

    InfoPanel InfoDispObj;
    AllClearDisp AllClearDispObj;
    RECORD(View, InfoDispObj, AllClearDispObj)

    Done onInfoClose, onTalkClose, onAllClear, onAllClearClose, onOpenTree, onOpenOutTree;

    static View* Create();
    static View* GetInstance() { return instance; }
    static void Close();

    void dispOpenStage(Done close, MapElement element, int32_t difficulty);
    void dispOpenStage(Done close, const std::string& title);
    void dispTalk(Done close);
    void dispAllClear(Done close, int32_t clearedMapLevel);
    void AllClearLoad() { StartRoutine(SetupClearImage(AllClearDispObj.clearLevel)); }
    // Shows a picture until the player taps it.
    Engine::Routine SetupClearImage(int32_t id);
    void dispOpenTree(Done opened);
    void dispOpenOutTree(Done gone);  // after dispOpenTree
    void dispOpenTreeInfo(Done close);

    void OnClickInfo() { Leave(onInfoClose); }
    void OnClickTalk() { Leave(onTalkClose); }
    void OnClickAllClear();

protected:
    virtual void Setup();
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }
    void OnDestroy() override;

private:
    void ClearInfo_Init();
    void ClearInfo_Proc();
    void ClearInfo_Term();
    void AllClearInfo_Init();
    void AllClearInfo_Proc();
    void AllClearInfo_Term();
    void TreeOpenLoad_Proc();
    void TreeOpen_Proc();
    void StageOpenWait_Init();
    void TreeOut_Init() { wait = kTreeGoes; }
    void TreeOut_Proc();
    void TreeOpenInfoLoadWait_Init();
    void TreeOpenInfoLoadWait_Proc();
    void TreeOpenInfoLoad_Init();
    void TreeOpenInfo_Init() { AllClearInfo_Init(); }
    void TreeOpenInfo_Proc() { AllClearInfo_Proc(); }
    void TreeOpenInfo_Term();
    void End_Init() { Close(); }

    void Leave(const Done& callback);
    static void CloseAndTell(const Done& callback);
    Engine::Routine ShowPicture(std::string name, float pause, State next);

    static constexpr float kTreeGoes = 1.5f;
    static inline Engine::Ref<View> instance;

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    BackKeyTap backKey;
    Engine::Ref<OpenTree> openTree;
    float wait = 1.5f;  // seconds
};

// The clouds over an island that opens.
class OpenCloudView : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onCloseEvent;      // the animation is over
    std::function<void()> onOpenCloudEvent;  // the clouds of the map itself are to go now

    Engine::Ref<Engine::Canvas> canvas;
    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> animationEvent;
    RECORD(OpenCloudView, canvas, animator, animationEvent)

    static OpenCloudView* Create();
    static OpenCloudView* GetInstance() { return instance; }
    void Close();
    void OnAnimetionEvent(int32_t id) const;

private:
    void Setup();

    static inline Engine::Ref<OpenCloudView> instance;
};

}  // namespace Ivra::Scenes::Map::StageOpen
