/*
 * Finds font files by name, draws letters with FreeType and packs them into one texture for each
 * font. GetGlyph looks in drawn_ first; for a new letter, Find chooses the face, Draw makes the
 * pixels and Place puts them into the atlas, which may grow or be emptied on the way. Either
 * raises the count behind Font::Arrangement, which tells users that the boxes and uvs they hold
 * are void. Measuring takes only Find, so it leaves the atlas alone. Without a usable font file,
 * NoFont gives measures and no pictures.
 */
#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include <array>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Time.h"

namespace fs = std::filesystem;

namespace Engine {

namespace {

// Japanese letters fill a square of one em from 0.12 below the base line. A line has its middle where theirs is, so
// that letters stand in the middle of a button.
constexpr float kLineHeight = 1.35f;
// The middle of the square is 0.5 - 0.12 = 0.38 above the base line. Half a line more gives 1.055,
// which leaves 1.35 - 1.055 = 0.295 below the base line.
constexpr float kAscent = 0.38f + kLineHeight / 2;

// One count for all fonts together: a change in the atlas of one makes the users of the others lay
// out again, too.
uint32_t arrangement = 0;
float arrangedPixelsPerUnit = 0;

// The font files of the content and the system by their names without extension.
const std::unordered_map<std::string, fs::path>& FontFiles() {
    static const auto files = [] {
        std::unordered_map<std::string, fs::path> found;
        std::vector<fs::path> folders = {Files::ContentFolder() / "fonts", "/usr/share/fonts", "/usr/local/share/fonts",
                                         "/system/fonts", "/Library/Fonts"};
        if (const char* home = std::getenv("HOME")) folders.push_back(fs::path(home) / ".local/share/fonts");
        for (const fs::path& folder : folders) {
            std::error_code error;
            const auto options = fs::directory_options::skip_permission_denied;
            // An error ends the walk through this folder only. A folder that does not exist gives
            // one at once and is passed over.
            for (fs::recursive_directory_iterator at(folder, options, error), end; !error && at != end;
                 at.increment(error)) {
                const std::string extension = at->path().extension();
                if (extension == ".otf" || extension == ".ttf" || extension == ".ttc") {
                    // The first file of a name stays, so the content's fonts go before those of
                    // the system and of the home folder.
                    found.emplace(at->path().stem(), at->path());
                }
            }
        }
        return found;
    }();
    return files;
}

FT_Face OpenFace(const std::string& name) {
    // Made at the first call and never closed, because the spare faces stay open until the end.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    const auto file = FontFiles().find(name);
    FT_Face face = nullptr;
    // Index 0 takes the first face of a file that holds several, such as a .ttc.
    if (file == FontFiles().end() || FT_New_Face(library, file->second.c_str(), 0, &face) != 0) return nullptr;
    return face;
}

// Fonts that have letters which the chosen one lacks, the best first. They stay open for all.
const std::vector<FT_Face>& SpareFaces() {
    static const auto faces = [] {
        std::vector<FT_Face> opened;
        for (const char* name : {"Mplus1-Regular", "VL-PGothic-Regular", "NotoSansCJK-Regular", "NotoSansJP-Regular",
                                 "ipaexg", "ipag", "DroidSansFallback", "DejaVuSans"}) {
            if (FT_Face face = OpenFace(name)) opened.push_back(face);
        }
        return opened;
    }();
    return faces;
}

// Fills a texture with small pictures, row by row. Rows of about the same height are filled together.
class Shelves {
public:
    void Reset(int width, int height) {
        width_ = width;
        height_ = height;
        shelves_.clear();
    }
    // False when there is no room left.
    bool Place(int width, int height, int& x, int& y) {
        for (Shelf& shelf : shelves_) {
            // A shelf may be a little too high but not much, or room is wasted: a picture 20 high
            // goes on shelves of 20 to 20 * 5 / 4 + 2 = 27.
            if (height > shelf.height || shelf.height > height * 5 / 4 + 2 || shelf.used + width > width_) continue;
            x = shelf.used;
            y = shelf.top;
            shelf.used += width;
            return true;
        }
        // Shelves lie under one another without gaps, so the last one tells where free room
        // begins.
        const int top = shelves_.empty() ? 0 : shelves_.back().top + shelves_.back().height;
        // Nothing has changed when this fails, so the same picture can be tried again after Widen
        // or Reset.
        if (top + height > height_ || width > width_) return false;
        shelves_.push_back({top, height, width});
        x = 0;
        y = top;
        return true;
    }
    // What was placed keeps its pixels. Old shelves gain room at their right ends, and new ones
    // fit below.
    void Widen(int width, int height) {
        width_ = width;
        height_ = height;
    }

private:
    struct Shelf {
        int top, height, used;
    };
    int width_ = 0, height_ = 0;
    std::vector<Shelf> shelves_;
};

class FreeTypeFont final : public Font {
public:
    // Takes over both faces. Without a bold one the regular face stands in both places, which the
    // destructor has to heed so as not to close it twice.
    FreeTypeFont(FT_Face regular, FT_Face bold) : faces_{regular, bold ? bold : regular} { Clear(kSmallestAtlas); }
    ~FreeTypeFont() override {
        FT_Done_Face(faces_[0]);
        if (faces_[1] != faces_[0]) FT_Done_Face(faces_[1]);
    }

