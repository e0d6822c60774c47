/*
 * Creates the standard button from a prefab chosen by size and colour, and greys its label while
 * it is switched off. Create loads the prefab and hands the label and callback to Setup;
 * EnableButton in the base class calls ShowEnabled.
 */
#include "framework/ui/widgets/ButtonCommon.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace IVKT::Scene::UI {

namespace {

constexpr Engine::Color kQuietInk{0x65 / 255.f, 0x61 / 255.f, 0x70 / 255.f, 1};

std::string TemplatePath(ButtonCommon::Size size, ButtonCommon::Color color) {
    // The order must match the enums, whose values are the indices: Medium and Red give
    // "Prefabs/_Common/UI/btn_m_red". A value out of range adds nothing to the path.
    static constexpr const char* kSizes[] = {"s_", "m_", "l_"};
    static constexpr const char* kColors[] = {"blue", "red", "brown"};
    const auto part = [](const auto& parts, auto choice) {
        const auto index = static_cast<size_t>(choice);
        return index < std::size(parts) ? parts[index] : "";
    };
    return std::string("Prefabs/_Common/UI/btn_") + part(kSizes, size) + part(kColors, color);
}

}  // namespace

ButtonCommon* ButtonCommon::Create(Size size, Color color, const std::string& label, std::function<void()> click,
                                   Engine::Transform* root, const std::string& group) {
    auto* button = ZLKIT::GUI::Manager::Create<ButtonCommon>(TemplatePath(size, color), root, group);
    if (!button) return nullptr;
    button->Setup(label, std::move(click));
    button->transform->SetLocalPosition({});
    button->transform->SetLocalScale({1, 1, 1});
    return button;
}

void ButtonCommon::Setup(const std::string& label, std::function<void()> click) {
    txt->SetText(label);
    onClick = std::move(click);
}

void ButtonCommon::ShowEnabled(bool isEnabled) {
    // Stops when nothing changes. Otherwise switching off twice would store the quiet ink as the
    // label's own colour.
    if (!off || off->gameObject->IsActiveSelf() == !isEnabled) return;
    off->gameObject->SetActive(!isEnabled);
    if (!isEnabled) labelColor_ = txt->GetColor();
    txt->SetColor(isEnabled ? *labelColor_ : kQuietInk);
}

}  // namespace IVKT::Scene::UI

REGISTER_COMPONENT(IVKT::Scene::UI::ButtonCommon)
