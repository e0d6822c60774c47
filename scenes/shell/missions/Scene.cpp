#include "scenes/shell/missions/Scene.h"

#include <algorithm>
#include <numeric>

#include "api/homework/HomeworkCalls.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/get_item_list/Scene.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::Mission {

using Http::Homework::HomeworkInfo;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

void RefreshMenu() {
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (!menu) return;
    menu->mapMenu().SetupBadge();
    menu->mapMenu().SetupMenuBadge();
}

}  // namespace

bool Model::IsDone(const HomeworkInfo& mission) { return mission.progress >= mission.reward_count; }

std::vector<MissionPtr> Model::OfPage(const std::vector<MissionPtr>& missions, int32_t page) {
    std::vector<MissionPtr> shown;
    std::ranges::copy_if(missions, std::back_inserter(shown), [page](const auto& one) { return one->category == page; });
    std::ranges::stable_partition(shown, [](const auto& one) { return IsDone(*one); });
    return shown;
}

std::vector<std::shared_ptr<Http::Result::RewardItem>> Model::UnifySameItem(
    const std::vector<std::shared_ptr<Http::Result::RewardItem>>& rewards) {
    std::vector<std::shared_ptr<Http::Result::RewardItem>> unified;
    for (const auto& reward : rewards) {
        const auto same = std::ranges::find_if(unified, [&](const auto& one) { return one->item_id == reward->item_id; });
        if (same == unified.end()) {
            unified.push_back(std::make_shared<Http::Result::RewardItem>(*reward));
        } else {
            (*same)->num += reward->num;
            (*same)->disp_num += reward->disp_num;
        }
    }
    return unified;
}

void MissionCellView::Show(const HomeworkInfo& mission) {
    const bool isDone = Model::IsDone(mission);
    caption->SetText(mission.caption);
    count->SetText(std::to_string(std::min(mission.progress, mission.reward_count)) + " / " +
                   std::to_string(mission.reward_count));
    gauge->SetFillAmount(mission.reward_count > 0 ? static_cast<float>(mission.progress) / static_cast<float>(mission.reward_count) : 1);
    take->SetActive(isDone);
    if (mission.items.empty()) return;
    const Http::Result::RewardItem& item = *mission.items.front();
    reward->SetText("×" + std::to_string(item.num));
    const std::string picture = mission.icon.empty() ? Util::ItemUtil::GetRewardImagePath(item.item_id, item.type) : mission.icon;
    Util::ImageResourceManager::LoadFromAB(picture, icon);
}

void View::Setup() {
    Setup(TextTable::GetText("mission_title"), "", {}, Dialog::Size::Default, false, true, {});
    btnBatchAcquisition->txt->SetText(TextTable::GetText("mission_take_all"));
    btnBatchAcquisition->gameObject->SetActive(false);
    objNothingScrollList->SetActive(false);
    txtLimitTime->SetText("");
    for (const Tab& tab : tabs) tab.badge.isActive(false);
}

void View::SetupBadge(const std::vector<MissionPtr>& missions) {
    int32_t all = 0;
    for (int32_t page = 0; page < PageNum; ++page) {
        const auto done = std::ranges::count_if(
            missions, [page](const auto& one) { return one->category == page && Model::IsDone(*one); });
        tabs[static_cast<size_t>(page)].badge.Show(Badge::CountText(static_cast<int32_t>(done)));
        all += static_cast<int32_t>(done);
    }
    btnBatchAcquisition->gameObject->SetActive(all > 0);
}

void View::ShowPage(const std::vector<MissionPtr>& missions, int32_t page) {
    const auto shown = Model::OfPage(missions, page);
    objNothingScrollList->SetActive(shown.empty());
    const bool hasEnd = !shown.empty() && shown.front()->limit_ts > 0;
    txtLimitTime->SetText(hasEnd ? Util::Static::GetRemainModelTransfer(shown.front()->limit_ts) : "");
    cells->Clear();
    if (shown.empty()) return;
    cells->onStartItem = cells->onUpdateItem = [this, shown](int index, Engine::SceneObject* object) {
        const MissionPtr& mission = shown[static_cast<size_t>(index)];
        auto* const row = object->GetComponent<MissionCellView>();
        row->Show(*mission);
        row->button->onClick.Clear();
        row->button->onClick.AddListener(this, [this, mission] {
            if (const auto callback = onClickMissionComplete; callback && Model::IsDone(*mission)) callback(mission);
        });
    };
    cells->Setup(static_cast<int>(shown.size()), cell, 0);
}

