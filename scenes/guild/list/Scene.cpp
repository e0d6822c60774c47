/*
 * Shows the guilds of the argument in a scroll list that uses its rows again for other guilds.
 * Control builds the list once in OnStart and binds each row to an index in guildList.
 * StartControl and StopControl leave the handlers in place and only switch a flag, which both
 * click methods test. A tap on a row opens that guild, and closing goes back to the search with
 * the conditions it had.
 */
#include "scenes/guild/list/Scene.h"

#include "api/guild/Guild.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/guild/Argument.h"
#include "scenes/guild/Util.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Guild::GuildList {

void GuildItemView::SetContents(const Http::Guild::GuildData& guild) {
    if (guild.leader) Util::ShowIcon(iconImg, guild.leader->card_id);
    // The row may have shown another guild before, so a missing leader has to empty the name.
    leaderNameTxt->SetText(guild.leader ? guild.leader->name : "");
    guildNameTxt->SetText(guild.name);
    joinTxt->SetText(Util::GetJoinText(guild.cond_type));
    // Gives, for instance, "12/30" for 12 members out of 30 places.
    memberNumTxt->SetText(std::to_string(guild.member_num) + "/" + std::to_string(guild.max_member_num));
    Ivra::Util::ImageResourceManager::LoadFromAB(Util::GetPolicyImagePath(guild.cond_activity), policyImg);
}

void Control::OnStart() {
    if (view_) return;
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Guild/guild_list", nullptr, "Guild", "", ZLKIT::GUI::Layer::BG);
    view_->btnClose->onClick = [this] { OnClickClose(); };
    ZLKIT::GUI::ReuseScroll& list = *view_->reuseScroll;
    // A new row and a reused one are filled in the same way, so one function serves both events.
    list.onStartItem = list.onUpdateItem = [this](int index, Engine::SceneObject* object) {
        auto* const row = object->GetComponent<GuildItemView>();
        row->SetContents(*model_->arg->guildList[static_cast<size_t>(index)]);
        // A reused row still has the listener of its former guild. Left in place, a row that went
        // from index 0 to index 8 would open both guilds at one tap.
        row->guildBtn->onClick.RemoveListeners(this);
        row->guildBtn->onClick.AddListener(this, [this, index] { OnClickGuildItem(static_cast<size_t>(index)); });
    };
    // Comes after the callbacks are set, since they are what fills the rows.
    list.Setup(static_cast<int>(model_->arg->guildList.size()), view_->item, 0);
}

void Control::OnClickGuildItem(size_t index) {
    if (!isEnabled_) return;
    IVKT::Scene::SceneBase::ChangeSceneTransition(
        "Guild", std::make_shared<Guild::Argument>(model_->arg->guildList[index], LayoutType::Search, false));
}

void Control::OnClickClose() {
    if (!isEnabled_) return;
    // Stored before going back, so that the search opens with the conditions by which this list
    // was found.
    Ivra::Util::Context::data().SaveAppointmentScene("Guild.GuildSearch",
                                                     std::make_shared<GuildSearch::Argument>(model_->arg->searchPack));
    ZLKIT::Scene::Manager::BackSceneResultNothing();
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

// The menus stay off while the scene is being set up, until OnStartControl turns them on.
void Scene::OnInitScene() { Map::MainMenuView::SetEnableMenus(false); }

void Scene::OnStartControl() {
    enableBack = true;
    Map::MainMenuView::SetEnableMenus(true);
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    Map::MainMenuView::SetEnableMenus(false);
    control_->StopControl();
}

}  // namespace Ivra::Scenes::Guild::GuildList

REGISTER_COMPONENT(Ivra::Scenes::Guild::GuildList::GuildItemView)
REGISTER_COMPONENT(Ivra::Scenes::Guild::GuildList::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_list", Ivra::Scenes::Guild::GuildList::View)
REGISTER_SCENE(Ivra::Scenes::Guild::GuildList)
