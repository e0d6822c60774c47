#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "scenes/shell/FooterMenu.h"
#include "scenes/shell/MapMenu.h"
#include "widgets/InfoScrollView.h"

namespace Ivra::Http::Chat {
struct SCChatData;
}

namespace Ivra::Scenes::Map {

// The frame that all screens outside battles share: the tabs at the bottom, the map menu's buttons above them, a line
// with the newest message of the guild's chat, a shadow for windows of the map, and two masks that keep touches away.
// There is one at a time. It outlives the screens; whoever leaves their world closes it. Its screens make their views
// in the layer BG, so that they lie below it.
class MainMenuView : public Engine::Component {
public:
    using State = MainMenu::FooterMenu::State;
    MEMBER_ENUM(ChatStatus, None, Wait, Request)

    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<MainMenu::FooterMenu> footer_menu;
    Engine::Ref<MainMenu::MapMenu> map_menu;
    Engine::Ref<Engine::SceneObject> screenMaskObj, mapMenuMaskObj;
    Engine::Ref<Common::InfoScrollView> infoView;
    Engine::OptionalRef<Engine::Button> infoBtn;
    Engine::Ref<Engine::SceneObject> shadow;
    Engine::Ref<Engine::Button> closeBtn;
    RECORD(MainMenuView, animator, footer_menu, map_menu, screenMaskObj, mapMenuMaskObj, infoView, infoBtn, shadow,
           closeBtn)

    bool isEventMap = false;          // the map shows an event's map
    float ChatInterval = 0;           // seconds until the chat is asked for news again
    int64_t LastChatRequestTime = 0;  // of the newest message that has come; 0 for none

    // The open one, made when there is none.
    static MainMenuView* Create();
    static MainMenuView* GetInstance() { return instance; }
    static void Close();
    static void SetActive(bool isActive);
    // Whether tabs and buttons lead anywhere.
    static void SetEnableMenus(bool enable);

    MainMenu::FooterMenu& footerMenu() const { return *footer_menu; }
    MainMenu::MapMenu& mapMenu() const { return *map_menu; }

    // Shows the menu for a screen, with its tab chosen.
    void SetState(State state);
    State GetState() const { return footerState; }
    // Without `closed`, the button keeps what it did.
    void MapShadowActive(bool active, std::function<void()> closed = {});
    void setMapMenuMask(bool isOn) { mapMenuMaskObj->SetActive(isOn); }
    void setScreenMask(bool isOn) { screenMaskObj->SetActive(isOn); }
    // Slides the menu in, or out of the way.
    void MenuFlameIn(bool isIn);

    // The guild's chat.
    void ReStartInfo() { infoView->ReStart(); }
    void SetInfoText(const Http::Chat::SCChatData& message);
    std::vector<std::shared_ptr<Http::Chat::SCChatData>> GetChatMessageList() const;
    void SetChatMessageList(const std::vector<std::shared_ptr<Http::Chat::SCChatData>>& messages);
    void ClearChatMessageList();
    void SetAutoUpdateChat(bool isOn) { auto_update_chat = isOn; }
    bool GetAutoUpdateChat() const { return auto_update_chat; }

    // Against double taps: true while the last guarded tap is less than six frames old; else this one counts.
    bool isLockEventExec();

protected:
    void OnFrame() override;

private:
    void Setup();
    void ShowInfo(const std::string& text);
    void OnClickInfo();
    void updateLock();
    void UpdateChat();

    static inline Engine::Ref<MainMenuView> instance;
    State footerState = State::None;
    bool isLock = false;
    int lockTimeCounter = 0;
    ChatStatus chat_status = ChatStatus::None;
    float chatPatience = 0;
    std::deque<std::shared_ptr<Http::Chat::SCChatData>> chat_message_queue;  // oldest first
    bool auto_update_chat = false;
};

}  // namespace Ivra::Scenes::Map