    const Glyph& GetGlyph(char32_t letter, int size, bool isBold) override {
        // At another pixel density the kept pictures have the wrong size, so the font begins anew
        // with an atlas as large as before.
        if (pixelsPerUnit_ != Screen::PixelsPerUnit()) Clear(atlas_->Width());
        // The letter fills the low 24 bits, the size those from 24 on, and bit 56 says bold:
        // letter 0x41 at size 25 is 0x19000041. Unicode ends at 0x10ffff, so letters do not reach
        // into the size.
        const uint64_t key = letter | static_cast<uint64_t>(size) << 24 | static_cast<uint64_t>(isBold) << 56;
        const auto known = drawn_.find(key);
        if (known != drawn_.end()) return known->second.glyph;
        // Drawing may empty drawn_ or change its uvs, so the new entry goes in afterwards, with
        // the place it has in the atlas of that moment.
        const Drawn made = Draw(letter, size, isBold);
        return drawn_.emplace(key, made).first->second.glyph;
    }

    float Advance(char32_t letter, int size, bool isBold) override {
        return Find(letter, isBold).advance * static_cast<float>(size);
    }
    float Ascent(int size) const override { return kAscent * static_cast<float>(size); }
    float LineHeight(int size) const override { return kLineHeight * static_cast<float>(size); }
    TextureAsset Atlas() const override { return atlas_; }

private:
    static constexpr int kSmallestAtlas = 512, kUsualAtlas = 2048, kLargestAtlas = 4096;
    static constexpr int kGap = 1;  // transparent pixels around each letter, for when it is drawn scaled or turned

    // Where a letter comes from.
    struct Source {
        float advance = -1;      // of a font of size 1; negative while unknown
        FT_Face face = nullptr;  // none has it: a box is drawn
        FT_UInt index = 0;
    };
    // A letter as it stands in the atlas, its gap included and y counted from the top. Width and
    // height stay 0 when nothing was drawn.
    struct Drawn {
        Glyph glyph;
        int x, y, width, height;  // in the atlas
    };

    // Sources lie in pages of 256 letters that are made when first needed: 0x3042 is entry 0x42 of
    // page 0x30. The reference stays good, since pages are never moved or dropped while the font
    // lives.
    const Source& Find(char32_t letter, bool isBold) {
        static const Source none{0.5f, nullptr, 0};
        // The 0x1100 pages end with 0x10ffff; a larger value would reach past them.
        if (letter > 0x10ffff) return none;
        auto& page = sources_[isBold][letter >> 8];
        if (!page) page = std::make_unique<std::array<Source, 256>>();
        Source& source = (*page)[letter & 0xff];
        // Look never returns a negative advance, so a letter is searched for once, even if no font
        // has it.
        if (source.advance < 0) source = Look(letter, faces_[isBold]);
        return source;
    }

