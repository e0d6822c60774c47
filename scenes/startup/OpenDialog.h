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

}  // namespace Ivra::Scenes
