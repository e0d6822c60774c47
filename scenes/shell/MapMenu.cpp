/*
 * Runs the buttons of the home screen and the world map from what the data store holds. Init binds
 * the taps and fills the badges; after that, the SetActive methods decide from notices, links and
 * events whether a button has a reason to appear, and load its picture and remaining time. Two
 * switches govern taps: enableMapMenu, which the main view turns off while screens change, and
 * isUIOn_ for the overlay buttons. Most taps open an overlay, while others lead to a browser, a
 * request to the server or another screen.
 */
#include "scenes/shell/MapMenu.h"

#include <algorithm>

#include "api/account/Account.h"
#include "api/account/Invitation.h"
#include "api/home/Home.h"
#include "api/infodata/InfoData.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/AnniversaryEventData.h"
#include "data/store/model/BattlePassData.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/home/Connect.h"
#include "scenes/home/battle_pass/Scene.h"
#include "scenes/map/scene/Connect.h"
#include "scenes/minigame/Start.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/missions/Argument.h"

namespace Ivra::Scenes::Map::MainMenu {

using TextTable = ZLKIT::Text::Manager;
using Mission::Pannel::kBeginnerBoard, Mission::Pannel::kEventBoard;
using Util::Context;
using Util::ImageResourceManager;

namespace {

// The kinds of links in `infoDataList`.
constexpr int32_t kLiveLink = 0, kInvitation = 2;

bool HasLink(int32_t type) {
    // An empty list gives false, which keeps the button for that kind of link hidden.
    return std::ranges::any_of(Context::data().infoDataList, [type](const auto& link) { return link->type == type; });
}

void OnClickMission() { Entrance::Open("Map.Mission", std::make_shared<Mission::Argument>()); }

void OnClickBegginerPanelMission() {
    Entrance::Open("Map.Mission.Pannel", std::make_shared<Mission::Pannel::Argument>(kBeginnerBoard));
}

void OnClickEventPanelMission() {
    Entrance::Open("Map.Mission.Pannel", std::make_shared<Mission::Pannel::Argument>(kEventBoard));
}

void OnClickLive() {
    // The first live link with an address wins; with none the tap does nothing.
    for (const auto& link : Context::data().infoDataList) {
        if (link->type == kLiveLink && !link->url.empty()) {
            IVKT::Common::Browser::Open(link->url);
            return;
        }
    }
}

}  // namespace

// The main view calls this once for each menu, after the tutorial. The anniversary button is
// missing here because its page depends on the event; SetActiveAnniversaryEvent binds it.
void MapMenu::Init() {
    enableMapMenu = true;
    BindGuarded(*btnMission, &OnClickMission);
    BindGuarded(*btnBeginnerPanelMission, &OnClickBegginerPanelMission);
    BindGuarded(*btnEventPanelMission, &OnClickEventPanelMission);
    BindGuarded(*btnLive, &OnClickLive);
    BindGuarded(*btnInviteFriend, &MapMenu::OnClickFriendInvite);
    BindGuarded(*btnMinigame, [this] { MiniGame::Start::OnClickMiniGame(*this); });
    BindGuarded(*btnBattlePass, &MapMenu::OnClickBattlePass);
    // Not guarded here, since OnClickAdventureInfo tests the lock itself.
    Bind(*btnAdvHowto, [this] { OnClickAdventureInfo(); });
    BindOverlay(*btnPresentBox, "Map.PresentBoxDialog");
    BindOverlay(*btnInfo, "Map.InfoDialog");
    BindOverlay(*btnEvolveInfo, "Map.EvolveInfoDialog");
    BindOverlay(*btnExchange, "Map.Exchange.ExchangeList");
    // BindOverlay marks its own buttons, but this one is bound by BindGuarded, which doesn't.
    Entrance::Mark(btnMission->gameObject, {"Map.Mission"});
    SetupBadge();
    SetupMenuBadge();
}

void MapMenu::Bind(Engine::Button& button, std::function<void()> click) {
    button.onClick.AddListener(this, [click = std::move(click)] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        click();
    });
}

void MapMenu::BindGuarded(Engine::Button& button, std::function<void()> click) {
    button.onClick.AddListener(this, [this, click = std::move(click)] {
        // Tested at the tap, not when binding, so locking and unlocking needs no new listeners.
        if (!enableMapMenu) return;
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        click();
    });
}

