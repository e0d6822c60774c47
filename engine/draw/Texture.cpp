#include "engine/draw/Texture.h"

#include <png.h>

#include "engine/draw/Painter.h"

namespace Engine {

namespace {

// Drawing programs leave transparent pixels black, and a scaled picture would mix that black into its edge. So each of
// them that touches a visible pixel takes its colour.
void SpreadColourOverEdges(uint8_t* pixels, int width, int height) {
    const auto at = [=](int x, int y) { return pixels + (static_cast<size_t>(y) * width + x) * 4; };
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            uint8_t* pixel = at(x, y);
            if (pixel[3] != 0) continue;
            int count = 0, sum[3] = {};
            for (int ny = std::max(y - 1, 0); ny <= std::min(y + 1, height - 1); ++ny) {
                for (int nx = std::max(x - 1, 0); nx <= std::min(x + 1, width - 1); ++nx) {
                    const uint8_t* neighbour = at(nx, ny);
                    if (neighbour[3] == 0) continue;
                    ++count;
                    for (int c = 0; c < 3; ++c) sum[c] += neighbour[c];
                }
            }
            for (int c = 0; count > 0 && c < 3; ++c) pixel[c] = static_cast<uint8_t>(sum[c] / count);
        }
    }
}

}  // namespace

std::shared_ptr<Texture> Texture::MakeTarget(int width, int height) {
    auto target = std::make_shared<Texture>(0, 0);
    target->width_ = width;
    target->height_ = height;
    target->isTarget = true;
    return target;
}

std::shared_ptr<Texture> Texture::FromPng(std::string_view bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return nullptr;
    const bool hasAlpha = image.format & PNG_FORMAT_FLAG_ALPHA;
    image.format = PNG_FORMAT_RGBA;
    constexpr png_uint_32 kLargest = 8192;
    if (image.width > kLargest || image.height > kLargest) {
        png_image_free(&image);
        return nullptr;
    }
    auto texture = std::make_shared<Texture>(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, texture->Edit(), 0, nullptr)) return nullptr;
    if (hasAlpha) SpreadColourOverEdges(texture->Edit(), texture->Width(), texture->Height());
    return texture;
}

std::string Texture::ToPng() const {
    if (isTarget) return Copy()->ToPng();
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width_;
    image.height = height_;
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels_.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

std::shared_ptr<Texture> Texture::Copy() const {
    auto copy = std::make_shared<Texture>(width_, height_);
    copy->name = name;
    copy->isSmooth = isSmooth;
    if (isTarget) {
        Painter::Instance().ReadTarget(*this, copy->Edit());
    } else {
        copy->pixels_ = pixels_;
    }
    return copy;
}

}  // namespace Engine
