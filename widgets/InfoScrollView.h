#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

// One line of text that scrolls when it is wider than its box. The battle has one for its notices.
class InfoScrollView : public Engine::Component {
public:
    enum class ColorPattern : int32_t { PATTERN_1, PATTERN_2, PATTERN_3, PATTERN_4, PATTERN_5, PATTERN_6 };

    static InfoScrollView* Create(Engine::Transform* parent);
    static InfoScrollView* Instance() { return instance_; }

    void SetText(const std::string& text, ColorPattern pattern = ColorPattern::PATTERN_1);
    // From the beginning of the text.
    void ReStart();

protected:
    void OnDisable() override { routine_ = {}; }

    Engine::Ref<Engine::Text> scrollTxt;
    float posDefault = 5;
    float scrollInSpeed = -600;  // units a second, like the next
    float scrollSpeed = -45;
    float waitSecond = 3;
    float maxTextSize = 620;
    std::vector<Engine::Color> textColors;

public:
    RECORD(InfoScrollView, scrollTxt, posDefault, scrollInSpeed, scrollSpeed, waitSecond, maxTextSize, textColors)

private:
    Engine::Routine Scroll();
    void SetPosition(float x);
    void SetAnchor(Engine::TextStyle::Anchor anchor);

    static inline Engine::Ref<InfoScrollView> instance_;
    std::optional<Engine::TextStyle::Anchor> anchor_;  // of a text that fits
    Engine::RoutineHandle routine_;
};

}  // namespace Ivra::Scenes::Common