// The listener keeps the bare pointer, so the name must outlive the button; Init passes literals.
void MapMenu::BindOverlay(Engine::Button& button, const char* scene) {
    Entrance::Mark(button.gameObject, {scene});
    button.onClick.AddListener(this, [this, scene] {
        // Looks at isUIOn_ and not at enableMapMenu, so these buttons still answer after
        // SetEnableMenus(false).
        if (!isUIOn_) return;
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        Entrance::Open(scene, std::make_shared<Common::Dialog::Argument>());
    });
}

// Can be called again whenever notices change. A missing notice gives an empty text, which clears
// the old badge.
void MapMenu::SetupBadge() {
    const Util::IDataRepository& store = Context::data();
    const auto& present = store.presentNotice;
    badgePresent.Show(present ? Badge::CountText(present->notice_num) : "");
    const auto& mission = Context::data().homeworkNotice();
    badgeHomework.Show(mission ? Badge::CountText(mission->reward_num) : "");
    objHomeworkNew->SetActive(mission && !mission->caption.empty());
    badgeEvolution.Show(store.evoNaviNotice && store.evoNaviNotice->notice_num > 0 ? Badge::Attention : "");
    // Only a board that is showing now is refreshed, and it may vanish if its notice has run out.
    // The icon comes second, because SetupPanelIconImage skips an image that isn't active. A
    // hidden board isn't brought back here; SetActiveBtnAll(true) can do that.
    if (btnBeginnerPanelMission->transform->Parent()->gameObject->IsActiveSelf()) {
        SetActiveBtnBeginnerPanelMission(true);
        SetupPanelIconImage(*imageBegginerPanel, kBeginnerBoard, "spr_mission_panel01.png");
    }
    if (btnEventPanelMission->transform->Parent()->gameObject->IsActiveSelf()) {
        SetActiveBtnEventPanelMission(true);
        SetupPanelIconImage(*imageEventPanel, kEventBoard, "spr_mission_panel02.png");
    }
}

void MapMenu::SetupMenuBadge() {
    const auto& user = Context::data().user;
    // Without a user record the badges on the tabs stay as they were.
    if (!user) return;
    const auto& lottery = user->gacha_notice;
    badgeGacha.Show(lottery ? Badge::CountText(lottery->notice_num) : "");
    ribbonGacha.Show(lottery ? lottery->caption : "");
    const auto& shop = user->shop_notice;
    // The shop shows a plain mark for any number above 0, where the lottery above shows the count.
    badgeShop.Show(shop && shop->notice_num > 0 ? Badge::Attention : "");
    ribbonShop.Show(shop ? shop->caption : "");
}

// The five buttons in the loop follow isShown directly. For the methods below, true is merely a
// permission, and each still looks at its own data.
void MapMenu::SetActiveBtnAll(bool isShown) {
    for (Engine::Button* button :
         {btnMission.Get(), btnPresentBox.Get(), btnInfo.Get(), btnEvolveInfo.Get(), btnExchange.Get()}) {
        button->gameObject->SetActive(isShown);
    }
    SetActiveBtnBeginnerPanelMission(isShown);
    SetActiveBtnEventPanelMission(isShown);
    SetActiveBtnLive(isShown);
    SetActiveBtnInvite(isShown);
    SetActiveMiniGame(isShown);
    SetActiveAnniversaryEvent(isShown);
    SetActiveBattlePass(isShown);
    if (!isShown) SetActiveBtnAdvHowto(false);
}

// `number` is the board's place in the list of notices; a place beyond the end, or an empty one,
// hides the board. A notice_num of 2 with a reward_num of 0 shows the board without a mark, while
// 0 and 1 show both. The result tells the caller whether the board is up.
bool MapMenu::ShowBoard(const Badge& badge, Engine::SceneObject& board, size_t number) {
    const auto& notices = Context::data().panelMissionNotices();
    const auto notice = number < notices.size() ? notices[number] : nullptr;
    const bool isShown = notice && (notice->notice_num > 0 || notice->reward_num > 0);
    board.SetActive(isShown);
    badge.Show(isShown && notice->reward_num > 0 ? Badge::Attention : "");
    return isShown;
}

