#include "scenes/common/dialog/Model.h"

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

std::vector<Button> Button::Buy() { return {Make(Color::Brown, "common_stop"), Make(Color::Red, "shop_button_buy")}; }

}  // namespace Ivra::Scenes::Common::Dialog
