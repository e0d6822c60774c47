#include "scenes/map/select/tower/Scene.h"

#include <algorithm>

#include "api/master/Banner.h"
#include "api/tower/Tower.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/events/tower/Argument.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::Map::Quest::SelectTower {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

void TowerView::setData(const Http::Tower::TowerBase& tower_base, const Http::Tower::TowerInfo& tower_data) const {
    if (txtReachedFloor) txtReachedFloor->SetText(TextTable::GetText("common_floor", {tower_data.floor}));
    if (txtMaxFloor) txtMaxFloor->SetText(TextTable::GetText("common_floor", {tower_base.max_floor}));
    if (txtRemainingTime) txtRemainingTime->SetText(Util::Static::GetRemainModelTransfer(tower_base.end_ts));
    if (imgClear) imgClear->SetActive(tower_data.floor >= tower_base.max_floor);
    if (buttonReward) Entrance::Mark(buttonReward->gameObject, {"Map.EventDetail.EventTowerDialog"});
    const auto open = [&](Engine::Button* from, bool isRewrad) {
        if (!from) return;
        from->onClick.Add([id = tower_base.id, floor = tower_data.floor, max = tower_base.max_floor,
                           end = tower_base.end_ts, isRewrad] {
            Entrance::Open("Map.EventDetail.EventTowerDialog",
                           std::make_shared<EventDetail::EventTowerDialog::Argument>(id, floor, max, end, isRewrad));
        });
    };
    open(button, false);
    open(buttonReward, true);
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Map/quest_select_event_tower", [](View& view) { view.Setup("quest_select.title"); },
        "QuestSelectEvent");
}

void View::SetupQuestData(const Common::TowerBaseData& tower_base, const Common::TowerData* tower_data) {
    constexpr int32_t kTowerBanners = 12;
    const Http::Tower::TowerBase& tower = *tower_base.master;
    txtMapName->SetText(tower.name);
    for (const auto& banner : Context::data().GetBannerBase(kTowerBanners)) {
        if (!tower.banner_info || banner->banner_id != tower.banner_info->banner_id) continue;
        Util::ImageResourceManager::LoadFromAB(banner->banner_img, towerView.bannerImage);
        break;
    }
    if (!tower_data) return;
    for (const auto& info : tower_data->master->quest_list) {
        const auto quest = Context::data().GetQuestData(info->quest_id);
        if (!quest) continue;
        const auto select = std::make_shared<Common::QuestSelect>();
        select->SetQuestData(quest);
        select->isTower = true;
        select->isSkipQuest = std::ranges::any_of(
            tower.skip_list, [&info](const auto& skip) { return skip->quest_id == info->quest_id; });
        AddButton(select, select->isSkipQuest ? towerView.rootSkipQuest : towerView.rootQuest);
    }
    towerView.setData(tower, *tower_data->master);
}

bool View::SkipQuestInQuestList() const {
    return std::ranges::any_of(QuestButtons(), [](const auto& button) { return button->questSelect->isSkipQuest; });
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    const Model& model = Own<Model>();
    if (model.tower_base) OwnView<View>()->SetupQuestData(*model.tower_base, model.tower_data.get());
}

// Whoever takes a single floor although he could leave out several is asked.
void Control::EntryQuestSelect(QuestBtnView& button) {
    using namespace Common::Dialog;
    if (button.questSelect->isSkipQuest || !OwnView<View>()->SkipQuestInQuestList()) return OpenSortie(button);
    const auto answered = [touched = Engine::Ref<QuestBtnView>(&button)](int32_t index) {
        if (index == 1 && touched) OpenSortie(*touched);
    };
    SceneManager::AddScene(
        "Common.Dialog",
        std::make_shared<Common::Dialog::Argument>(
            TextTable::GetText("tower_next_floor_title"), TextTable::GetText("tower_next_floor_msg"), answered,
            Size::Medium,
            Buttons{Button::Close(),
                    {.color = Button::Color::Blue, .text = TextTable::GetText("tower_next_floor_btn")}}));
}

void Control::OnClickHelp() { Common::WebViewDialog::OpenHelp("help_tower"); }

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.tower_base = argument->tower_base;
    model.tower_data = argument->tower_data;
    model.callback = argument->callback;
}

}  // namespace Ivra::Scenes::Map::Quest::SelectTower

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::SelectTower::View)
VIEW_TEMPLATE("Prefabs/Map/quest_select_event_tower", Ivra::Scenes::Map::Quest::SelectTower::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::SelectTower)