void MapMenu::SetActiveBtnBeginnerPanelMission(bool isShown) {
    Engine::SceneObject& board = *btnBeginnerPanelMission->transform->Parent()->gameObject;
    // Hidden first, so that passing false needs nothing more.
    board.SetActive(false);
    if (isShown) ShowBoard(badgePanelBeginnerMission, board, kBeginnerBoard);
}

void MapMenu::SetActiveBtnEventPanelMission(bool isShown) {
    Engine::SceneObject& board = *btnEventPanelMission->transform->Parent()->gameObject;
    // Board and term are both hidden before any check, so each early return below leaves nothing
    // stale on the screen.
    board.SetActive(false);
    objPanelMissionTerm->SetActive(false);
    const auto& notices = Context::data().panelMissionNotices();
    // ShowBoard makes the same test of the list, but the end time is read from the entry before
    // that.
    if (!isShown || notices.size() <= kEventBoard || !notices[kEventBoard]) return;
    const int64_t end = notices[kEventBoard]->end_ts;
    // An end of 0 means no end: this test is passed over, the board may show, and the line after
    // it returns before a term is written.
    if (end > 0 && ZLKIT::Common::Time::Manager::clientTime() > end) return;
    if (!ShowBoard(badgePanelEventMission, board, kEventBoard) || end <= 0) return;
    objPanelMissionTerm->SetActive(true);
    textPanelMissionTerm->SetText(Util::Static::GetRemainModelTransfer(end));
}

void MapMenu::SetActiveBattlePass(bool isShown) {
    // Stays hidden until the entry for the home screen and the event it names have both been
    // found. It is switched on last, when text and picture have been set.
    btnBattlePass->gameObject->SetActive(false);
    const auto& passes = Context::data().BattlePassRepository();
    if (!isShown || passes.GetHomeBattlePass().empty()) return;
    const auto& button = *passes.GetHomeBattlePass().front();
    const auto event = passes.GetBattlePassData(button.event_id);
    if (!event) return;
    ImageResourceManager::LoadFromAB(button.button_image_name, battlePassIconImage);
    // In milliseconds this is 31536000000, too much for 32 bits, hence the LL. A pass with 30 days
    // left shows its remaining time; one with 400 days left shows the button without it.
    constexpr int64_t kYear = 365LL * 24 * 3600 * 1000;
    const bool isEndNear = event->EndTs - ZLKIT::Common::Time::Manager::clientTime() < kYear;
    battlePassRemainTimeText->SetText(Util::Static::GetRemainModelTransfer(event->EndTs));
    battlePassRemainTimeText->transform->Parent()->gameObject->SetActive(isEndNear);
    btnBattlePass->gameObject->SetActive(true);
}

void MapMenu::OnClickBattlePass() {
    const auto running = Context::data().BattlePassRepository().GetInSessionBattlePassList();
    // With no pass in session the tap ends here, before anything is requested.
    if (running.empty()) return;
    // The callback holds its own copy of the first entry, since the list is local and gone when
    // the answer comes. The menus are locked after the change of scene has been asked for, not
    // while waiting.
    Home::Connect::RequestGetBattlePassDetail(running.front()->EventId, [event = running.front()] {
        const auto& detail = Context::data().BattlePassRepository().GetBattlePassDetail();
        ZLKIT::Scene::Manager::ChangeScene("Home.BattlePass",
                                           std::make_shared<Home::BattlePass::Argument>(event, detail));
        MainMenuView::SetEnableMenus(false);
    });
}

void MapMenu::SetupPanelIconImage(Engine::Image& image, size_t number, const char* defaultIcon) {
    const auto& icons = Context::data().panelIconImages;
    // A missing entry or an inactive image leaves the picture alone; an entry with an empty name
    // gets the default icon.
    if (number >= icons.size() || !image.IsActive()) return;
    ImageResourceManager::LoadFromAB(icons[number].empty() ? defaultIcon : icons[number], &image);
}

void MapMenu::SetActiveBtnLive(bool isShown) { btnLive->gameObject->SetActive(isShown && HasLink(kLiveLink)); }

void MapMenu::SetActiveBtnInvite(bool isShown) {
    btnInviteFriend->gameObject->SetActive(isShown && HasLink(kInvitation));
}

