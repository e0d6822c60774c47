/*
 * Turns taps on the bottom tabs into changes of screen. Each tab is one row of a table that ties a
 * state to a toggle and a scene. A tab that comes on and a tap on one already lit take separate
 * ways, but both end in Open; the map's lit tab has its own handler. The state given to
 * FooterButtonState says which tab belongs to the present screen, and a refused tap falls back to
 * it. Opening a tab locks the menus, save for the shop.
 */
#include "scenes/shell/FooterMenu.h"

#include "api/guild/Guild.h"
#include "api/user/User.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/guild/Argument.h"
#include "scenes/guild/Connect.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::MainMenu {

using IVKT::Scene::SceneBase;
using MAP_STATUS = Util::IDataRepository::MAP_STATUS;
using Tutorial::TutorialManager;
using Util::Context;

struct FooterMenu::Tab {
    State state;
    Engine::Ref<IVKT::GUI::CustomToggle> FooterMenu::*toggle;
    const char* scene;
    bool locksMenus = true;
};

// Init's listeners keep references to these rows, so they must live as long as any menu; a static
// table does.
const FooterMenu::Tab FooterMenu::kTabs[] = {
    {State::Map, &FooterMenu::toggleMap, "Connection"},    {State::BringUp, &FooterMenu::toggleBringUp, "BringUp"},
    {State::Gacha, &FooterMenu::toggleGacha, "GachaList"}, {State::Shop, &FooterMenu::toggleShop, "Shop", false},
    {State::Etc, &FooterMenu::toggleEtc, "Setting"},       {State::Guild, &FooterMenu::toggleGuild, "Guild.PreGuild"},
};

void FooterMenu::Init() {
    for (const Tab& tab : kTabs) {
        IVKT::GUI::CustomToggle* const toggle = this->*tab.toggle;
        toggle->SetGroup(GetComponent<Engine::ToggleGroup>());
        toggle->onValueChanged.AddListener(this, [this, &tab](bool isOn) {
            if (isOn) OnSelect(tab);
        });
        // This runs before the toggle changes, so IsOn tells whether the tab was lit already. A
        // tap on a dark tab is left to the listener above.
        toggle->onPointerClick = [this, &tab] {
            if ((this->*tab.toggle)->IsOn()) OnClickLit(tab);
        };
        Entrance::Mark(toggle->gameObject, {tab.scene});
    }
    // Must come after the loop, since it replaces the handler that the loop gave the map's tab.
    toggleMap->onPointerClick = [this] { OnClickMap(); };
}

void FooterMenu::OnSelect(const Tab& tab) {
    // A tab that is already the present one has nothing to open, and a locked one may not; both
    // just put the light back.
    if (tab.state == stateFooter || !IsUsable()) return ResetToggle();
    Open(tab);
}

void FooterMenu::OnClickLit(const Tab& tab) {
    const std::string& shown = ZLKIT::Scene::Manager::CurrentScene()->sceneId.name;
    const bool isGuild = tab.state == State::Guild && shown == "Guild";  // which takes the place of its tab's screen
    if (IsUsable() && shown != tab.scene && !isGuild) Open(tab);
}

bool FooterMenu::IsUsable() const { return enableFooterMenu && TutorialManager::IsTutorialMainComplete(); }

void FooterMenu::Open(const Tab& tab) {
    if (!Entrance::Exists(tab.scene)) {
        Entrance::SayClosed();
        return ResetToggle();
    }
    // A guild_id of 0 leads to the tab's own scene. A member's guild data is fetched first, and
    // the change of screen waits for the answer.
    if (tab.state == State::Guild && Context::data().user->guild_id != 0) {
        GoToGuild();
    } else {
        SceneBase::ChangeSceneTransition(tab.scene, {}, nullptr, {}, true);
    }
    if (tab.locksMenus) LockMenus();
}

void FooterMenu::OnClickMap() {
    if (!TutorialManager::IsTutorialMainComplete()) return;
    Util::IDataRepository& store = Context::data();
    // From another tab this only notes where to arrive; the toggle then comes on, and OnSelect
    // opens the screen.
    if (!toggleMap->IsOn()) {
        store.SaveMapStatus = MAP_STATUS::TOP;
        return;
    }
    if (!enableFooterMenu) return;
    if (store.SaveMapStatus != MAP_STATUS::NORMAL && store.SaveMapStatus != MAP_STATUS::ADVENTURE) {
        if (goToFirstPage) goToFirstPage();
        return;
    }
    // From a map back to the home screen.
    store.GetQuestProgress()->eventProgress->setAdventureMap(false);
    store.SaveMapStatus = MAP_STATUS::TOP;
    SceneBase::ChangeSceneTransition("Connection", {}, nullptr, {}, true);
    LockMenus();
}

void FooterMenu::GoToGuild() {
    Guild::Connect::RequestGuildData(
        [self = Engine::Ref<FooterMenu>(this)](const auto& answer, int32_t code, const auto&) {
            if (self) self->CallbackGuildTopRequest(answer, code);
        });
}

void FooterMenu::CallbackGuildTopRequest(const std::shared_ptr<Http::Guild::GuildTopResponse>& answer,
                                         int32_t res_code) {
    if (res_code != 0 || !answer) return ResetToggle();
    const auto argument =
        std::make_shared<Guild::Argument>(answer->guild_data, Guild::LayoutType::Top, answer->join_accept);
    SceneBase::ChangeSceneTransition("Guild", argument, nullptr, {}, true);
}

void FooterMenu::LockMenus() { MainMenuView::SetEnableMenus(false); }

void FooterMenu::FooterButtonState(State state) {
    // Must be set first, as ResetToggle looks for this state in the table.
    stateFooter = state;
    ResetToggle();
    CheckGuildAttentionIcon();
}

void FooterMenu::ResetToggle() {
    for (const Tab& tab : kTabs) {
        // Silently, so that OnSelect doesn't run again. With None no row matches, and the lights
        // stay as they are.
        if (tab.state == stateFooter) (this->*tab.toggle)->SetOnSilently(true);
    }
}

void FooterMenu::CheckGuildAttentionIcon() {
    const auto& user = Context::data().user;
    // A step of -1 shows the icon, 0 or 3 hides it, and so does a missing user or tutorial record.
    if (guildAttentionIcon) guildAttentionIcon->SetActive(user && user->tutorial && user->tutorial->step < 0);
}

}  // namespace Ivra::Scenes::Map::MainMenu

REGISTER_COMPONENT(Ivra::Scenes::Map::MainMenu::FooterMenu)
