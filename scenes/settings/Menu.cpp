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
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/shell/profile/Argument.h"
#include "scenes/startup/transfer/Inheriting.h"

namespace Ivra::Scenes::Setting {

using Map::Entrance;
using Map::MainMenuView;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

struct Entry {
    const char* label;
    const char* scene;                             // that it leads to; nullptr where a tap does more
    std::function<Engine::Value()> argument = {};  // none: that of a plain dialog
    void (*click)() = nullptr;
};

const Entry kEntries[] = {
    {"setting_community", "Setting.Community"},
    {"setting_contact", "Setting.Contact"},
    {"setting_setting", "Setting.Option"},
    {"setting_word_dictionary", nullptr, {}, &WordDictionary::Open},
    {"setting_user_name", "Map.Profile",
     [] { return std::make_shared<Map::Profile::Argument>(std::function<void()>()); }},
    {"setting_item", "Setting.ItemList", [] { return std::make_shared<ItemList::Argument>(); }},
    {"setting_inheriting", "Setting.Inheriting",
     [] { return std::make_shared<Inheriting::Argument>(nullptr, Common::Dialog::Closed()); }},
    {"setting_download", nullptr, {}, &OfferBatchDownload},
    {"setting_gacha", "Setting.GachaHistory"},
    {"setting_cp", "Setting.CP"},
};

// Web pages: the keys of their address and of their name.
constexpr std::pair<const char*, const char*> kPages[] = {{"setting_help", "setting_help"},
                                                          {"setting_user_policy", "setting_user_policy"},
                                                          {"setting_right_android", "setting_right"},
                                                          {"setting_privacy_policy", "setting_privacy_policy"},
                                                          {"setting_credit", "setting_credit"}};

void Leave(const char* scene) { IVKT::Scene::SceneBase::ChangeSceneTransition(scene, {}, nullptr, {}, true); }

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
    for (const Entry& entry : kEntries) {
        if (entry.click) view_->Add(entry.label, entry.click);
        if (!entry.scene || !Entrance::Exists(entry.scene)) continue;
        view_->Add(entry.label, [&entry] {
            Entrance::Open(entry.scene,
                           entry.argument ? entry.argument() : std::make_shared<Common::Dialog::Argument>());
        });
    }
    for (const auto& [page, label] : kPages) {
        const std::string address = Context::data().GetWebViewURLBase(page), title = TextTable::GetText(label);
        if (address.empty()) continue;
        view_->Add(label, [address, title] {
            Entrance::Open("Common.WebViewDialog",
                           std::make_shared<Common::WebViewDialog::Argument>(address, title, true));
        });
    }
    view_->Add("setting_option_title", [] { Leave("TitleSafety"); });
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
