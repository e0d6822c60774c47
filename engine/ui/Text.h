#pragma once

#include <string>

#include "engine/draw/Font.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// How a text is set.
struct TextStyle {
    MEMBER_ENUM(Anchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight)

    FontAsset font;            // nothing means the default font
    int size = 25;             // in canvas units; see the type sizes in Font.h
    bool isBold = false;
    float lineSpacing = 1;
    Anchor anchor = Anchor::MiddleCenter;
    bool isRich = true;        // <color=#RRGGBBAA>, <size=20>, <b> and <i> are mark-up
    bool wraps = true;         // too long lines go on below; otherwise they leave the rectangle
    bool isCut = false;        // lines that don't fit the height are left out
    bool fitsBest = false;     // the largest size between `smallest` and `size` at which the text fits
    int smallest = 10;
    RECORD(TextStyle, font, size, isBold, lineSpacing, anchor, isRich, wraps, isCut, fitsBest, smallest)
};

// Shows a text in the object's rectangle: one quad for each UTF-16 unit of the text; mark-up gives empty quads.
class Text : public Graphic {
public:
    virtual const std::string& GetText() const { return text_; }
    virtual void SetText(const std::string& text);
    const TextStyle& Style() const { return style_; }
    void SetStyle(const TextStyle& style);

    // What the text would take: its widest line without wrapping, and its height when wrapped at `width`.
    float PreferredWidth() const { return PreferredWidth(text_); }
    float PreferredHeight() const { return PreferredHeight(text_, transform->Size().x); }
    float PreferredWidth(const std::string& text) const;
    float PreferredHeight(const std::string& text, float width) const;
    TextureAsset MainTexture() const override;

protected:
    void BuildMesh(MeshBuffer& mesh) override;

    std::string text_;
    TextStyle style_;

public:
    DERIVED_RECORD(Text, Graphic, text_, style_)
};

}  // namespace Engine
