/*
 * Switches the loading display and the touch lock together. Enable does the switching only when
 * the state changes, and maskOn creates the display the first time it is needed and keeps it for
 * later use. The display type is chosen beforehand with setType and lasts for one showing.
 */
#include "scenes/hub/loading/NowLoading.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/hub/events/EventManager.h"

namespace Ivra::Scenes::Loading {

void NowLoading::Enable(bool set_enable) {
    if (set_enable != isEnable()) {
        enabled = set_enable;
        maskOn(set_enable);
        // Must follow maskOn, which may just have created the display.
        if (loading) loading->SetEnableMask(type == DispType::Black);
    }
    // An infinite wait may itself wait for a dialog to close.
    if (set_enable && loading)
        loading->canvas->sortingLayer = IVKT::Scene::UI::Indicator::IsInfinite() ? "FgCutIn" : "FgUI";
    // Reset last, because the mask above still depends on the type.
    if (!set_enable) type = DispType::None;
}

void NowLoading::maskOn(bool enable) {
    Connection::EventManager::setEnableScreenTouch(!enable);
    if (!loading) {
        using ZLKIT::GUI::Manager;
        loading = Manager::Create<NowLoadingContents>("Prefabs/Connection/Load_event_info", nullptr, "", "",
                                                      ZLKIT::GUI::Layer::System);
    }
    if (loading) loading->Enable(enable);
}

}  // namespace Ivra::Scenes::Loading

REGISTER_COMPONENT(Ivra::Scenes::Loading::NowLoadingContents)
VIEW_TEMPLATE("Prefabs/Connection/Load_event_info", Ivra::Scenes::Loading::NowLoadingContents)
