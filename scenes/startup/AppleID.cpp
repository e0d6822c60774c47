#include "scenes/startup/AppleID.h"

#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"

namespace AppleID {

void Manager::OnLoginFailed(const std::string&, Ivra::Scenes::Common::Dialog::Closed closed) {
    namespace Dialog = Ivra::Scenes::Common::Dialog;
    using ZLKIT::Text::Manager;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(
            Manager::GetText("common_confirm"), Manager::GetText("transfer_appleid_login_incomplete_message"),
            std::move(closed), Dialog::Size::Default, Dialog::Buttons{Dialog::Button::Close()}));
}

}  // namespace AppleID

REGISTER_COMPONENT(AppleID::Manager)
