/*
 * Takes the player from a check for missing "main_download" assets, through tutorial pages shown
 * during the download, to a one-time question about graphics options. Control runs this as a state
 * machine: it stays in None until the view exists, Init decides whether a download is needed, Wait
 * turns pages until it is done, and Setting enables the next button and may ask the question. The
 * answer arrives in a static callback, which stores a base set of options before opening another
 * dialog. Options go to PrefsManager, and those that running code reads are set in Context too.
 */
#include "scenes/startup/downloads/TutorialStart.h"

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/startup/performance/PerformanceOption.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes::AssetBundle::TutorialStart {

using Setting::PrefsManager;
using Tutorial::TutorialManager;
using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

constexpr const char* kTag = "main_download";
constexpr const char* kIsChecked = PrefsManager::Title::FLAG_PERFORMANCE_CHECKED;

}  // namespace

View* View::Create() {
    return CreateReady<View>("Prefabs/AssetBundle/asset_dl_tutorial_start", [](View& view) { view.Setup(); });
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    // A second start with the view in place must not send the state machine back to Init.
    if (view_) return;
    view_ = View::Create();
    // Set after the view is made, because the later states work on its pages.
    mode_->set(State::Init);
}

void Control::OnBack() { Context::ApplicationQuit({}); }

void Control::Init_Init() {
    // With nothing missing, Wait is skipped, and so is the StartPages call in Wait_Init. The
    // return matters: without it the lines below would start a download and replace Setting by
    // Wait.
    if (Downloader::Missing(kTag).empty()) {
        mode_->set(State::Setting);
        return;
    }
    Download(kTag, false);
    mode_->set(State::Wait);
}

void Control::Wait_Proc() {
    TurnPages();
    // The pages are turned before this test, so they also move in the frame that finishes the
    // download. Leaving Wait runs Wait_Term, which enables the page buttons.
    if (IsDownloaded()) mode_->set(State::Setting);
}

void Control::Setting_Init() {
    using namespace Common::Dialog;
    using TextTable = ZLKIT::Text::Manager;
    // Done before the flag is tested, so a player who was asked earlier can still go on.
    Pages().SetActiveBtnNext(true);
    if (PrefsManager::GetBool(kIsChecked, false, true)) return;
    const Buttons buttons{{.color = Button::Color::Brown,
                           .text = TextTable::GetText("setting_option_first_performance_manual"),
                           .onClick = {}},
                          {.color = Button::Color::Blue,
                           .text = TextTable::GetText("setting_option_first_performance_auto"),
                           .onClick = {}}};
    SceneManager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                TextTable::GetText("setting_option_first_performance_title"),
                                                TextTable::GetText("setting_option_first_performance_text"),
                                                &OnQualityAnswer, Size::Medium, true, false, buttons));
    PrefsManager::SetBool(kIsChecked, true);
}

// Answer 1 opens the dialog that lists the stored options; any other answer opens the dialog that
// edits them. Its argument `true` hides the button for a new measurement there.
void Control::OnQualityAnswer(int32_t button) {
    // Has to come before either dialog is opened, since both read the stored options while their
    // views are set up.
    StoreDefaultOptions();
    if (button == 1) {
        SceneManager::AddScene("PerformanceCheck.PerformanceDialog");
        return;
    }
    PrefsManager::SetBool(kIsChecked, true);
    SceneManager::AddScene("Setting.Option.Performance",
                           std::make_shared<Setting::Option::Performance::Argument>(true));
}

void Control::StoreDefaultOptions() {
    using Option = PrefsManager::OptionPrefs;
    PrefsManager::SetBool(Option::MAP_EFFECTS_OPTION, true);
    const struct {
        bool isOn;
        const char *key, *recommendedKey;
        // References into Context, so the loop below changes the live settings through the table.
        // The first row, for example, sets both enemy animation flags in Context to true and
        // stores true under both of its keys.
        bool &value, &recommended;
    } switches[] = {{true, Option::ENEMY_ANIM_OPTION, Option::RECOMMEND_ENEMY_ANIM_OPTION, Context::EnemyAnimation,
                     Context::RecommendEnemyAnimation},
                    {false, Option::PLAYER_ANIM_OPTION, Option::RECOMMEND_PLAYER_ANIM_OPTION, Context::PlayerAnimation,
                     Context::RecommendPlayerAnimation},
                    {false, Option::CUTIN_ANIM_OPTION, Option::RECOMMEND_CUTIN_ANIM_OPTION, Context::CutinAnimation,
                     Context::RecommendCutinAnimation}};
    for (const auto& option : switches) {
        option.value = option.recommended = option.isOn;
        PrefsManager::SetBool(option.key, option.isOn);
        PrefsManager::SetBool(option.recommendedKey, option.isOn);
    }
    Context::StageQuality = Context::RecommendStageQuality = StageQuality::Low;
    Context::EffectQuality = Context::RecommendEffectQuality = EffectQuality::High;
    PrefsManager::SetInt(Option::RESOLUTION_LEVEL, static_cast<int32_t>(ResolutionLevel::Normal));
    // The chosen and the recommended key get the same value, so that the player starts out on the
    // recommendation.
    for (const char* key : {Option::STAGE_QUALITY, Option::RECOMMEND_STAGE_QUALITY}) {
        PrefsManager::SetInt(key, static_cast<int32_t>(StageQuality::Low));
    }
    for (const char* key : {Option::EFFECT_QUALITY, Option::RECOMMEND_EFFECT_QUALITY}) {
        PrefsManager::SetInt(key, static_cast<int32_t>(EffectQuality::High));
    }
    // Takes no level as an argument, so RESOLUTION_LEVEL must be stored by now.
    Setting::Option::Performance::QualityManager::ResolutionSet();
}

void Control::OnClickNextScene() { Leave(TutorialDef::TUTORIAL_MAIN_ASSET_DL, TutorialManager::Step1); }

}  // namespace Ivra::Scenes::AssetBundle::TutorialStart

REGISTER_COMPONENT(Ivra::Scenes::AssetBundle::TutorialStart::View)
VIEW_TEMPLATE("Prefabs/AssetBundle/asset_dl_tutorial_start", Ivra::Scenes::AssetBundle::TutorialStart::View)
REGISTER_SCENE(Ivra::Scenes::AssetBundle::TutorialStart)
