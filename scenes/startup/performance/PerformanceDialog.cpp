/*
 * Fills a result panel with the graphics options in force when the panel is created. Create keeps
 * one shared view, and SetUp turns each value into a text key. The resolution comes from the
 * stored preferences and the rest from Context, so both must be written before the dialog opens.
 */
#include "scenes/startup/performance/PerformanceDialog.h"

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::PerformanceCheck::PerformanceDialog {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    // The texts are filled once, when the view is made; as long as it lives, later calls get it
    // back as it is.
    if (!instance) {
        instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Connection/Load_performance_result", nullptr,
                                                     "Setting.Dialog", "", ZLKIT::GUI::Layer::System);
        if (instance) instance->SetUp();
    }
    return instance;
}

void View::SetUp() {
    Setup(TextTable::GetText("performance_result_title"), "", {}, Common::Dialog::Size::Default, {});
    btnClose->Setup(TextTable::GetText("common_close"), [this] { Close(-1); });

    using Context = Util::Context;
    using Prefs = Setting::PrefsManager;
    const int32_t resolution = Prefs::GetInt(Prefs::OptionPrefs::RESOLUTION_LEVEL, 0);
    const auto show = [](Engine::Text& text, const char* key) { text.SetText(TextTable::GetText(key)); };
    // 1 reads as high, 0 as normal, -1 as low, and whatever lies below that as lowest.
    show(*txtResolution, resolution > 0     ? "setting_hi"
                         : resolution == 0  ? "setting_nomal"
                         : resolution == -1 ? "setting_low"
                                            : "setting_lowest");
    const auto showSwitch = [&](Engine::Text& text, bool isOn) { show(text, isOn ? "setting_on" : "setting_off"); };
    showSwitch(*txtMapPerformance, Context::MapEffects);
    showSwitch(*txtBattleMySide, Context::PlayerAnimation);
    showSwitch(*txtBattleCutIn, Context::CutinAnimation);
    showSwitch(*txtBattleEnemy, Context::EnemyAnimation);
    // Two texts cover this setting and the stage: any value other than High is shown as low.
    show(*txtBattleEffect, Context::EffectQuality == EffectQuality::High ? "setting_hi" : "setting_low");
    show(*txtStage, Context::StageQuality == StageQuality::High ? "setting_hi" : "setting_low");
}

}  // namespace Ivra::Scenes::PerformanceCheck::PerformanceDialog

REGISTER_COMPONENT(Ivra::Scenes::PerformanceCheck::PerformanceDialog::View)
VIEW_TEMPLATE("Prefabs/Connection/Load_performance_result", Ivra::Scenes::PerformanceCheck::PerformanceDialog::View)
REGISTER_SCENE(Ivra::Scenes::PerformanceCheck::PerformanceDialog)
