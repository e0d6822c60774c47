/*
 * Shows the title's option menu and carries out the reset of the downloaded data. Most buttons
 * only lay another scene over this one; the view reports their clicks through callbacks that the
 * control fills in Setup. The data reset asks first, then empties the caches and enters Term,
 * whose handler changes to the scene "Boot".
 */
#include "scenes/startup/title/OptionMenu.h"

#include "assets/bundles/Manager.h"
#include "assets/sound/SoundManager.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/startup/performance/PerformanceOption.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::Title::Option {

using IVKT::Scene::UI::Indicator;
using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;

// View

View* View::Create() {
    return CreateReady<View>("Prefabs/Title/popup_title_option", [](View& view) { view.Setup(); });
}

void View::Setup() {
    using TextTable = ZLKIT::Text::Manager;
    Setup(TextTable::GetText("title_option_title"), "", {}, Common::Dialog::Size::Default, {});
    SetupButton(*btnAccountTransfer, "title_option_button_account_transfer", onClickAccountTransfer);
    SetupButton(*btnAccountTransferIdView, "title_option_button_account_transfer_id_view",
                onClickAccountTransferIdView);
    SetupButton(*btnAccountReset, "title_option_button_account_reset", onClickAccountReset);
    SetupButton(*btnDataReset, "title_option_button_data_reset", onClickDataReset);
    SetupButton(*btnCancel, "common_close", onClickCancel);
    // Opens its scene directly instead of through a callback of the control. The true sets
    // isDisableAuto_ in the argument.
    btnPerfomance->Setup(TextTable::GetText("setting_option_first_performance_title"), [] {
        SceneManager::AddScene("Setting.Option.Performance",
                               std::make_shared<Setting::Option::Performance::Argument>(true));
    });
    // Without an account there is no transfer id to show and nothing to reset. The other buttons
    // stay usable.
    if (!Context::Account().empty()) return;
    btnAccountTransferIdView->EnableButton(false);
    btnAccountReset->EnableButton(false);
}

// Control

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    // The inner lambda keeps the pointer and not the text, so pass only string literals, which
    // last as long as the program.
    const auto open = [](const char* scene) { return [scene] { SceneManager::AddScene(scene); }; };
    View& view = *OwnView<View>();
    view.onClickCancel = [this] { OnClickClose(); };
    view.onClickAccountTransfer = open("Title.AccountTransfer.Attention");
    view.onClickAccountReset = open("Title.AccountReset");
    view.onClickDataReset = [this] { OnClickDataReset(); };
    // Goes with the view, which disables this button under the same condition.
    if (!Context::Account().empty()) view.onClickAccountTransferIdView = open("Title.AccountTransfer.Setting");
}

void Control::OnClickDataReset() {
    // The control may be gone when the answer comes, hence the Ref and its test. Only button 1
    // deletes.
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (self && button == 1) self->AllDeleteAssetBundle();
    };
    Common::Dialog::Open("assetbundle_delete_title", "assetbundle_delete_msg", answered, Common::Dialog::Size::Large,
                         Common::Dialog::Button::OkCancel());
}

// The indicator started here keeps running until Term_Init stops it. Term is set last, so the
// scene changes only after everything has been cleared. Whatever else is kept of the downloaded
// data has to be cleared before that line.
void Control::AllDeleteAssetBundle() {
    Indicator::Start(true);
    IVKT::Sound::SoundManager::Cleanup();
    ZLKIT::Ab::Manager::RemoveCaches();
    Context::data().resourcesContainer().Clear();
    Util::ImageResourceManager::ClearIcon();
    Context::data().WordLogicInstance()->ClearWordMaster();
    Context::DisposeWordDictionaryManagerAndDeleteFile();
    mode_->set(State::Term);
}

void Control::Term_Init() {
    Indicator::Stop(true);
    SceneManager::ChangeSceneNoReturn("Boot");
}

}  // namespace Ivra::Scenes::Title::Option

REGISTER_COMPONENT(Ivra::Scenes::Title::Option::View)
VIEW_TEMPLATE("Prefabs/Title/popup_title_option", Ivra::Scenes::Title::Option::View)
REGISTER_SCENE(Ivra::Scenes::Title::Option)
