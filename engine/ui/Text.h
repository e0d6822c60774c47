#pragma once

#include <string>

#include "engine/draw/Font.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// How a text is set.
struct TextStyle {
    MEMBER_ENUM(Anchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
                LowerCenter, LowerRight)

    FontAsset font;  // nothing means the default font
    int size = 25;   // in canvas units; see the type sizes in Font.h
    bool isBold = false;
    float lineSpacing = 1;
    Anchor anchor = Anchor::MiddleCenter;
    bool isRich = true;     // <color=#RRGGBBAA>, <size=20>, <b> and <i> are mark-up, closed by </color> and so on
    bool wraps = true;      // too long lines go on below, Latin words whole; otherwise they leave the rectangle
    bool isCut = false;     // lines that don't fit the height are left out, but never the first
    bool fitsBest = false;  // the largest size between `smallest` and `size` at which the text fits
    int smallest = 10;

    // How much of the room that a line, or the whole text, leaves free lies before it: from 0 to 1.
    float Column() const { return static_cast<float>(static_cast<int>(anchor) % 3) / 2; }
    float Row() const { return static_cast<float>(static_cast<int>(anchor) / 3) / 2; }

    RECORD(TextStyle, font, size, isBold, lineSpacing, anchor, isRich, wraps, isCut, fitsBest, smallest)
};

// Shows a text in the object's rectangle: one quad for each UTF-16 unit of the text. Mark-up, spaces and line feeds
// give empty quads.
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
    // The widest line and the height of a text in some style, wrapped at `width` when that is above 0.
    static Vector2 Measure(const std::string& text, const TextStyle& style, float width);
    // The size of its letters: that of the style, unless a smaller one fits best.
    int FittedSize() const { return FittedSize(text_); }
    int FittedSize(const std::string& text) const;
    // How many lines of letters of this size its height has room for; never none.
    int RoomForLines(int size) const;

    bool IsMeshStale() const override { return Graphic::IsMeshStale() || arrangement_ != Font::Arrangement(); }
    bool SnapsToPixels() const override { return true; }
    TextureAsset MainTexture() const override;

protected:
    void BuildMesh(MeshBuffer& mesh) override;

    std::string text_;
    TextStyle style_;

public:
    DERIVED_RECORD(Text, Graphic, text_, style_)

private:
    Font& GetFont() const { return style_.font ? *style_.font : *Font::Default(); }

    uint32_t arrangement_ = 0;  // of the letters in the font's atlas when the mesh was built
};

}  // namespace Engine
