/*
 * Shows a line of text for some seconds and sees to it that ShowInformation has only one on the
 * screen. The current line is held in a static reference shared by all callers, while lines made
 * directly by Create stay outside of this and last until their Close.
 */
#include "battle/view/common/InformationCommonView.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle::Common {

InformationCommonView* InformationCommonView::Create(Engine::Transform* parent, const std::string& message) {
    auto* view =
        ZLKIT::GUI::Manager::Create<InformationCommonView>("Prefabs/Battle/btl_information_text", parent, "Battle");
    if (view) view->txtMessage->SetText(message);
    return view;
}

void InformationCommonView::Close() {
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

// Text and anchor come by value, since the routine outlives the caller's arguments.
Engine::Routine InformationCommonView::ShowInformation(std::string message, Engine::Ref<Engine::Transform> anchor,
                                                       float seconds) {
    if (infoView) infoView->Close();
    infoView = nullptr;
    if (message.empty()) co_return;
    const Engine::Ref<InformationCommonView> shown = Create(anchor, message);
    infoView = shown;
    co_await Engine::Seconds{seconds};
    // Closes its own line, not infoView: if a second call came after 1 of 3 seconds, infoView is
    // already that call's line, which must stay for its full time.
    if (shown) shown->Close();
}

}  // namespace Ivra::Scenes::Battle::Common

REGISTER_COMPONENT(Ivra::Scenes::Battle::Common::InformationCommonView)
VIEW_TEMPLATE("Prefabs/Battle/btl_information_text", Ivra::Scenes::Battle::Common::InformationCommonView)
