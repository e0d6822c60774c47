#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/text/IconText.h"

namespace ZLKIT::GUI {

// A text with sprites between its letters; see IconText.
class TextWithIcon : public IconText<TextWithIcon, Engine::Image> {
public:
    DERIVED_RECORD(TextWithIcon, Text, iconScale, SetIconColor)

protected:
    bool Place(Engine::Image& image, const Icon& icon) override;
};

}  // namespace ZLKIT::GUI
