#pragma once

#include <string>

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
    DERIVED_RECORD(ButtonCommon, ButtonAnimation, txt)

    static ButtonCommon* Create(Size size, Color color, const std::string& label, std::function<void()> click,
                                Engine::Transform* root = nullptr, const std::string& group = "");
    void Setup(const std::string& label, std::function<void()> click);
};

}  // namespace IVKT::Scene::UI
