#pragma once

#include <memory>
#include <string>

#include "engine/draw/Texture.h"

namespace Engine {

// The sizes that screens use, in canvas units (22, 28, 36, 48 and 72 pixels on a screen of 720 by 1280).
namespace TypeSize {
constexpr int kNote = 20, kBody = 25, kTitle = 32, kHeading = 43, kDisplay = 64;
}

// One typeface with the letters drawn so far in a texture of its own.
class Font {
public:
    struct Glyph {
        float advance = 0;  // to the next letter, in canvas units
        Rect box;           // from the pen on the base line, y upwards; empty for a space
        Rect uv;
    };

    // M PLUS 1.
    static std::shared_ptr<Font> Default();
    virtual ~Font() = default;

    // Draws the letter into the atlas when it is new. Valid until the next call.
    virtual const Glyph& GetGlyph(char32_t letter, int size, bool isBold) = 0;
    // The same letter's advance without drawing it: what measuring takes.
    virtual float Advance(char32_t letter, int size, bool isBold) = 0;
    virtual float Ascent(int size) const = 0;
    virtual float LineHeight(int size) const = 0;
    virtual TextureAsset Atlas() const = 0;

    // Counts up when letters have moved in an atlas, or are drawn at another size: all `uv` and `box` of before are
    // void.
    static uint32_t Arrangement();

protected:
    static void CountArrangement();
};

using FontAsset = std::shared_ptr<Font>;

// A typeface by the name that its files begin with: "Mplus1" stands for Mplus1-Regular.otf and Mplus1-Bold.otf, in the
// content's folder "fonts" or among the system's fonts.
template <>
struct AssetLoader<FontAsset> {
    static bool Load(FontAsset& font, const std::string& path);
};

}  // namespace Engine
