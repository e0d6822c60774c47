/*
 * Runs the panel that slides between a list of maps and a list of stages. Create builds the single
 * instance and wires its buttons, and SetupMapList must then supply the model that most other
 * calls read. Choosing a list only sets stageSelectType and the scroll's content; the update in
 * each frame moves both lists until the chosen one is in place. Maps for which isGenokai holds
 * also change their picture behind a black screen during the slide, while for others the icons in
 * the world are updated.
 */
#include "scenes/map/stagelist/MapStageListView.h"

#include <utility>

#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/map/world/MapAreaManager.h"
#include "scenes/map/world/MapView.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Map {

using Util::Context;

MapStageListView* MapStageListView::Create() {
    // Later calls get the same panel and skip Setup, which would otherwise add the button handlers
    // a second time.
    if (instance) return instance;
    // The main menu comes over it.
    instance = ZLKIT::GUI::Manager::Create<MapStageListView>("Prefabs/Map/map_stage_list", nullptr, "", "",
                                                             ZLKIT::GUI::Layer::BG);
    if (instance) instance->Setup();
    return instance;
}

void MapStageListView::Setup() {
    animator_dialog->SetTrigger("entry");
    map_list_view->onClickMap = [this](const AreaButtonData& area) { OnClickMapSelect(area); };
    stage_list_view->onClickStage = [this](const StageButtonData& stage) {
        if (onClickQuestSelect) onClickQuestSelect(stage);
    };
    btnBack->onClick.Add([this] { OnClickBack(); });
    // The pairs hold the addresses of the callback members, not copies, so the owner can set or
    // change a callback after Create has returned.
    for (const auto& [button, callback] : {std::pair(menuBtn.Get(), &onClickMenu),
                                           {btnHelpAdv, &onClickHelpAdv},
                                           {btnPresent, &onClickPresent},
                                           {btnExchange, &onClickExchange}}) {
        button->onClick.Add([callback] {
            // Calls a copy, so the callback may replace or clear the member while it runs.
            if (const auto click = *callback) click();
        });
    }
    LayOut();
    SetMapStageListUI();
}

// The panel takes the lower part of the screen and goes on a little below it.
void MapStageListView::LayOut() {
    constexpr float kShare = 0.6f, kBelow = 50;
    // On a canvas 1000 units high, the frame is anchored at 600 and is 650 tall; the extra 50 is
    // the part below the screen.
    const float height = canvas->transform->Size().y * kShare;
    frame->SetAnchoredPosition({0, height});
    frame->SetSize({frame->Size().x, height + kBelow});
}

void MapStageListView::SetMapStageListUI() {
    // An event map offers help and exchange, any other map the presents; btnPresent and the other
    // two are never on together.
    const bool isAdventure = Context::data().GetQuestProgress()->eventProgress->isEvent();
    btnPresent->gameObject->SetActive(!isAdventure);
    btnHelpAdv->gameObject->SetActive(isAdventure);
    btnExchange->gameObject->SetActive(isAdventure);
}

void MapStageListView::SetupMapList(std::shared_ptr<Model> model) {
    mapModel = std::move(model);
    isGenokai = mapModel->IsGenokai();
    keyVisual->gameObject->SetActive(isGenokai);
    blackScreen->gameObject->SetActive(isGenokai);
    background->gameObject->SetActive(false);
    // Drops the last map's picture first, so that it doesn't show while the new one loads.
    keyVisual->SetTexture(nullptr);
    if (isGenokai) StartRoutine(Util::ImageResourceManager::LoadTextureFromAB(keyVisual, mapModel->BannerName()));

    const std::vector<AreaButtonData> areas = mapModel->AreaButtonList();
    // A lone map needs no choice, so its stages come up at once. The list of maps isn't filled on
    // this path, and if it holds no cells, OnClickBack leaves the map at once.
    if (areas.size() == 1 && !mapModel->IsStoryMap()) {
        SetupStageList(mapModel->GetStageButtonDataList(areas.front().mapId));
    } else {
        map_list_view->Setup(areas);
    }
}

