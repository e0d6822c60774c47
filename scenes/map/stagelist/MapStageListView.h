#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/resources/BundleLoad.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/Tweens.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/map/scene/EventShortcutIcon.h"
#include "scenes/map/stagelist/MapListView.h"
#include "scenes/map/stagelist/StageListView.h"

namespace Ivra::Scenes::Map {

// The panel below the world: the list of maps and, beside it, that of the stages of the chosen one. They slide in turn
// into the panel, and the world behind follows with its camera. What the player chooses goes to the owner's callbacks.
class MapStageListView : public IVKT::Scene::ViewBase {
public:
    MEMBER_ENUM(StageSelectType, Map, Stage, Quest)
    MEMBER_ENUM(ListStatus, Wait, Move)

    std::function<void()> onMapBack, onClickHelpAdv, onClickPresent, onClickExchange, onClickMenu;
    std::function<void(const AreaButtonData&)> onClickMapSelect;
    std::function<void(const StageButtonData&)> onClickQuestSelect;

    Engine::Ref<Engine::Canvas> canvas;
    Engine::Ref<Engine::Animator> animator_dialog;
    Engine::Ref<Engine::Transform> frame;
    Engine::Ref<Engine::ScrollView> scroll;
    Engine::Ref<Engine::Transform> root_scroll_content_map, root_scroll_content_stage;
    Engine::Ref<MapListView> map_list_view;
    Engine::Ref<StageListView> stage_list_view;
    Engine::Ref<Engine::Button> btnBack, menuBtn;
    Engine::OptionalRef<Engine::SceneObject> badge;
    Engine::Ref<Engine::Button> btnPresent;
    Engine::Ref<Engine::SceneObject> presentBadge;
    Engine::Ref<Engine::Text> presentNum;
    Engine::Ref<Engine::Button> btnHelpAdv, btnExchange;
    Engine::Ref<EventShortcutIcon> eventShortcut;
    // For story maps without islands: the map's picture, or that of an area.
    Engine::Ref<Engine::RawImage> keyVisual, background;
    Engine::Ref<GUITweenAlphaCanvasGroup> blackScreen;
    RECORD(MapStageListView, canvas, animator_dialog, frame, scroll, root_scroll_content_map, root_scroll_content_stage,
           map_list_view, stage_list_view, btnBack, menuBtn, badge, btnPresent, presentBadge, presentNum, btnHelpAdv,
           btnExchange, eventShortcut, keyVisual, background, blackScreen)

    static MapStageListView* Create();
    static MapStageListView* GetInstance() { return instance; }

    void SetupMapList(std::shared_ptr<Model> model);
    // Ignored while the lists slide.
    void SetupStageList(const std::vector<StageButtonData>& stages);
    void FocusLatestStage();
    // The stages of one of the maps that lie open here.
    void FocusMap(int32_t mapId);
    void SetBadge();
    void SetBackground(const Util::Ab::DataPtr& picture);
    // Shows the main menu over the map until the player closes it.
    void ActivateMainMenu();
    void ReleaseProductionAreaButton();
    bool BackButtonEnable() const { return btnBack->IsInteractable(); }
    void SetBackButtonEnable(bool isEnabled) { btnBack->SetInteractable(isEnabled); }

protected:
    virtual void Setup();
    void OnFrame() override { UpdatePositionScrollContets(); }

private:
    void LayOut();
    void SetMapStageListUI();
    void OnClickBack();
    void OnClickMapSelect(const AreaButtonData& area);
    void UpdatePositionScrollContets();
    void Slide(float way);
    void ShowGenokaiPicture(bool isMapPicture);
    void CloseMainMenu();

    static inline Engine::Ref<MapStageListView> instance;

    StageSelectType stageSelectType = StageSelectType::Map;
    StageSelectType lastStageSelectType = StageSelectType::Map;
    ListStatus listStatus = ListStatus::Wait;
    std::shared_ptr<Model> mapModel;
    bool isGenokai = false;
    double backToMapsAt_ = -1;
};

}  // namespace Ivra::Scenes::Map
