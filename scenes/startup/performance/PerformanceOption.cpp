/*
 * Lets the player edit the graphics options one by one, or ask for a new measurement. Each change
 * is stored and applied at once, and the flush follows when the view is destroyed. View knows
 * nothing of scenes: its button calls `onClickReCalc`, which Control sets while it runs. After a
 * confirmed question Control notes the next scene and enters Term, where Scene carries out the
 * change.
 */
#include "scenes/startup/performance/PerformanceOption.h"

#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/startup/performance/PerformanceCheck.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes::Setting::Option::Performance {

using Util::Context;
using Prefs = PrefsManager::OptionPrefs;
using TextTable = ZLKIT::Text::Manager;

namespace {

// One of the levels among which the player chooses.
struct Choice {
    Engine::Toggle& toggle;
    // Both the number that is stored and the one passed to `apply`.
    int32_t level;
};

// Shows the stored level first, so that opening the dialog changes nothing.
void SetupChoices(View& view, std::initializer_list<Choice> choices, const char* key, int32_t initially,
                  const std::function<void(int32_t level)>& apply) {
    const int32_t stored = PrefsManager::GetInt(key, initially, true);
    // All toggles are set before the first listener is added. A stored level that is not among the
    // choices leaves every toggle off: 0, for example, fits neither 1 nor -1 for the stage
    // quality.
    for (const Choice& choice : choices) choice.toggle.SetOnSilently(choice.level == stored);
    for (const Choice& choice : choices) {
        // Copies the key, the function and the level, because the list of choices ends with the
        // call while the listener stays with the view.
        choice.toggle.onValueChanged.AddListener(&view, [key, apply, level = choice.level](bool isOn) {
            // Switching a toggle off is no choice in itself; the one switched on stores the new
            // level.
            if (!isOn) return;
            PrefsManager::SetInt(key, level);
            apply(level);
        });
    }
}

}  // namespace

// View

View* View::Create(bool isDisableAuto) {
    return CreateReady<View>(
        "Prefabs/Setting/Option/option_performance", [=](View& view) { view.Setup(isDisableAuto); }, "Setting.Dialog");
}

void View::Setup(bool isDisableAuto) {
    Setup(TextTable::GetText("setting_option_performance"), "", {}, Common::Dialog::Size::Default, {});
    // The same four levels that the automatic check works with, which stores 0, -1 or -2. The
    // callback can ignore its argument because the level is already stored when it runs.
    SetupChoices(*this, {{*high_toggle, 1}, {*normal_toggle, 0}, {*low_toggle, -1}, {*lowest_toggle, -2}},
                 Prefs::RESOLUTION_LEVEL, Prefs::DEFAULT_RESOLUTION_LEVEL,
                 [](int32_t) { QualityManager::ResolutionSet(); });
    SetupChoices(*this, {{*stage_high_toggle, 1}, {*stage_low_toggle, -1}}, Prefs::STAGE_QUALITY,
                 Prefs::DEFAULT_STAGE_QUALITY,
                 [](int32_t level) { Context::StageQuality = static_cast<StageQuality>(level); });
    SetupChoices(*this, {{*effect_high_toggle, 1}, {*effect_low_toggle, -1}}, Prefs::EFFECT_QUALITY,
                 Prefs::DEFAULT_EFFECT_QUALITY,
                 [](int32_t level) { Context::EffectQuality = static_cast<EffectQuality>(level); });

    const auto text = [](const char* key) { return TextTable::GetText(key); };
    playerAnim->SetBtnText(text("setting_option_battle_hand_on"), text("setting_option_battle_hand_off"));
    cutinAnim->SetBtnText(text("setting_option_battle_cutin_on"), text("setting_option_battle_cutin_off"));
    SetupCheck(*enemyAnim, Prefs::ENEMY_ANIM_OPTION, Prefs::DEFAULT_ENEMY_ANIM, Context::EnemyAnimation);
    SetupCheck(*playerAnim, Prefs::PLAYER_ANIM_OPTION, Prefs::DEFAULT_PLAYER_ANIM, Context::PlayerAnimation);
    SetupCheck(*cutinAnim, Prefs::CUTIN_ANIM_OPTION, Prefs::DEFAULT_CUTIN_ANIM, Context::CutinAnimation);
    SetupCheck(*mapEffects, Prefs::MAP_EFFECTS_OPTION, Prefs::DEFAULT_MAP_EFFECTS, Context::MapEffects);

    btnReCalc->gameObject->SetActive(!isDisableAuto);
    if (isDisableAuto) {
        // The width is kept and the height is fixed for the layout without the button. The
        // decoration takes the whole size of the frame, so the two must be changed together.
        const Engine::Vector2 size{dlgFlame->Size().x, 920};  // the options alone
        dlgFlame->SetSize(size);
        imgBaseDeco->transform->SetSize(size);
    }
    SetupButton(*btnReCalc, "setting_option_auto_setting_title", onClickReCalc);
}

