#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/Routine.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/home/CharactorView.h"
#include "scenes/home/FunctionButton.h"
#include "scenes/home/Model.h"
#include "scenes/home/StoryMapSelect.h"
#include "scenes/shell/Badge.h"

namespace Ivra::Http::Quest {
struct QuestTicker;
}

namespace Ivra::Scenes::Home {

// The home screen: three pages side by side (the leader with the way into the world, the other quests, the chapters of
// the story) before a landscape that moves along more slowly. What a tap does is its controller's business.
class View : public IVKT::Scene::ViewBase {
public:
    // The kinds of the server's lines for the screen.
    enum TICKER_TYPE : int32_t { NORMAL = 1, TRIAL, BRINGUP, AMULET, TOWER, EVENT, ADVENTURE, OTHER, BG, BGM };

    struct HomePageControl {
        Engine::Ref<Engine::Transform> rectTransform;    // carries the pages
        Engine::Ref<Engine::Transform> bgRectTransform;  // carries the landscape
        std::vector<Engine::Ref<Engine::SceneObject>> pageRoot;
        RECORD(HomePageControl, rectTransform, bgRectTransform, pageRoot)
    };

    HomePageControl pageControl;
    Engine::Ref<Engine::Image> imgBG;
    Engine::Ref<CharactorView> charactorView;
    // The ways on from the first page.
    Engine::Ref<Engine::Button> btnNormal, btnMulti, btnOtherQuest, btnEventList;
    Engine::Ref<Engine::Image> imageNormal, imgMulti, imgOtherQuest, imageEventList;
    Engine::Ref<Engine::Image> imageFormerEvent;  // behind the next one, while that fades in
    Engine::Ref<Map::MainMenu::Ticker> tickerNormal, tickerOtherQuest, tickerEvent;
    Map::Badge badgeGuildMulti;  // rooms of the player's guild are waiting
    Engine::Ref<Engine::SceneObject> objEventListBadge;
    Engine::Ref<TimeRemainingView> eventTime;
    Engine::Ref<Engine::Animator> aminEventList;  // "start_page1", "move_page2" and so on: where the event list stands
    Engine::Ref<Engine::Animator> animEventListButton;  // swings while there are events
    // The second page.
    Engine::Ref<FunctionButton> bringUpRoot, amuletRoot, towerRoot, adventureRoot;
    Engine::Ref<Engine::Button> btnTrial;
    Engine::Ref<Engine::Image> imageTrial;
    Engine::Ref<Map::MainMenu::Ticker> tickerTrial;
    Engine::Ref<Engine::SceneObject> badgeTrial;
    std::vector<Engine::Ref<Engine::Image>> trialIconImage;  // who is to be met there
    Engine::Ref<Engine::Button> btnReturnHome;
    Engine::Ref<StoryMapSelectListView> storyMapSelectListView;
    RECORD(View, pageControl, imgBG, charactorView, btnNormal, btnMulti, btnOtherQuest, btnEventList, imageNormal,
           imgMulti, imgOtherQuest, imageEventList, imageFormerEvent, tickerNormal, tickerOtherQuest, tickerEvent,
           badgeGuildMulti, objEventListBadge, eventTime, aminEventList, animEventListButton, bringUpRoot, amuletRoot,
           towerRoot, adventureRoot, btnTrial, imageTrial, tickerTrial, badgeTrial, trialIconImage, btnReturnHome,
           storyMapSelectListView)

    std::function<void()> onClickNormal, onClickMulti, onClickOtherQuest, onClickTrial, onClickEventList,
        onClickCharaIllust;
    std::function<void(const Model::MapPtr& map)> onClickStoryMap;
    // With the entrance, and whether the finger came or went.
    std::function<void(FunctionButton& entrance)> onClickFunction;
    std::function<void(FunctionButton& entrance, bool isDown)> onPressFunction;

    static View* Create();
    static View* GetInstance() { return instance; }

    // `ended` comes when the page is there. The first page of a visit comes without a movement.
    void ChangePage(int32_t pageNum, bool isAnimation, std::function<void()> ended = {}, bool isInit = false);
    bool GetPageActiveStatus(int32_t pageNum) const;
    void UpdateDispChara();

    std::vector<FunctionButton*> Functions() const { return {towerRoot, amuletRoot, bringUpRoot, adventureRoot}; }
    // Locks and badges, as the data store has them now.
    void SetLockButtons();
    void SetEnableEventButton(bool isOpen);
    void SetEventBadgeStatus();
    void SetAmuletBadgeStatus();
    void SetTrialBadgeStatus();
    void SetStoryMapSelectList(Model& model);

protected:
    void OnFrame() override;

private:
    void Setup();
    void SetupMultiButton();
    void SetupTowerButton();
    void SetupAdventureButton();
    void SetupTrialIcon();
    // Whether a list is another than the player saw last.
    static bool CheckBadgeStatus(const char* prefsKey, int32_t badgeHash);
    void BgColorChange();
    void CharaScaleChange();
    void PlaceAt(float share);
    void EndPageChange();
    void SetActivePages(int32_t first, int32_t second);

    // See Tickers.cpp.
    void SetTicker();
    void ShowTicker(const Http::Quest::QuestTicker& ticker);
    void ShowBackground();
    void ShowEvent(const Http::Quest::QuestTicker& event);
    Engine::Routine CycleEvents(std::vector<std::shared_ptr<Http::Quest::QuestTicker>> events);

    static inline Engine::Ref<View> instance;
    bool pageAnimationStatus = false;
    float scrollDeltaTime = 0;
    Engine::Vector3 targetPos, originalPos, originalPos_BG;
    std::function<void()> onChangePageAnim;
};

}  // namespace Ivra::Scenes::Home
