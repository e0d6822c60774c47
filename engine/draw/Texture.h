#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/reflect/Record.h"

namespace Engine {

class TextureCopy;

// A picture in memory: rows of RGBA bytes from the top down, colour not multiplied by alpha. The painter keeps a copy
// of its own and renews it when `Version` has moved on.
class Texture {
public:
    Texture(int width, int height)
        : width_(width), height_(height), changedEnd_(height), pixels_(static_cast<size_t>(width) * height * 4) {}
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    // One that cameras draw into. Its pixels lie with the graphics device.
    static std::shared_ptr<Texture> MakeTarget(int width, int height);

    // Reads a PNG file's bytes; nothing when they are damaged.
    static std::shared_ptr<Texture> FromPng(std::string_view bytes);
    // The same, but the pixels are read beside the main thread; whoever asks for them earlier waits. Should they be
    // damaged after all, the log names the picture, and it stays empty.
    static std::shared_ptr<Texture> FromPngInBackground(std::string bytes, const std::string& path);
    std::string ToPng() const;
    // A picture of its own with the same pixels; of a target, what cameras have drawn into it last.
    std::shared_ptr<Texture> Copy() const;

    int Width() const { return width_; }
    int Height() const { return height_; }
    const uint8_t* Pixels() const {
        if (reading_) FinishReading();
        return pixels_.data();
    }
    // For writing, from the first row on; call it anew for every change. Naming the rows that change spares time.
    uint8_t* Edit() { return Edit(0, height_); }
    uint8_t* Edit(int firstRow, int rowCount) {
        if (reading_) FinishReading();
        ++version_;
        changedBegin_ = std::min(changedBegin_, firstRow);
        changedEnd_ = std::max(changedEnd_, firstRow + rowCount);
        return pixels_.data();
    }
    uint32_t Version() const { return version_; }

    std::string name;
    bool isSmooth = true;   // filtered when scaled
    bool isTarget = false;  // cameras draw into it; its pixels are read back only by Copy

private:
    friend class Painter;
    class Reading;

    void FinishReading() const;

    int width_, height_;
    uint32_t version_ = 1;
    mutable int changedBegin_ = 0, changedEnd_;  // the rows written since the painter last looked
    mutable std::array<std::shared_ptr<TextureCopy>, 2> copies_;
    mutable std::vector<uint8_t> pixels_;
    mutable std::shared_ptr<Reading> reading_;  // of a picture file, until somebody looks at the pixels
};

// A part of a texture, as images show it.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect rect;  // pixels from the texture's lower left corner
    // How much of each side keeps its size when a sliced image stretches the sprite, in pixels.
    float left = 0, bottom = 0, right = 0, top = 0;
    Vector2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 1;  // pixels of the sprite for one unit of the canvas

    Vector2 Size() const { return rect.Size() / pixelsPerUnit; }
    // Texture coordinates of the lower left and the upper right corner; v grows upwards.
    Rect Uv() const {
        return {rect.x / texture->Width(), rect.y / texture->Height(), rect.width / texture->Width(),
                rect.height / texture->Height()};
    }
};

using SpriteAsset = std::shared_ptr<const Sprite>;
using TextureAsset = std::shared_ptr<Texture>;

template <>
struct AssetLoader<SpriteAsset> {
    static bool Load(SpriteAsset& sprite, const std::string& path);
};
template <>
struct AssetLoader<TextureAsset> {
    static bool Load(TextureAsset& texture, const std::string& path);
};

}  // namespace Engine
