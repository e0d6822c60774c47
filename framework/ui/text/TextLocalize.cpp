#include "framework/ui/text/TextLocalize.h"

#include <utility>

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/text/TextHyphenation.h"
#include "framework/ui/text/TextManager.h"

namespace ZLKIT::GUI {

using TextTable = ZLKIT::Text::Manager;

void TextLocalize::SetKey(const std::string& value) {
    if (value == key) return;
    key = value;
    modify = true;
}

void TextLocalize::SetArgs(std::vector<std::string> values) {
    args = std::move(values);
    modify = true;
}

void TextLocalize::OnFrame() {
    if (std::exchange(modify, false)) UpdateText();
}

void TextLocalize::UpdateText() {
    if (!TextTable::Instance() || !TextTable::IsSetup()) return;
    const Engine::FormatArguments arguments(args.begin(), args.end());
    auto* view = GetComponent<Engine::Text>();
    if (auto* withIcon = dynamic_cast<TextWithIcon*>(view)) {
        TextManager::SetText(withIcon, key, arguments);
    } else if (auto* withRawImage = dynamic_cast<TextWithRawImage*>(view)) {
        TextManager::SetText(withRawImage, key, arguments);
    } else if (auto* breaker = GetComponent<TextHyphenation>()) {
        breaker->SetText(TextTable::GetText(key, arguments));
    } else if (view) {
        view->SetText(TextTable::GetText(key, arguments));
    }
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::TextLocalize)
