#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/object/OptionalRef.h"
#include "framework/ui/widgets/CustomToggle.h"

namespace Ivra::Http::Guild {
struct GuildTopResponse;
}

namespace Ivra::Scenes::Map::MainMenu {

// The bar of tabs at the bottom of the screens outside battles. A tab leads to its screen, also from the pages that
// light it, too; one whose screen can't be entered now jumps back.
class FooterMenu : public Engine::Component {
public:
    MEMBER_ENUM(State, None, Map, BringUp, Gacha, Shop, Etc, Guild)

    Engine::Ref<IVKT::GUI::CustomToggle> toggleMap, toggleBringUp, toggleGacha, toggleShop, toggleEtc, toggleGuild;
    Engine::OptionalRef<Engine::SceneObject> guildAttentionIcon;
    State stateFooter = State::None;
    std::function<void()> goToFirstPage;  // of the home screen, when its tab is tapped there
    RECORD(FooterMenu, toggleMap, toggleBringUp, toggleGacha, toggleShop, toggleEtc, toggleGuild, guildAttentionIcon)

    void Init();
    // Whether tabs lead anywhere; their look stays.
    bool EnableFooterMenu() const { return enableFooterMenu; }
    void SetEnableFooterMenu(bool enable) { enableFooterMenu = enable; }
    void FooterButtonState(State state);
    // Switches the tab of the present screen on again.
    void ResetToggle();
    void CheckGuildAttentionIcon();

private:
    struct Tab;
    static const Tab kTabs[];

    void OnSelect(const Tab& tab);
    void OnClickLit(const Tab& tab);
    void Open(const Tab& tab);
    bool IsUsable() const;
    // The tap itself, before the toggle changes.
    void OnClickMap();
    void GoToGuild();
    void CallbackGuildTopRequest(const std::shared_ptr<Http::Guild::GuildTopResponse>& answer, int32_t res_code);
    static void LockMenus();

    bool enableFooterMenu = true;
};

}  // namespace Ivra::Scenes::Map::MainMenu