void MapStageListView::SetupStageList(const std::vector<StageButtonData>& stages) {
    // An empty list is refused unless isGenokai holds, because the branch for the world reads
    // stages.front(). A call during a slide is dropped, not queued.
    if (listStatus == ListStatus::Move || (stages.empty() && !isGenokai)) return;
    // Names only the goal. UpdatePositionScrollContets does the sliding in the frames that follow.
    stageSelectType = StageSelectType::Stage;
    scroll->StopMovement();
    scroll->content = root_scroll_content_stage.Get();
    if (isGenokai) {
        if (mapModel->IsFocusStoryStage()) SetBackground(mapModel->GetAreaBackground(-1));
    } else if (MapView* const world = MapView::GetInstance()) {
        const int32_t mapId = stages.front().mapId;
        const MapAreaManager* const map = world->GetAreaManager(mapId);
        // Icons are set up only where the world has this map and the map has a quest icon. The
        // stage list is filled either way.
        if (map && map->IconManager().HasQuestIcon()) {
            if (mapModel->StoryStageList.empty()) {
                world->SetupStageIcon(true, mapId);
            } else {
                world->SetupStageIcon(mapId);
            }
        }
    }
    stage_list_view->Setup(stages);
    // From its top, wherever another land's list was left.
    root_scroll_content_stage->SetAnchoredPosition({root_scroll_content_stage->AnchoredPosition().x, 0});
}

void MapStageListView::FocusMap(int32_t mapId) {
    if (!mapModel || mapModel->IsStoryMap()) return;
    const auto stages = mapModel->GetStageButtonDataList(mapId);
    if (!stages.empty()) SetupStageList(stages);
}

void MapStageListView::FocusLatestStage() {
    const auto& cells = map_list_view->MapCellViews();
    // Takes the first cell for the latest map, so it relies on the order in which AreaButtonList
    // gives the areas. Without cells it does nothing.
    if (!cells.empty()) SetupStageList(mapModel->GetStageButtonDataList(cells.front()->Id()));
}

void MapStageListView::OnClickBack() {
    constexpr double kDoubleTap = 0.75;  // its second tap isn't meant to leave the map
    // Leaves the map if the list of maps is already chosen, or if it has no cells and so there is
    // nothing to go back to.
    if (stageSelectType != StageSelectType::Stage || map_list_view->MapCellViews().empty()) {
        const auto back = onMapBack;
        // After a return to the maps at 10.0 seconds, a tap at 10.5 is ignored and one at 10.8
        // leaves. The initial -1 lets the first tap through even at time 0, as 0 - (-1) is more
        // than 0.75.
        if (back && Engine::Time::UnscaledNow() - backToMapsAt_ > kDoubleTap) back();
        return;
    }
    backToMapsAt_ = Engine::Time::UnscaledNow();
    stageSelectType = StageSelectType::Map;
    scroll->StopMovement();
    scroll->content = root_scroll_content_map.Get();
    if (MapView* const world = MapView::GetInstance()) {
        world->ResetTarget();
        world->SetupStageIcon(false, 0);
    }
}

void MapStageListView::OnClickMapSelect(const AreaButtonData& area) {
    // Starts loading the picture before the owner is told, so it is already on its way when the
    // owner opens the area's stages.
    SetBackground(mapModel->GetAreaBackground(area.storyAreaId));
    if (const auto select = onClickMapSelect) select(area);
}

void MapStageListView::UpdatePositionScrollContets() {
    constexpr float kStep = 100;  // units a frame
    // Acts once for each change of list. A fade still playing is stopped here, as Slide would
    // otherwise see it playing and not start one for the new direction.
    if (isGenokai && stageSelectType != lastStageSelectType && blackScreen->IsPlaying()) {
        lastStageSelectType = stageSelectType;
        blackScreen->Stop();
    }
    // Worked out afresh in each frame: Slide sets Move again while there is still way to go, and
    // that keeps SetupStageList from changing the lists meanwhile.
    listStatus = ListStatus::Wait;
    if (stageSelectType == StageSelectType::Stage) {
        // Both lists are steered by the one that should end at 0. With the stages at x = 300,
        // three frames take them to 200, 100 and 0, and the next frame leaves them there.
        if (root_scroll_content_stage->LocalPosition().x > 0) Slide(-kStep);
    } else if (root_scroll_content_map->LocalPosition().x < 0) {
        Slide(kStep);
    }
}

