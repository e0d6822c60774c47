/*
 * Runs the start page for players without a guild: it prepares the menu, reports a lost guild and
 * wires three buttons. OnInit switches the menus off, OnStart builds the view and runs Setup once,
 * and the buttons work only between StartControl and StopControl. News about the lost guild waits
 * in the shared Context and is emptied as it is read.
 */
#include "scenes/guild/pre_guild/Scene.h"

#include "api/tutorial/TutorialDef.h"
#include "assets/sound/BgmPlayer.h"
#include "data/context/Context.h"
#include "data/settings/GuildNews.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/guild/Util.h"
#include "scenes/guild/banish/Argument.h"
#include "scenes/guild/build/Argument.h"
#include "scenes/guild/search/Argument.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Guild::PreGuild {

using Ivra::Util::Context;
using Map::MainMenuView;
using Tutorial::TutorialManager;
using SceneManager = ZLKIT::Scene::Manager;

void Control::OnInit() {
    SceneManager::ClearStack();
    BgmPlayer::Play(Context::data().BgmHome, 0.5f);
    MainMenuView::SetEnableMenus(false);
}

void Control::OnStart() {
    // Setup hangs on this test as well: it runs once for each view, not each time control returns.
    if (view_) return;
    view_ =
        ZLKIT::GUI::Manager::Create<View>("Prefabs/Guild/pre_guild_top", nullptr, "Guild", "", ZLKIT::GUI::Layer::BG);
    Setup();
}

// The menu and the player's info come first, since the steps after them may leave early or open
// something on top.
void Control::Setup() {
    enum KickType { Removed = 1, Dissolved = 2 };
    MainMenuView::Create()->SetState(MainMenuView::State::Guild);
    Map::PlayerInfoManager::Show(Map::PlayerInfoManager::Type::Simple);
    // Whoever comes back from the guilds that he has found goes on searching.
    if (Context::data().AddAppointmentScene("Guild.GuildSearch")) return;
    // Taking the value and leaving 0 makes the news appear once: a 2 opens the dissolution dialog,
    // and the next visit finds 0. When the search opens above instead, this line isn't reached and
    // the news waits for a later visit.
    const int32_t news = std::exchange(Context::data().guildKickType, 0);
    // Storing a default record overwrites the saved news as well. This happens for every value but
    // 0, even one that has no dialog below.
    if (news != 0) Setting::GuildNews{}.Store();
    if (news == Removed) OpenKickDialog();
    if (news == Dissolved) OpenDissolutionDialog();
}

void Control::OpenKickDialog() {
    // The message is taken out along with the news, so it cannot turn up again with a later
    // removal.
    const std::string message = std::exchange(Context::data().guildKickMsg, "");
    // Without words from the guild a standard dialog is enough; otherwise a scene of its own shows
    // them.
    if (Util::IsNullString(message)) return Util::OpenDialog("guild_confirm_banished_title", "guild_confirm_banished");
    SceneManager::AddScene("Guild.Banish", std::make_shared<Banish::Argument>(message));
}

void Control::OpenDissolutionDialog() {
    Util::OpenDialog("guild_confirm_dissolution_title", "guild_confirm_dissolution", {}, {},
                     {Common::Dialog::Button::Close()}, Common::Dialog::Size::Medium);
}

void Control::StartControl() {
    MainMenuView::SetEnableMenus(true);
    const auto explained = [self = Engine::Ref<Control>(this)] {
        if (self) self->SetupUI(true);
    };
    // If a tutorial starts, the buttons stay dead until it calls back; if none does, they are
    // wired at once.
    if (!TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_GUILD, explained)) SetupUI(true);
}

void Control::StopControl() {
    MainMenuView::SetEnableMenus(false);
    SetupUI(false);
}

void Control::SetupUI(bool isEnabled) {
    // The tutorial's callback and StopControl may both come when there is no view.
    if (!view_) return;
    // Handlers are dropped in both cases, so disabling means having none, and enabling twice
    // leaves just one each.
    view_->btnSearch->onClick = view_->btnBuild->onClick = view_->btnHelp->onClick = nullptr;
    if (!isEnabled) return;
    view_->btnSearch->onClick = [] {
        SceneManager::AddScene("Guild.GuildSearch", std::make_shared<GuildSearch::Argument>());
    };
    view_->btnBuild->onClick = [] {
        // Founding a guild replaces this scene by a transition, while the search is laid on top of
        // it.
        IVKT::Scene::SceneBase::ChangeSceneTransition("Guild.Build", std::make_shared<Build::Argument>(nullptr));
    };
    view_->btnHelp->onClick = &Util::OpenHelp;
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

void Scene::OnStartControl() {
    // Going back is allowed only while this scene has control, in step with the buttons.
    enableBack = true;
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

}  // namespace Ivra::Scenes::Guild::PreGuild

REGISTER_COMPONENT(Ivra::Scenes::Guild::PreGuild::View)
VIEW_TEMPLATE("Prefabs/Guild/pre_guild_top", Ivra::Scenes::Guild::PreGuild::View)
REGISTER_SCENE(Ivra::Scenes::Guild::PreGuild)