void Control::OnStart() {
    if (view_) return;
    viewingTab = std::clamp(Own<Model>().MissionType, 0, View::PageNum - 1);
    view_ = View::CreateOnce<View>("Prefabs/Map/mission_window", [](View& view) { view.Setup(); });
    View& view = *OwnView<View>();
    for (int32_t page = 0; page < View::PageNum; ++page) {
        Engine::Toggle& toggle = *view.tabs[static_cast<size_t>(page)].toggle;
        if (page == viewingTab) toggle.SetOnSilently(true);
        toggle.onValueChanged.AddListener(this, [this, page](bool isOn) {
            if (!isOn) return;
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            viewingTab = page;
            OwnView<View>()->ShowPage(homeworkList, page);
        });
    }
    RequestHomeworkList();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetupUI(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetupUI(false);
}

void Control::SetupUI(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    view->onClickMissionComplete = nullptr;
    view->btnBatchAcquisition->onClick = nullptr;
    if (!isEnabled) return;
    view->onClickMissionComplete = [this](const MissionPtr& mission) {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        RequestHomeworkRecv(mission->mission_id);
    };
    view->btnBatchAcquisition->onClick = [this] { RequestHomeworkRecv(0); };
}

void Control::RequestHomeworkList() {
    SetupUI(false);
    IVKT::Common::Connect::Request(
        Http::Homework::HomeworkListRequest::Create(),
        [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            if (!self || !self->view_) return;
            self->SetupUI(true);
            if (!answer) return;
            self->homeworkList = answer->homework_list;
            self->SetupBadge();
            self->OwnView<View>()->ShowPage(self->homeworkList, self->viewingTab);
            Tutorial::TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_HOMEWORK);
        },
        true);
}

void Control::SetupBadge() {
    const auto notice = std::make_shared<Http::User::NoticeDetail>();
    for (const auto& mission : homeworkList) ++(Model::IsDone(*mission) ? notice->reward_num : notice->notice_num);
    Context::data().SetHomeworkNotice(notice);
    RefreshMenu();
    OwnView<View>()->SetupBadge(homeworkList);
}

void Control::RequestHomeworkRecv(int32_t missionId) {
    SetupUI(false);
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (answer) UpdateRepositoryData(*answer);
        if (!self || !self->view_) return;
        self->SetupUI(true);
        if (!answer) return;
        self->RequestHomeworkList();
        std::vector<Common::RewardData> rewards;
        for (const auto& item : Model::UnifySameItem(answer->receive_list)) {
            rewards.emplace_back(item->type, item->item_id, item->num);
        }
        if (rewards.empty()) return;
        ZLKIT::Scene::Manager::AddScene(
            "Common.GetItemList", std::make_shared<Common::GetItemList::Argument>(TextTable::GetText("mission_taken"),
                                                                                  std::move(rewards), nullptr));
    };
    IVKT::Common::Connect::Request(Http::Homework::HomeworkRecvRequest::Create(missionId), answered, true);
}

void Control::UpdateRepositoryData(const Http::Homework::HomeworkRecvResponse& answer) {
    Util::IDataRepository& store = Context::data();
    for (const auto& card : answer.cards) store.UpdateUserCardData(card, true);
    store.UpdateUser(answer.user);
    store.SetHomeworkNotice(answer.notice_homework_box);
    if (answer.notice_present_box) store.presentNotice = answer.notice_present_box;
    if (answer.notice_evolve_box) store.evoNaviNotice = answer.notice_evolve_box;
    store.SetPanelMissionNotices(answer.notice_panel_boxes);
    RefreshMenu();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.MissionType = argument->type;
    model.closed = [closed = argument->closed](int32_t) {
        if (closed) closed();
    };
}

}  // namespace Ivra::Scenes::Map::Mission

REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::MissionCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::View)
VIEW_TEMPLATE("Prefabs/Map/mission_window", Ivra::Scenes::Map::Mission::View)
REGISTER_SCENE(Ivra::Scenes::Map::Mission)
