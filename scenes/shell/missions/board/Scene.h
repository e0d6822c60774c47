#pragma once

#include <deque>

#include "scenes/shell/missions/Scene.h"
#include "scenes/shell/missions/board/PanelMissionView.h"

namespace Ivra::Http::Homework {
struct PanelHomeworkResponse;
struct PanelInfo;
}  // namespace Ivra::Http::Homework

// The scene "Map.Mission.Pannel": a sheet of missions over a picture, which they uncover one by one. Whoever looks at
// it gets what he has fulfilled since he looked last. The menu opens it, and so does home when something waits there.
namespace Ivra::Scenes::Map::Mission::Pannel {

// For an arrival that finds rewards on the board for beginners. Once the server has refused the board, only the player
// opens it.
void OpenByItself(std::function<void()> closed);

class Model : public Mission::Model {
public:
    int32_t type = 0;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Button> btnCompleteRewardIcon, btnRewardList, btnHelp;
    Engine::Ref<Engine::Image> imageCompleteRewardIcon, imageBackGround;
    Engine::Ref<Engine::SceneObject> getStamp, completeItemGrayOut;  // the sheet's own reward has been taken
    Engine::Ref<Engine::Text> txtCompleteRewardNum, txtPanelNum, txtTerm, txtSymbol;
    Engine::TemplateOf<PanelMissionView> panelMissionOrigin;
    std::vector<Engine::Ref<Engine::Transform>> objPanelMissionRootList;  // the places of the cells
    Engine::Ref<Engine::SceneObject> objTerm, objFukidashi;
    Engine::Ref<Engine::RawImage> symbolImage;
    // What a cell tells while a finger is on it.
    Engine::Ref<Engine::Transform> objMissionDetail;
    Engine::Ref<Engine::Image> imageRewardIcon, imageMissionProgress;
    Engine::Ref<Engine::Text> txtRewardNum, txtMissionDesc, txtMissionProgress;
    float dragShiftSize = 0, dragMaxPosX = 0, dragMaxPosY = 0;  // its distance from the finger, and how far it goes
    DERIVED_RECORD(View, Dialog::View, btnCompleteRewardIcon, btnRewardList, btnHelp, imageCompleteRewardIcon,
                   imageBackGround, getStamp, completeItemGrayOut, txtCompleteRewardNum, txtPanelNum, txtTerm,
                   txtSymbol, panelMissionOrigin, objPanelMissionRootList, objTerm, objFukidashi, symbolImage,
                   objMissionDetail, imageRewardIcon, imageMissionProgress, txtRewardNum, txtMissionDesc,
                   txtMissionProgress, dragShiftSize, dragMaxPosX, dragMaxPosY)

    std::function<void()> onClickRewardList, onClickHelp, onClickDetailIcon;
    bool IsEnableButton = false;  // whether cells tell of their missions

    static View* Create();
    // New cells, for another sheet.
    void Reset();
    void SetupPanel(const Http::Homework::PanelHomeworkResponse& answer);
    void ShowSheetCount(size_t count);
    void ShowCompletedRewardAcquired(bool isTaken);
    // The callback comes at once for a mission that has no cell.
    void PlayOpenAnim(int32_t panel_pos, std::function<void()> ended);
    void PlayTargetAnim(int32_t panel_pos, std::function<void()> ended);

private:
    void SetupView();
    void Listen(PanelMissionView& cell);
    PanelMissionView* CellAt(int32_t panel_pos) const;
    void ShowMissionDetail(const Http::Homework::HomeworkInfo& mission);
    void MoveMissionDetail(const Engine::PointerEvent& event);
    Engine::Routine HideMissionDetail();

    std::vector<Engine::Ref<PanelMissionView>> panelMissionCellList;
    Engine::RoutineHandle activeFalseMissionDetail;
};

class Control : public Mission::Control {
public:
    STATES(State, None, MissionClear, PanelComplete, ViewReward, TargetChange, Wait, Term)

    void OnStart() override;
    void OnClickClose() override;
    void Setup() override;

protected:
    void OnCreate() override;
    void SetupUI(bool isEnabled) override;

private:
    using Answer = std::shared_ptr<Http::Homework::PanelHomeworkResponse>;

    void CallbackRequestPanelMission(const Answer& answer);
    void ErrorRequestPanelMission(int32_t code, const std::string& message);

    void MissionClear_Init();
    void PanelComplete_Init();
    void ViewReward_Init();
    void TargetChange_Init();
    void Wait_Init();
    void Term_Init();

    void CallbackPlayOpenAnim();  // opens the next cell
    void TellClearedMissions();
    void LeadToNextSheet();
    void CallbackNextPanelDialog();
    void LeadToTrialCycle();
    void OnClickRewardList();
    void NoteBeginnerSheet() const;
    void Tell(const char* title, const std::string& message, State next);

    Answer panel;
    std::vector<std::shared_ptr<Http::Homework::PanelInfo>> panelInfoList;
    std::deque<MissionPtr> queue_open_homework;
    bool is_complete = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Mission::Pannel
