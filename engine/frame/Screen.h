#pragma once

#include <filesystem>

#include "engine/draw/Texture.h"

namespace Engine {

// The picture that the player sees: an upright screen of 720 by 1280 pixels, whatever the window. All code that speaks
// of pixels means these, counted from the lower left corner; a window shows them larger or smaller.
//
// Drawing costs time only when somebody looks: with a window open, or while a picture is taken.
class Screen {
public:
    static constexpr int kWidth = 720, kHeight = 1280;  // until SetSize

    static int Width();
    static int Height();
    // Changes how many pixels the screen has; what it shows stays the same.
    static void SetSize(int width, int height);
    // How many pixels are really drawn for one unit of a canvas; letters are made for exactly these.
    static float PixelsPerUnit();

    // Draws the scene as it is now, without a window too. For tests, tools and sharing a result.
    static TextureAsset TakePicture();
    // The same as a PNG file; false when it could not be written.
    static bool SavePicture(const std::filesystem::path& path);
};

}  // namespace Engine
