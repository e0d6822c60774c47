#pragma once

#include <string>

#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

// Lowers the font size of the text view on the same object until the text fits its height.
class TextFitHeight : public Engine::Component {
public:
    int minSize = 10, maxSize = 20;
    RECORD(TextFitHeight, minSize, maxSize)

    // Does nothing while the text and its room stay the same.
    void ResizeFontToFitHeight();
    // How the text was set at the last fit.
    const Engine::TextStyle& Settings() const { return settings; }

protected:
    void OnFrame() override { ResizeFontToFitHeight(); }

private:
    size_t hash = 0;       // of the text at the last fit,
    Engine::Vector2 room;  // and its room
    Engine::TextStyle settings;
};

}  // namespace ZLKIT::GUI