void View::SetupCheck(Common::CheckButton& button, const char* key, bool initially, bool& value) {
    button.SetBtnStat(PrefsManager::GetBool(key, initially, true));
    // `value` is captured by reference and must outlive the view; the callers pass static flags of
    // Context.
    button.btn().onClick.AddListener(this, [&button, key, &value] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        // The new state comes from the stored flag, not from the button. If true is stored, a
        // click sets the live flag to false, shows the button as off and stores false, so all
        // three agree again.
        value = !PrefsManager::GetBool(key, false);
        button.SetBtnStat(value);
        PrefsManager::SetBool(key, value);
    });
}

// Writes the changes out once, on closing, instead of at every click.
void View::OnDestroy() { Engine::Settings::Flush(); }

// Control

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    // The view takes the flag once, while it is created, so ReceiveArgument must have put it into
    // the model before.
    if (!view_) view_ = View::Create(Own<Model>().isDisableAuto);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->onClickReCalc = [this] { OnClickReCalc(); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    // The callback holds a bare `this`, so it must not stay in the view once the control has
    // stopped. The view may already be gone here, hence the test.
    if (view_) OwnView<View>()->onClickReCalc = nullptr;
}

void Control::OnClickReCalc() {
    using Common::Dialog::Button;
    // Drops the target of an earlier question, so that an old one cannot be left over.
    nextScene.clear();
    nextSceneArg = nullptr;
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t button) {
        // Any answer but 1 leaves the options open and unchanged. The control may have been
        // destroyed while the question was showing, so it is tested first.
        if (!self || button != 1) return;
        self->nextScene = "PerformanceCheck";
        // Without an action to run, the check goes from its result dialog straight on to
        // "Connection".
        self->nextSceneArg = std::make_shared<PerformanceCheck::Argument>(nullptr, "Connection", nullptr);
        self->mode_->set(State::Term);
    };
    const Common::Dialog::Buttons buttons{
        {.color = Button::Color::Brown, .text = TextTable::GetText("common_stop"), .onClick = {}},
        {.color = Button::Color::Blue, .text = TextTable::GetText("setting_option_auto_setting_btn"), .onClick = {}}};
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                         TextTable::GetText("setting_option_auto_setting_title"),
                                                         TextTable::GetText("setting_option_auto_setting_msg"),
                                                         answered, Common::Dialog::Size::Medium, buttons));
}

// Entered from the confirmed question, which has set both values beforehand.
void Control::Term_Init() { scene_->OnNextScene(nextScene, nextSceneArg); }

// Scene

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().isDisableAuto = argument->isDisableAuto_;
}

}  // namespace Ivra::Scenes::Setting::Option::Performance

REGISTER_COMPONENT(Ivra::Scenes::Setting::Option::Performance::View)
VIEW_TEMPLATE("Prefabs/Setting/Option/option_performance", Ivra::Scenes::Setting::Option::Performance::View)
REGISTER_SCENE(Ivra::Scenes::Setting::Option::Performance)
