/*
 * Makes textures from PNG bytes, writes them back as PNG and copies them. A background picture
 * knows its size from the header at once, while its pixels stay in a `Reading` that a worker or
 * the first caller decodes, whichever comes first; `FinishReading` then moves them into the
 * texture. Targets hold no pixels here, so copying and saving them goes through the painter.
 */
#include "engine/draw/Texture.h"

#include <png.h>

#include <mutex>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Workers.h"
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
            // The alpha stays 0 when a colour is filled in, so a filled pixel never counts as a
            // visible neighbour. The colour thus spreads by one pixel exactly, and working in
            // place does no harm.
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
            // With neighbours of red 200 and 100 the pixel gets 150. Without a visible neighbour
            // the count is 0, and the loop is skipped before it could divide by it.
            for (int c = 0; count > 0 && c < 3; ++c) pixel[c] = static_cast<uint8_t>(sum[c] / count);
        }
    }
}

// A PNG file's header, and then its pixels.
class PngReader {
public:
    explicit PngReader(std::string_view bytes) {
        constexpr png_uint_32 kLargest = 8192;
        image_.version = PNG_IMAGE_VERSION;
        // Only the header is read here, and a picture too large counts as not open. The bytes
        // aren't copied, so they must outlive the reading of the pixels.
        isOpen_ = png_image_begin_read_from_memory(&image_, bytes.data(), bytes.size()) && image_.width <= kLargest &&
                  image_.height <= kLargest;
    }
    ~PngReader() { png_image_free(&image_); }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    bool IsOpen() const { return isOpen_; }
    int Width() const { return static_cast<int>(image_.width); }
    int Height() const { return static_cast<int>(image_.height); }

    // Into rows of RGBA bytes; false when the file is damaged.
    bool Read(uint8_t* pixels) {
        // Asked before the next line overwrites the file's own format with the wanted one. Files
        // without alpha have no edges to treat.
        const bool hasAlpha = image_.format & PNG_FORMAT_FLAG_ALPHA;
        image_.format = PNG_FORMAT_RGBA;
        if (!isOpen_ || !png_image_finish_read(&image_, nullptr, pixels, 0, nullptr)) return false;
        if (hasAlpha) SpreadColourOverEdges(pixels, Width(), Height());
        return true;
    }

private:
    png_image image_{};
    bool isOpen_;
};

}  // namespace

// The pixels of a picture file. Whoever wants them first reads them, and others wait for him.
class Texture::Reading {
public:
    Reading(std::string bytes, std::string path) : bytes_(std::move(bytes)), path_(std::move(path)) {}

    std::vector<uint8_t>& Pixels() {
        // If the worker is in the middle of reading, the caller waits here; afterwards the call
        // returns at once.
        std::call_once(isRead_, [this] { Read(); });
        return pixels_;
    }

private:
    void Read() {
        PngReader reader(bytes_);
        pixels_.resize(static_cast<size_t>(reader.Width()) * reader.Height() * 4);
        if (reader.Read(pixels_.data())) return;
        Log::Fault("The picture \"" + path_ + "\" is damaged");
        // Wipes rows that were decoded before the damage, leaving the picture transparent.
        std::ranges::fill(pixels_, 0);
    }

    const std::string bytes_, path_;
    std::once_flag isRead_;
    std::vector<uint8_t> pixels_;
};

std::shared_ptr<Texture> Texture::MakeTarget(int width, int height) {
    // Made with no size so that no pixel memory is set aside; the real size is entered afterwards.
    auto target = std::make_shared<Texture>(0, 0);
    target->width_ = width;
    target->height_ = height;
    target->isTarget = true;
    return target;
}

std::shared_ptr<Texture> Texture::FromPng(std::string_view bytes) {
    PngReader reader(bytes);
    if (!reader.IsOpen()) return nullptr;
    auto texture = std::make_shared<Texture>(reader.Width(), reader.Height());
    return reader.Read(texture->Edit()) ? texture : nullptr;
}

std::shared_ptr<Texture> Texture::FromPngInBackground(std::string bytes, const std::string& path) {
    constexpr std::string_view kEnd{"IEND\xAE\x42\x60\x82"};
    const PngReader reader(bytes);
    // The pixels are read too late to return nullptr for them, so a file that was cut short is
    // caught here by its ending.
    if (!reader.IsOpen() || !bytes.ends_with(kEnd)) return nullptr;
    auto texture = std::make_shared<Texture>(0, 0);
    texture->width_ = reader.Width();
    texture->height_ = texture->changedEnd_ = reader.Height();
    texture->reading_ = std::make_shared<Reading>(std::move(bytes), path);
    // The worker holds the reading weakly: if the texture is gone or its pixels were already
    // fetched, there is nothing left to do.
    Workers::Do([wanted = std::weak_ptr(texture->reading_)] {
        if (const auto reading = wanted.lock()) reading->Pixels();
    });
    return texture;
}

// `reading_` is emptied first, and the temporary pointer keeps the `Reading` alive until its
// pixels have been moved out.
void Texture::FinishReading() const { pixels_ = std::move(std::exchange(reading_, nullptr)->Pixels()); }

std::string Texture::ToPng() const {
    // The copy is no target itself, so this calls back just once.
    if (isTarget) return Copy()->ToPng();
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width_;
    image.height = height_;
    image.format = PNG_FORMAT_RGBA;
    // An upper bound for the file's size; writing replaces it with the true one, to which the
    // string is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, Pixels(), 0, nullptr)) return {};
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
        std::copy_n(Pixels(), copy->pixels_.size(), copy->pixels_.begin());
    }
    return copy;
}

}  // namespace Engine
