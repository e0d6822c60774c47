#pragma once

#include <memory>
#include <utility>

#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes {

// Opens the shared dialog with two texts of the text table.
inline void OpenDialog(const char* title, const char* message, Common::Dialog::Closed closed, Common::Dialog::Size size,
                       Common::Dialog::Buttons buttons) {
    using ZLKIT::Text::Manager;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Common::Dialog::Argument>(Manager::GetText(title), Manager::GetText(message),
                                                                    std::move(closed), size, std::move(buttons)));
}

// The device couldn't keep the account that the server gave it, so it goes on with the one it had, if any.
inline void SayAccountNotStored(Common::Dialog::Closed closed) {
    OpenDialog("account_not_stored_title", "account_not_stored_msg", std::move(closed), Common::Dialog::Size::Default,
               {Common::Dialog::Button::Close()});
}

}  // namespace Ivra::Scenes
