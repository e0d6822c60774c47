#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "scenes/shell/Badge.h"
#include "widgets/TimeRemainingView.h"

namespace Ivra::Scenes::Map::MainMenu {

// The buttons that the main menu shows on the home screen and the world map: missions, presents, news and the like,
// with badges that tell where something is waiting. Whoever changes what the badges tell of asks for new ones.
class MapMenu : public Engine::Component {
public:
    Engine::Ref<Engine::Button> btnMission, btnPresentBox, btnInfo, btnEvolveInfo, btnExchange;
    // The boards of missions. The object around each button is what is shown or hidden.
    Engine::Ref<Engine::Button> btnBeginnerPanelMission, btnEventPanelMission;
    Engine::Ref<Engine::Image> imageBegginerPanel, imageEventPanel;
    Engine::Ref<Engine::SceneObject> objPanelMissionTerm;
    Engine::Ref<Engine::Text> textPanelMissionTerm;
    // Links out of the game, and the anniversary's page.
    Engine::Ref<Engine::Button> btnLive, btnInviteFriend, btnAnniversaryEvent;
    Engine::Ref<Engine::Image> imgAnniversaryEventIcon;
    Engine::Ref<Engine::Text> textAnniversaryEventTerm;
    Engine::Ref<Engine::Button> btnBattlePass;
    Engine::Ref<Engine::Image> battlePassIconImage;
    Engine::Ref<Engine::Text> battlePassRemainTimeText;
    Engine::Ref<Engine::Button> btnAdvHowto;  // how adventures go
    // Today's small game.
    Engine::Ref<Engine::Button> btnMinigame;
    Engine::Ref<Engine::Image> imgMinigame;
    Engine::Ref<TimeRemainingView> timeMinigame;
    Badge badgePresent, badgeHomework, badgeEvolution, badgePanelBeginnerMission, badgePanelEventMission;
    Badge badgeGacha, ribbonGacha, badgeShop, ribbonShop;  // these lie on the tabs
    Engine::Ref<Engine::SceneObject> objHomeworkNew;
    RECORD(MapMenu, btnMission, btnPresentBox, btnInfo, btnEvolveInfo, btnExchange, btnBeginnerPanelMission,
           btnEventPanelMission, imageBegginerPanel, imageEventPanel, objPanelMissionTerm, textPanelMissionTerm,
           btnLive, btnInviteFriend, btnAnniversaryEvent, imgAnniversaryEventIcon, textAnniversaryEventTerm,
           btnBattlePass, battlePassIconImage, battlePassRemainTimeText, btnAdvHowto, btnMinigame, imgMinigame,
           timeMinigame, badgePresent, badgeHomework, badgeEvolution, badgePanelBeginnerMission, badgePanelEventMission,
           badgeGacha, ribbonGacha, badgeShop, ribbonShop, objHomeworkNew)

    void Init();
    void SetEnableMapMenu(bool enable) { enableMapMenu = enable; }
    // Presents, news, the evolution guide and the exchange take taps, whatever the rest does.
    void SetUIStatus_MapMenu(bool isOn) { isUIOn_ = isOn; }

    // From the data store's notices, and from the player's record.
    void SetupBadge();
    void SetupMenuBadge();

    // What has nothing to show stays hidden. The button for adventures is hidden with the others, but not shown.
    void SetActiveBtnAll(bool isShown);
    void SetActiveBtnAdvHowto(bool isShown) { btnAdvHowto->gameObject->SetActive(isShown); }
    void SetActiveBtnBeginnerPanelMission(bool isShown);
    void SetActiveBtnEventPanelMission(bool isShown);
    void SetActiveBtnLive(bool isShown);
    void SetActiveBtnInvite(bool isShown);
    void SetActiveMiniGame(bool isShown);
    void SetActiveAnniversaryEvent(bool isShown);
    void SetActiveBattlePass(bool isShown);

    // Back to the home screen.
    void OnClickReturnMapTop();
    // The page with the link that brings a friend. The settings have a button for it, too.
    static void OnClickFriendInvite();

private:
    void Bind(Engine::Button& button, std::function<void()> click);
    // The same, but deaf while the menu is locked.
    void BindGuarded(Engine::Button& button, std::function<void()> click);
    void BindOverlay(Engine::Button& button, const char* scene);
    static bool ShowBoard(const Badge& badge, Engine::SceneObject& board, size_t number);
    static void SetupPanelIconImage(Engine::Image& image, size_t number, const char* defaultIcon);
    static void ShowInvitation();
    void OnClickAdventureInfo();
    static void OnClickBattlePass();

    bool enableMapMenu = true;
    bool isUIOn_ = true;
};

}  // namespace Ivra::Scenes::Map::MainMenu
