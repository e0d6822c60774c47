#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

class TextHyphenation;

// A text with small pictures between its letters. TextManager puts a transparent "＠" where a picture belongs and makes
// the pictures below the view, in their order; the view lays each one over its placeholder. Other pictures must not lie
// below it: a new text destroys them.
class TextWithIcon : public Engine::Text {
public:
    // Where one picture belongs.
    struct Icon {
        Engine::Ref<Engine::Image> img;
        Engine::Vector3 pos;  // from the middle of the view
        float w = 0;          // of the placeholder
        bool recalculate = true;
    };

    std::function<void(TextWithIcon&)> onChange;                  // the text has changed
    std::function<void(TextWithIcon&, Engine::Image&)> onUpdate;  // a picture has been placed
    DERIVED_RECORD(TextWithIcon, Text, iconScale, setIconColor)

    void SetText(const std::string& text) override;
    // Appends without destroying the pictures that are there.
    void AddTexts(const std::string& text);
    void Clear();

    // A picture's width, as a multiple of its placeholder's.
    float IconScale() const { return iconScale; }
    void SetIconScale(float scale);
    // Whether pictures take the colour of the text; for those placed from now on.
    bool SetIconColor() const { return setIconColor; }
    void SetSetIconColor(bool takesColor) { setIconColor = takesColor; }

    // What breaks the lines, when the object has it.
    TextHyphenation* CachedHyphenText() const;
    const std::vector<Icon>& Icons() const { return iconList; }

protected:
    void BuildMesh(Engine::MeshBuffer& mesh) override;
    void OnFrame() override;

private:
    void Place(Icon& icon);

    std::vector<Icon> iconList;
    float iconScale = 1;
    bool setIconColor = false;
};

}  // namespace ZLKIT::GUI
