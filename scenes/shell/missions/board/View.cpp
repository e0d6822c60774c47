#include <algorithm>

#include "api/homework/HomeworkCalls.h"
#include "assets/sound/SePlayer.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"
#include "framework/ui/text/Manager.h"
#include "scenes/shell/missions/board/Scene.h"

namespace Ivra::Scenes::Map::Mission::Pannel {

using Http::Homework::HomeworkInfo;
using Http::Homework::PanelHomeworkResponse;
using TextTable = ZLKIT::Text::Manager;
using Util::ImageResourceManager;

View* View::Create() {
    constexpr const char* kPath = "Prefabs/Map/PannelMission/panel_mission_window";
    return CreateReady<View>(
        kPath, [](View& view) { view.SetupView(); }, "Map.Dialog");
}

void View::SetupView() {
    Setup("", "", {}, Dialog::Size::Default, false, true, {});
    const auto bind = [this](Engine::Button& button, std::function<void()>& click) {
        button.onClick.AddListener(this, [&click] {
            if (const auto callback = click) callback();
        });
    };
    bind(*btnCompleteRewardIcon, onClickDetailIcon);
    bind(*btnRewardList, onClickRewardList);
    bind(*btnHelp, onClickHelp);
    objMissionDetail->gameObject->SetActive(false);
    objTerm->SetActive(false);
    objFukidashi->SetActive(false);
    ShowSheetCount(0);
    Reset();
}

void View::Reset() {
    for (const auto& cell : panelMissionCellList) Engine::SceneObject::Destroy(cell->gameObject);
    panelMissionCellList.clear();
    for (const auto& root : objPanelMissionRootList) {
        PanelMissionView* const cell = panelMissionOrigin.Instantiate(root);
        cell->Init();
        Listen(*cell);
        panelMissionCellList.emplace_back(cell);
    }
    ShowCompletedRewardAcquired(false);
}

void View::SetupPanel(const PanelHomeworkResponse& answer) {
    if (txtTitle) txtTitle->SetText(answer.title);
    objTerm->SetActive(answer.limit_ts > 0);
    if (answer.limit_ts > 0) {
        const auto end = Util::DateTimeExtension::FromUnixTime(answer.limit_ts);
        txtTerm->SetText(TextTable::GetText("common_term", {end.ToString("MM/dd HH:mm")}));
    }
    if (answer.complete_homework) {
        ImageResourceManager::LoadFromAB(RewardPicture(*answer.complete_homework), imageCompleteRewardIcon);
        txtCompleteRewardNum->SetText(RewardCount(*answer.complete_homework));
    }
    // What has been cleared just now lies there still, to be opened.
    for (const auto* missions : {&answer.homework_list, &answer.clear_homework_list}) {
        for (const MissionPtr& mission : *missions) {
            const bool isSheet =
                answer.complete_homework && mission->mission_id == answer.complete_homework->mission_id;
            PanelMissionView* const cell = isSheet ? nullptr : CellAt(mission->panel_pos);
            if (cell) cell->Setup(mission);
        }
    }
    if (!answer.back_panel_image.empty()) ImageResourceManager::LoadFromAB(answer.back_panel_image, imageBackGround);
    if (!answer.symbol_image.empty())
        StartRoutine(ImageResourceManager::LoadTextureFromAB(symbolImage, answer.symbol_image));
    txtSymbol->SetText(answer.InfoText);
    objFukidashi->SetActive(!answer.InfoText.empty());
}

void View::ShowSheetCount(size_t count) {
    btnRewardList->gameObject->SetActive(count > 1);
    txtPanelNum->gameObject->SetActive(count > 1);
    txtPanelNum->SetText(TextTable::GetText("mission_panel_num_all", {static_cast<int32_t>(count)}));
}

void View::ShowCompletedRewardAcquired(bool isTaken) {
    completeItemGrayOut->SetActive(isTaken);
    getStamp->SetActive(isTaken);
}

PanelMissionView* View::CellAt(int32_t panel_pos) const {
    const auto place = static_cast<size_t>(panel_pos);
    return place < panelMissionCellList.size() ? panelMissionCellList[place].Get() : nullptr;
}

void View::PlayOpenAnim(int32_t panel_pos, std::function<void()> ended) {
    PanelMissionView* const cell = CellAt(panel_pos);
    if (!cell || !cell->objPanel->IsActiveSelf()) return ended();
    cell->PlayOpenAnim(std::move(ended));
}

void View::PlayTargetAnim(int32_t panel_pos, std::function<void()> ended) {
    PanelMissionView* const cell = CellAt(panel_pos);
    if (!cell || !cell->objPanel->IsActiveSelf()) return ended();
    cell->PlayTargetAnim(std::move(ended));
}

void View::Listen(PanelMissionView& cell) {
    Engine::EventTrigger& trigger = *cell.eventTrigger;
    trigger.onPointerDown.AddListener(this, [this, &cell](const Engine::PointerEvent& event) {
        if (!IsEnableButton) return;
        activeFalseMissionDetail.Stop();
        ShowMissionDetail(*cell.Homework());
        objMissionDetail->gameObject->SetActive(true);
        MoveMissionDetail(event);
    });
    trigger.onPointerEnter.AddListener(this, [this, &cell](const Engine::PointerEvent&) {
        if (IsEnableButton) ShowMissionDetail(*cell.Homework());
    });
    trigger.onDrag.AddListener(this, [this](const Engine::PointerEvent& event) { MoveMissionDetail(event); });
    trigger.onPointerUp.AddListener(
        this, [this](const Engine::PointerEvent&) { activeFalseMissionDetail = StartRoutine(HideMissionDetail()); });
}

void View::ShowMissionDetail(const HomeworkInfo& mission) {
    ImageResourceManager::LoadFromAB(RewardPicture(mission), imageRewardIcon);
    txtRewardNum->SetText(RewardCount(mission));
    txtMissionDesc->SetText(mission.detail.empty() ? mission.caption : mission.detail);
    const int32_t most = std::max(mission.reward_count, 1);
    imageMissionProgress->SetFillAmount(static_cast<float>(mission.progress) / static_cast<float>(most));
    txtMissionProgress->SetText(std::to_string(mission.progress) + "/" + std::to_string(mission.reward_count));
}

void View::MoveMissionDetail(const Engine::PointerEvent& event) {
    Engine::Vector2 place;
    if (!Engine::ScreenToLocal(*objMissionDetail->Parent(), event.position, event.camera, place)) return;
    objMissionDetail->SetLocalPosition({std::clamp(place.x, -dragMaxPosX, dragMaxPosX),
                                        std::clamp(place.y + dragShiftSize, -dragMaxPosY, dragMaxPosY), 0});
}

Engine::Routine View::HideMissionDetail() {
    co_await Engine::Seconds{0.1f};
    objMissionDetail->gameObject->SetActive(false);
}

}  // namespace Ivra::Scenes::Map::Mission::Pannel

REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::Pannel::View)
VIEW_TEMPLATE("Prefabs/Map/PannelMission/panel_mission_window", Ivra::Scenes::Map::Mission::Pannel::View)
