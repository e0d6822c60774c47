#pragma once

#include <string>
#include <vector>

#include "engine/draw/Texture.h"

namespace Ivra::Util::QRCode {

struct QRCodeHelper {
    // These two throw std::invalid_argument when the text is empty or too long for a QR code.
    // The code's pixels, row by row from the top.
    static std::vector<Engine::Color32> Write(const std::string& content, int w, int h);
    static Engine::TextureAsset CreateQRCode(const std::string& str, int w, int h);

    // The text of the code that a picture shows somewhere; empty when there is none.
    static std::string Read(const Engine::Texture& picture);
};

}  // namespace Ivra::Util::QRCode