    // Asks the chosen face, then the spare ones in their order. If none has the letter, the source
    // has no face and an advance of one em, and Draw makes a box of it.
    static Source Look(char32_t letter, FT_Face face) {
        const auto sourceIn = [letter](FT_Face in) -> Source {
            // FreeType answers 0 for a letter that the face lacks.
            const FT_UInt index = FT_Get_Char_Index(in, letter);
            FT_Fixed advance = 0;
            if (index == 0 || FT_Get_Advance(in, index, FT_LOAD_NO_SCALE, &advance) != 0) return {};
            // Unscaled advances are in font units: 500 in a face of 1000 units an em becomes 0.5.
            // So one source serves every size.
            return {static_cast<float>(advance) / static_cast<float>(in->units_per_EM), in, index};
        };
        Source source = sourceIn(face);
        // Control characters show nothing and take no room.
        if (source.advance < 0 && (letter < 0x20 || letter == 0x200b || letter == 0xfeff)) return {0, face, 0};
        for (size_t i = 0; source.advance < 0 && i < SpareFaces().size(); ++i) source = sourceIn(SpareFaces()[i]);
        return source.advance < 0 ? Source{1, nullptr, 0} : source;
    }

    // Sets the advance before anything can fail; a letter that cannot be drawn still takes its
    // room in the line, with an empty box. A face with index 0 means a control character, for
    // which nothing is drawn.
    Drawn Draw(char32_t letter, int size, bool isBold) {
        const Source& source = Find(letter, isBold);
        Drawn drawn{};
        drawn.glyph.advance = source.advance * static_cast<float>(size);
        const float pixelSize = static_cast<float>(size) * pixelsPerUnit_;
        if (!source.face) {
            // At 40 pixels the box is 32 wide and begins 4 from the pen, which leaves 4 on its
            // right within one em.
            DrawBox(drawn, static_cast<int>(pixelSize * 0.8f), static_cast<int>(pixelSize * 0.1f));
        } else if (source.index != 0) {
            // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: 37.5 pixels
            // become 2400. The size is set for each letter because a face keeps the last one, and
            // spare faces serve several fonts.
            FT_Set_Char_Size(source.face, 0, std::lround(pixelSize * 64), 72, 72);
            const FT_GlyphSlot slot = source.face->glyph;
            if (FT_Load_Glyph(source.face, source.index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) return drawn;
            // The spare fonts have no bold letters of their own.
            const bool needsWeight = isBold && source.face != faces_[1] && slot->format == FT_GLYPH_FORMAT_OUTLINE;
            // The weight is 1/24 of the size, so 2 pixels at 48. It has to be added before
            // rendering, which makes a bitmap of the outline.
            if (needsWeight) FT_Outline_Embolden(&slot->outline, std::lround(pixelSize * 64 / 24));
            if (FT_Render_Glyph(slot, FT_RENDER_MODE_LIGHT) != 0) return drawn;
            Place(drawn, slot->bitmap_left, slot->bitmap_top, static_cast<int>(slot->bitmap.width),
                  static_cast<int>(slot->bitmap.rows), slot->bitmap.buffer, slot->bitmap.pitch);
        }
        return drawn;
    }

    void DrawBox(Drawn& drawn, int side, int left) {
        std::vector<uint8_t> pixels(static_cast<size_t>(side) * side);
        for (int y = 0; y < side; ++y) {
            for (int x = 0; x < side; ++x) {
                // The distance to the nearest side decides; the frame is 1/16 of the box thick but
                // at least one pixel, so 2 at a side of 32.
                const bool isEdge = std::min({x, y, side - 1 - x, side - 1 - y}) < std::max(1, side / 16);
                pixels[static_cast<size_t>(y) * side + x] = isEdge ? 160 : 0;
            }
        }
        // With `top` equal to the side, the box stands on the base line.
        Place(drawn, left, side, side, side, pixels.data(), side);
    }

    // Puts a letter's coverage into the atlas. `left` and `top` say where it lies from the pen, in pixels.
    void Place(Drawn& drawn, int left, int top, int width, int height, const uint8_t* coverage, int pitch) {
        // Room comes first, since making it may put another texture into atlas_. A space has no
        // pixels and takes none. Where there is no room, the box stays empty and GetGlyph keeps
        // the letter that way.
        if (width == 0 || height == 0 || !MakeRoom(width + 2 * kGap, height + 2 * kGap, drawn.x, drawn.y)) return;
        drawn.width = width + 2 * kGap;
        drawn.height = height + 2 * kGap;
        const auto units = [this](int pixels) { return static_cast<float>(pixels) / pixelsPerUnit_; };
        // The box includes the gap and begins at its lower edge. A letter of 24 rows with its top
        // at 20 ends at -4; with the gap it is 26 high and begins at 20 + 1 - 26 = -5.
        drawn.glyph.box = {units(left - kGap), units(top + kGap - drawn.height), units(drawn.width),
                           units(drawn.height)};
        SetUv(drawn);
        // The pointer is to the texture's first row, not to the rows named here, which is why
        // drawn.y is added below.
        uint8_t* pixels = atlas_->Edit(drawn.y, drawn.height);
        for (int y = 0; y < height; ++y) {
            uint8_t* alpha =
                pixels + (static_cast<size_t>(drawn.y + kGap + y) * atlas_->Width() + drawn.x + kGap) * 4 + 3;
            // Only the alpha byte is written. Rows of the coverage lie `pitch` bytes apart, which
            // may be more than the width.
            for (int x = 0; x < width; ++x, alpha += 4) *alpha = coverage[y * pitch + x];
        }
    }

    // The atlas doubles from 512 to 2048. When full there, it is emptied and filled again; if it
    // fills up within the same frame, it grows to 4096 instead. Since emptying sets emptiedAt_,
    // the next pass cannot empty again, and the loop comes to an end.
    bool MakeRoom(int width, int height, int& x, int& y) {
        while (!shelves_.Place(width, height, x, y)) {
            // Whatever stands in an atlas that was emptied in this frame is needed in this frame.
            const int largest = emptiedAt_ == Time::FrameCount() ? kLargestAtlas : kUsualAtlas;
            if (atlas_->Width() < largest) {
                Grow();
            } else if (atlas_->Width() < kLargestAtlas) {
                emptiedAt_ = Time::FrameCount();
                Clear(atlas_->Width());
            } else {
                Log::Error("More letters on the screen than fit into a texture");
                return false;
            }
        }
        return true;
    }

    // Letters keep their pixel places, so the shelves go on as they are and only the uvs change: x
    // 256 was 0.5 of 512 and is 0.25 of 1024.
    void Grow() {
        // Holds the old texture while its pixels are copied, since MakeAtlas replaces atlas_.
        const TextureAsset old = atlas_;
        const int side = old->Width() * 2;
        MakeAtlas(side);
        const size_t row = static_cast<size_t>(old->Width()) * 4;
        // A row of the new texture is twice as long, so the old rows lie at every other multiple
        // of `row`.
        for (int y = 0; y < old->Height(); ++y) std::memcpy(atlas_->Edit() + y * row * 2, old->Pixels() + y * row, row);
        shelves_.Widen(side, side);
        for (auto& [key, drawn] : drawn_) SetUv(drawn);
        CountArrangement();
    }

    // Makes a new texture rather than wiping the old one, so whoever still holds that one keeps
    // its letters.
    void Clear(int side) {
        pixelsPerUnit_ = Screen::PixelsPerUnit();
        drawn_.clear();
        MakeAtlas(side);
        shelves_.Reset(side, side);
        CountArrangement();
    }

    // White everywhere, so that only its alpha makes the letters' shape.
    void MakeAtlas(int side) {
        atlas_ = std::make_shared<Texture>(side, side);
        atlas_->name = "letters";
        uint8_t* pixels = atlas_->Edit();
        // The fourth byte is the zero that ends the literal: white with alpha 0.
        for (size_t i = 0; i < static_cast<size_t>(side) * side; ++i) std::memcpy(pixels + i * 4, "\xff\xff\xff", 4);
    }

    // Places count from the top, but v grows upwards. A letter 26 high at y 0 of an atlas of 512
    // begins at v = 1 - 26 / 512, about 0.95. Needed again whenever the side changes.
    void SetUv(Drawn& drawn) const {
        const float side = static_cast<float>(atlas_->Width());
        drawn.glyph.uv = {static_cast<float>(drawn.x) / side, 1 - static_cast<float>(drawn.y + drawn.height) / side,
                          static_cast<float>(drawn.width) / side, static_cast<float>(drawn.height) / side};
    }

    std::array<FT_Face, 2> faces_;  // regular and bold
    // By boldness, then by the letter's upper bits; a page not yet needed is null.
    std::array<std::array<std::unique_ptr<std::array<Source, 256>>, 0x1100>, 2> sources_;
    std::unordered_map<uint64_t, Drawn> drawn_;
    TextureAsset atlas_;
    Shelves shelves_;
    float pixelsPerUnit_ = 0;
    uint64_t emptiedAt_ = UINT64_MAX;  // the frame
};

// Stands in where no font is installed at all, so that screens work without letters.
class NoFont final : public Font {
public:
    // The box stays empty, and the same glyph is handed out each time with a new advance.
    const Glyph& GetGlyph(char32_t letter, int size, bool isBold) override {
        glyph_.advance = Advance(letter, size, isBold);
        return glyph_;
    }
    float Advance(char32_t, int size, bool) override { return static_cast<float>(size); }
    float Ascent(int size) const override { return kAscent * static_cast<float>(size); }
    float LineHeight(int size) const override { return kLineHeight * static_cast<float>(size); }
    TextureAsset Atlas() const override { return nullptr; }

private:
    Glyph glyph_;
};

}  // namespace

uint32_t Font::Arrangement() {
    // A font notices a new density only at its next GetGlyph. Checking here as well lets users
    // learn of it before they ask for a letter.
    if (arrangedPixelsPerUnit != Screen::PixelsPerUnit()) {
        arrangedPixelsPerUnit = Screen::PixelsPerUnit();
        ++arrangement;
    }
    return arrangement;
}

void Font::CountArrangement() { ++arrangement; }

// Chosen at the first call and kept from then on. Never null, so callers need no check.
FontAsset Font::Default() {
    static const FontAsset font = [] {
        FontAsset loaded;
        if (AssetLoader<FontAsset>::Load(loaded, "Mplus1") || AssetLoader<FontAsset>::Load(loaded, "DejaVuSans"))
            return loaded;
        Log::Fault("No font is installed; fonts-mplus has the right one");
        return FontAsset(std::make_shared<NoFont>());
    }();
    return font;
}

// Fonts stay loaded, and the same path gives the same font. A name that was not found leaves an
// empty entry and is tried again at the next call; `font` is then set to null.
bool AssetLoader<FontAsset>::Load(FontAsset& font, const std::string& path) {
    static std::unordered_map<std::string, FontAsset> loaded;
    FontAsset& known = loaded[path];
    if (!known) {
        FT_Face regular = OpenFace(path + "-Regular");
        if (!regular) regular = OpenFace(path);
        if (regular) known = std::make_shared<FreeTypeFont>(regular, OpenFace(path + "-Bold"));
    }
    font = known;
    return known != nullptr;
}

}  // namespace Engine
