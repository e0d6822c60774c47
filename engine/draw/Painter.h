#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace Engine {

// A rectangle of whole pixels, from the upper left corner.
struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;

    PixelRect Common(const PixelRect& o) const;
    bool Contains(const PixelRect& o) const;
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    bool operator==(const PixelRect&) const = default;
};

// The only way to the pixels. It takes triangles and hands them to the graphics device in as few pieces as their
// textures, blending and clipping allow. The device is the open window's; without one it works in memory.
class Painter {
public:
    struct Corner {
        float x, y;  // pixels from the upper left corner
        Color32 color;
        float u, v;  // v grows downwards, both within 0..1
    };
    // How a mesh comes onto the pixels below it.
    struct Style {
        const Texture* texture = nullptr;
        Material::Blend blend = Material::Blend::Normal;
        PixelRect clip;
        bool isExact = false;  // every pixel of the texture falls on whole pixels: nothing is to be smoothed

        bool operator==(const Style&) const = default;
    };

    static Painter& Instance();

    // Draws into the window from now on; false when the device can't. CloseWindow comes before the window goes.
    bool OpenWindow(SDL_Window* window);
    void CloseWindow();
    // The device has lost what it held; everything is handed to it again.
    void ForgetCopies() { ++device_; }

    // Targets are drawn with so many pixels for each of theirs, in width and in height, for smooth edges.
    static constexpr int kTargetDetail = 2;

    // What follows goes to a part of the window, or into a target texture.
    void BeginWindow(const PixelRect& part);
    void BeginTarget(Texture& target);
    void Clear(const Color& color);
    // Add takes what was written into `corners` and `indices` since the last call; `Dismiss` drops it instead.
    std::vector<Corner> corners;
    std::vector<int> indices;  // of all corners
    void Add(const Style& style);
    void Dismiss();
    // A whole picture in a rectangle from the upper left corner.
    void AddPicture(const Texture& picture, int width, int height, const Material* material);
    void End();
    void Present();

    // Draws a picture over the whole of a target, in the material's tint, blending and part of the texture. What was
    // there before is lost, unless `isAdded`.
    void DrawPicture(const Texture& picture, Texture& target, const Material* material = nullptr, bool isAdded = false);

    // Rows of RGBA bytes; transparent when nothing was drawn into the target.
    void ReadTarget(const Texture& target, uint8_t* pixels);

private:
    friend class TextureCopy;

    Painter() = default;
    SDL_Renderer* Device();
    bool Adopt(SDL_Renderer* device);
    TextureCopy& CopyOf(const Texture& texture, bool isMultiplied);
    void Upload(const Texture& texture, TextureCopy& copy);
    void MakePlain(const Texture& target, TextureCopy& copy);
    void ReadPixels(const Texture& target, const TextureCopy& copy);
    void Flush();
    static void Draw(SDL_Renderer* device, SDL_Texture* texture, std::span<const Corner> from,
                     std::span<const int> order);
    static bool HasLarge(std::span<const Corner> from);
    void AddPieces(int a, int b, int c);  // corners of `pieces_`
    int AddMiddle(int a, int b);

    static constexpr float kLargest = 512;  // pixels

    SDL_Renderer* renderer_ = nullptr;
    uint32_t device_ = 1;  // counts up whenever copies made so far are lost
    // Whether the device knows the blend modes for colours that are multiplied by alpha, as drawn targets hold them.
    bool blendsMultiplied_ = false;

    bool hasTarget_ = false;
    Style style_;  // of what was added but not drawn yet
    size_t drawnCorners_ = 0, drawnIndices_ = 0, addedCorners_ = 0, addedIndices_ = 0;
    std::vector<uint8_t> scratch_;
    std::vector<Corner> pieces_;
    std::vector<int> pieceIndices_;
};

}  // namespace Engine
