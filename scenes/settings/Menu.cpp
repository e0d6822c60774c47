#include "scenes/settings/Menu.h"

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/settings/Items.h"
#include "scenes/settings/MissingBundles.h"
#include "scenes/settings/dictionary/WordList.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/MapMenu.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/shell/profile/Argument.h"
#include "scenes/startup/transfer/Inheriting.h"

namespace Ivra::Scenes::Setting {

using Common::WebViewDialog::OpenHelp;
using Common::WebViewDialog::OpenPage;
using Map::MainMenuView;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

void Leave(const char* scene) { IVKT::Scene::SceneBase::ChangeSceneTransition(scene, {}, nullptr, {}, true); }
void Open(const char* scene, Engine::Value argument) { ZLKIT::Scene::Manager::AddScene(scene, std::move(argument)); }
void Open(const char* scene) { Open(scene, std::make_shared<Common::Dialog::Argument>()); }

constexpr const char* kFriend = "setting_friend";

// By their labels, which are keys of the text table.
constexpr std::pair<const char*, void (*)()> kButtons[] = {
    {kFriend, &Map::MainMenu::MapMenu::OnClickFriendInvite},
    {"setting_community", [] { Open("Setting.Community"); }},
    {"setting_help", [] { OpenHelp("setting_help"); }},
    {"setting_contact", [] { Open("Setting.Contact"); }},
    {"setting_setting", [] { Open("Setting.Option"); }},
    {"setting_dictionary", &WordDictionary::Open},
    {"setting_user_name",
     [] { Open("Map.Profile", std::make_shared<Map::Profile::Argument>(std::function<void()>())); }},
    {"setting_item", [] { Open("Setting.ItemList", std::make_shared<ItemList::Argument>()); }},
    {"setting_inheriting",
     [] { Open("Setting.Inheriting", std::make_shared<Inheriting::Argument>(nullptr, Common::Dialog::Closed())); }},
    {"setting_download", &OfferBatchDownload},
    {"setting_gacha", [] { Open("Setting.GachaHistory"); }},
    {"setting_cp", [] { Open("Setting.CP"); }},
    {"setting_user_policy", [] { OpenHelp("setting_user_policy"); }},
    {"setting_right", [] { OpenPage("setting_right_android", TextTable::GetText("setting_right")); }},
    {"setting_privacy_policy", [] { OpenHelp("setting_privacy_policy"); }},
    {"setting_credit", [] { OpenHelp("setting_credit"); }},
    {"setting_option_title", [] { Leave("TitleSafety"); }}};

}  // namespace

void View::Add(const char* label, std::function<void()> click) {
    BtnView* const view = btn.Instantiate(content_);
    view->gameObject->name = label;
    view->text->SetText(TextTable::GetText(label));
    view->button->onClick.Add([click = std::move(click)] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        click();
    });
}

void Control::OnStart() {
    if (view_) return;
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Setting/setting", nullptr, "Setting", "", ZLKIT::GUI::Layer::BG);
    for (const auto& [label, click] : kButtons) {
        if (label != kFriend || !Context::data().isFriendInv) view_->Add(label, click);
    }
    MainMenuView::Create()->SetState(MainMenuView::State::Etc);
    Map::PlayerInfoManager::Show(Map::PlayerInfoManager::Type::Simple);
}

void Scene::OnInitScene() {
    ZLKIT::Scene::Manager::ClearStack();
    BgmPlayer::Play(Context::data().BgmHome);
    MainMenuView::SetEnableMenus(false);
}

void Scene::OnStartControl() {
    enableBack = true;
    MainMenuView::SetEnableMenus(true);
}

void Scene::OnStopControl() {
    enableBack = false;
    MainMenuView::SetEnableMenus(false);
}

void Scene::OnBackScene() { Leave("Connection"); }

}  // namespace Ivra::Scenes::Setting

REGISTER_COMPONENT(Ivra::Scenes::Setting::BtnView)
REGISTER_COMPONENT(Ivra::Scenes::Setting::View)
VIEW_TEMPLATE("Prefabs/Setting/setting", Ivra::Scenes::Setting::View)
REGISTER_SCENE(Ivra::Scenes::Setting)
