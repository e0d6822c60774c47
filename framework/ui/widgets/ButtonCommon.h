#pragma once

#include <optional>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonAnimation.h"

namespace IVKT::Scene::UI {

// The standard button with a label, in three sizes and colours:
//
//   ButtonCommon::Create(ButtonCommon::Size::Medium, ButtonCommon::Color::Red, "OK", [this] { Close(); }, transform);
class ButtonCommon : public ButtonAnimation {
public:
    MEMBER_ENUM(Size, Small, Medium, Large)
    MEMBER_ENUM(Color, Blue, Red, Brown)

    Engine::Ref<Engine::Text> txt;
    Engine::OptionalRef<Engine::Image> off;  // the grey face of a button that can't be tapped now
    DERIVED_RECORD(ButtonCommon, ButtonAnimation, txt, off)

    static ButtonCommon* Create(Size size, Color color, const std::string& label, std::function<void()> click,
                                Engine::Transform* root = nullptr, const std::string& group = "");
    void Setup(const std::string& label, std::function<void()> click);

protected:
    void ShowEnabled(bool isEnabled) override;

private:
    std::optional<Engine::Color> labelColor_;  // while another one is shown
};

}  // namespace IVKT::Scene::UI