void MapStageListView::Slide(float way) {
    listStatus = ListStatus::Move;
    // Both contents move by the same step, so the distance between them stays the same.
    for (Engine::Transform* const content : {root_scroll_content_map.Get(), root_scroll_content_stage.Get()}) {
        content->SetLocalPosition(content->LocalPosition() + Engine::Vector3{way, 0, 0});
    }
    // Slide runs in each frame of the movement, so a fade under way must be left alone or it would
    // start over each time.
    if (!isGenokai || blackScreen->IsPlaying()) return;
    constexpr float kFade = 0.2f;
    // A positive way moves the lists to the right, back to the maps, and so asks for the map's
    // picture.
    blackScreen->Restart(1, kFade, GUITween::PlayType::_Default,
                         [this, isToMaps = way > 0] { ShowGenokaiPicture(isToMaps); });
}

// Behind the black screen, which goes away then.
void MapStageListView::ShowGenokaiPicture(bool isMapPicture) {
    constexpr float kFade = 0.2f;
    keyVisual->gameObject->SetActive(isMapPicture);
    background->gameObject->SetActive(!isMapPicture);
    // Blackened while hidden, so that on its next showing it stays dark until SetBackground has a
    // texture and turns it white.
    if (isMapPicture) background->SetColor({0, 0, 0, 1});
    blackScreen->Restart(0, kFade, GUITween::PlayType::_Default, {});
}

void MapStageListView::SetBackground(const Util::Ab::DataPtr& picture) {
    if (!picture) return;
    // Holds the image's reference instead of this, and checks it, because the load may end after
    // the panel has gone. Without a texture the colour is left as it is.
    const auto shown = [image = background] {
        if (image && image->GetTexture()) image->SetColor({1, 1, 1, 1});
    };
    StartRoutine(Util::ImageResourceManager::LoadTextureFromAB(background, picture->name, shown));
}

void MapStageListView::SetBadge() {
    // Needs the model, so SetupMapList has to come before this, and before CloseMainMenu, which
    // ends here.
    const std::string presents = mapModel->PresentNoticeNumText();
    if (badge) badge->SetActive(mapModel->HasMenuBadge());
    presentBadge->SetActive(!presents.empty());
    presentNum->SetText(presents);
}

void MapStageListView::ReleaseProductionAreaButton() {
    for (const auto& cell : map_list_view->MapCellViews()) {
        // Can be called on all cells, since PlayReleaseAnim passes over those whose status isn't
        // RELEASE.
        if (cell) cell->PlayReleaseAnim();
    }
}

void MapStageListView::ActivateMainMenu() {
    MainMenuView* const menu = MainMenuView::Create();
    menu->gameObject->SetActive(true);
    MainMenu::MapMenu& buttons = menu->mapMenu();
    buttons.SetActiveBtnAll(true);
    buttons.SetEnableMapMenu(true);
    buttons.SetUIStatus_MapMenu(true);
    menu->footerMenu().SetEnableFooterMenu(true);
    // Keeps a reference to the panel and checks it, since the main menu may outlast the panel.
    menu->MapShadowActive(true, [self = instance] {
        if (self) self->CloseMainMenu();
    });
}

void MapStageListView::CloseMainMenu() {
    // Uses GetInstance, not Create, so that closing never builds a menu.
    MainMenuView* const menu = MainMenuView::GetInstance();
    if (!menu) return;
    MainMenu::MapMenu& buttons = menu->mapMenu();
    buttons.SetEnableMapMenu(false);
    buttons.SetUIStatus_MapMenu(false);
    buttons.SetActiveBtnLive(false);
    buttons.SetActiveBtnInvite(false);
    menu->footerMenu().SetEnableFooterMenu(false);
    menu->MapShadowActive(false);
    menu->gameObject->SetActive(false);
    Engine::EventSystem::NoteNewFront();
    // Reads the model again, so the badges show what has changed while the menu lay over the map.
    SetBadge();
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapStageListView)
VIEW_TEMPLATE("Prefabs/Map/map_stage_list", Ivra::Scenes::Map::MapStageListView)
