#include "scenes/startup/title_safety/TitleSafety.h"

#include "assets/bundles/Manager.h"
#include "assets/requests/AssetManager.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "assets/sound/SoundManager.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/resources/StampCache.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog_error/Model.h"
#include "scenes/startup/downloads/Downloader.h"

namespace Ivra::Scenes::TitleSafety {

using Util::Context;
using ZLKIT::Ab::Manager;
using TextTable = ZLKIT::Text::Manager;

// View

View* View::Create() {
    if (!instance) {
        instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Title/TitleSafety");
        if (instance) instance->Setup();
    }
    return instance;
}

void View::Setup() {
    btnStart->onClick.AddListener(this, [this] {
        if (const auto callback = onClickStart) callback();
    });
    txtSafety->SetText(TextTable::GetText("title_safety"));
    objStartButtonSetActive(false);
}

// Control

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnInit() {
    Common::CommonServices::current.closeMenus();
    BgmPlayer::Stop();
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    mode_->set(State::Init);
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
    view_ = nullptr;
}

void Control::Init_Init() {
    view_->onClickStart = [this] { OnClickStart(); };
    scene_->enableBack = false;
    InitAssetBundle();
}

void Control::InitAssetBundle() {
    IVKT::Asset::AssetManager::Cleanup();
    Manager::UnloadAll(true);
    Manager::Clear();
    Context::data().resourcesContainer().Clear();
    error_assetbundle_init = false;

    const Engine::Ref<Control> self = this;
    Manager::LoadInitializeData(
        true, false,
        [self] {
            if (!self || self->error_assetbundle_init) return;
            Manager::SaveHashFile();
            self->mode_->set(State::AssetDownload);
        },
        [self](const std::string&, const ZLKIT::Ab::Exception&) {
            if (self && !std::exchange(self->error_assetbundle_init, true))
                self->OpenFailure(&Control::InitAssetBundle);
        });
}

void Control::OpenFailure(void (Control::*again)()) {
    using namespace Common;
    const auto closed = [self = Engine::Ref<Control>(this), again](int32_t) {
        if (self) (self->*again)();
    };
    const char* const cause =
        AssetBundle::Downloader::IsStorageFull() ? "common_storage_full" : "common_connect_failed";
    ZLKIT::Scene::Manager::AddScene(
        "Common.DialogError",
        std::make_shared<DialogError::Argument>(TextTable::GetText("error_connect_title"), TextTable::GetText(cause),
                                                nullptr, closed, 0, Dialog::Size::Medium, Dialog::Button::Close()));
}

void Control::DownloadTextAssets() {
    const Engine::Ref<Control> self = this;
    Context::Instance()->TextInitialize(
        [self] {
            if (self) self->DownloadInitialAsset();
        },
        [self] {
            if (self) self->OpenFailure(&Control::DownloadTextAssets);
        });
}

void Control::DownloadInitialAsset() {
    const auto missing = AssetBundle::Downloader::Missing("init_download");
    if (missing.empty()) {
        LetStart();
        return;
    }
    const auto end = [self = Engine::Ref<Control>(this)] {
        // What could not be fetched is asked for again.
        if (self && AssetBundle::Downloader::Missing("init_download").empty()) {
            self->LetStart();
        } else if (self) {
            self->OpenFailure(&Control::DownloadInitialAsset);
        }
    };
    ZLKIT::Scene::Manager::AddScene("AssetBundle.Downloader", std::make_shared<AssetBundle::Downloader::Argument>(
                                                                  missing, true, false, nullptr, end));
}

void Control::LetStart() {
    Manager::SaveHashFile();
    view_->objStartButtonSetActive(true);
    scene_->enableBack = true;
}

void Control::OnClickStart() {
    view_->onClickStart = nullptr;
    mode_->set(State::InitSEPlayer);
}

void Control::InitSEPlayer_Init() {
    SePlayer::Initialize();
    mode_->set(State::Term);
}

void Control::Term_Init() {
    Manager::SaveHashFile();
    IVKT::Scene::SceneBase::ChangeSceneTransition("Title", nullptr, nullptr, {}, true);
    mode_->set(State::None);
}

// Scene

void Scene::OnInitScene() {
    ZLKIT::Scene::Manager::ClearStack();
    control_->OnInit();
    if (!std::exchange(isFirstBoot, false)) startCoroutineWaitBeforeStartScene("UnloadYield", Unload());
}

Engine::Routine Scene::Unload() {
    Util::Stamp::StampCache::GetInstance().DisposeCache();
    IVKT::Sound::SoundManager::Cleanup();
    co_await IVKT::ResourceManager::Unload();
}

void Scene::OnBackScene() { Context::ApplicationQuit({}); }

}  // namespace Ivra::Scenes::TitleSafety

REGISTER_COMPONENT(Ivra::Scenes::TitleSafety::View)
VIEW_TEMPLATE("Prefabs/Title/TitleSafety", Ivra::Scenes::TitleSafety::View)
REGISTER_SCENE(Ivra::Scenes::TitleSafety)
