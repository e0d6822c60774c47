#include "scenes/events/Help.h"

#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Map {

void OpenHelpPage(const std::string& key) {
    namespace Dialog = Common::Dialog;
    using TextTable = ZLKIT::Text::Manager;
    auto page = std::make_shared<Dialog::Argument>(TextTable::GetText(key), TextTable::GetText(key + "_text"), nullptr,
                                                   Dialog::Size::Large, Dialog::Buttons{Dialog::Button::Close()});
    page->isScroll = true;
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", page);
}

}  // namespace Ivra::Scenes::Map