void MapMenu::SetActiveMiniGame(bool isShown) {
    const auto& icon = Context::data().miniGameIcon;
    btnMinigame->gameObject->SetActive(isShown && icon);
    if (!isShown) return;
    // Asked to show, but there is no game: the button is hidden already, and the kept results are
    // dropped. Merely hiding the button leaves them.
    if (!icon) return MiniGame::Start::ForgetResults();
    ImageResourceManager::LoadFromAB(icon->icon_name, imgMinigame);
    timeMinigame->Set(icon->minigame_end_ts);
}

void MapMenu::SetActiveAnniversaryEvent(bool isShown) {
    const auto& events = Context::data().AnniversaryEventRepository();
    const auto& event = events.GetAnniversaryEventData();
    const bool isOpen = isShown && event && events.IsOpenAnniversaryEvent();
    btnAnniversaryEvent->gameObject->SetActive(isOpen);
    // This method binds the button anew each time it shows it. Without clearing, every call would
    // add one more page to open on a single tap.
    btnAnniversaryEvent->onClick.Clear();
    if (!isOpen) return;
    ImageResourceManager::LoadFromAB(event->IconImagePath, imgAnniversaryEventIcon);
    textAnniversaryEventTerm->SetText(Util::Static::GetRemainModelTransfer(event->EventEndTs));
    // The address is put together now and kept by value, so the tap doesn't depend on the event
    // still being in the store.
    Bind(*btnAnniversaryEvent, [address = Context::ServerUrl() + event->WebviewURL] {
        Entrance::Open("Common.WebViewDialog", std::make_shared<Common::WebViewDialog::Argument>(address, "", true));
    });
}

void MapMenu::OnClickFriendInvite() {
    const Util::IDataRepository& store = Context::data();
    Map::Connect::RequestQivaInvite(
        store.friendInviteCampaignId, Context::GetPlatform(),
        [](const auto& answer) {
            // Without an answer neither the browser nor the dialog opens.
            if (!answer) return;
            // An address of the game itself isn't opened in the browser. The dialog with the link
            // follows in both cases.
            if (!IVKT::Common::Browser::IsOfGame(answer->invite_url)) IVKT::Common::Browser::Open(answer->invite_url);
            ShowInvitation();
        },
        true);
}

// For friends whom no page can reach.
void MapMenu::ShowInvitation() {
    const std::string link = std::string(ZLKIT::HttpRequest::Qiva::kInvitation) + Context::UserId();
    // The link is copied into the action, because the dialog stays open after this method has
    // returned.
    const auto copy = [link] { ZLKIT::Common::NativePlugin::Clipboard::SetTextToClipboard(link); };
    using Button = Util::ScreenServices::Button;
    Util::ScreenServices::current.openDialog(
        {.title = TextTable::GetText("setting_friend"),
         .msg = TextTable::GetText("menu_invite_link", {link}),
         .buttons = {{TextTable::GetText("setting_user_id_copy"), Button::Color::Blue, copy},
                     {TextTable::GetText("common_close")}}});
}

void MapMenu::OnClickAdventureInfo() {
    // Needs a living main view. The double-tap lock is asked first and taken by asking, so a tap
    // on a disabled menu starts it as well.
    if (MainMenuView::GetInstance()->isLockEventExec() || !enableMapMenu) return;
    Entrance::Open("Map.EventDetail.EventAdventureDialog", std::make_shared<Common::Dialog::Argument>());
}

void MapMenu::OnClickReturnMapTop() {
    if (MainMenuView::GetInstance()->isLockEventExec() || !enableMapMenu) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Util::IDataRepository& store = Context::data();
    // The same way home as a tap on the lit map tab: the status becomes TOP and the adventure map
    // is switched off before the screen is loaded. Event progress may be missing here, so it is
    // tested.
    store.SaveMapStatus = Util::IDataRepository::MAP_STATUS::TOP;
    if (const auto event = store.getEventProgress()) event->setAdventureMap(false);
    IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", {}, nullptr, {}, true);
}

}  // namespace Ivra::Scenes::Map::MainMenu

REGISTER_COMPONENT(Ivra::Scenes::Map::MainMenu::MapMenu)
