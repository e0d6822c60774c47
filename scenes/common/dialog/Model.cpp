#include "scenes/common/dialog/Model.h"

#include <memory>
#include <utility>

#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common::Dialog {

namespace {

Button Make(Button::Color color, const char* textKey) {
    return {.color = color, .text = ZLKIT::Text::Manager::GetText(textKey), .onClick = {}};
}

}  // namespace

Button Button::Close() { return Make(Color::Brown, "common_close"); }
Button Button::Cancel() { return Make(Color::Brown, "common_close"); }
Button Button::Retry() { return Make(Color::Brown, "error_connect_retry_btn"); }
Button Button::ReStart() { return Make(Color::Brown, "error_forced_title_btn"); }

std::vector<Button> Button::OkCancel() { return {Make(Color::Brown, "common_cancel"), Make(Color::Blue, "common_ok")}; }

void Open(const std::string& titleKey, const std::string& messageKey, Closed closed, Size size, Buttons buttons) {
    using ZLKIT::Text::Manager;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Argument>(titleKey.empty() ? "" : Manager::GetText(titleKey), Manager::GetText(messageKey),
                                   std::move(closed), size, std::move(buttons)));
}

void Tell(const std::string& titleKey, const std::string& messageKey, Closed closed) {
    Open(titleKey, messageKey, std::move(closed), Size::Medium, {Button::Close()});
}

std::vector<Button> Button::Buy() { return {Make(Color::Brown, "common_stop"), Make(Color::Red, "shop_button_buy")}; }

}  // namespace Ivra::Scenes::Common::Dialog
