#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/reflect/Record.h"

namespace Engine {

// A picture in memory: rows of RGBA bytes from the top down. The renderer keeps a copy of its own and renews it when
// `Version` has moved on.
class Texture {
public:
    Texture(int width, int height) : width_(width), height_(height), pixels_(static_cast<size_t>(width) * height * 4) {}

    // Reads a PNG file's bytes; nothing when they are damaged.
    static std::shared_ptr<Texture> FromPng(std::string_view bytes);
    std::string ToPng() const;

    int Width() const { return width_; }
    int Height() const { return height_; }
    const uint8_t* Pixels() const { return pixels_.data(); }
    // For writing; call it anew for every change.
    uint8_t* Edit() {
        ++version_;
        return pixels_.data();
    }
    uint32_t Version() const { return version_; }

    std::string name;
    bool isSmooth = true;   // filtered when scaled
    bool isTarget = false;  // cameras draw into it; its pixels are read back only on request

private:
    int width_, height_;
    uint32_t version_ = 1;
    std::vector<uint8_t> pixels_;
};

// A part of a texture, as images show it.
struct Sprite {
    std::string name;
    std::shared_ptr<Texture> texture;
    Rect rect;                  // pixels from the texture's lower left corner
    // How much of each side keeps its size when a sliced image stretches the sprite, in pixels.
    float left = 0, bottom = 0, right = 0, top = 0;
    Vector2 pivot{0.5f, 0.5f};
    float pixelsPerUnit = 1;    // pixels of the sprite for one unit of the canvas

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
